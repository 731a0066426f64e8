#pragma once

#include <map>
#include <string>
#include <vector>

// Keeps the times of a long game, to see whether it is balanced.
class PlayDiary {
public:
    // The player did something that took so many seconds, with these orders and boxes before him.
    void Play(const std::string& what, double seconds);
    void RunOutOfEnergy(); // and nothing else was left to do: he goes away
    void RunOutOfRoom();
    void WaitForProducer(double seconds);
    void Serve(); // an order
    void FinishRoom(int number); // from 1
    // To be called after each move: notes new levels and chapters.
    void LookAtPlayer();

    std::string Text() const;

private:
    struct Mark {
        std::string what;
        double playSeconds, lullSeconds;
        double days;
        int orders, energyEnds, fullBoards;
    };
    struct Minute {
        double orderSeconds = 0, producerSeconds = 0; // orders, and producers that they ask, times how long
        double seconds = 0;
        int boxes = 0, cobwebs = 0; // at its end
    };
    struct Day {
        double orderSeconds = 0, lullSeconds = 0, seconds = 0;
        int orders = 0; // served
    };
    // A time with fewer orders than a player needs to have a choice.
    struct Lull {
        double start = 0, seconds = 0;
        int level = 0;
        std::string orders; // that are left as it begins
    };
    void Note(std::string what);
    Mark Now(std::string what) const;
    void Spend(double seconds);
    void LookAtBoard(double seconds);
    double DaysPassed() const;
    std::string PaceText() const;
    std::string DayText() const;
    std::string LullText() const;

    double playSeconds = 0, lullSeconds = 0, producerSeconds = 0, firstSitting = 0;
    int orders = 0, energyEnds = 0, fullBoards = 0;
    int chapter = 1, level = 1;
    std::int64_t start = 0;
    std::map<std::string, int> moves;
    std::vector<Mark> marks;
    std::map<int, Minute> minutes;
    std::map<int, Day> days;
    std::vector<Lull> lulls;
    bool isLull = false;
};
