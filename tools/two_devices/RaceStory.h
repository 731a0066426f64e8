#pragma once

#include "BadServer.h"
#include "RacePhone.h"

#include <random>

// Anna and Ben race against each other, again and again, while the server has bad moments and their games are
// killed. In every race both are in one room and see each other's points as the server has them, nobody gets
// more than one prize or is paid for a place that the other has, and nobody has two seats.
class RaceStory {
public:
    RaceStory(const std::string& folder, unsigned seed);

    void Play(int races); // throws what goes wrong

private:
    void Race();
    void Visit(RacePhone::Task task, int killPercent);
    void VisitBoth(RacePhone::Task task);
    void Check(bool isTrue, const std::string& what) const;
    void CheckSeats();
    bool SeeTheSame();
    void CheckPrizes(const std::vector<int>& prizes, const std::vector<int>& wins) const;
    std::vector<int> Saved(const char* key) const;
    int Below(int end) { return static_cast<int>(chance() % static_cast<unsigned>(end)); }

    std::mt19937 chance;
    BadServer server;
    RacePhone phones[2];
    int race = 0;
};
