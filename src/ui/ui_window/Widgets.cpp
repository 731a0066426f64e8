#include "engine/core/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Toggle.h"
#include "framework/GameDebug.h"
#include "ui/UIWindow.h"
#include "ui/UIWindowManager.h"

namespace {
constexpr const char* Tag = "UIWindow";

// Tells of taps on a picture that is no button.
class TapListener final : public Component, public PointerHandler {
public:
    Event<const PointerEvent&> tapped;
    bool WantsPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override { tapped(event); }
};
}

// --- Looking for them ---

Node* UIWindow::FindNode(std::string_view childName, const Node* below)
{
    return !below || below->Name() == childName ? const_cast<Node*>(below) : below->FindDeep(childName).Get();
}

Node* UIWindow::FindLogged(std::string_view childName) const
{
    Node* found = FindNode(childName, transform);
    if (!found && transform)
        LogError("cloud not found " + std::string(childName));
    return found;
}

// --- Listening to them ---

void UIWindow::AddClickEvent(Button* button, Action handler)
{
    if (!button)
        return LogError("try append click event with null object!");
    button->clicked.Add([this, control = Ref<Button>(button), handler] { Click(control, handler); });
}

void UIWindow::AddClickEvent(std::string_view buttonName, Action handler)
{
    if (const auto button = Find<Button>(buttonName))
        AddClickEvent(button, std::move(handler));
    else
        LogError("Transform:" + std::string(buttonName) + " not found UIButton script!");
}

void UIWindow::Click(const Ref<Button>& button, const Action& handler)
{
    UIWindowManager& manager = *UIWindowManager::Instance();
    if (UIWindowManager::IsLockAllEvent() || isLocked || Clock::GameTime() - lastClickTime < ClickGap
        || manager.IsSecondTap())
        return;
    const auto keepAlive = shared_from_this();
    const std::string control = button->GetNode().Name();

    RunHandler("Click Track Error", control, [&] { manager.OnWindowButtonBeforeClick(*this, *button); });
    if (!button || (manager.OnClickValidate && !manager.OnClickValidate(*this)))
        return;
    lastClickTime = Clock::GameTime();
    UIWindowManager::CountClick();
    RunHandler("Click Event Error", control, handler);
    if (!Activite())
        manager.OnClosingClick();
    if (button) // the handler may have destroyed it
        RunHandler("Click Track Error", control, [&] { manager.OnWindowButtonAfterClick(*this, *button); });
}

void UIWindow::AddToggleEvent(Toggle* toggle, Callback<bool> handler)
{
    if (!toggle)
        return LogError("try append click event with null object!");
    toggle->valueChanged.Add([this, handler, control = toggle->GetNode().Name()](bool isOn) {
        if (!isLocked)
            RunHandler("Click Event Error", control, [&] { handler(isOn); });
    });
}

void UIWindow::AddInputEvent(InputField* inputField, Callback<const std::string&> handler)
{
    if (!inputField)
        return LogError("try append click event with null object!");
    inputField->valueChanged.Add(
        [this, handler, control = inputField->GetNode().Name()](const std::string& text) {
            if (!isLocked)
                RunHandler("Click Event Error", control, [&] { handler(text); });
        });
}

void UIWindow::AddClickEvent(Node* picture, Callback<const PointerEvent&> handler)
{
    if (!picture)
        return LogError("try append click event with null object!");
    picture->GetOrAdd<TapListener>()->tapped.Add(std::move(handler));
}

template <class Work>
void UIWindow::RunHandler(std::string_view mistake, std::string_view control, const Work& work) const
{
    try {
        work();
    } catch (const std::exception& e) {
        LogError(fmt::format("{}: EventObj:{} ShowCount:{} PopPath:{} ErrorMsg:{}", mistake, control,
            showCount, UIWindowManager::Instance()->GetCurrentPopPath(), e.what()));
    }
}

void UIWindow::TriggerBackKey()
{
    if (!isLocked)
        OnBackKey();
}

void UIWindow::OnBackKey()
{
    Log(fmt::format(
        "Please overide OnBackKey() in {} and delete the code <color=red>base.OnBackKey()</color>", name));
}

// --- The log ---

void UIWindow::Log(std::string_view message) const
{
    GameDebug::Log(Tag, "[{}] {}", name, message);
}

void UIWindow::LogError(std::string_view message) const
{
    GameDebug::LogError(Tag, "[{}] {}", name, message);
}
