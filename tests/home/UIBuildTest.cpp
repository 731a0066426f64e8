#include "home/UIBuild.h"

#include "common_ui/UINoStar.h"
#include "economy/ContainerStoreManager.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "events/battle_pass/UIBattlePass.h"
#include "framework/App.h"
#include "framework/FlowManager.h"
#include "home/HudManager.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "ui/StateUI.h"

namespace {
constexpr int Sofa = 7, Wallpaper = 19;

class UIBuildTest : public GameTest {
protected:
    void Enter(int stars)
    {
        Start();
        EnterHome();
        LocalUser& user = LocalUser::Current();
        user.UseStar(user.star, "Test");
        user.AddStar(stars, "Test", true);
        MergeBaseSettingData::Instance->StarToExp = 0; // no new level interrupts
    }
    void Open()
    {
        CurrentUI().Pop<UIBuild>();
        Play(1);
    }
    static void Click(const char* name) { Scene::Find(name)->GetInChildren<Button>()->Click(); }
    static void Tap(int piece) { Click(("build_flag" + std::to_string(piece)).c_str()); }
    static int Price(int piece)
    {
        const Node* flag = Scene::Find("build_flag" + std::to_string(piece));
        return std::stoi(flag->FindDeep("CoinCount")->Get<Text>()->Value());
    }
    static int Style(int piece)
    {
        const auto* built = UserRoomManager::Instance()->GetFurniture(0, piece);
        return built ? built->currentObjId : 0;
    }
    static bool IsSeen(const char* name)
    {
        const Node* node = Scene::Find(name);
        return node && node->IsActiveInHierarchy();
    }
    static bool IsBusy() { return App::Instance()->GlobalFlowManager().IsRunning(); }
    void Choose(const char* style)
    {
        ASSERT_TRUE(PlayUntil(5, [] { return IsSeen("FurnitureSelector"); }));
        Play(0.5);
        Click(style);
        Play(0.5);
        Click("ButtonSelect");
    }
    void ExpectQuiet()
    {
        EXPECT_TRUE(PlayUntil(10, [] { return !IsBusy(); }));
        Play(0.5);
        EXPECT_FLOAT_EQ(GlobalVars::cameraMap->GetNode().Position().x, cameraPlace);
    }

    float cameraPlace = -100000; // with the whole room in view
};

TEST_F(UIBuildTest, OneTapBuysOnePieceWheneverTheGameIsKilled)
{
    Enter(10);
    Open();
    const int price = Price(Sofa);
    Tap(Sofa);
    Play(0.35);
    Tap(Sofa);
    Tap(Wallpaper);
    EXPECT_EQ(LocalUser::Current().star, 10 - price);
    EXPECT_EQ(UserRoomManager::Instance()->GetUserRoom(0)->furnitures.size(), 1);
    Kill();
    Start();
    EnterHome();
    EXPECT_EQ(LocalUser::Current().star, 10 - price);
    EXPECT_EQ(Style(Sofa), 1);

    Open();
    Tap(Sofa);
    Choose("Item3");
    Kill();
    Start();
    EnterHome();
    EXPECT_EQ(Style(Sofa), 3);
}

TEST_F(UIBuildTest, APieceGetsTheChosenStyleAndMayHaveAnotherLater)
{
    Enter(10);
    Open();
    Tap(Sofa);
    Choose("Item2");
    ExpectQuiet();
    EXPECT_EQ(Style(Sofa), 2);
    EXPECT_TRUE(IsSeen("build_flag7")) << "there are stars for more";

    Tap(Sofa);
    Choose("Item3");
    ExpectQuiet();
    EXPECT_EQ(Style(Sofa), 3);
    EXPECT_TRUE(IsSeen("Obj7_p_living_room_sofa3"));
    EXPECT_FALSE(IsSeen("Obj7_p_living_room_sofa2"));

    Tap(Sofa);
    ASSERT_TRUE(PlayUntil(5, [] { return IsSeen("FurnitureSelector"); }));
    Play(0.5);
    Click("Item1");
    EXPECT_TRUE(IsSeen("Obj7_p_living_room_sofa1")) << "it is seen before it is chosen";
    Input::PressKey(Key::Back);
    ExpectQuiet();
    EXPECT_EQ(Style(Sofa), 3);
    EXPECT_TRUE(IsSeen("Obj7_p_living_room_sofa3"));
    EXPECT_TRUE(IsSeen("ButtonBack"));
}

TEST_F(UIBuildTest, ANewLevelInterruptsOnlyWhoHasNoStarsLeft)
{
    Enter(20);
    MergeBaseSettingData::Instance->StarToExp = 5;
    for (const bool canGoOn : { true, false }) {
        Open();
        const int piece = canGoOn ? Sofa : Wallpaper;
        if (!canGoOn)
            LocalUser::Current().UseStar(LocalUser::Current().star - Price(piece), "Test");
        Tap(piece);
        Choose("Item2");
        ASSERT_TRUE(PlayUntil(10, [] { return IsShown("UILevelUp"); }));
        Play(2);
        Input::PressKey(Key::Back);
        Play(2);
        EXPECT_EQ(IsShown("UIBuild"), canGoOn);
        EXPECT_EQ(HudManager::IsAcitve(), !canGoOn);
        EXPECT_FALSE(IsBusy());
        CurrentUI().ClosePop();
        Play(1);
        EXPECT_TRUE(HudManager::IsAcitve());
    }
}

// Another window had taken its place, and what was being played has ended without it.
TEST_F(UIBuildTest, AChoiceThatNothingFollowsLocksNobodyOut)
{
    Enter(10);
    Open();
    Tap(Sofa);
    Choose("Item2");
    ExpectQuiet();
    Tap(Sofa);
    ASSERT_TRUE(PlayUntil(5, [] { return IsSeen("FurnitureSelector"); }));
    Play(0.5);
    while (IsBusy()) {
        App::Instance()->GlobalFlowManager().GoToNextFlow();
        Play(0.1);
    }
    Input::PressKey(Key::Back);
    Play(2);
    Click("ButtonBack");
    EXPECT_TRUE(PlayUntil(3, HudManager::IsShowOver));
}

TEST_F(UIBuildTest, TheBackKeyKeepsTheStyleOfANewPiece)
{
    Enter(2);
    Open();
    Tap(Sofa);
    ASSERT_TRUE(PlayUntil(5, [] { return IsSeen("FurnitureSelector"); }));
    GameTest::Click("UIBuild", "UnderBtn"); // a tap that was meant for the sofa's price
    Play(0.9);
    EXPECT_TRUE(IsSeen("FurnitureSelector")) << "he had not seen yet that he can choose";
    Input::PressKey(Key::Back);
    ExpectQuiet();
    EXPECT_EQ(Style(Sofa), 1);
    EXPECT_TRUE(HudManager::IsShowOver()) << "no stars are left";
}

TEST_F(UIBuildTest, AtHomeTheBarFillsUpToTheNewPiece)
{
    Enter(2);
    Open();
    Tap(Sofa);
    Choose("Item1");
    const auto count = [] { return Scene::Find("RoomProgress/ProgressText")->Get<Text>()->Value()[0]; };
    ASSERT_TRUE(PlayUntil(10, HudManager::IsAcitve));
    EXPECT_EQ(count(), '0');
    ASSERT_TRUE(PlayUntil(3, HudManager::IsShowOver));
    EXPECT_EQ(count(), '0');
    const auto bar = Scene::Find("RoomProgress/Progress")->Get<Image>();
    Play(0.1);
    const float share = bar->FillAmount();
    Play(0.5);
    EXPECT_EQ(count(), '1');
    EXPECT_GT(share, 0);
    EXPECT_LT(share, bar->FillAmount());
}

TEST_F(UIBuildTest, WhoHasTooFewStarsIsShownTheWayToTheBoard)
{
    Enter(1);
    Open();
    Tap(Sofa);
    Play(1);
    ASSERT_TRUE(IsShown("UINoStar"));
    EXPECT_FALSE(HudManager::IsAcitve());
    EXPECT_EQ(LocalUser::Current().star, 1);
    EXPECT_EQ(Style(Sofa), 0);
    Input::PressKey(Key::Back);
    Play(1);
    EXPECT_TRUE(IsShown("UIBuild"));
    Tap(Sofa);
    Play(1);
    Click("PlayBtn");
    EXPECT_TRUE(PlayUntil(3, [] { return MergeLogic::Instance()->IsPlaying(); }));
    EXPECT_FALSE(HudManager::IsAcitve());
    EXPECT_FALSE(CurrentUI().CurrentPop());
}

TEST_F(UIBuildTest, ItLeadsBackToWhereItWasOpened)
{
    Enter(0);
    Open();
    EXPECT_FALSE(HudManager::IsAcitve());
    Click("ButtonBack");
    Play(1);
    EXPECT_TRUE(HudManager::IsShowOver());

    MergeLogic::Instance()->ShowMergeArea();
    Play(1);
    MergeLogic::Instance()->HideMergeArea(false);
    CurrentUI().Pop<UIBuild>().SetEnterInGame();
    Play(1);
    Click("ButtonBack");
    Play(1);
    EXPECT_TRUE(MergeLogic::Instance()->IsPlaying());
    EXPECT_FALSE(HudManager::IsAcitve());
}

TEST_F(UIBuildTest, TheRoomComesBackToWhoWasTurningThePage)
{
    Enter(0);
    HudManager::PageTo(HudManager::MenuPage);
    Play(0.05);
    Click("ButtonBuild");
    Play(1);
    ASSERT_TRUE(CurrentUI().IsActive<UIBuild>());
    const Vec3 room = Scene::Find("Room")->Position();
    EXPECT_NEAR(GlobalVars::cameraMap->WorldToViewport(room).x, 0.5f, 1e-4);
}

// Another device's save can come at any time.
TEST_F(UIBuildTest, TheGameGoesOnWhenTheRoomIsLoadedAnewInTheMiddle)
{
    Enter(100);
    const auto reload = [this] {
        App::Instance()->ReloadState(std::make_unique<MapState>(-1));
        ASSERT_TRUE(PlayUntil(LongEnough, IsLoading));
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return HudManager::IsShowOver() && !IsLoading(); }));
        ExpectQuiet();
    };
    // While stars fly, the camera moves, and the player chooses.
    const double moments[] { 0.3, 0.9, 2.5 };
    const int pieces[] { Sofa, Wallpaper, 1 };
    for (std::size_t i = 0; i < std::size(moments); ++i) {
        SCOPED_TRACE(moments[i]);
        Open();
        Tap(pieces[i]);
        Play(moments[i]);
        reload();
        EXPECT_EQ(Style(pieces[i]), 1);
    }
    // While it grows.
    Open();
    Tap(2);
    Choose("Item2");
    Play(0.7);
    reload();
    EXPECT_EQ(Style(2), 2);
    Open();
    Tap(3);
    EXPECT_EQ(Style(3), 1) << "it answers as before";
}

TEST_F(UIBuildTest, AnotherWindowMayTakeItsPlaceWhileStarsFly)
{
    Enter(10);
    Open();
    Tap(Sofa);
    CurrentUI().Pop<UINoStar>();
    Play(1);
    ExpectQuiet();
    CurrentUI().ClosePop();
    Open();
    Tap(Sofa);
    ASSERT_TRUE(PlayUntil(5, [] { return IsSeen("FurnitureSelector"); }));
    Play(0.5);
    Click("Item2");
    Input::PressKey(Key::Back);
    ExpectQuiet();
    EXPECT_EQ(Style(Sofa), 1) << "it is no longer new, so that the choice can be left";
}

// The end of a season closes it.
TEST_F(UIBuildTest, ASeasonsWayUpThatGoesOnLeavesTheChoiceOpen)
{
    Enter(10);
    GameBundleManager::OpenPackedBundles();
    LocalUser::Current().mergeLevel = BattlePassSettingData::Instance->OpenLevel;
    auto& pass = *BattlePassManager::Instance();
    pass.OnUpdate();
    for (int level = 0; level < 20; ++level)
        pass.OnGetExp(BattlePassData::GetNextLevelExp(pass.CurrentData()->level));
    CurrentUI().Pop<UIBattlePass>();
    ASSERT_TRUE(PlayUntil(5, IsBusy));
    CurrentUI().ClosePop();
    Play(1);

    Open();
    Tap(Sofa);
    ASSERT_TRUE(PlayUntil(5, [] { return IsSeen("FurnitureSelector"); }));
    Play(20);
    Click("Item2");
    Play(0.5);
    Click("ButtonSelect");
    ExpectQuiet();
    EXPECT_EQ(Style(Sofa), 2);
}

TEST_F(UIBuildTest, AFinishedRoomIsCelebratedAndLeadsToTheNext)
{
    Enter(100);
    UserRoomManager::Instance()->DebugDecoRoom();
    Open();
    const int last = UserRoomManager::Instance()->GetCanBuildFurnituresId(0).at(0);
    const int diamonds = LocalUser::Current().diamond;
    auto& store = *ContainerStoreManager::Instance();
    const int retired = store.GetAllStoreGroups().at(0);
    store.SetItemState(retired, ContainerStoreManager::ItemState::Unlock); // a level came with the piece
    Tap(last);
    Choose("Item1");
    ASSERT_TRUE(PlayUntil(20, [] { return IsShown("UINewItem"); }));
    EXPECT_GT(LocalUser::Current().diamond, diamonds);
    // A tap opens the box, another one sends the rewards home.
    ASSERT_TRUE(PlayUntil(20, [this] {
        Click("UINewItem(Clone)/Board");
        Play(1);
        return IsShown("UIDialog");
    }));
    EXPECT_TRUE(IsBusy());
    ASSERT_TRUE(PlayUntil(20, [this] {
        Input::PressKey(Key::Back);
        Play(0.5);
        return !IsBusy();
    }));
    Play(1);
    EXPECT_TRUE(HudManager::IsShowOver());
    EXPECT_TRUE(UserRoomManager::Instance()->CheckNewRoomUnlock());
    EXPECT_EQ(store.GetItemState(retired), ContainerStoreManager::ItemState::NewGrid);
}

TEST_F(UIBuildTest, WhoRestylesAnOlderRoomIsToldOfTheNewOne)
{
    Enter(0);
    LocalUser& user = LocalUser::Current();
    UserRoomManager& rooms = *UserRoomManager::Instance();
    const auto finish = [&](int room) {
        for (const FurnitureData& piece : RoomManager::GetRoomByIndex(room)->furnitures)
            rooms.UnlockFurniture(room, piece.id);
    };
    const auto told = [&](int room) {
        user.SetCurrentViewRoomIndex(room);
        Open();
        const std::string text = IsShown("UIGameTips") ? Scene::Find("TextTips")->Get<Text>()->Value() : "";
        CurrentUI().ClosePop();
        Play(3);
        return text;
    };
    finish(0);
    rooms.UnlockNewRoom();
    EXPECT_EQ(told(0), "") << "there is nothing to do";
    user.AddStar(100, "Test", true);
    const std::string waitsInList = told(0);
    EXPECT_NE(waitsInList, "");
    EXPECT_EQ(told(1), "");
    finish(1); // the next one is not in the list yet
    EXPECT_NE(told(0), "");
    EXPECT_NE(told(0), waitsInList);
}
}
