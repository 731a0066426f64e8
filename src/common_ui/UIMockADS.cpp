#include "common_ui/UIMockADS.h"

#include "engine/text/Text.h"
#include "framework/GameAudioManager.h"
#include "framework/SafeCall.h"
#include "ui/StateUI.h"

void UIMockADS::MockADS(std::string_view ads, Action newCallback)
{
    callback = std::move(newCallback);
    Find<Text>("MockMsg")->SetValue(ads);
    CurrentUI().Show(*this);
}

void UIMockADS::OnCreate()
{
    AddClickEvent("CancelBtn", [this] { CurrentUI().Hide(this); });
}

void UIMockADS::OnPreHide()
{
    GameAudioManager::UnPause(0);
    SafeCall::Call(callback);
}
