#include "sdk/outside/local/UIStoreSheet.h"

#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "ui/UIWindowManager.h"

void UIStoreSheet::OnCreate()
{
    AddClickEvent("StoreBuyBtn", [this] { Answer(true); });
    AddClickEvent("StoreCancelBtn", [this] { Answer(false); });
}

void UIStoreSheet::Ask(std::string_view product, std::string_view price, Callback<bool> onAnswer)
{
    Find<Text>("Product")->SetValue(product);
    Find<Text>("Price")->SetValue(price);
    answered = std::move(onAnswer);
    hasAgreed = false;
    UIWindowManager::Instance()->Show(*this);
}

void UIStoreSheet::Answer(bool isAgreed)
{
    hasAgreed = isAgreed;
    UIWindowManager::Instance()->Hide(this);
}

// A phone's store has its own screen, where the back key works whatever the game is waiting for.
void UIStoreSheet::OnUpdate()
{
    if (Input::WentDown(Key::Back))
        TriggerBackKey();
}

// However it was closed.
void UIStoreSheet::OnHideOver()
{
    std::exchange(answered, nullptr)(hasAgreed);
}
