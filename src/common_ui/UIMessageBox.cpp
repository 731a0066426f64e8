#include "common_ui/UIMessageBox.h"

#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "framework/LocalizationManager.h"
#include "ui/StateUI.h"

#include <algorithm>

namespace {
std::string TextOr(std::string_view text, std::string_view defaultKey)
{
    return text.empty() ? LocalizationManager::GetLocalizationStr(defaultKey) : std::string { text };
}
}

UIMessageBox& UIMessageBox::Get()
{
    return CurrentUI().Get<UIMessageBox>();
}

void UIMessageBox::OnCreate()
{
    textTitle = Find<Text>("TextTitle");
    textTips = Find<Text>("TextTips");
    Bind(left, "ButtonLeft");
    Bind(right, "ButtonRight");
    Bind(center, "ButtonCenter");
}

void UIMessageBox::Bind(Choice& choice, std::string_view buttonName)
{
    choice.button = Find<Node>(buttonName);
    choice.label = UIWindow::Find<Text>("Text", choice.button);
    AddClickEvent(buttonName, [this, &choice] { CloseThen(choice); });
}

UIMessageBox& UIMessageBox::SetTitle(std::string_view title)
{
    textTitle->SetValue(TextOr(title, "UI_Message"));
    return *this;
}

UIMessageBox& UIMessageBox::SetTips(std::string_view tips)
{
    textTips->SetValue(tips);
    return *this;
}

UIMessageBox& UIMessageBox::SetLeftButton(Action onClick, std::string_view text)
{
    SetButton(left, std::move(onClick), text, "UI_Btn_Cancel");
    center.button->SetActive(false);
    return *this;
}

UIMessageBox& UIMessageBox::SetRightButton(Action onClick, std::string_view text)
{
    SetButton(right, std::move(onClick), text, "UI_Btn_OK");
    center.button->SetActive(false);
    return *this;
}

UIMessageBox& UIMessageBox::SetCenterButton(Action onClick, std::string_view text)
{
    SetNoButton();
    SetButton(center, std::move(onClick), text, "UI_Btn_OK");
    return *this;
}

UIMessageBox& UIMessageBox::SetNoButton()
{
    for (Choice* choice : { &left, &right, &center })
        choice->button->SetActive(false);
    return *this;
}

UIMessageBox& UIMessageBox::AddCallback(std::string_view key, Action callback)
{
    if (!std::ranges::count(callbacks, key, &std::pair<std::string, Action>::first))
        callbacks.emplace_back(key, std::move(callback));
    return *this;
}

void UIMessageBox::ShowMessage()
{
    CurrentUI().Show(*this);
}

void UIMessageBox::OnBackKey()
{
    CurrentUI().Hide(this);
}

void UIMessageBox::SetButton(
    Choice& choice, Action onClick, std::string_view text, std::string_view defaultKey)
{
    choice.onClick = std::move(onClick);
    choice.label->SetValue(TextOr(text, defaultKey));
    choice.button->SetActive(true);
}

void UIMessageBox::CloseThen(Choice& choice)
{
    // Before it has closed, the box may already be set up for the next question.
    SetOnHideOver([this, &choice, onClick = std::exchange(choice.onClick, nullptr)] {
        onClick();
        if (&choice == &center)
            RunCallbacks();
    });
    CurrentUI().Hide(this);
}

void UIMessageBox::RunCallbacks()
{
    for (const auto& [key, callback] : std::exchange(callbacks, {}))
        callback();
}
