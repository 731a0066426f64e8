#include "board_panels/UIMergeItemBar.h"

#include "board_panels/BoardWindowTest.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "sdk/TestAds.h"

#include <functional>

namespace {
using Item = UserMergeData::MergeItem;
constexpr Position Cell { 3, 4 };

struct EventSettings {
    EventSettings()
    {
        ModuleSwitch::Instance = std::make_shared<ModuleSwitch>();
        ChainSettingData::Instance = std::make_shared<ChainSettingData>();
        BattlePassSettingData::Instance = std::make_shared<BattlePassSettingData>();
        WeekChallengeSettingData::Instance = std::make_shared<WeekChallengeSettingData>();
    }
};
struct Events : EventSettings {
    BattlePassManager battlePass;
    MergeRaceManager race;
    WeekChallengeManager weekChallenge;
};

class ItemBarTest : private Events, public BoardWindowTest<UIMergeItemBar> {
protected:
    ItemBarTest()
    {
        MergeBaseSettingData::Instance->SkipConfig = 50;
        user.SetFreeCDChance(0);
        items->mergeData.valueConfig[TestItem::Plain] = 12;
    }

    ~ItemBarTest() override { WithdrawAds(); }

    void Select(Position cell)
    {
        board->SetSelectPos(cell);
        window->SetSelectPos(cell, false);
    }
    // As in a running game: the board's timers and the bar's own.
    void Pass(int seconds)
    {
        for (int i = 0; i < seconds; ++i) {
            Clock::BeginFrame(1);
            board->SecondUpdate();
            windows.Update();
        }
    }
    static Ticks In(int seconds) { return Clock::UtcNow() + seconds * TicksPerSecond; }

    // The buttons beside the item, each with its text.
    std::string Buttons() const
    {
        std::string shown;
        for (const auto& button : Part("ButtonGroup")->Children()) {
            if (!button->IsActive() || !IsShown("ButtonGroup"))
                continue;
            shown += (shown.empty() ? "" : ", ") + button->Name().substr(6);
            for (const Text* text : button->GetAllInChildren<Text>(false))
                if (text->GetNode().Name().starts_with("Text"))
                    shown += " " + text->Value();
        }
        return shown;
    }
};

TEST_F(ItemBarTest, OffersWhatCanBeDoneWithAnItem)
{
    const auto nothing = [](Item&) {};
    const auto rest = [](Item& producer) {
        producer.products.clear();
        producer.containerCdPart = { In(101) };
    };
    const auto openIn = [](int seconds) {
        return [seconds](Item& gift) {
            gift.giftLock = false;
            gift.giftCd = In(seconds);
        };
    };
    const auto bubble = [](Item& item) {
        item.rewardFromId = 2400;
        item.rewardCd = In(30);
        item.groupId = -1;
    };
    struct Case {
        int mergeId;
        std::function<void(Item&)> change;
        std::string buttons, text;
    };
    const Case cases[] {
        { TestItem::Plain, nothing, "Sell +12", "UIMergeItemBar_ItemTip" },
        { TestItem::Other, nothing, "Sell +1", "UIMergeItemBar_ItemTip" },
        { TestItem::Plain, [](Item& item) { item.lockLevel = 1; }, "", "UIMergeItemBar_ItemTip" },
        { TestItem::Plain + 8, nothing, "Sell +256", "UIMergeItemBar_ItemTipMax" },
        { TestItem::Producer, nothing, "", "UIMergeItemBar_Container" },
        { TestItem::Producer, rest, "SkipCd 3", "UIMergeItemBar_ContainerCD" },
        { TestItem::Coins, nothing, "InfoBig", "UIMergeItemBar_SpItem" },
        { TestItem::Coins + 3, nothing, "InfoBig", "UIMergeItemBar_SpItemMax" },
        { TestItem::Chest, nothing, "Unlock 1m", "UIMergeItemBar_RewardBox_Close" },
        { TestItem::Chest, openIn(120), "OpenNow 3", "UIMergeItemBar_RewardBox_Waitting" },
        { TestItem::Plain, bubble, "Cell 20, BreakBubble", "UIMergeItemBar_Bubble" },
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text + " of " + std::to_string(c.mergeId));
        c.change(Put(Cell, c.mergeId));
        Select(Cell);
        EXPECT_EQ(Buttons(), c.buttons);
        EXPECT_TRUE(Says("TextItemInfo", c.text)) << TextOf("TextItemInfo");
    }
    Select({ 0, 0 });
    EXPECT_EQ(Buttons(), "");
    EXPECT_TRUE(Says("TextItemInfo", "UIMergeItemBar_Empty"));
    EXPECT_FALSE(IsShown("FrontImageBg"));
    EXPECT_FALSE(IsShown("TimeTransform"));
}

TEST_F(ItemBarTest, AdvertsHelpWhoeverWatchesThem)
{
    TestAds* ads = OfferAds();
    NewBubbleSettingData::Instance->canWatchBubbleCost = 20;
    struct Case {
        int mergeId;
        std::function<void(Item&)> change;
        std::string buttons, advert;
        std::function<bool(const Item&)> isHelped;
    };
    const Case cases[] {
        { TestItem::Producer,
            [](Item& producer) {
                producer.products.clear();
                producer.containerCdPart = { In(101) };
            },
            "SkipCd 3, WatchAD Right now", "ButtonWatchAD",
            [](const Item& producer) { return producer.HasCharge(); } },
        { TestItem::Chest,
            [](Item& gift) {
                gift.giftLock = false;
                gift.giftCd = In(7200);
            },
            "OpenNow 144, WatchAD -20 min", "ButtonWatchAD",
            [](const Item& gift) { return gift.giftCd <= In(6000); } },
        { TestItem::Plain,
            [](Item& bubble) {
                bubble.rewardFromId = 500;
                bubble.rewardCd = In(30);
                bubble.groupId = -1;
            },
            "Cell 1, BreakBubble", "BubbleAdsBtn", [](const Item& item) { return item.Id() == 500; } },
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.mergeId);
        c.change(Put(Cell, c.mergeId));
        Select(Cell);
        EXPECT_EQ(Buttons(), c.buttons);
        Click(c.advert);
        EXPECT_FALSE(c.isHelped(*board->GetMergeItem(Cell)));
        ads->listener->OnRewarded({});
        ads->listener->OnHidden(AdType::Video, {});
        EXPECT_TRUE(c.isHelped(*board->GetMergeItem(Cell)));
    }
}

TEST_F(ItemBarTest, SoldItemCanBeHadBackUntilAnotherOneIsThere)
{
    Put(Cell, TestItem::Plain);
    Select(Cell);
    Click("ButtonSell");
    EXPECT_EQ(At(Cell), -1);
    EXPECT_EQ(user.coins, 112);
    EXPECT_EQ(Buttons(), "Undo");
    Click("ButtonUndo");
    EXPECT_EQ(At(Cell), TestItem::Plain);
    EXPECT_EQ(user.coins, 100);

    Select(Cell);
    Click("ButtonSell");
    Put(Cell, TestItem::Coins);
    Select(Cell);
    EXPECT_EQ(Buttons(), "InfoBig");
}

TEST_F(ItemBarTest, FollowsTheTimer)
{
    Item& producer = Put(Cell, TestItem::Producer);
    producer.products.clear();
    producer.containerCdPart = { In(102) };
    Select(Cell);
    EXPECT_EQ(Buttons(), "SkipCd 3");
    EXPECT_EQ(TextOf("TwoRowTextTime"), "1m42s");
    Pass(10);
    EXPECT_EQ(Buttons(), "SkipCd 2");
    EXPECT_EQ(TextOf("TwoRowTextTime"), "1m32s");
    Pass(95);
    EXPECT_EQ(Buttons(), "");
    EXPECT_TRUE(Says("TextItemInfo", "UIMergeItemBar_Container"));
    EXPECT_FALSE(IsShown("TimeTransform"));
    EXPECT_FALSE(IsShown("BlockTipBoard"));
}

TEST_F(ItemBarTest, FreeSkipIsOfferedAndUsed)
{
    user.SetFreeCDChance(2);
    Item& producer = Put(Cell, TestItem::Producer);
    producer.products.clear();
    producer.containerCdPart = { In(30), In(60) };
    Select(Cell);
    EXPECT_EQ(Buttons(), "SkipCd Free");
    EXPECT_FALSE(Part("ButtonSkipCd/Content/Icon")->IsActive()) << "a diamond";
    EXPECT_TRUE(IsShown("ContainerFreeBtn"));
    Click("ContainerFreeBtn");
    EXPECT_EQ(user.FreeCDChance(), 1);
    EXPECT_EQ(user.diamond, 100);
    EXPECT_FALSE(producer.products.empty());
    EXPECT_TRUE(Says("TextItemInfo", "UIMergeItemBar_Container"));

    // The next rest, which costs as much.
    producer.products.clear();
    producer.containerCdPart = { In(30) };
    Select(Cell);
    EXPECT_EQ(Buttons(), "SkipCd Free");
}

TEST_F(ItemBarTest, QuickTapsThatUnlockAGiftDoNothingElse)
{
    const TestAds* ads = OfferAds();
    const Item& gift = Put(Cell, TestItem::Chest);
    Select(Cell);
    Click("TreasureUnlockBtn");
    const auto tapAgain = [this](const char* button) {
        ASSERT_TRUE(IsShown(button));
        Clock::BeginFrame(0.35);
        Part(button)->Get<Button>()->Click();
    };
    tapAgain("ButtonWatchAD");
    tapAgain("TreasureDiamondBtn");
    EXPECT_EQ(ads->shown, 0);
    EXPECT_EQ(user.diamond, 100);
    tapAgain("TreasureDiamondBtn");
    EXPECT_LT(user.diamond, 100);
    EXPECT_EQ(gift.giftCd, 0);
}

TEST_F(ItemBarTest, TipBubbleMakesRoomForTheReasonOfARefusal)
{
    for (const Position cell : { Cell, Position { 0, 0 } }) {
        Put(cell, TestItem::Chest);
        Select(cell);
        Click("TreasureUnlockBtn");
    }
    EXPECT_FALSE(IsShown("BlockTipBoard"));
}

TEST_F(ItemBarTest, TipBubbleOffersTheRefillThatThePlayerHas)
{
    Item& producer = Put(Cell, TestItem::Producer);
    producer.products.clear();
    producer.containerCdPart = { In(101) };
    Select(Cell);
    EXPECT_TRUE(IsShown("ContainerDiamondBtn"));
    Clock::BeginFrame(0.5);
    Part("ContainerDiamondBtn")->Get<Button>()->Click();
    EXPECT_EQ(user.diamond, 100) << "so soon, the tap was meant for the cell below the bubble";
    Put({ 0, 0 }, 3202);
    Select(Cell);
    EXPECT_TRUE(IsShown("ContainerItemBtn"));
    EXPECT_FALSE(IsShown("ContainerDiamondBtn"));
}

TEST_F(ItemBarTest, TipBubbleStaysOnTheScreen)
{
    struct Case {
        Position cell;
        float turn, shift, arrow;
    };
    for (const Case& c : { Case { { 3, 5 }, 0, 0, 0 }, { { 0, 5 }, 0, 20, -20 }, { { 6, 5 }, 0, -20, 20 },
             { { 6, 0 }, 180, -20, -20 }, { { 0, 1 }, 180, 20, 20 } }) {
        SCOPED_TRACE(c.cell.ToString());
        Put(c.cell, TestItem::Chest);
        Select(c.cell);
        ASSERT_TRUE(IsShown("TreasureUnlockBtn"));
        const Node* tip = Part("BlockTipBoard");
        EXPECT_FLOAT_EQ(tip->LocalEulerAngles().z, c.turn);
        EXPECT_NEAR(tip->LocalPosition().x, c.shift, 0.01f);
        EXPECT_EQ(Part("BlockTipArrow")->AnchoredPosition(), Vec2(c.arrow, -102));
    }
}

TEST_F(ItemBarTest, TellsHowThingsLeaveTheBag)
{
    Select(Position::UnAvailablePos);
    EXPECT_TRUE(Says("TextItemInfo", "UIMergeItemBar_Empty"));
    board->OpenMergeBag();
    Select(Position::UnAvailablePos);
    EXPECT_TRUE(Says("TextItemInfo", "UIMergeItemBar_EmptyBag"));
    board->CloseMergeBag();
    Select(Position::UnAvailablePos);
    EXPECT_TRUE(Says("TextItemInfo", "UIMergeItemBar_Empty"));
}

TEST_F(ItemBarTest, SaysWhatIsStillOwedForABagCell)
{
    items->bagConfig.lockItems[Cell]
        = { .unlockType = MergeBagConfig::UnlockType::ByItem, .mergeId = TestItem::Plain, .price = 3 };
    board->userMergeData->bagLockInfos[Cell] = 1;
    board->OpenMergeBag();
    ASSERT_TRUE(board->IsBagOpen());
    Put({ 0, 0 }, TestItem::Plain);
    Put({ 0, 1 }, TestItem::Plain);
    Select(Cell);
    EXPECT_EQ(Buttons(), "UnlockBag 3");
    Click("ButtonUnlockBag");
    EXPECT_EQ(Buttons(), "UnlockBag 1");
    Put({ 0, 0 }, TestItem::Plain);
    Click("ButtonUnlockBag");
    EXPECT_EQ(board->GetBagLockLevel(Cell), 0);
    EXPECT_EQ(Buttons(), "");
}

TEST_F(ItemBarTest, TheBannerOfTheWeekChangesAtMidnight)
{
    ModuleSwitch::Instance->WeekChallenge.cloudKey = "Week";
    ModuleSwitch::Instance->WeekChallenge.state = true;
    auto& week = *WeekChallengeManager::Instance();
    week.CheckEnd(); // it was made before the test's clock
    week.dayData.isFirstLadder = week.dayData.collecedReward = false;
    window->ChangeType(UIMergeItemBar::BannerType::WeekChallenge, true, true);
    ASSERT_TRUE(IsShown("CollectButton"));
    Clock::Shift(TicksPerDay);
    week.CheckEnd();
    Pass(1);
    EXPECT_FALSE(IsShown("CollectButton")) << "yesterday's present comes by itself";
}
}
