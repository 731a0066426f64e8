#include "AllWindows.h"

#include "economy/GameRewardManager.h"
#include "engine/core/Log.h"
#include "framework/GameDebug.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"
#include "ui/UIWindowAnimation.h"

#include <gmock/gmock.h>
#include <map>

namespace {
constexpr int Producer = 3, ProducerLevel = 4;

// What some windows have to be told before they open.
const std::map<std::string_view, Action>& Preparations()
{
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
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError)
                errors.emplace_back(line);
        });
    }
    ~AllWindowsTest() override
    {
        GameDebug::CloseLog(true);
        Log::SetSink(nullptr);
    }

    template <class NoWindow> void Open() { }
    template <std::derived_from<UIWindow> Window> void Open()
    {
        const std::string& name = UIWindowManager::GetWindowName<Window>();
        errors.clear();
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
        isPopUp ? (void)CurrentUI().Pop(window) : CurrentUI().Show(window);
        Play(1.5);
        EXPECT_TRUE(window.Activite()) << window.Name();
        CurrentUI().ClosePop();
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
    EnterBoard();
    GameBundleManager::OpenPackedBundles();
    GameDebug::CloseLog(false);
    const auto openAll = [this]<class... Windows>(const std::tuple<Windows...>*) { (Open<Windows>(), ...); };
    openAll(static_cast<const AllWindows*>(nullptr));
}
