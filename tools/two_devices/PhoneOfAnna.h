#pragma once

#include <compare>
#include <string>
#include <sys/types.h>
#include <vector>

// How far a save has come.
struct Progress {
    int level = 1, exp = 0;
    auto operator<=>(const Progress&) const = default;

    static Progress Of(const std::string& save);
};

// What was bought with money, and what it has brought.
struct Money {
    std::vector<std::string> transactions; // sorted
    int diamonds = 0;

    static Money Of(const std::string& save);
};

// A phone with the game on it, which the pilot plays. Its save stays between the visits.
class PhoneOfAnna {
public:
    explicit PhoneOfAnna(const std::string& ownFolder);

    // Starts the game, which then does what the commands say and ends.
    void Play(const std::string& server, const std::string& commands);
    void Kill(); // at once, unless it has ended
    void WaitForEnd(); // throws when it was no good one

    std::string Saved() const;
    std::vector<std::string> Paid() const; // the transactions that the phone's store has money for

private:
    std::string folder;
    pid_t game = 0; // 0 while it doesn't run
};
