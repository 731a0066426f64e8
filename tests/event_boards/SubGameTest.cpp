#include "event_boards/SubGameLogic.h"

#include "board/BoardTest.h"
#include "events/SubGameSettingData.h"
#include "framework/QVProject.h"
#include "shell/ActivityManager.h"
#include "shell/StartGame.h"
#include "shop/purchases/PurchasePlace.h"
#include "soak/HeadlessGame.h"
#include "soak/SubGamePlayer.h"

namespace {
using SubGame = SubGameManager::SubGame;
using RewardType = MergeReward::RewardType;

constexpr int Cart = 4200, Stone = 400, Jewel = 402;

MergeTask::TaskItem Task(std::vector<int> wanted, int coins)
{
    MergeTask::TaskItem task { .rewards = { { .type = RewardType::Coin, .count = coins } } };
    for (const int mergeId : wanted)
        task.collects.push_back({ mergeId, 1 });
    return task;
}

class SubGameTest : public BoardTest {
protected:
    SubGameTest()
    {
        items->mergeData.groupConfig[Cart / 100] = { .maxLevel = 2, .name = "Carts", .resName = "item_" };
        items->mergeData.containerConfig[Cart]
            = { .energy = 0, .times = 4, .cd = 3600, .products = { { Stone, 1 } }, .cdPart = 2 };
        auto settings = std::make_shared<SubGameSettingData>();
        settings->JewelMinerTask = { Task({ Stone + 1 }, 10), Task({ Jewel, Jewel }, 1000) };
        settings->MasterBuilderTask = { Task({ Stone }, 7), Task({ Jewel }, 500) };
        SubGameSettingData::Instance = settings;
        user.coins = 0;
        SubGameManager::InitCountDown();
    }
    ~SubGameTest() override { SubGameSettingData::Instance = nullptr; }

    // As the player left it.
    static void Save(SubGame game, const std::vector<int>& mergeIds)
    {
        const auto data = SubGameData::Make(game);
        for (std::size_t i = 0; i < mergeIds.size(); ++i)
            data->mergeItems[{ static_cast<int>(i), 0 }] = BoardItem::Of(mergeIds[i]);
        data->SaveUserData();
    }
    static std::unique_ptr<SubGameLogic> Open(SubGame game)
    {
        auto board = std::make_unique<SubGameLogic>(
            game, std::make_unique<MergeView>(), std::make_unique<SubGameScreen>());
        board->ShowMergeArea();
        return board;
    }
    void ForgetCountDowns()
    {
        for (const char* name : { "EndCountDownJewelMiner", "EndCountDownMasterBuilder" })
            countDowns.RemoveCountDown(name, CountDownManager::CountDownType::Local);
        for (int frame = 0; frame < 2; ++frame) // the first sees that the clock has jumped
            countDowns.Update();
    }
    void PassMidnight()
    {
        Clock::BeginFrame(static_cast<double>(countDowns.TodayTimeRemainingSecond()) - 1);
        countDowns.Update();
        Clock::BeginFrame(3);
        countDowns.Update();
    }

    ActivityManager calendar { QVProject {}, [] {} }; // without events: they are always open
};
}

TEST_F(SubGameTest, IsWonOnce)
{
    Save(SubGame::JewelMiner, { Jewel, Jewel - 1, Jewel - 1, Stone });
    auto game = Open(SubGame::JewelMiner);
    game->Update();
    EXPECT_EQ(game->CurrentFlow(), SubGameLogic::GameFlow::Playing) << "of two that are wanted, one is there";
    game->MergeItem({ 1, 0 }, { 2, 0 }, true);
    Wait(1);
    game->Update();
    EXPECT_EQ(user.coins, 1000);
    EXPECT_EQ(game->GetAreaItemCount(Jewel), 0);

    // He leaves before he was told, and the save is written once more.
    game->UnloadGame();
    game->SaveUserData();
    EXPECT_TRUE(game->IsGone());
    EXPECT_FALSE(SubGameManager::JoinedGame(SubGame::JewelMiner));
    EXPECT_TRUE(SubGameManager::IsFinished(SubGame::JewelMiner));
    game = nullptr;
    PassMidnight();
    EXPECT_FALSE(SubGameManager::HasReward(SubGame::JewelMiner));
    EXPECT_FALSE(SubGameManager::IsFinished(SubGame::JewelMiner)) << "the next day brings a new game";
    EXPECT_EQ(user.coins, 1000);
}

TEST_F(SubGameTest, SomeOffersNameItAsThePlaceOfAPurchase)
{
    board->HideMergeArea(false);
    Save(SubGame::JewelMiner, { Stone });
    const auto game = Open(SubGame::JewelMiner);
    EXPECT_EQ(WithPlace("EnergyGift"), "EnergyGiftInSubGame");
    EXPECT_EQ(WithBoardOrHud("PiggyBank"), "PiggyBankInHud");
}

TEST_F(SubGameTest, MidnightRewardsEachGameForItsOwnBoard)
{
    for (const SubGame open : { SubGame::JewelMiner, SubGame::MasterBuilder, SubGame::Max }) {
        SCOPED_TRACE(static_cast<int>(open));
        user.coins = 0;
        Save(SubGame::JewelMiner, { Stone + 1, Jewel });
        Save(SubGame::MasterBuilder, { Stone });
        const auto game = open == SubGame::Max ? nullptr : Open(open);
        PassMidnight();
        PassMidnight();
        for (const SubGame each : { SubGame::JewelMiner, SubGame::MasterBuilder }) {
            if (game) {
                game->Update();
                game->SaveUserData();
            }
            EXPECT_FALSE(SubGameManager::JoinedGame(each)) << "yesterday's board is not today's";
            EXPECT_FALSE(SubGameManager::IsFinished(each));
            ASSERT_TRUE(SubGameManager::HasReward(each));
            SubGameManager::AcceptReward(each);
            EXPECT_FALSE(SubGameManager::HasReward(each));
        }
        EXPECT_EQ(user.coins, 17);
    }
}

// Its rewards could not be kept.
TEST_F(SubGameTest, NoGameIsSettledWhileAnotherSaveIsOnItsWay)
{
    Save(SubGame::JewelMiner, { Stone + 1 });
    DB::LockWrite();
    PassMidnight();
    DB::UnlockWrite();
    SubGameManager::OnEnterGame();
    EXPECT_FALSE(SubGameManager::JoinedGame(SubGame::JewelMiner));
    EXPECT_TRUE(SubGameManager::HasReward(SubGame::JewelMiner));
}

TEST_F(SubGameTest, ABoardThatIsLeftAtMidnightStaysYesterdays)
{
    Save(SubGame::JewelMiner, { Stone + 1 });
    const auto game = Open(SubGame::JewelMiner);
    game->UnloadGame();
    PassMidnight();
    game->SaveUserData(); // it still fades
    EXPECT_FALSE(SubGameManager::JoinedGame(SubGame::JewelMiner));
    EXPECT_TRUE(SubGameManager::HasReward(SubGame::JewelMiner));
}

TEST_F(SubGameTest, AGameBelongsToItsDayWhateverPhoneAndClockSay)
{
    Save(SubGame::JewelMiner, { Stone + 1 });
    SubGameManager::SetFinished(SubGame::MasterBuilder, true);
    const auto enter = [this](Ticks shift) {
        Clock::Shift(shift);
        ForgetCountDowns();
        SubGameManager::OnEnterGame();
        SubGameManager::InitCountDown();
    };
    for (const Ticks shift : { Ticks { 0 }, -TicksPerDay, TicksPerDay }) {
        enter(shift); // first with the save on another phone
        EXPECT_TRUE(SubGameManager::JoinedGame(SubGame::JewelMiner));
        EXPECT_TRUE(SubGameManager::IsFinished(SubGame::MasterBuilder));
        EXPECT_NE(SubGameManager::GetTimeStr(SubGame::JewelMiner), "");
    }
    enter(TicksPerDay);
    EXPECT_FALSE(SubGameManager::JoinedGame(SubGame::JewelMiner));
    EXPECT_FALSE(SubGameManager::IsFinished(SubGame::MasterBuilder));
    EXPECT_EQ(SubGameManager::GetRewards(SubGame::JewelMiner).size(), 1);
}

TEST_F(SubGameTest, RewardsOfADayThatEndedUnseenWaitUntilTheyAreTaken)
{
    Save(SubGame::MasterBuilder, { Stone });
    ForgetCountDowns(); // those of a phone that was off are gone without a word
    Clock::Shift(TicksPerDay);
    SubGameManager::InitCountDown();
    SubGameManager::OnEnterGame();
    user.SaveUserData();
    DB::Open(folder / "save.json");
    SubGameManager::OnEnterGame();
    const std::vector<MergeReward> waiting = SubGameManager::GetRewards(SubGame::MasterBuilder);
    ASSERT_EQ(waiting.size(), 1);
    EXPECT_EQ(waiting[0].count, 7);

    SubGameManager::AddReward(SubGame::MasterBuilder, MergeReward::Item(Stone));
    SubGameManager::AddReward(SubGame::MasterBuilder, { .type = RewardType::Coin, .count = 3 });
    SubGameManager::AddReward(SubGame::MasterBuilder, MergeReward::Item(Jewel));
    SubGameManager::AddReward(SubGame::MasterBuilder, MergeReward::Item(Stone, 2));
    std::vector<int> counts;
    for (const MergeReward& reward : SubGameManager::GetRewards(SubGame::MasterBuilder))
        counts.push_back(reward.count);
    EXPECT_EQ(counts, (std::vector { 10, 3, 1 }));
}

TEST_F(SubGameTest, LeavingAndComingBackCostsNothing)
{
    Save(SubGame::JewelMiner, { Cart, Stone });
    HeartManager::heartCount = 0; // the carts take none
    std::string before;
    for (int i = 0; i < 4; ++i) {
        const auto game = Open(SubGame::JewelMiner);
        if (!before.empty())
            EXPECT_EQ(RecordText(game->AreaItems()), before);
        EXPECT_TRUE(game->ContainerProduce({ 0, 0 }));
        before = RecordText(game->AreaItems());
        game->UnloadGame();
    }
    EXPECT_FALSE(Open(SubGame::JewelMiner)->ContainerProduce({ 0, 0 }));
    EXPECT_FALSE(SubGameManager::NeedPopTips(SubGame::JewelMiner));
    Wait(1800);
    Open(SubGame::JewelMiner)->Update();
}

// With the real boards. More days are for build/release/bin/soak.
TEST(SubGamePlayerTest, WinsOnOneDayWithoutPaying)
{
    constexpr int Days = 3;
    const TestFolder folder;
    Random::Seed(7);
    HeadlessGame game(DefaultOptions().contentFolder, folder / "");
    SubGamePlayer player(game);
    for (const SubGame which : { SubGame::JewelMiner, SubGame::MasterBuilder })
        for (int i = 0; i < Days; ++i) {
            const SubGamePlayer::Day day = player.Play(which);
            EXPECT_TRUE(day.isWon) << day.left;
            EXPECT_EQ(day.fault, "") << day.left;
        }
}
