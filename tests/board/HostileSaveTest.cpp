#include "board/BoardTest.h"

#include "merging/GameRandom.h"

using HostileSaveTest = BoardTest;

namespace {
// A value somewhere in the text becomes another one.
void Spoil(Json& json)
{
    if (json.is_structured() && !json.empty() && GameRandom::Range(0, 12) > 0) {
        auto member = json.begin();
        std::advance(member, GameRandom::Range(0, static_cast<int>(json.size())));
        Spoil(*member);
        return;
    }
    const Json values[] { -1, 0, 1, 2, 63, 99, 5400, 999999, 2147483647, -2147483648, 9223372036854775807,
        nullptr, "x", true, 1.5, Json::array(), Json::object(), Json::array({ 300, -7, 99999999 }) };
    json = values[GameRandom::Range(0, std::size(values))];
}
}

// However a saved board was damaged, it can be played.
TEST_F(HostileSaveTest, IsRepairedOrRefused)
{
    for (const int mergeId : { 300, 302, 400, 401, 401, 500, 2000, 6100, 6200, 6301, 6401, 5300, 5400, 300 })
        Put(board->GetEmptyAreaPos(), mergeId);
    MergeReward::Item(5400, 2).Accept("Test");
    board->PushToBag({ 0, 2 }, { 0, 0 });
    const Json whole = Json::parse(RecordText(*board->userMergeData));
    for (int round = 0; round < 500; ++round) {
        SCOPED_TRACE(round);
        Json spoilt = whole;
        for (int i = GameRandom::Range(0, 6); i >= 0; --i)
            Spoil(spoilt);
        DB::SetString("UserMergeData", spoilt.dump());
        try {
            board->LoadUserData();
        } catch (const std::runtime_error&) {
            continue; // unreadable: the game goes on with the start board, which this test has not
        }
        board->RefreshItemCount();
        for (int move = 0; move < 12; ++move) {
            const Position from = BoardCells[GameRandom::Range(0, 63)],
                           to = BoardCells[GameRandom::Range(0, 63)];
            move % 3 == 0 ? Drag(from, to) : DoubleTap(from);
            Wait(20);
            board->Update();
            board->AddRewardToArea();
        }
        ExpectCountsAreRight();
        board->SaveUserData();
        if (HasFailure())
            return;
    }
}
