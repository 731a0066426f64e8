#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "local_services/cloud/CloudServer.h"
#include "support/CloudPlayer.h"
#include "support/TestFolder.h"
#include "support/TestServer.h"

#include <gtest/gtest.h>

namespace {
// Players who try what they can do on the server.
class PlayersRightsTest : public testing::Test {
protected:
    PlayersRightsTest() { cloud.Serve(server); }

    CloudPlayer Enter(const std::string& name) const { return { server.Url(), name }; }

    TestFolder folder;
    CloudServer cloud { ":memory:" };
    TestServer server;
};

const char *Users = "RaceUserTable", *Rooms = "RaceRoomTable", *Racers = "RacePlayerTable";
}

// Anybody can give his account the name that a platform has for one of its players.
TEST_F(PlayersRightsTest, LettersReachTheirAddresseeAlone)
{
    const Json signedIn
        = Enter("somebody").Post("/platforms/google/sign-in", { { "player", "Anna" } }).content;
    const std::string name = signedIn["id"];
    const CloudPlayer impostor = Enter(name), anna { server.Url(), name, signedIn["proof"], "google" };
    Files::Write(folder / "makers.json",
        Json {
            { "GameMailTable", { { "hers", { { "Account", name } } }, { "news", { { "Account", "0" } } } } },
            { "LocalizationMailTable", { { "words", { { "MailID", "hers" } } } } } }
            .dump());
    cloud.Provide(folder / "makers.json");
    EXPECT_EQ(anna.Find("GameMailTable").size(), 2u);
    EXPECT_EQ(anna.Find("LocalizationMailTable").size(), 1u);
    EXPECT_EQ(impostor.Find("GameMailTable").size(), 1u);
    EXPECT_EQ(impostor.Find("LocalizationMailTable").size(), 0u);

    EXPECT_EQ(anna.Delete("/api/apps/test/users/me"), 200);
    EXPECT_EQ(impostor.Find("GameMailTable").size(), 1u) << "he inherits from her";
}

TEST_F(PlayersRightsTest, RacersChangeNothingButTheirOwnEntry)
{
    const CloudPlayer anna = Enter("anna"), ben = Enter("ben"), thief = Enter("thief");
    const Json hers = anna.Join(), his = ben.Join();
    ASSERT_EQ(hers["room"]["_id"], his["room"]["_id"]);

    EXPECT_EQ(ben.Change(Racers, hers["player"], { { "score", 9 } }).status, 403);
    EXPECT_EQ(ben.Change(Racers, his["player"], { { "userId", anna.id } }).status, 403);
    EXPECT_EQ(ben.Change(Users, hers["user"], { { "roomId", "" } }).status, 403);
    EXPECT_EQ(ben.Change(Users, his["user"], { { "roomId", "another" } }).status, 403);
    EXPECT_EQ(ben.Change(Rooms, his["room"], { { "count", 0 } }).status, 403);
    EXPECT_EQ(thief.Change(Rooms, his["room"], { { "state", 1 } }).status, 403);
    for (const char* table : { Users, Rooms, Racers }) {
        const Json racer { { "userId", anna.id }, { "roomId", his["room"]["_id"] }, { "score", 9 } };
        EXPECT_EQ(ben.Post(CloudPlayer::Table(table) + "objects", racer).status, 403) << table;
        EXPECT_EQ(ben.Delete(CloudPlayer::Table(table) + "objects/x"), 403) << table;
    }
    EXPECT_EQ(ben.Change(Rooms, his["room"], { { "state", 1 } }).status, 200);
}

TEST_F(PlayersRightsTest, AScoreRisesAsFastAsOneCanPlay)
{
    const RaceRules& rules = cloud.Rules();
    const CloudPlayer anna = Enter("anna");
    const Json racer = anna.Join()["player"];
    const auto score = [&](const Json& value) { return anna.Change(Racers, racer, { { "score", value } }); };
    EXPECT_EQ(score(rules.pointsAtOnce).status, 200);
    for (const Json& wrong : { Json(rules.totalScore), Json(1ULL << 63), Json("9"), Json(9.5), Json() })
        EXPECT_EQ(score(wrong).status, 403) << wrong;
    Clock::Shift(3600 * TicksPerSecond);
    EXPECT_EQ(score(rules.totalScore + 1).status, 403);
    EXPECT_EQ(score(rules.totalScore).status, 200);
    // Another phone of hers can be behind.
    EXPECT_EQ(score(7).content["score"], rules.totalScore);
    Clock::Shift(-3600 * TicksPerSecond);
}

// In the same second. No account here needs a password, which would take the server its time.
TEST_F(PlayersRightsTest, AHundredPlayersFindTheirSeatsAtOnce)
{
    constexpr std::size_t Count = 100;
    const CloudPlayer platform = Enter("platform");
    std::vector<CloudPlayer> players;
    for (std::size_t i = 0; i < Count; ++i) {
        const Json known
            = platform.Post("/platforms/google/sign-in", { { "player", std::to_string(i) } }).content;
        players.emplace_back(server.Url(), known["id"], known["proof"], "google");
    }
    std::vector<std::string> rooms(Count);
    std::vector<std::thread> phones;
    for (std::size_t i = 0; i < Count; ++i)
        phones.emplace_back([&, i] {
            Json seat; // who is not heard in the crowd asks again
            while (seat.is_null())
                seat = players[i].Join();
            rooms[i] = seat.at("room").at("_id");
        });
    for (std::thread& phone : phones)
        phone.join();
    std::map<std::string, int> taken;
    for (const std::string& room : rooms)
        ++taken[room];
    EXPECT_EQ(taken.size(), Count / static_cast<std::size_t>(cloud.Rules().seats)) << "somebody waits alone";
    for (const auto& [room, count] : taken)
        EXPECT_EQ(count, cloud.Rules().seats);
}

// At equal scores the one who had it first is ahead, whatever he does afterwards.
TEST_F(PlayersRightsTest, OnlyPointsMoveAnEntrysTime)
{
    const CloudPlayer anna = Enter("anna");
    const Json racer = anna.Join()["player"];
    const Json scored = anna.Change(Racers, racer, { { "score", 9 } }).content;
    EXPECT_GT(scored["_modified"], racer["_modified"]);
    for (const Json& change : { Json { { "name", "Ann" }, { "score", 9 } }, Json { { "finish", true } } })
        EXPECT_EQ(anna.Change(Racers, racer, change).content["_modified"], scored["_modified"]);
    EXPECT_EQ(anna.Change(Racers, racer, { { "score", 10 } }).content["score"], 9) << "after the finish";
}

TEST_F(PlayersRightsTest, EverybodyHasOneSeatAndLeavesNoneBehind)
{
    const auto seats = static_cast<std::size_t>(cloud.Rules().seats);
    std::vector<CloudPlayer> players;
    std::map<std::string, std::size_t> rooms;
    for (std::size_t i = 0; i <= seats; ++i) {
        players.push_back(Enter("player" + std::to_string(i)));
        ++rooms[players.back().Join()["room"]["_id"]];
    }
    const Json seat = players[0].Join(); // his first answer was lost
    const std::string room = seat["room"]["_id"];
    ASSERT_EQ(rooms.size(), 2u);
    EXPECT_EQ(rooms[room], seats);
    EXPECT_EQ(seat["room"]["state"], 1) << "a full room starts";

    // One goes on to the next race, one for ever. The room stays for the others, although he opened it.
    const Json nextSeat = players[1].Join(room);
    const std::string next = nextSeat["room"]["_id"];
    EXPECT_NE(next, room);
    players[1].Change(Users, nextSeat["user"], { { "roomId", "" } }); // another phone leaves the race before
    EXPECT_EQ(players[1].Join()["room"]["_id"], next);
    EXPECT_NE(players[1].Join(next)["room"]["_id"], next) << "it still has free seats, but he was there";
    EXPECT_EQ(players[0].Delete("/api/apps/test/users/me"), 200);
    const std::vector<Json> left = players[2].Find(Racers, room);
    EXPECT_EQ(left.size(), seats - 1);
    EXPECT_EQ(std::ranges::count_if(left, [](const Json& racer) { return racer.contains("finish"); }), 1);
    EXPECT_EQ(players[2].Join()["room"]["count"], seats - 1);

    // Nobody comes to those who wait no longer.
    const std::string waiting = players.back().Join()["room"]["_id"];
    Clock::Shift(600 * TicksPerSecond);
    EXPECT_NE(Enter("late").Join()["room"]["_id"], waiting);
    Clock::Shift(-600 * TicksPerSecond);
}
