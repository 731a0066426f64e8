#include "home/UIFinishAllRoom.h"

#include "common_ui/MapPopManager.h"
#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "framework/DB.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

namespace {
constexpr const char* ShownKey = "ShownUIFinishAllRoom";
constexpr float WaitSeconds = 6;
}

void UIFinishAllRoom::ComeLate()
{
    if (!LocalUser::Current().FinishAllRoom() || DB::GetInt(ShownKey) != 0)
        return;
    MapPopManager::Add("PopFinishAllRoom")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetOrder(1500)
        .SetCondition([] { return true; })
        .SetPop([] { CurrentUI().Pop<UIFinishAllRoom>(); });
    MapPopManager::CheckPopWindow();
}

void UIFinishAllRoom::OnCreate()
{
    btnGo = Find<Node>("StartBtn");
    gray = Find<Node>("GrayBtn");
    countDown = Find<Text>("CountDown");
    AddClickEvent("StartBtn", [this] { OnBackKey(); });
}

// Another window may cover it while it counts.
void UIFinishAllRoom::OnPreShow()
{
    if (!canQuit)
        return;
    SetCanQuit(DB::GetInt(ShownKey) != 0);
    DB::SetInt(ShownKey, 1);
    endTime = 0;
}

void UIFinishAllRoom::SetCanQuit(bool can)
{
    canQuit = can;
    btnGo->SetActive(can);
    gray->SetActive(!can);
}

void UIFinishAllRoom::OnShowOver()
{
    if (endTime == 0)
        endTime = Clock::GameTime() + WaitSeconds;
}

void UIFinishAllRoom::OnUpdate()
{
    if (canQuit || endTime == 0)
        return;
    const int left = static_cast<int>(endTime - Clock::GameTime());
    countDown->SetValue(std::to_string(left));
    if (left <= 0)
        SetCanQuit(true);
}

void UIFinishAllRoom::OnBackKey()
{
    if (canQuit)
        UIPopUp::OnBackKey();
}
