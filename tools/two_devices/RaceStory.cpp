/*
 * Sends two phones through one race after another against a troubled server, and throws when a
 * rule is broken. Race takes them through joining, playing, looking and arriving. Joining and
 * arriving happen first with failures and kills and then once more in calm, so that the checks
 * judge a settled state. Visit lets both phones run at the same time, VisitBoth one after the
 * other.
 */
#include "RaceStory.h"

#include <chrono>
#include <fmt/format.h>
#include <map>
#include <thread>

namespace {
using Task = RacePhone::Task;

constexpr int Racing = 6; // of MergeRaceManager::RaceState
}

RaceStory::RaceStory(const std::string& folder, unsigned seed)
    : chance(seed)
    , server(folder + "/cloud.sqlite")
    , phones { { folder + "/anna", "Real Anna" }, { folder + "/ben", "Real Ben" } }
{
}

void RaceStory::Play(int races)
{
    VisitBoth(Task::Look); // they get their accounts
    for (race = 1; race <= races; ++race)
        Race();
    for (const RacePhone& phone : phones)
        fmt::print("{}: {} prizes in {} races, {} times the first\n", phone.Name(),
            phone.Saved("TotalRaceReward"), races, phone.Saved("Key_RaceWinTimes"));
}

void RaceStory::Race()
{
    // These counters run on over all races, so what this race brings is the difference to them.
    const std::vector<int> prizes = Saved("TotalRaceReward"), wins = Saved("Key_RaceWinTimes");
    server.troublePercent = 20;
    Visit(Task::Join, 30);
    server.troublePercent = 0;
    VisitBoth(Task::Join);
    CheckSeats();
    // About half of the races are played without trouble, the others with 20 percent.
    server.troublePercent = Below(2) * 20;
    for (int visits = Below(4); visits > 0; --visits)
        Visit(Task::Play, 50);
    server.troublePercent = 0;
    // Each after the other has told his points. What a killed game has sent can arrive late.
    for (int looks = 0; looks < 4 && (looks < 2 || !SeeTheSame()); ++looks)
        VisitBoth(Task::Look);
    // At most four rounds of looking have gone before, and the first two are made in any case.
    Check(SeeTheSame(), "they see different points: " + phones[0].Seen().dump() + phones[1].Seen().dump());
    server.troublePercent = 20;
    Visit(Task::Arrive, 50);
    server.troublePercent = 0;
    VisitBoth(Task::Arrive);
    CheckPrizes(prizes, wins);
}

void RaceStory::Visit(Task task, int killPercent)
{
    // About one round in eight goes to an address without the server, for both phones alike, as if
    // they were offline.
    const bool isCutOff = Below(8) == 0;
    // Both are started before either is waited for, so that their requests can cross at the
    // server.
    for (RacePhone& phone : phones)
        phone.Visit(isCutOff ? "http://127.0.0.1:1" : server.Url(), task);
    for (RacePhone& phone : phones)
        if (Below(100) < killPercent) {
            // The kill comes after 0 to 599 milliseconds, so it can hit any stage of the visit or
            // come after its end.
            std::this_thread::sleep_for(std::chrono::milliseconds(Below(600)));
            phone.Kill();
        } else
            phone.WaitForEnd();
}

void RaceStory::VisitBoth(Task task)
{
    const int first = Below(2);
    for (const int i : { first, 1 - first }) {
        phones[i].Visit(server.Url(), task);
        phones[i].WaitForEnd();
    }
}

// --- What must hold ---

void RaceStory::Check(bool isTrue, const std::string& what) const
{
    if (!isTrue)
        throw std::runtime_error(fmt::format("race {}: {}", race, what));
}

void RaceStory::CheckSeats()
{
    std::map<std::string, int> racesOf;
    std::string room;
    for (const Json& racer : server.Records("RacePlayerTable")) {
        if (racer.contains("finish"))
            continue;
        // Counts and compares in one step: a second unfinished seat under the same name makes 2
        // and fails.
        Check(++racesOf[racer["name"]] == 1, "somebody has two seats");
        Check(room.empty() || racer["roomId"] == room, "they are in different rooms");
        room = racer["roomId"];
    }
    Check(racesOf.size() == 2, "somebody has no seat");
}

// Whose race is over no longer looks at the others.
bool RaceStory::SeeTheSame()
{
    for (const Json& racer : server.Records("RacePlayerTable")) {
        if (racer.contains("finish"))
            continue;
        for (const RacePhone& phone : phones) {
            const Json seen = phone.Seen();
            if (seen["state"] == Racing && seen["scores"][racer["name"].get<std::string>()] != racer["score"])
                return false;
        }
    }
    return true;
}

void RaceStory::CheckPrizes(const std::vector<int>& prizes, const std::vector<int>& wins) const
{
    const std::vector<int> prizesNow = Saved("TotalRaceReward"), winsNow = Saved("Key_RaceWinTimes");
    // A race may bring no prize, so a rise of 0 passes like a rise of 1, while 5 to 7 fails. The
    // wins are added up over both phones, because one of them at most can be the first.
    for (std::size_t i = 0; i < prizes.size(); ++i)
        Check(prizesNow[i] - prizes[i] <= 1, phones[i].Name() + " has got two prizes");
    Check(winsNow[0] + winsNow[1] - wins[0] - wins[1] <= 1, "both were the first");
}

std::vector<int> RaceStory::Saved(const char* key) const
{
    return { phones[0].Saved(key), phones[1].Saved(key) };
}
