/*
 * Plays the tutorial's lessons in the running game and checks that each can be done, lets nothing
 * else happen meanwhile and sets the player free at the end. A table holds, for each lesson, what
 * must happen before it is given, and the others are marked as known so that it comes alone. The
 * current step is asked what it wants, and a Monkey does that with touches on the screen. Further
 * tests use random players and set lessons against dialogues, messages and level-ups that come due
 * at the same time. Board, user and tutorial belong to the started game, so Start and entering a
 * place come first.
 */
#include "tutorial/FtueManager.h"

#include "board/MergeTaskManager.h"
#include "board_panels/UIGetMoreHeart.h"
#include "board_view/UIMergeTask.h"
#include "common_ui/UIMessageBox.h"
#include "economy/ChainSettingData.h"
#include "economy/ContainerStoreManager.h"
#include "economy/MergeBaseSettingData.h"
#include "economy_windows/UIResPanel.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/Asset.h"
#include "home/UserRoomManager.h"
#include "merging/MergeDataManager.h"
#include "playthrough/Monkey.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shell/Timer.h"
#include "tutorial/MakeFtueKinds.h"
#include "tutorial/steps/BoardSteps.h"
#include "tutorial/steps/TapSteps.h"
#include "ui/StateUI.h"

#include <filesystem>
#include <fmt/ranges.h>
#include <gmock/gmock.h>

namespace {
// A lesson, and what a player who knows all others has to come across to be given it.
struct Case {
    int id;
    // Runs once home or the board is open, and before the other lessons are marked as known. It is
    // a plain function pointer, so the lambdas below cannot capture anything.
    void (*arrange)();
    // Where the player goes after the start, and again after a restart.
    bool isAtHome = false;

    // GoogleTest finds this by its name and shows the lesson's number in messages instead of raw
    // bytes.
    friend void PrintTo(const Case& lesson, std::ostream* out) { *out << lesson.id; }
};

MergeLogic& Board()
{
    return *MergeLogic::Instance();
}

void Put(Position cell, int mergeId)
{
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    Board().SetMergeItem(cell, group, level);
}

Position FindProducer()
{
    return BoardPlace(Json("producer").get<BoardPlace>()).Find();
}

void AddReward(int mergeId)
{
    Board().AddRewardItem(
        { .type = MergeReward::RewardType::MergeItem, .count = 1, .mergeId = mergeId }, true, "Test");
}

// Has a name because the test with the restart treats this lesson in its own way.
constexpr int NoEnergy = 9;

// The list is also the source of what counts as known: a lesson that is absent here would not be
// marked and could begin in place of the tested one. Numbers must be unique, since they name the
// tests.
const Case Cases[] {
    { 1, [] {}, true },
    { 2, [] {} },
    { 3,
        [] {
            Put({ 2, 3 }, 401);
        } },
    { 4,
        [] {
            LocalUser::Current().AddStar(1, "Test", false);
            CurrentUI().Get<UIMergeTask>().RefreshBuildBtn();
        } },
    { 11, [] { UserRoomManager::Instance()->UnlockFurniture(0, 7); }, true },
    { 5, [] {} },
    { 6, [] {} },
    { 7, [] { AddReward(400); } },
    { 8,
        [] {
            // The producer is left empty and cools down for 100 seconds from now, longer than the
            // waits for a step in these tests.
            auto& producer = *Board().GetAreaItem(FindProducer());
            producer.products.clear();
            producer.containerCdPart = { Clock::LocalNow() + 100 * TicksPerSecond };
        } },
    { NoEnergy,
        [] {
            // Spends whatever hearts there are and then opens the window that offers more.
            HeartManager::UseHeart("Test", HeartManager::HeartCount(), true);
            CurrentUI().Pop<UIGetMoreHeart>();
        } },
    { 10,
        [] {
            Put({ 2, 3 }, 5400); // which the bag doesn't take
            // The level is set both in the user in memory and in the stored data, so that the two
            // agree.
            LocalUser::Current().mergeLevel = 4;
            DB::SetInt("MergeLevel", 4);
        } },
    { 12,
        [] {
            MergeTaskManager& orders = *MergeTaskManager::Instance();
            for (std::size_t i = 0; i < 5; ++i)
                orders.AddCurrentTasks(orders.mergeTask.taskItems[i].id, MergeTask::TaskType::Main);
            AddReward(5400);
            CurrentUI().Get<UIMergeTask>().MoveScroll(1); // the player looks at the orders
        } },
    { 13, [] { LocalUser::Current().SetFinishMainChapter(true); } },
    { 14,
        [] {
            const int group = ChainSettingData::Instance->chainTree.front().containerGroupId;
            Put({ 2, 3 },
                MergeDataManager::GetMergeId(group, MergeDataManager::Instance()->GetGroupMaxLevel(group)));
            ContainerStoreManager::Instance()->SetItemState(group, ContainerStoreManager::ItemState::NewGrid);
        } },
    { 15,
        [] {
            // Taken from the settings, so the case follows if the level changes there.
            const int level = MergeBaseSettingData::Instance->OpenDailyRewardLevel;
            LocalUser::Current().mergeLevel = level;
            DB::SetInt("MergeLevel", level);
        } },
    { 21,
        [] {
            LocalUser::Current().mergeLevel = 12;
            DB::SetInt("MergeLevel", 12);
        } },
    { 23,
        [] {
            LocalUser::Current().SetFinishMainChapter(true); // what brings the event's content
            GameBundleManager::OpenPackedBundles();
            Put({ 2, 3 }, 6000);
            Board().RefreshArea();
        } },
};

// All that belongs to the player, and where he is.
std::string Everything()
{
    // Puts what a stray touch could change into one string, so that two moments can be compared
    // with ==. Empty cells leave a dash, so an item that merely moves to another cell changes the
    // text too. The name of the open window is part of it, so a window that pops up is noticed.
    std::string all;
    for (const Position cell : BoardCells)
        for (const auto& item : { Board().GetAreaItem(cell), Board().GetBagItem(cell) })
            all += item ? fmt::format("{}/{} ", item->Id(), item->lockLevel) : "- ";
    const LocalUser& user = LocalUser::Current();
    const UIWindow* pop = UIWindowManager::Instance()->CurrentPop();
    return all
        + fmt::format("{} {} {} {} {} {} {} {}", user.coins, user.diamond, user.star, user.mergeLevel,
            user.mergeExp, HeartManager::HeartCount(), Board().IsPlaying(), pop ? pop->Name() : "");
}

// Reads the wish of a lesson from the type of its current step, and fulfils it. Target and OnBoard
// give null when the step is of another kind, which is how the callers tell taps from moves on the
// board.
class PupilTest : public GameTest {
protected:
    // Holds what a lesson raises above the rest of the screen, and is empty when it raises
    // nothing. The tutorial's window must exist by then.
    static const Node& Lifted() { return *Scene::Find("UIFtue(Clone)/LightPanel"); }
    static const Node* Target()
    {
        const auto* tap = dynamic_cast<TapStep*>(&FtueManager::GetCurrentBehaviour());
        return tap ? tap->Target() : nullptr;
    }
    static BoardStep* OnBoard() { return dynamic_cast<BoardStep*>(&FtueManager::GetCurrentBehaviour()); }

    void BeNew() const
    {
        // Empties the folder of the saved game but keeps the folder. The tests call it before
        // Start, while no game is running, and once per round when they start several games.
        for (const auto& file : std::filesystem::directory_iterator(folder / ""))
            std::filesystem::remove_all(file);
    }

    // As the finger shows it, or the other way round.
    void DoAsAsked(bool isOtherWay = false)
    {
        // Works out the gesture from what the step permits. Two cells mean a drag from one to the
        // other, a step for the bag means a drag to its button, and a single cell is tapped twice.
        // Without a cell the step's target is tapped, or a corner of the screen if it has none.
        Monkey pupil(1, [this](double seconds) { Play(seconds); });
        Position from = Position::UnAvailablePos, to = Position::UnAvailablePos;
        for (const Position cell : BoardCells) {
            // The first cell that may be touched becomes the start. Twins may both be touchable
            // and both be goals, so the start is settled first and a later cell becomes the goal.
            if (!from.IsAvailable() && Board().mergeScreen->CanFtueTouch(cell))
                from = cell;
            else if (Board().mergeScreen->CanFtueMergeTo(cell))
                to = cell;
        }
        if (isOtherWay)
            std::swap(from, to);
        if (to.IsAvailable())
            return pupil.Drag(Monkey::PlaceOf(from), Monkey::PlaceOf(to));
        if (dynamic_cast<DragItemToBag*>(OnBoard()))
            return pupil.Drag(
                Monkey::PlaceOf(from), Monkey::OnScreen(Scene::Find("ButtonMenuBag")->Position()));
        if (from.IsAvailable()) {
            pupil.Tap(Monkey::PlaceOf(from));
            return pupil.Tap(Monkey::PlaceOf(from));
        }
        pupil.Tap(Target() ? Monkey::OnScreen(Target()->Position()) : Vec2 { 3, 3 });
    }
};

// Runs each test once for each case in the table. Meet brings the lesson on, AwaitStep and DoStep
// then alternate until it is over, and ExpectAllIsFree looks at what it leaves behind.
class LessonsTest : public PupilTest, public testing::WithParamInterface<Case> {
protected:
    LessonsTest()
    {
        // Gathers the errors that the game logs, across restarts too, for the tests to look at
        // when they end.
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError)
                errors.emplace_back(line);
        });
    }
    // The sink points to this object, so it has to be taken away before the object is gone.
    ~LessonsTest() override { Log::SetSink(nullptr); }

    // From the first start of a new player up to the lesson.
    void Meet()
    {
        // The order matters: the case can be arranged only in a running game with its place open,
        // and marking the others as known makes the tutorial look at its list again, by which time
        // everything must be ready. A failed ASSERT leaves just this method, which is why the
        // loops of the tests ask HasFailure.
        BeNew();
        Start(1080, 2400);
        GetParam().isAtHome ? EnterHome() : EnterBoard();
        Play(0.5);
        GetParam().arrange();
        KnowAllOthers();
        ASSERT_TRUE(PlayUntil(3, [] { return FtueManager::IsRunning(); }));
    }

    // Waits for a step that needs the player. False when the lesson is over.
    bool AwaitStep()
    {
        // Steps of other kinds go on by themselves and are waited out. A step that is already done
        // does not count either, since the next one is about to replace it.
        const auto needsPlayer = [] {
            const auto* tap = dynamic_cast<TapStep*>(&FtueManager::GetCurrentBehaviour());
            return (OnBoard() && !OnBoard()->IsDone()) || (tap && !tap->IsDone());
        };
        EXPECT_TRUE(PlayUntil(5, [&] { return !FtueManager::IsRunning() || needsPlayer(); }));
        Play(1); // all has come to rest
        return FtueManager::IsRunning();
    }

    // What the step asks for would happen there.
    static bool IsAsked(Vec2 place)
    {
        // Serves as the Monkey's list of places to avoid: what is left must have no effect at all.
        // Both the step's target and the cells of the board are considered.
        const bool isForBag = dynamic_cast<DragItemToBag*>(OnBoard());
        if (const Node* target = isForBag ? Scene::Find("ButtonMenuBag") : Target()) {
            const Vec2 way = place - Monkey::OnScreen(target->Position());
            // Turns the node's size into pixels by seeing how far 0.01 of the world reaches on the
            // screen. If that were half a pixel, a button 200 wide would measure 100, and places
            // up to 110 pixels either side of its middle would count as asked for.
            const Vec2 size
                = target->LocalRect().Size() * (Monkey::OnScreen({ 0.01f, 0, 0 }).x - Monkey::OnScreen({}).x);
            if (std::abs(way.x) <= size.x * 1.1f && std::abs(way.y) <= size.y * 1.1f)
                return true;
        }
        const Position cell = Board().GetBlockByTouch(place);
        // In a drag the goal alone is avoided: touching the item that is to be dragged fulfils
        // nothing yet. In other steps a touch on the permitted cell is already the answer.
        const bool isDrag
            = Board().mergeScreen->CanFtueMergeTo(cell) || dynamic_cast<WaitingMerge*>(OnBoard()) || isForBag;
        return isDrag ? Board().mergeScreen->CanFtueMergeTo(cell) : Board().mergeScreen->CanFtueTouch(cell);
    }

    static void KnowAllOthers()
    {
        std::vector<int> known;
        for (const Case& other : Cases)
            if (other.id != GetParam().id)
                known.push_back(other.id);
        // The tutorial keeps its own idea of what is finished, so it has to read the list again
        // after it was written.
        DB::SetIntArray("FtueFinishedList", known);
        FtueManager::Instance()->ReloadOnSyncToClient();
    }

    // Whoever is killed has no time to save.
    void KillAndRestart()
    {
        // Waits for work in the background, so that the copy is not taken in the middle of a
        // write. Stopping the game in the regular way may save, so the copy from before is put
        // back over the file afterwards. The restarted game then knows just what was on disk at
        // the moment of the kill.
        BackgroundWork::WaitForAll();
        std::filesystem::copy_file(folder / "save", folder / "kept");
        Stop();
        std::filesystem::rename(folder / "kept", folder / "save");
        Start(1080, 2400);
        GetParam().isAtHome ? EnterHome() : EnterBoard();
        if (CurrentUI().CurrentPop()) // reminds those who know the booster
            CurrentUI().ClosePop();
        KnowAllOthers();
    }

    void TouchAnything(int times)
    {
        // The fixed seed repeats the same touches in each run, so a failure can be found again.
        Monkey monkey(7, [this](double seconds) { Play(seconds); });
        monkey.avoids = IsAsked;
        for (int i = 0; i < times; ++i)
            monkey.DoSomething();
    }

    void DoStep()
    {
        // Steps are told apart by their address: the step is done when another object is the
        // current one. Call it after AwaitStep has said true, when the step is ready for the
        // player. Button and click count are taken before acting, because afterwards the target
        // may belong to the next step.
        const IFtueBehaviour* step = &FtueManager::GetCurrentBehaviour();
        const bool hasButton = Target() && Target()->Get<Button>();
        const int clicks = UIWindowManager::ClickCount();
        if (hasButton)
            EXPECT_GT(Monkey::OnScreen(Target()->Position()).x, 0) << "it is out of sight";
        DoAsAsked();
        if (hasButton) // otherwise any tap will do
            EXPECT_EQ(UIWindowManager::ClickCount(), clicks + 1) << "its button acts once";
        ASSERT_TRUE(PlayUntil(2, [&] { return &FtueManager::GetCurrentBehaviour() != step; }));
    }

    static void ExpectAllIsFree()
    {
        // A finished lesson must be recorded, give back the lock on clicks and leave nothing
        // raised above the screen.
        EXPECT_TRUE(FtueManager::Instance()->IsFinishedFTUE(GetParam().id));
        EXPECT_FALSE(UIWindowManager::IsLockAllEvent());
        EXPECT_TRUE(Lifted().Children().empty());
    }

    std::vector<std::string> errors;
};
}

TEST_P(LessonsTest, AllowsOnlyWhatItAsksFor)
{
    Meet();
    int steps = 0;
    // Before each step is done, 200 random touches outside the asked place must change neither the
    // player's belongings nor the step. Steps that accept a tap anywhere are spared this, since
    // there is no wrong place.
    for (; !HasFailure() && AwaitStep(); ++steps) {
        const IFtueBehaviour* step = &FtueManager::GetCurrentBehaviour();
        const std::string before = Everything();
        if (OnBoard() || Lifted().ChildCount() > 0) // otherwise any tap will do
            TouchAnything(200);
        ASSERT_EQ(Everything(), before);
        ASSERT_EQ(&FtueManager::GetCurrentBehaviour(), step);
        DoStep();
    }
    // Without this, a lesson that never asked for anything would pass unnoticed.
    EXPECT_GT(steps, 0);
    ExpectAllIsFree();
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_P(LessonsTest, BeginsAnewAfterAKill)
{
    // Each round lets the player do one step more before the kill. A lesson of three steps is
    // broken off after 0, 1 and 2 steps, and the fourth round finds it over and ends the loop.
    // After each restart the lesson must come again and be playable to its end.
    for (int stepsBefore = 0; !HasFailure(); ++stepsBefore) {
        Meet();
        for (int i = 0; i < stepsBefore && AwaitStep(); ++i)
            DoStep();
        if (!AwaitStep())
            break;
        KillAndRestart();
        if (GetParam().id == NoEnergy) // it waits for the next tap on a producer
            CurrentUI().Pop<UIGetMoreHeart>();
        ASSERT_TRUE(PlayUntil(3, [] { return FtueManager::IsRunning(); }));
        while (!HasFailure() && AwaitStep())
            DoStep();
        ExpectAllIsFree();
        Stop();
    }
    EXPECT_THAT(errors, testing::IsEmpty());
}

// Here the known lessons are chosen by each test, and the situation is built by hand or left to a
// random player.
class LessonsByChanceTest : public PupilTest {
protected:
    static void Know(const std::vector<int>& lessons)
    {
        // The old list is removed first, so that the given lessons alone count as known. An empty
        // list leaves all of them open.
        DB::DeleteKey("FtueFinishedList");
        DB::SetIntArray("FtueFinishedList", lessons);
        FtueManager::Instance()->ReloadOnSyncToClient();
    }

    // Somebody who tries all sorts of things, and now and then what the finger shows. False when a lesson
    // never ends.
    bool GetsThrough(
        int seed, int times, const std::function<void(int)>& meanwhile = [](int) {})
    {
        // `start` is the last turn on which no lesson was running. If turn 100 was the last free
        // one, the player is given up as stuck on turn 501. As the asked thing is done on every
        // twentieth turn of a running lesson, about twenty chances lie within this patience.
        constexpr int Patience = 400;
        Monkey monkey(seed, [this](double seconds) { Play(seconds); });
        for (int i = 0, start = 0; i < times; ++i) {
            monkey.DoSomething();
            if (!FtueManager::IsRunning())
                start = i;
            else if (i - start > Patience)
                return false;
            else if (i % 20 == 0)
                DoAsAsked();
        }
        return true;
    }
};

TEST_F(LessonsByChanceTest, EitherTwinMayBeDraggedOntoTheOther)
{
    for (const bool isOtherWay : { false, true }) {
        BeNew();
        Start();
        EnterBoard();
        // With the first lesson known, the one that asks for a drag between twins comes next. One
        // drag must be enough, whichever of the two is moved.
        Know({ 1 });
        ASSERT_TRUE(PlayUntil(5, [] { return OnBoard() && !OnBoard()->IsDone(); }));
        Play(1);
        DoAsAsked(isOtherWay);
        Play(1);
        EXPECT_FALSE(OnBoard());
        Stop();
    }
}

TEST_F(LessonsByChanceTest, MonkeysGetThroughTheFirstOnes)
{
    // Fixed seeds make three different but repeatable players, each with a new game. It is not
    // enough that no lesson gets stuck: the first six must also be finished after 700 turns.
    for (const int seed : { 2, 3, 31 }) {
        BeNew();
        Start();
        EnterHome();
        Know({});
        EXPECT_TRUE(GetsThrough(seed, 700)) << "monkey " << seed;
        for (const int lesson : { 1, 2, 3, 4, 5, 6 })
            EXPECT_TRUE(FtueManager::Instance()->IsFinishedFTUE(lesson)) << lesson << " monkey " << seed;
        Stop();
    }
}

// As at the end of an advert for energy.
TEST_F(LessonsByChanceTest, WhatAnAnswerLeadsToComesBeforeALesson)
{
    Start();
    EnterBoard();
    // No energy, and lessons up to 8 known, is what calls for lesson 9. But the window for hearts
    // was asked for while the message was still open, so once the message is closed, that window
    // has precedence and no lesson may run.
    HeartManager::UseHeart("Test", HeartManager::HeartCount(), true);
    UIMessageBox::Get().SetCenterButton([] { CurrentUI().ClosePop(); }).ShowMessage();
    CurrentUI().Pop<UIGetMoreHeart>();
    Play(1);
    Know({ 1, 2, 3, 4, 5, 6, 7, 8 });
    Play(1);
    Click("ButtonCenter");
    Play(2);
    EXPECT_FALSE(FtueManager::IsRunning());
}

// Who takes over a game from another device may have a part of the story and a lesson before him.
TEST_F(LessonsByChanceTest, TheStoryOfARoomComesBeforeItsLesson)
{
    Start();
    EnterHome();
    // Done from a timer, inside a frame of the game, so that the story and the lesson become due
    // together and neither gets a head start.
    Timer::AddDelayFunc(0.1f, [] {
        Know({});
        for (const auto& room : DialogSettingData::Instance->groups)
            DialogManager::Instance()->SetFinishGroup(room.groupId, -1);
        UserRoomManager::Instance()->OnSyncRoomChange(0);
    });
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UIDialog"); }));
    Play(3);
    for (const char* button : { "BeginRoot/ButtonBegin", "Panel/ButtonClose" }) {
        Scene::Find(fmt::format("UIDialog(Clone)/{}", button))->Get<Button>()->Click();
        Play(3);
    }
    // The lesson was held back, not dropped: it begins once the dialogue has been started and
    // closed.
    EXPECT_TRUE(PlayUntil(3, [] { return FtueManager::IsRunning(); }));
}

TEST_F(LessonsByChanceTest, ADialogueInALessonCanBeReadAndLeft)
{
    Start();
    EnterHome();
    bool isOver = false;
    const auto step = MakeFtueBehaviour({ { "kind", "ShowDialog" }, { "groupId", 1 }, { "index", 0 } });
    // Puts the game in the state of a running lesson, where clicks are locked. The dialogue's own
    // buttons must work all the same.
    FtueManager::LockClicks(true);
    step->Execute([&isOver] { isOver = true; });
    Play(5);
    Monkey reader(1, [this](double seconds) { Play(seconds); });
    for (const char* button : { "BeginRoot/ButtonBegin", "Panel/ButtonClose" }) {
        EXPECT_FALSE(isOver);
        // Taps on the screen instead of calling Click on the button, so that the touch takes the
        // way a player's would, past the lock.
        reader.Tap(Monkey::OnScreen(Scene::Find(fmt::format("UIDialog(Clone)/{}", button))->Position()));
        Play(3);
    }
    EXPECT_TRUE(isOver);
    // The lock belongs to the lesson and not to the dialogue, so it must outlast it. The test then
    // opens it again itself.
    EXPECT_TRUE(UIWindowManager::IsLockAllEvent());
    FtueManager::LockClicks(false);
}

// Who left during the lesson finds the way from home by himself.
TEST_F(LessonsByChanceTest, NobodyIsAskedToBuildWhatStands)
{
    Start();
    EnterBoard();
    // The furniture stands already, yet there are stars and the button to build is shown, as
    // lesson 4 needs it. That lesson is left out of the known ones below and must stay away
    // nevertheless.
    UserRoomManager::Instance()->UnlockFurniture(0, 7);
    LocalUser::Current().AddStar(10, "Test", false);
    CurrentUI().Get<UIMergeTask>().RefreshBuildBtn();
    ASSERT_TRUE(CurrentUI().Get<UIMergeTask>().buildBtnShowed);
    Know({ 1, 2, 3, 5, 6, 7 });
    Play(2);
    EXPECT_FALSE(FtueManager::IsRunning());
}

// Whoever has just used up a producer has selected it, and it offers him to skip the rest.
TEST_F(LessonsByChanceTest, NothingIsOfferedThatDoesNotWorkYet)
{
    Start();
    EnterBoard();
    const Position producer = FindProducer();
    Board().GetAreaItem(producer)->products.clear();
    Board().GetAreaItem(producer)->containerCdPart = { Clock::LocalNow() + 100 * TicksPerSecond };
    Board().SetSelectPos(producer);
    const Node* offer = Scene::Find("BlockTipBoard");
    // Makes sure that the offer is there to begin with. Otherwise its absence during the lesson
    // would prove nothing.
    ASSERT_TRUE(offer->IsActive());
    Know({ 1, 2, 3, 4, 5, 6, 7 });
    ASSERT_TRUE(PlayUntil(5, [] { return OnBoard() && !OnBoard()->IsDone(); }));
    EXPECT_FALSE(offer->IsActive());
}

// Who taps a present again and again gets a stamp in the middle of it. Its lesson says something twice.
TEST_F(LessonsByChanceTest, WordsAreNotTappedAwayBeforeTheyAreRead)
{
    constexpr int Stamp = 4900;
    Start();
    EnterBoard();
    Know({ 1, 2, 3, 4, 5, 6, 7 });
    Put({ 2, 3 }, Stamp);
    Board().RefreshArea();
    Monkey hurried(1, [this](double seconds) { Play(seconds); });
    // Two texts follow each other. The first has to survive eight hasty taps 0.2 seconds apart,
    // over 1.6 seconds, and the second two taps over 0.4. After one more second a single tap must
    // take each away.
    for (const int taps : { 8, 2 }) {
        const IFtueBehaviour* words = nullptr;
        ASSERT_TRUE(PlayUntil(5, [&words] {
            words = dynamic_cast<TapStep*>(&FtueManager::GetCurrentBehaviour());
            return words;
        }));
        for (int i = 0; i < taps; ++i) {
            hurried.Tap({ 3, 3 });
            Play(0.2);
        }
        EXPECT_EQ(&FtueManager::GetCurrentBehaviour(), words);
        Play(1);
        hurried.Tap({ 3, 3 });
    }
    EXPECT_TRUE(PlayUntil(3, [] { return !FtueManager::IsRunning(); }));
}

TEST_F(LessonsByChanceTest, ANewLevelIsCelebratedBeforeALessonBegins)
{
    Start();
    EnterBoard();
    // Experience is added point by point until a level has been won but not yet shown. With no
    // lesson known, the celebration and a lesson then both wait for their turn.
    while (!LocalUser::Current().waittingShowLevelUp)
        LocalUser::Current().AddMergeExp(1, "Test", false);
    Know({});
    UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
        Scene::Find("ButtonMenuBag"), MergeReward::RewardType::Exp, 5);
    ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UILevelUp"); }));
    Play(3);
    Click("UILevelUp(Clone)/Board");
    // The lesson may begin only after the window has been tapped away, so both conditions must
    // hold at the same moment.
    EXPECT_TRUE(PlayUntil(5, [] { return !IsShown("UILevelUp") && FtueManager::IsRunning(); }));
}

// Names each test by the number of its lesson, so that a single one can be picked with a filter.
INSTANTIATE_TEST_SUITE_P(Lesson, LessonsTest, testing::ValuesIn(Cases),
    [](const auto& test) { return std::to_string(test.param.id); });
