#include "common_ui/settings/UIChangeLanguage.h"
#include "engine/core/JsonRecords.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/CountDownManager.h"
#include "framework/LocalizationManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <gmock/gmock.h>
#include <regex>

namespace {
// English words that mean something to the player, and can be told from what others say.
class Leftovers {
public:
    explicit Leftovers(const TextAsset& english)
    {
        const Json table = Json::parse(english.Text());
        for (const Json& item : table.at("LocalizationItems"))
            texts.emplace_back(item.at("Key"), item.at("Value"));
    }
    // The texts on the screen that are still English though there is a translation.
    std::set<std::string> OnScreen() const
    {
        std::set<std::string> found;
        for (const auto& root : Scene::Roots())
            for (const Text* text : root->GetAllInChildren<Text>(false))
                if (text->GetNode().IsActiveInHierarchy() && IsLeft(text->Value()))
                    found.insert(text->GetNode().Path() + ": " + text->Value());
        return found;
    }

private:
    bool IsLeft(const std::string& shown) const
    {
        return std::ranges::any_of(texts, [&shown](const auto& text) {
            return LocalizationManager::GetLocalizationStr(text.first) != text.second
                && Shows(shown, text.second);
        });
    }
    // Numbers and names stand in the gaps of a text.
    static bool Shows(const std::string& shown, const std::string& text)
    {
        const std::size_t gap = text.find('{'), end = text.rfind('}');
        if (gap == text.npos)
            return shown == text;
        return gap > 3 && shown.starts_with(text.substr(0, gap)) && shown.ends_with(text.substr(end + 1));
    }

    std::vector<std::pair<std::string, std::string>> texts; // by their keys
};

class UIChangeLanguageTest : public GameTest {
protected:
    void ChooseJapanese() { Choose("c_language_japanese"); }
    void Choose(std::string_view button)
    {
        CurrentUI().Pop<UIChangeLanguage>();
        Play(1);
        for (Image* image : Scene::Find("ButtonGroup")->GetAllInChildren<Image>(false))
            if (image->GetSprite()->Name() == button)
                image->GetNode().Get<Button>()->Click();
        Play(3);
    }

    void GoToBoard()
    {
        Click("ButtonStart");
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return MergeLogic::Instance()->IsPlaying(); }));
        Play(1);
    }
};

TEST_F(UIChangeLanguageTest, ChangesAllThatIsThere)
{
    Start();
    EnterBoard();
    const Leftovers english(*GameBundleManager::GetTextAsset("English"));
    Play(1);
    Click("ButtonBack");
    ASSERT_TRUE(PlayUntil(LongEnough, HudManager::IsShowOver));
    LocalUser::Current().SetFixedViewRoomIndex(0);
    HudManager::RefreshBuildBtn(); // now tells of a new room
    HudManager::PageTo(HudManager::SettingPage);
    ChooseJapanese();
    EXPECT_EQ(LocalizationManager::CurLanguage(), GameLanguage::Japanese);
    for (int page = 0; page < 5; ++page) {
        HudManager::PageTo(page);
        Play(1);
        EXPECT_THAT(english.OnScreen(), testing::IsEmpty()) << page;
    }
    HudManager::PageTo(HudManager::MainPage);
    Play(1);
    GoToBoard();
    EXPECT_THAT(english.OnScreen(), testing::IsEmpty());
}

TEST_F(UIChangeLanguageTest, CountDownsFollowAtOnce)
{
    Start();
    EnterHome();
    auto& countDowns = *CountDownManager::Instance();
    constexpr auto Local = CountDownManager::CountDownType::Local;
    countDowns.StartCountDown("Test", 3 * 3600 + 59, Local);
    EXPECT_EQ(countDowns.GetCountDownStandardStr("Test", Local), "3h 0m");
    Choose("c_language_russian");
    EXPECT_EQ(countDowns.GetCountDownStandardStr("Test", Local), "3ч 0м");
}

TEST_F(UIChangeLanguageTest, ArabicRowsBeginAtTheRight)
{
    Start();
    EnterHome();
    HudManager::PageTo(HudManager::SettingPage);
    const auto beginsAtLeft = [] {
        const Ref<Node> row = Scene::Find("MusicBtn");
        return row->FindDeep("Icon")->Position().x < row->FindDeep("Switch")->Position().x;
    };
    EXPECT_TRUE(beginsAtLeft());
    Choose("c_language_arabic");
    EXPECT_FALSE(beginsAtLeft());
    Choose("c_language_english");
    EXPECT_TRUE(beginsAtLeft());
}

TEST_F(UIChangeLanguageTest, NamesInOtherLettersFindTheirFont)
{
    Start();
    EnterHome();
    EXPECT_FALSE(GameBundleManager::HasLoaded("language/lang_others"));
    const auto name = Scene::Find("BuildText")->Get<Text>();
    name->SetValue("小明 สมชาย 민수 عمر");
    EXPECT_EQ(name->Fault(), "has letters that no font has");
    EXPECT_TRUE(PlayUntil(LongEnough, [name] { return name->Fault() != "has letters that no font has"; }));
}

TEST_F(UIChangeLanguageTest, FontOfTheOldLanguageLeaves)
{
    Start();
    EnterHome();
    ChooseJapanese();
    const auto name = Scene::Find("BuildText")->Get<Text>();
    constexpr const char* Tsuru = "鶴"; // not in the words of the first screens, whose letters stay
    name->SetValue(Tsuru);
    EXPECT_EQ(name->Fault(), "");
    Choose("c_language_english");
    EXPECT_EQ(LocalizationManager::CurLanguage(), GameLanguage::English);
    name->SetValue(Tsuru);
    EXPECT_EQ(name->Fault(), "has letters that no font has");
}

TEST_F(UIChangeLanguageTest, BoardThatIsOpenedLaterFollows)
{
    Start();
    EnterHome();
    const Leftovers english(*GameBundleManager::GetTextAsset("English"));
    ChooseJapanese();
    GoToBoard();
    EXPECT_THAT(english.OnScreen(), testing::IsEmpty());
}
}
