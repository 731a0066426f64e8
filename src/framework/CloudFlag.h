#pragma once

#include "engine/core/Action.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

// Where remote flags come from. The SDK layer installs one.
class CloudFlagInterface {
public:
    virtual ~CloudFlagInterface() = default;
    virtual void LoadServerFlag(const std::string& data) = 0; // starts fetching them
    virtual void SetLoadCondition(std::function<bool()> condition) = 0; // a later fetch waits for it
    virtual int GetIntFlag(std::string_view key) = 0;
    virtual int GetIntFlag(std::string_view key, int defaultValue) = 0;
    virtual std::string GetStringFlag(std::string_view key) = 0;
    virtual bool IsActive() const = 0;
    virtual bool IsLoadComplete() const = 0;
    virtual void Update() = 0;
    virtual void ClearCache() = 0;
    virtual void OnComplete(Action callback) = 0; // when the fetched flags have been taken over
};

// Remote configuration as single named numbers and texts. Without a provider everything reads as its default.
class CloudFlag {
public:
    CloudFlag() = delete;

    // Installs a provider of this type, unless it is there already.
    template <class T> static void Load()
    {
        if (!dynamic_cast<T*>(instance.get()))
            instance = std::make_unique<T>();
    }
    // Forgets the provider, at the end of a program or test.
    static void Unload();

    static void LoadServerData(const std::string& data);
    static void OnComplete(Action callback);
    static std::string GetString(std::string_view key);
    static int GetInt(std::string_view key, int defaultValue);
    static int GetInt(std::string_view key);
    // The provider's work of a frame. Several callers may drive it: the first one keeps the job.
    static void Update(int source);
    static void ClearCache();

private:
    static inline std::unique_ptr<CloudFlagInterface> instance;
    static inline int updateSource = 0;
};
