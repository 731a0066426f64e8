#include "engine/core/Random.h"
#include "engine/draw/Drawable.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Toggle.h"
#include "framework/GameObjectPool.h"
#include "ui/StateUI.h"
#include "ui/UIPopUp.h"
#include "ui/UITest.h"
#include "ui/UIWindowAnimation.h"

#include <algorithm>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> calls;

// Four windows that differ by their names only.
template <int Number> class SampleWindow : public UIWindow {
public:
    Action onClick;
    Ref<Button> button;
    bool isAwaited = false;
    bool IsAwaited() const override { return isAwaited; }
    template <class T> bool WasPoppedFrom() const { return IsPopFrom<T>(); }

protected:
    std::string GetUIName() const override { return "Window" + std::to_string(Number); }
    void OnCreate() override
    {
        button = Find<Button>("ButtonOk");
        AddClickEvent(button, [this] { onClick(); });
    }
    void OnPreShow() override { calls.push_back("PreShow"); }
    void OnShowOver() override { calls.push_back("ShowOver"); }
    void OnPreHide() override { calls.push_back("PreHide"); }
    void OnHideOver() override { calls.push_back("HideOver"); }
    void OnBackKey() override { UIWindowManager::Instance()->ClosePop(); }
};
using Shop = SampleWindow<1>;
using Gift = SampleWindow<2>;
using Message = SampleWindow<3>;
using Screen1 = SampleWindow<4>;

class Leaflet final : public UIPopUp {
    void OnCreate() override
    {
        AddClickEvent("CloseBtn", [] { calls.push_back("stays"); });
    }
};

// Leads on to another window when it is left.
class Chapter final : public UIPopUp {
    std::string GetUIName() const override { return "Leaflet"; }
    void OnBackKey() override
    {
        UIWindowManager::Instance()->Pop<Gift>();
        UIPopUp::OnBackKey();
    }
};

class WindowTest : public UITest {
protected:
    WindowTest()
    {
        for (int i = 1; i <= 4; ++i)
            MakeTemplate(i, "Fading", i <= 3 ? "PopUp" : "Normal");
        manager.InitLayer(ui);
        manager.OnValidateWindowBackKey = [](const UIWindow&) { return true; };
        calls.clear();
    }
    void MakeTemplate(int number, const std::string& schema, const std::string& layer)
    {
        content.AddTemplate("Window" + std::to_string(number),
            R"({ "anchor": "stretch", "UIWindowAnimation": { "id": ")" + schema + R"(", "layerType": ")"
                + layer
                + R"(" }, "children": [{ "name": "Panel", "size": [800, 900], "UIAgileObject": { "id": "Panel" },
                     "children": [{ "name": "ButtonOk", "Image": {}, "Button": {} }, { "name": "Switch", "Toggle": {} }] }] })");
    }
    void StepGame() override
    {
        manager.Update();
        UITest::StepGame();
    }

    // It can be seen as a whole, and used.
    static bool IsOpen(const UIWindow& window)
    {
        const Node& panel = *window.Transform()->FindPath("Panel");
        return window.State() == UIWindowState::Show && !window.IsLocked()
            && window.Transform()->IsActiveInHierarchy()
            && window.Transform()->Get<AlphaGroup>()->Alpha() == 1 && panel.LocalScale() == OneVec
            && window.Transform()->AnchoredPosition() == Vec2 {};
    }
    static bool IsClosed(const UIWindow& window)
    {
        return (window.State() == UIWindowState::Hide || window.State() == UIWindowState::None)
            && !window.Transform()->IsActive();
    }

    UIWindowManager manager;
};

TEST_F(WindowTest, ShowsAndHidesWithItsAnimations)
{
    manager.Show<Screen1>();
    UIWindow& window = manager.Get<Screen1>();
    EXPECT_EQ(window.State(), UIWindowState::Showing);
    EXPECT_TRUE(window.IsLocked());
    EXPECT_EQ(window.Transform()->Parent(), manager.LayerNormal());
    Wait(0.3f);
    EXPECT_TRUE(IsOpen(window));
    manager.Hide<Screen1>();
    Wait(0.1f);
    EXPECT_EQ(window.State(), UIWindowState::Hiding);
    Wait(0.1f);
    EXPECT_TRUE(IsClosed(window));
    EXPECT_THAT(calls, ElementsAre("PreShow", "ShowOver", "PreHide", "HideOver"));
    EXPECT_EQ(window.ShowCount(), 1);
    EXPECT_NEAR(window.ActiveDuration(), 0.2f, 0.05f);

    manager.ShowWithoutAnim<Screen1>();
    EXPECT_TRUE(IsOpen(window));
    manager.HideWithoutAnim<Screen1>();
    EXPECT_EQ(window.State(), UIWindowState::Hide);
}

TEST_F(WindowTest, EachShowingKeepsTheLookThatWasPreparedForIt)
{
    const UIWindow& window = manager.Get<Screen1>();
    const auto picture = window.Transform()->FindDeep("ButtonOk")->Get<Drawable>();
    for (const float alpha : { 0.4f, 1.f }) {
        picture->SetAlpha(alpha);
        manager.Show<Screen1>();
        Wait(0.3f);
        EXPECT_EQ(picture->GetColor().a, alpha);
        manager.Hide<Screen1>();
        Wait(0.3f);
    }
}

TEST_F(WindowTest, AnAnimationThatIsMissingOrEndlessLocksNothing)
{
    for (const char* schema : { "Endless", "Broken", "Nothing", "NoSuchSchema", "" }) {
        MakeTemplate(4, schema, "Normal");
        auto& window = static_cast<Screen1&>(
            manager.Create<Screen1>(content.FindTemplate("Window4")->Instantiate(nullptr)));
        manager.Show(window);
        EXPECT_EQ(window.State(), UIWindowState::Show) << schema;
        EXPECT_FALSE(window.IsLocked());
        manager.Hide(&window);
        EXPECT_EQ(window.State(), UIWindowState::Hide) << schema;
        window.DestoryWindow();
        Wait(0.05f);
    }
}

TEST_F(WindowTest, ChangingItsMindEndsWhereItShould)
{
    manager.Pop<Shop>().SetOnHideOver(Note("hidden"));
    UIWindow& shop = manager.Get<Shop>();
    Wait(0.1f);
    manager.ClosePop();
    Wait(0.1f);
    manager.Pop<Shop>();
    EXPECT_EQ(shop.ShowMode(), WindowMode::Pop);
    EXPECT_THAT(notes, ElementsAre("hidden"));
    Wait(0.4f);
    EXPECT_TRUE(IsOpen(shop));
    EXPECT_EQ(manager.CurrentPop(), &shop);
    EXPECT_THROW(manager.Hide<Shop>(), std::logic_error);
    EXPECT_TRUE(IsOpen(shop));
}

TEST_F(WindowTest, PopUpsReplaceOrCoverOneAnother)
{
    manager.Pop<Shop>();
    manager.PopSub<Gift>();
    manager.PopSub<Message>();
    EXPECT_EQ(manager.GetCurrentPopPath(), "Window2_Window1");
    EXPECT_TRUE(manager.Get<Message>().WasPoppedFrom<Shop>());
    manager.ClosePop();
    EXPECT_EQ(manager.CurrentPop(), &manager.Get<Gift>());
    manager.Pop<Message>(); // in place of the gift
    manager.ClosePop();
    EXPECT_EQ(manager.CurrentPop(), &manager.Get<Shop>());
    EXPECT_EQ(manager.WaittingToPopCount(), 0);
    manager.ClosePop();
    manager.ClosePop();
    EXPECT_EQ(manager.CurrentPop(), nullptr);
    Wait(0.5f);
    EXPECT_TRUE(manager.IsNoUIWindows());
}

TEST_F(WindowTest, AnAwaitedWindowComesBackUntilItIsAnswered)
{
    auto& shop = manager.Pop<Shop>();
    shop.isAwaited = true;
    manager.Pop<Gift>(); // late, and in its place
    EXPECT_FALSE(shop.Activite());
    manager.ClearWindowStack();
    manager.Pop<Message>();
    manager.ClosePop();
    EXPECT_EQ(manager.CurrentPop(), &shop);
    Wait(0.5f);
    EXPECT_TRUE(IsOpen(shop));

    manager.Pop<Gift>();
    manager.Pop<Shop>(); // asked for again, and not there twice
    manager.ClosePop();
    EXPECT_EQ(manager.CurrentPop(), nullptr);

    manager.Pop<Shop>();
    manager.PopSub<Gift>();
    manager.Pop<Message>();
    manager.ClosePop();
    EXPECT_EQ(manager.CurrentPop(), &shop);
    manager.Pop<Gift>();
    shop.isAwaited = false; // meanwhile it was answered
    manager.ClosePop();
    EXPECT_EQ(manager.CurrentPop(), nullptr);
}

TEST_F(WindowTest, AWindowThatComesAgainIsNotBelowItself)
{
    manager.Create<Message>();
    manager.Pop<Shop>();
    manager.Pop<Gift>();
    manager.Pop<Shop>();
    auto& shop = manager.Get<Shop>();
    EXPECT_TRUE(shop.WasPoppedFrom<Gift>());
    EXPECT_FALSE(shop.WasPoppedFrom<Message>());

    shop.Hide(); // without closing it as the current one
    Wait(0.5f);
    manager.PopSub<Shop>();
    ASSERT_EQ(shop.PopFrom(), nullptr);
    manager.ClosePop();
    EXPECT_EQ(manager.CurrentPop(), nullptr);
}

TEST_F(WindowTest, ADestroyedPopUpMakesWay)
{
    manager.Pop<Shop>();
    manager.PopSub<Gift>().DestoryWindow();
    Wait(0.5f);
    EXPECT_FALSE(manager.HasLoad<Gift>());
    EXPECT_EQ(manager.CurrentPop(), &manager.Get<Shop>());
    EXPECT_TRUE(IsOpen(manager.Get<Shop>()));

    // One that is asked for again at once is a new one.
    manager.PopSub<Gift>().DestoryWindow();
    manager.PopSub<Gift>();
    Wait(0.5f);
    EXPECT_TRUE(IsOpen(manager.Get<Gift>()));
    manager.ClosePop();
    Wait(0.5f);

    // The same when only its object is destroyed, whatever the window is doing.
    for (float seconds : { 0.1f, 0.5f }) {
        manager.PopSub<Gift>();
        Wait(seconds);
        manager.Get<Gift>().Transform()->Destroy();
        Wait(0.5f);
        EXPECT_FALSE(manager.HasLoad<Gift>());
        EXPECT_TRUE(IsOpen(manager.Get<Shop>()));
    }
    manager.Get<Shop>().Hide();
    manager.Get<Shop>().Transform()->Destroy();
    Wait(0.5f);
    EXPECT_FALSE(manager.HasLoad<Shop>());
}

TEST_F(WindowTest, AWindowWithoutATemplateIsNotKept)
{
    EXPECT_THROW(manager.Create<Shop>("NoSuchWindow"), std::runtime_error);
    EXPECT_THAT(manager.GetUIWindows(), IsEmpty());
    EXPECT_THROW(UIWindowManager {}, std::logic_error);
    EXPECT_EQ(UIWindowManager::Instance(), &manager);
}

TEST_F(WindowTest, ClicksAreGuarded)
{
    auto& shop = manager.Pop<Shop>();
    shop.onClick = Note("click");
    shop.button->Click(); // it is still opening
    Wait(0.5f);
    EXPECT_THAT(notes, IsEmpty());
    shop.button->Click();
    Wait(0.2f);
    shop.button->Click(); // too soon
    EXPECT_THAT(notes, ElementsAre("click"));
    Wait(0.2f);
    UIWindowManager::SetLockAllEvent(true);
    shop.button->Click();
    UIWindowManager::SetLockAllEvent(false);
    manager.OnClickValidate = [](const UIWindow&) { return false; };
    shop.button->Click();
    manager.OnClickValidate = nullptr;
    EXPECT_THAT(notes, ElementsAre("click"));

    shop.onClick = [&] {
        shop.DestoryWindow();
        throw std::runtime_error("a handler that fails");
    };
    shop.button->Click();
    Wait(0.1f);
    EXPECT_FALSE(manager.HasLoad<Shop>());
}

TEST_F(WindowTest, ADoubleTapThatClosesAWindowTouchesNothingBelowIt)
{
    auto& below = manager.Get<Screen1>();
    manager.Show(below);
    below.onClick = Note("below");
    auto& gift = manager.Pop<Gift>();
    gift.onClick = [this] { manager.ClosePop(); };
    Wait(0.5f);
    gift.button->Click();
    Wait(0.2f);
    below.button->Click();
    EXPECT_THAT(notes, IsEmpty());
    Wait(0.2f);
    below.button->Click();
    EXPECT_THAT(notes, ElementsAre("below"));
}

TEST_F(WindowTest, TheBackKeyReachesOnlyAnOpenPopUp)
{
    const auto pressBack = [this] {
        Input::PressKey(Key::Back);
        Wait(0.05f);
    };
    manager.Pop<Shop>();
    pressBack(); // it is still opening
    Wait(0.5f);
    EXPECT_TRUE(IsOpen(manager.Get<Shop>()));
    manager.OnValidateWindowBackKey = nullptr;
    pressBack();
    EXPECT_TRUE(manager.CurrentPop());
    manager.OnValidateWindowBackKey = [](const UIWindow&) { return true; };
    pressBack();
    EXPECT_FALSE(manager.CurrentPop());
}

TEST_F(WindowTest, APopUpClosesInEveryUsualWayThatItLeavesOpen)
{
    content.AddTemplate("Leaflet", R"({ "UIWindowAnimation": { "layerType": "PopUp" }, "children": [
        { "name": "UnderBtn", "Button": {} }, { "name": "Leaflet_Mask", "Button": {} },
        { "name": "ButtonClose", "Button": {} }, { "name": "CloseBtn", "Button": {} }, { "name": "Mask" } ] })");
    for (const char* way : { "UnderBtn", "Leaflet_Mask", "ButtonClose", "CloseBtn", "back key" }) {
        auto& leaflet = manager.Pop<Leaflet>();
        Wait(0.5f);
        if (Node* button = leaflet.Transform()->FindPath(way))
            button->Get<Button>()->Click();
        else
            Input::PressKey(Key::Back);
        Wait(0.1f);
        EXPECT_EQ(leaflet.Activite(), way == std::string("CloseBtn")) << way;
    }
    EXPECT_THAT(calls, ElementsAre("stays"));
}

TEST_F(WindowTest, AWindowThatIsLeftForAnotherDoesNotCloseThat)
{
    content.AddTemplate("Leaflet", R"({ "UIWindowAnimation": { "layerType": "PopUp" } })");
    auto& chapter = manager.Pop<Chapter>();
    Wait(0.5f);
    Input::PressKey(Key::Back);
    Wait(0.5f);
    EXPECT_FALSE(chapter.Activite());
    EXPECT_EQ(manager.CurrentPop(), &manager.Get<Gift>());
    EXPECT_TRUE(manager.Get<Gift>().Activite());
}

// Whatever is done in whatever order, and however fast, in the end there is what should be, ready for use.
TEST_F(WindowTest, AnyOrderOfEverythingEndsWell)
{
    const std::function<void()> deeds[] = {
        [this] { manager.Pop<Shop>(); },
        [this] { manager.PopSub<Gift>(); },
        [this] { manager.PopSub<Message>(); },
        [this] { manager.Pop<Gift>(); },
        [this] { manager.ClosePop(); },
        [this] { manager.ClosePop(); },
        [this] { manager.Show<Screen1>(); },
        [this] { manager.Hide<Screen1>(); },
        [] { Input::PressKey(Key::Back); },
        [this] {
            for (const auto& window : manager.GetUIWindows())
                window->Transform()->GetInChildren<Button>()->Click();
        },
    };
    for (int game = 0; game < 300; ++game) {
        Random::Seed(static_cast<std::uint64_t>(game));
        bool isScreenOpen = false;
        for (int i = 0; i < 12; ++i) {
            const int deed = Random::Range(0, static_cast<int>(std::size(deeds)));
            deeds[deed]();
            isScreenOpen = deed == 6 || (isScreenOpen && deed != 7);
            Wait(Random::Range(0.f, 0.2f));
        }
        Wait(0.6f);
        for (const auto& window : manager.GetUIWindows()) {
            const bool shouldBeOpen
                = window.get() == manager.CurrentPop() || (window->Name() == "Window4" && isScreenOpen);
            ASSERT_TRUE(shouldBeOpen ? IsOpen(*window) : IsClosed(*window))
                << "game " << game << ", " << window->Name();
        }
        while (manager.CurrentPop())
            manager.ClosePop();
        manager.Hide<Screen1>();
        Wait(0.5f);
    }
}

TEST_F(WindowTest, AStateTakesItsWindowsWithIt)
{
    StateUI state;
    state.Pop<Shop>();
    state.Show<Screen1>();
    EXPECT_FALSE(state.NoActivedUI());
    state.Dispose();
    Wait(0.1f);
    EXPECT_FALSE(manager.HasLoad<Shop>());
    EXPECT_TRUE(manager.HasLoad<Screen1>());
    EXPECT_FALSE(manager.CurrentPop());
}

}
