/*
 * Opens the windows listed in AllWindows one after the other in a running game. AllWindowsTest
 * gathers the errors that each one logs or throws and checks titles and "Tap to continue" texts.
 * AllTextsTest takes the same way once per language but replaces LookAt, so that it examines the
 * texts instead. It collects their faults in a set and compares them with nothing at the end, so
 * one run shows them all.
 */
#include "AllWindows.h"

#include "economy/GameRewardManager.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/HitTest.h"
#include "event_boards/TimeMergeTest.h"
#include "framework/GameDebug.h"
#include "framework/tools/EnumName.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"
#include "ui/UIWindowAnimation.h"

#include <gmock/gmock.h>
#include <map>
#include <regex>

namespace {
constexpr int Producer = 3, ProducerLevel = 4;

// What some windows have to be told before they open.
const std::map<std::string_view, Action>& Preparations()
{
    // The keys are the names that GetWindowName gives. A window that is not listed opens without
    // preparation.
    static const std::map<std::string_view, Action> all {
        { "UIAdvert",
            [] {
                CurrentUI().Get<UIAdvert>().SetScene(
                    *GameBundleManager::GetPrefab("AdvertCat"), true, nullptr, nullptr);
            } },
        { "UIDialog", [] { UIDialog::ShowWholeDialog(*DialogManager::GetGroup(1), 1); } },
        { "UIHotAirBalloon",
            [] {
                CurrentUI().Get<UIHotAirBalloon>().SetItem({ 1, 2 });
            } },
        { "UIMaxContainer", [] { CurrentUI().Get<UIMaxContainer>().SetData(Producer, ProducerLevel); } },
        { "UIMergeItemInfo",
            [] { CurrentUI().Get<UIMergeItemInfo>().SetItem(Producer, ProducerLevel, true, true); } },
        { "UINewChain", [] { CurrentUI().Get<UINewChain>().SetIcon(Producer, ProducerLevel, 0, 2); } },
        { "UINewContainer", [] { CurrentUI().Get<UINewContainer>().SetData(Producer, ProducerLevel); } },
        { "UINewContainerFirst",
            [] { CurrentUI().Get<UINewContainerFirst>().SetData(Producer, ProducerLevel); } },
        { "UIStarExchange", [] { LocalUser::Current().SetFinishAllRoom(true); } },
        { "UINewItem", [] { GameRewardManager::Instance()->AppendCoins(20, "Test").Show(WindowMode::Pop); } },
    };
    return all;
}

class AllWindowsTest : public GameTest {
protected:
    AllWindowsTest()
    {
        // Only errors are kept. Open clears them before each window, so what is left afterwards
        // belongs to that window.
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError)
                errors.emplace_back(line);
        });
    }
    ~AllWindowsTest() override
    {
        GameDebug::CloseLog(true);
        // The sink refers to this fixture and must be gone before the list of errors is.
        Log::SetSink(nullptr);
    }

    void OpenAll()
    {
        // Has to live until the last window is closed, so it is a local of this method and not of
        // a single Open.
        const TimeMergeLogic game(
            false, 0, std::make_unique<MergeView>(), std::make_unique<TestTimeScreen>());
        // Takes the window types from the type of the pointer and opens them in the order of the
        // tuple. The pointer is never followed, so null will do and no window is constructed for
        // it.
        const auto openAll
            = [this]<class... Windows>(const std::tuple<Windows...>*) { (Open<Windows>(), ...); };
        openAll(static_cast<const AllWindows*>(nullptr));
    }
    // What pops up leaves the counters free, and whoever taps "Tap to continue" goes on.
    virtual void LookAt(UIWindow& window)
    {
        // The top edge of the title must lie below the bottom edge of the coin counter.
        if (const Node* title = window.Transform()->FindPath("Safe/Panel/Title"))
            EXPECT_LT(Around(*title).Max().y, Around(*Scene::Find("ButtonCoin")).y) << window.Name();
        if (window.Name() == "UIUnlockContainerStore")
            return; // its lesson waits for a tap anywhere
        const std::string& words = LocalizationManager::GetLocalizationStr("UI_TapToContinue");
        for (const Text* text : window.Transform()->GetAllInChildren<Text>(false)) {
            if (text->Value() != words || !text->GetNode().IsActiveInHierarchy())
                continue;
            // Asks what a finger would hit at the middle of the text, then climbs from there to
            // the nearest button. Something without a button lying over the text fails the check
            // as well.
            const Graphic* touched
                = TouchedGraphic(GlobalVars::cameraUI->WorldToScreen(text->GetNode().Position()).XY());
            const Node* button = touched ? &touched->GetNode() : nullptr;
            while (button && !button->Get<Button>())
                button = button->Parent();
            EXPECT_TRUE(button) << text->GetNode().Path();
        }
    }

    static Rect Around(const Node& node) { return node.ToWorld().Around(node.LocalRect()); }

    // Takes the types in the list that are no windows. For a window the constrained overload below
    // is the better match.
    template <class NoWindow> void Open() { }
    template <std::derived_from<UIWindow> Window> void Open()
    {
        const std::string& name = UIWindowManager::GetWindowName<Window>();
        errors.clear();
        // An exception becomes one more error of this window, so the windows after it are still
        // opened.
        try {
            if (const auto preparation = Preparations().find(name); preparation != Preparations().end())
                preparation->second();
            Show(CurrentUI().Get<Window>());
        } catch (const std::exception& e) {
            errors.emplace_back(e.what());
        }
        EXPECT_THAT(errors, testing::IsEmpty()) << name;
    }
    void Show(UIWindow& window)
    {
        const bool isPopUp = window.GetLayerType() == LayerType::PopUp;
        // The cast to void gives both branches the same type, which the conditional operator
        // needs.
        isPopUp ? (void)CurrentUI().Pop(window) : CurrentUI().Show(window);
        Play(0.9); // the shortest of them are gone after a second
        EXPECT_TRUE(window.Activite()) << window.Name();
        LookAt(window);
        CurrentUI().ClosePop();
        // Lets the closing play out, so that the next window does not open on top of this one.
        Play(0.5);
    }

    std::vector<std::string> errors;
};
}

// A part that a template lacks, or a text, sound, effect or animation that there is not, is a line in the
// log.
TEST_F(AllWindowsTest, FindWhateverTheyLookFor)
{
    Start();
    Screen::SetSafeArea({ 0, 5, 108, 226 }); // a notch and the system's bar
    EnterBoard();
    GameBundleManager::OpenPackedBundles();
    // Switched on just for the windows. The destructor closes it again for the tests that follow.
    GameDebug::CloseLog(false);
    OpenAll();
}

namespace {
// All windows in one language.
class AllTextsTest : public AllWindowsTest, public testing::WithParamInterface<const char*> {
protected:
    // Must be set before the game starts and chooses its language, hence in the constructor. "de"
    // becomes "de.UTF-8".
    AllTextsTest() { setenv("LANG", fmt::format("{}.UTF-8", GetParam()).c_str(), 1); }
    ~AllTextsTest() override { unsetenv("LANG"); }

    void LookAt(UIWindow& window) override
    {
        if (window.Name() != "UIDevelop") // speaks to developers
            LookAt(*window.Transform());
    }
    void LookAt(const Node& root)
    {
        // A placeholder such as {0} that still stands in a shown text was given no value.
        static const std::regex gap(R"(\{\d\})");
        for (const Text* text : root.GetAllInChildren<Text>(false)) {
            const std::string& value = text->Value();
            if (!text->GetNode().IsActiveInHierarchy() || value.empty())
                continue;
            // With SHOW set in the environment, each text that is looked at is printed with its
            // path.
            if (getenv("SHOW"))
                fmt::print("T {} [{}]\n", text->GetNode().Path(), value);
            // An empty text means that there is no fault, and Expect then records nothing.
            Expect(*text, std::regex_search(value, gap) ? "was not filled in" : text->Fault());
            Expect(*text, LiesOnIcon(*text) ? "lies on the icon beside it" : "");
        }
    }
    // Looks among the node's siblings for a small picture that the written lines run into. The
    // lines are measured and not the node's rectangle, which may be larger than what is written in
    // it.
    static bool LiesOnIcon(const Text& text)
    {
        constexpr float Slack = 0.1f, LargestIcon = 2; // in units of 100 pixels
        const Node& node = text.GetNode();
        const Rect lines = node.ToWorld().Around(text.Lines());
        return std::ranges::any_of(node.Parent()->Children(), [&](const auto& other) {
            const auto image = other->template Get<Image>();
            if (!image || !other->IsActive() || !image->GetSprite() || other.get() == &node)
                return false;
            const Rect icon = Around(*other);
            // A picture that reaches across the whole width of the text is its background and may
            // lie under it. For lines from 0 to 1, an icon from 0.85 to 1.35 is beside them, and
            // one from -0.1 to 1.1 is not.
            const bool isBeside = icon.width < LargestIcon && icon.height < LargestIcon
                && (icon.x > lines.x + Slack || icon.Max().x < lines.Max().x - Slack);
            // The width and height that both have in common, negative where they are apart. The
            // icon above shares 0.15, more than the slack of 0.1, so it is a fault if the heights
            // overlap as much.
            const Vec2 shared { std::min(icon.Max().x, lines.Max().x) - std::max(icon.x, lines.x),
                std::min(icon.Max().y, lines.Max().y) - std::max(icon.y, lines.y) };
            return isBeside && shared.x > Slack && shared.y > Slack;
        });
    }
    void Expect(const Text& text, std::string_view fault)
    {
        if (!fault.empty())
            faults.insert(fmt::format("{}: \"{}\" {}", text.GetNode().Path(), text.Value(), fault));
    }

    // Puts all texts whose keys look so into a label of a window, one after the other.
    void Try(const char* keys, const char* window, const char* label)
    {
        // A bare copy of the template is enough, since only its label matters, and so the window
        // needs no data.
        Ref<Node> shown = GameBundleManager::GetPrefab(window)->Instantiate(Scene::Find("PopUp"));
        shown->SetActive(true);
        Play(0.1);
        const auto text = shown->FindDeep(label)->Get<Text>();
        const Json table = Json::parse(
            GameBundleManager::GetTextAsset(EnumName(LocalizationManager::CurLanguage()))->Text());
        int count = 0;
        for (const Json& item : table.at("LocalizationItems")) {
            // The pattern must match the whole key, which is why most callers end theirs with
            // ".*".
            if (!std::regex_match(item.at("Key").get<std::string>(), std::regex(keys)))
                continue;
            ++count;
            text->SetValue(item.at("Value").get<std::string>());
            Play(0.01); // what is around it makes room
            Expect(*text, text->Fault());
        }
        // Without this, a pattern that no longer fits any key would pass without testing a single
        // text.
        EXPECT_GT(count, 0) << keys;
        shown->Destroy();
    }

    std::set<std::string> faults;
};
}

TEST_P(AllTextsTest, StayInTheirPlaces)
{
    Start(720, 1280); // where small letters are larger
    EnterHome();
    for (int page = 0; page < 5; ++page) {
        HudManager::PageTo(page);
        Play(1);
        LookAt(*Scene::Find("Normal"));
    }
    // The start button is clicked next, so the game has to be back on the main page first.
    HudManager::PageTo(HudManager::MainPage);
    Play(1);
    Click("ButtonStart");
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return MergeLogic::Instance()->IsPlaying(); }));
    LookAt(*Scene::Find("Normal"));
    GameBundleManager::OpenPackedBundles();
    OpenAll();
    // Opening a window shows one text per label. These calls try the others that may appear in it.
    Try("Lesson.*", "UIFtue", "Content");
    Try("Item_.*", "UIMergeItemBar", "TextItemName");
    Try("UIMergeItemBar_(Item|Cont|Reward|Bub|Add|Sciss|Copy|Infin|MagicH|SpIt|UnlockB|NoAds).*",
        "UIMergeItemBar", "TextItemInfo");
    Try(".*_Tip.*", "UIMessageBox", "TextTips");
    Try("UIPinataParty_Title", "UIHud", "NameText");
    // The keys themselves contain placeholders here, such as "{0}d {1}h". Their values are put in
    // unfilled, which is no fault because Try does not look for gaps.
    Try(R"(\{0\}[dh] \{1\}[hm])", "UIHud", "PiggyTime");
    EXPECT_EQ(fmt::format("{}", fmt::join(faults, "\n")), "");
}

// The language also becomes part of the test's name, where GoogleTest accepts letters, digits and
// underscores, so "zh_CN" fits and "zh-CN" would not.
INSTANTIATE_TEST_SUITE_P(Languages, AllTextsTest,
    testing::Values("en", "id", "de", "es", "fr", "it", "pt", "ru", "ar", "th", "ko", "ja", "zh_CN", "zh_TW"),
    [](const auto& language) { return std::string(language.param); });
