#include "engine/core/Log.h"
#include "framework/app/TestApp.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::vector<std::string> notes;

// A state that notes its hooks. It has no bundles; what it waits for is set from outside.
template <int Number> class NotingState : public State {
public:
    explicit NotingState(std::string newParameter = "")
        : parameter(std::move(newParameter))
    {
    }
    std::string parameter;
    bool mayFinish = true;
    int updates = 0;

protected:
    void Note(const std::string& what) { notes.push_back(fmt::format("{} {}", Number, what)); }

    void OnPreLoad(State*) override { Note("preload"); }
    void OnFirstLoadStart() override
    {
        Note("first");
        StartLoading();
    }
    void OnSecondLoadStart() override
    {
        Note("again");
        StartLoading();
    }
    void StartLoading()
    {
        SetLoadingFinishedCondition([this] { return mayFinish; });
        LoadSubscribeBundles();
    }
    Routine OnLoadComplete() override
    {
        Note("completing");
        co_await NextFrame();
    }
    Routine OnReloadComplete() override
    {
        Note("reloaded");
        co_return;
    }
    void OnAfterComplete() override { Note("complete"); }
    void OnUnLoad() override { Note("unload"); }
    void OnUpdate() override { ++updates; }
    void OnLoadStateParameters(State& state) override
    {
        parameter = static_cast<NotingState&>(state).parameter;
        Note("takes " + parameter);
    }
};
class StartScreens : public NotingState<1> {
    using NotingState::NotingState;
};
class HomeMap : public NotingState<2> {
    using NotingState::NotingState;
};

class StatesTest : public AppFixture {
protected:
    StatesTest()
    {
        notes.clear();
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError)
                errors.emplace_back(line);
        });
    }
    ~StatesTest() override { Log::SetSink(nullptr); }
    std::vector<std::string> News() { return std::exchange(notes, {}); }

    std::vector<std::string> errors;
};

TEST_F(StatesTest, ChangesInOrder)
{
    TestApp& app = Launch();
    EXPECT_EQ(app.GetState<StartScreens>(), nullptr);
    app.ChangeState(std::make_unique<StartScreens>());
    Step(5);
    EXPECT_THAT(News(), ElementsAre("1 first", "1 completing", "1 complete"));
    EXPECT_EQ(app.CurentState(), app.GetState<StartScreens>());
    EXPECT_EQ(app.Flow(), App::AppFlow::Normal);

    app.ChangeState(std::make_unique<HomeMap>("tutorial"));
    const int updates = app.GetState<StartScreens>()->updates;
    Step(5);
    EXPECT_THAT(News(), ElementsAre("2 preload", "2 first", "1 unload", "2 completing", "2 complete"));
    EXPECT_GT(app.GetState<StartScreens>()->updates, updates); // it goes on until the other one has loaded

    // The first object of each type is the one that stays.
    app.ChangeState(std::make_unique<StartScreens>("logout"));
    Step(5);
    EXPECT_THAT(News(),
        ElementsAre("1 takes logout", "1 preload", "1 again", "2 unload", "1 completing", "1 complete"));
    EXPECT_EQ(app.PreState(), app.GetState<HomeMap>());
}

TEST_F(StatesTest, ReloadsTheCurrentOne)
{
    TestApp& app = Launch();
    app.ReloadState(std::make_unique<HomeMap>());
    app.ChangeState(std::make_unique<HomeMap>());
    Step(5);
    News();
    app.ReloadState(std::make_unique<HomeMap>("room 2"));
    EXPECT_THAT(News(), ElementsAre("2 takes room 2"));
    Step(6);
    EXPECT_THAT(News(), ElementsAre("2 again", "2 reloaded", "2 completing", "2 complete"));
    EXPECT_EQ(app.Flow(), App::AppFlow::Normal);
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(StatesTest, RefusesChangesWhileOneRuns)
{
    TestApp& app = Launch();
    app.ChangeState(std::make_unique<StartScreens>());
    app.ChangeState(std::make_unique<HomeMap>());
    EXPECT_THAT(errors,
        ElementsAre(
            HasSubstr("Can't change toHomeMap! because <color = green>StartScreens</color> is changing!")));
    Step(5);
    errors.clear();

    app.ChangeState(std::make_unique<StartScreens>());
    EXPECT_THAT(errors, ElementsAre(HasSubstr("Can't change StartScreens twice!")));
    errors.clear();
    app.ReloadState(std::make_unique<HomeMap>());
    EXPECT_THAT(
        errors, ElementsAre(HasSubstr("Can't reload HomeMap because HomeMap not the current state!")));
    errors.clear();
    app.ReloadState(std::make_unique<StartScreens>());
    app.ChangeState(std::make_unique<HomeMap>());
    EXPECT_THAT(errors,
        ElementsAre(
            HasSubstr("Can't change toHomeMap! because <color = green>StartScreens</color> is reloading!")));
    Step(5);
    EXPECT_EQ(app.CurentState(), app.GetState<StartScreens>());
}

TEST_F(StatesTest, WaitsForItsTimeAndConditions)
{
    TestApp& app = Launch();
    auto map = std::make_unique<HomeMap>();
    HomeMap& state = *map;
    state.mayFinish = false;
    state.SetMinLoadTime(1);
    int asked = 0;
    state.SetLoadingFinishedCondition([&] { return ++asked > 0; });
    app.ChangeState(std::move(map));
    Step(9);
    EXPECT_EQ(asked, 0);
    Step(9);
    EXPECT_EQ(asked, 1);
    EXPECT_FALSE(state.IsLoadingComplete());
    state.mayFinish = true;
    Step(4);
    EXPECT_TRUE(state.IsComplete());
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(state.TotalLoadTime(), 1);
}

TEST_F(StatesTest, PausesOnceAStateHasLoaded)
{
    TestApp& app = Launch();
    Scene::SendPause(true);
    EXPECT_THAT(app.notes, ElementsAre());
    app.ChangeState(std::make_unique<StartScreens>());
    Step(5);
    for (bool isPaused : { true, false })
        Scene::SendPause(isPaused);
    app.GetState<StartScreens>()->mayFinish = false;
    app.ReloadState(std::make_unique<StartScreens>());
    Step(5);
    ASSERT_FALSE(app.CurentState()->IsLoadingComplete());
    Scene::SendPause(true);
    Scene::SendQuit();
    EXPECT_THAT(TestApp::notes, ElementsAre("pause 1", "resume 1", "pause 2", "quit"));
}

Routine NoteRoutine()
{
    notes.push_back("routine");
    co_return;
}

TEST_F(StatesTest, RunsQueuedWork)
{
    Launch();
    App::ExecNextFrame([] {
        notes.push_back("one");
        App::ExecNextFrame([] { notes.push_back("two"); });
        App::StartCoroutineWork(NoteRoutine);
    });
    Step();
    EXPECT_THAT(News(), ElementsAre("one", "two", "routine"));

    // One that throws holds up the others for a frame and does not come back.
    App::ExecNextFrame([] {
        notes.push_back("broken");
        throw std::runtime_error("broken");
    });
    App::ExecNextFrame([] { notes.push_back("after"); });
    Step(3);
    EXPECT_THAT(News(), ElementsAre("broken", "after"));
}

TEST_F(StatesTest, StartsWithoutAnApplicationOnlyToSaySo)
{
    class EmptyLoader : public AppLoader { };
    Node::Create("Loader")->Add<EmptyLoader>();
    Step(2);
    EXPECT_THAT(errors, Contains(HasSubstr("Please create app!")));
}

}
