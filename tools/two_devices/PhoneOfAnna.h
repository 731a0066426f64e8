#pragma once

#include <compare>
#include <string>
#include <sys/types.h>

// How far a save has come.
struct Progress {
    int level = 1, exp = 0;
    auto operator<=>(const Progress&) const = default;

    static Progress Of(const std::string& save);
};

// A phone with the game on it, which the pilot plays. Its save stays between the visits.
class PhoneOfAnna {
public:
    explicit PhoneOfAnna(const std::string& ownFolder);

    // Starts the game, which then does what the commands say and ends.
    void Play(const std::string& server, const std::string& commands);
    void Kill(); // at once, unless it has ended
    void WaitForEnd(); // throws when it was no good one

    Progress Saved() const;

private:
    std::string folder;
    pid_t game = 0; // 0 while it doesn't run
};
