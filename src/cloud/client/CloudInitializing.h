#pragma once

#include "cloud/client/HeadParameters.h"
#include "engine/core/Routine.h"

#include <string_view>

class Component;

// Which cloud server the game talks to, and the token of the player who is logged in.
class CloudInitializing {
public:
    CloudInitializing() = delete;

    // Once, before anything else of the cloud. All requests end with `host`.
    static void Init(Component* host, std::string_view appId, std::string_view site);
    static std::string GetUrl(std::string_view site); // "" for a site that has no server
    // Talks to another server than the site's.
    static void SetUrl(const std::string& url) { current.url = url; }

    // What requests made from now on are sent with.
    static const HeadParameters& Current() { return current; }

    // The token outlives the program, in the device's secure store.
    static void DetectToken();
    static void SetToken(const std::string& token); // "" forgets it
    static void UseToken(const std::string& token) { current.token = token; } // in this run only

    static Routine StartRoutine(Routine request); // ends it with the host

private:
    static inline HeadParameters current;
    static inline Ref<Object> host;
};
