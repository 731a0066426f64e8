#include "board/BoardTest.h"

#include "economy/HeartConfig.h"
#include "engine/core/Routine.h"
#include "engine/files/Preferences.h"
#include "events/week_challenge/WeekChallengeSettingData.h"
#include "home/RoomProjectSettingData.h"
#include "shop/FlashSalesManager.h"
#include "shop/gifts/StartGiftSettingData.h"

#include <map>

namespace {
using Container = MergeData::ContainerItem;

constexpr Ticks Morning = 638'000'000'000'000'000;

MergeData TestItems()
{
    MergeData data;
    const auto addGroup = [&data](int group, int maxLevel) {
        data.groupConfig[group]
            = { .maxLevel = maxLevel, .name = "Group" + std::to_string(group), .resName = "item_" };
    };
    for (const auto& [group, maxLevel] :
        { std::pair { 3, 6 }, { 4, 8 }, { 5, 5 }, { 11, 4 }, { 20, 3 }, { 23, 2 }, { 24, 3 }, { 30, 3 },
            { 31, 0 }, { 32, 2 }, { 49, 2 }, { 50, 3 }, { 51, 2 }, { 53, 0 }, { 54, 0 }, { 59, 0 }, { 60, 3 },
            { 61, 2 }, { 62, 0 }, { 63, 1 }, { 64, 1 }, { 65, 1 } })
        addGroup(group, maxLevel);

    for (int level = 0; level <= 6; ++level)
        data.containerConfig[300 + level]
            = { .energy = 1, .times = 9, .cd = 90, .products = { { 400, 8 }, { 500, 1 } }, .cdPart = 3 };
    data.containerConfig[6301]
        = { .isAuto = true, .autoTimes = 3, .autoCd = 60, .autoCdPrice = 12, .autoProducts = { { 500, 1 } } };
    data.containerConfig[6401]
        = { .energy = 1, .times = 1, .products = { { 500, 3 } }, .overType = Container::OverType::Explode };
    data.containerConfig[6501] = { .energy = 1,
        .times = 1,
        .products = { { 400, 1 } },
        .overType = Container::OverType::BecomeNew,
        .overItem = { 6000, 1 } };
    for (int level = 0; level <= 3; ++level)
        data.collectConfig[2000 + level] = { MergeData::CollectType::Coin, 25 << level };
    data.collectConfig[1100] = { MergeData::CollectType::Exp, 1 };
    for (int level = 0; level <= 2; ++level)
        data.giftConfig[6100 + level]
            = { .type = MergeData::ProductType::ByCount, .lockTime = 60, .products = { { 400, 2 + level } } };
    data.giftConfig[6200]
        = { .type = MergeData::ProductType::ByCount, .products = { { 400, 1 }, { 500, 1 } } };
    for (int level = 0; level <= 2; ++level)
        data.giftConfig[2300 + level]
            = { .type = MergeData::ProductType::ByCount, .products = { { 500, 1 } } };
    data.specialConfig[3100] = { MergeData::SpecialGameItem::Scissor, 0 };
    data.specialConfig[3202] = { MergeData::SpecialGameItem::Refill, 2 };
    data.specialConfig[5102] = { MergeData::SpecialGameItem::CopyCam, 2 };
    data.specialConfig[5003] = { MergeData::SpecialGameItem::InfiniteHeart, 3 };
    data.specialConfig[5300] = { MergeData::SpecialGameItem::MagicHat, 0 };
    data.baseContainers = { 3, 0, 6, 9, 15, 17 };
    data.groupConfig[4].isMainItem = true;
    data.groupConfig[53].comesAtOnce = data.groupConfig[59].comesAtOnce = true;
    return data;
}

MergeLevel TestLevels()
{
    MergeLevel table;
    for (int level = 1; level <= 40; ++level)
        table.levelConfigs.push_back({ .exp = level * 10, .rewards = { MergeReward::Item(400) } });
    return table;
}
}

BoardTest::BoardTest()
{
    Clock::UseVirtualTime(Morning);
    Clock::BeginFrame(10);
    Random::Seed(7);
    GameDebug::CloseLog(true);
    DB::Open(folder / "save.json");
    Preferences::Open(folder / "preferences");
    countDowns.Load();
    DB::SetString("UserMergeData", RecordText(UserMergeData {}));

    ModuleSwitch::Instance = std::make_shared<ModuleSwitch>();
    ChainSettingData::Instance = std::make_shared<ChainSettingData>();
    NewBubbleSettingData::Instance = std::make_shared<NewBubbleSettingData>();
    RoomProjectSettingData::Instance = std::make_shared<RoomProjectSettingData>();
    HeartConfig::Instance = std::make_shared<HeartConfig>();
    MergeBaseSettingData::Instance = std::make_shared<MergeBaseSettingData>();
    StartGiftSettingData::Instance = std::make_shared<StartGiftSettingData>();
    WeekChallengeSettingData::Instance = std::make_shared<WeekChallengeSettingData>();
    MergeBaseSettingData::Instance->refillItemConfig = { 0, 0, 40 };
    MergeBaseSettingData::Instance->copyCamConfig = { 0, 0, 3 };
    MergeBaseSettingData::Instance->magicHatDuration = 600;
    user = {};
    user.mergeLevel = 10;
    user.coins = user.diamond = 100;
    HeartManager::heartCount = HeartManager::MaxCount = 100;

    items = std::make_unique<MergeDataManager>(TestItems(), MergeBagConfig {});
    levels = std::make_unique<MergeLevelManager>(TestLevels());
    rewards = std::make_unique<GameRewardManager>();
    GameRewardManager::OnShow = nullptr; // a game that ran before had windows
    auto testView = std::make_unique<TestView>();
    auto testScreen = std::make_unique<TestScreen>();
    view = testView.get();
    screen = testScreen.get();
    board = std::make_unique<MergeLogic>(std::move(testView), std::move(testScreen));
    orders = std::make_unique<MergeTaskManager>(MergeTask {});
    board->ShowMergeArea();
}

BoardTest::~BoardTest()
{
    Routine::StopAll(); // what waits for a later frame
    FlashSalesManager::Forget();
    orders = nullptr;
    board = nullptr;
}

UserMergeData::MergeItem& BoardTest::Put(Position cell, int mergeId, int lockLevel, bool inBag)
{
    board->SetMergeItem(cell, mergeId / 100, mergeId % 100, inBag);
    UserMergeData::MergeItem& item = *board->GetMergeItem(cell, inBag);
    if (lockLevel > 0) {
        item.lockLevel = lockLevel;
        board->RefreshItemCount();
        board->OnItemCountChange();
    }
    return item;
}

void BoardTest::Fill(int mergeId)
{
    for (const Position cell : BoardCells)
        if (!board->GetAreaItem(cell))
            Put(cell, mergeId);
}

int BoardTest::At(Position cell, bool inBag) const
{
    const auto item = board->GetMergeItem(cell, inBag);
    return item ? item->Id() : -1;
}

int BoardTest::Count(int mergeId) const
{
    return board->userMergeData->mergeItems.CountIf(
        [mergeId](const auto& item) { return item && item->Id() == mergeId; });
}

void BoardTest::ExpectCountsAreRight()
{
    const auto counts = [this] {
        std::map<int, int> byId;
        for (const auto& [mergeId, count] : board->dictItemCount)
            byId[mergeId] = count;
        return byId;
    };
    const std::map<int, int> kept = counts();
    board->RefreshItemCount();
    EXPECT_EQ(kept, counts());
}

Touch BoardTest::TouchAt(Position cell)
{
    const Vec3 point = MergeLogic::Instance()->GameAreaOffset() + MergeLogic::Instance()->GetPos(cell);
    return { .position = { point.x, point.y } };
}

void BoardTest::Press(Position cell)
{
    board->OnTouchBegin(TouchAt(cell));
}
void BoardTest::Move(Position cell)
{
    board->OnTouchMove(TouchAt(cell));
}
void BoardTest::Release(Position cell)
{
    board->OnTouchEnd(TouchAt(cell));
}

void BoardTest::Tap(Position cell)
{
    Wait(2);
    Press(cell);
    Release(cell);
}

void BoardTest::DoubleTap(Position cell)
{
    Tap(cell);
    Wait(0.2);
    Press(cell);
    Release(cell);
}

void BoardTest::Drag(Position from, Position to)
{
    Press(from);
    Move(from);
    Move(to);
    Release(to);
}

void BoardTest::DragToBagButton(Position from)
{
    view->isOnBagButton = true;
    Press(from);
    Move(from);
    Release({ 3, 20 });
    view->isOnBagButton = false;
}

void BoardTest::Wait(double seconds)
{
    Clock::BeginFrame(seconds);
}

TaskItemPtr BoardTest::AddOrder(int id, std::vector<int> wanted, int stars)
{
    MergeTask::TaskItem order { .id = id };
    for (const int mergeId : wanted)
        order.collects.push_back({ mergeId, 1 });
    order.rewards.push_back({ .type = MergeReward::RewardType::Star, .count = stars });
    orders->mergeTask.taskItems.push_back(order);
    orders->AddCurrentTasks(id, MergeTask::TaskType::Main);
    return orders->currentTasks.back();
}
