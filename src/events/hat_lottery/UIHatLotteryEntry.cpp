#include "events/hat_lottery/UIHatLotteryEntry.h"

#include "common_ui/NumberEffect.h"
#include "economy/GameRewardManager.h"
#include "engine/text/Text.h"
#include "events/hat_lottery/HatLotteryManager.h"
#include "events/hat_lottery/UIHatLottery.h"
#include "framework/tools/FilledText.h"
#include "home/HudManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/PaidTime.h"
#include "shop/UIShop.h"
#include "ui/StateUI.h"

void UIHatLotteryEntry::OnCreate()
{
    time = Find<Text>("Time");
    for (const char* button : { "DiamondBtn", "DiamondBtnBUser" })
        AddClickEvent(button, [this] { Buy(); });
    AddClickEvent("FreeBtn", [] { Play(HatLotteryManager::GetPrice()); });
}

void UIHatLotteryEntry::OnPreShow()
{
    HatLotteryManager::CheckDay(); // a new one may have come while the phone slept
    day = PaidTime::StartOfDay();
    HatLotteryManager::SetPopedToday(true);
    const int price = HatLotteryManager::GetPrice(), played = HatLotteryManager::GetPlayCount(),
              limit = HatLotteryManager::GetPlayLimit();
    const bool isLimited = HatLotteryManager::IsBUser(), mayPlay = !isLimited || played < limit;
    const bool isFree = mayPlay && price < 1, costs = mayPlay && price > 0;
    Find<Node>("FreeBtn")->SetActive(isFree);
    Find<Node>("TimeBg")->SetActive(!isFree);
    Find<Node>("DiamondBtn")->SetActive(costs && !isLimited);
    Find<Node>("DiamondBtnBUser")->SetActive(costs && isLimited);
    Find<Node>("BUserLimit")->SetActive(!mayPlay);

    const std::string limitText = FilledText("UIHatLottery_DailyLimit", played, limit);
    for (const char* button : { "DiamondBtn", "DiamondBtnBUser" })
        Find<Node>(button)->FindDeep("DiamondCount")->Get<Text>()->SetValue(NumberEffect::ToText(price));
    for (const char* button : { "DiamondBtnBUser", "BUserLimit" })
        Find<Node>(button)->FindDeep("LimitText")->Get<Text>()->SetValue(limitText);
}

void UIHatLotteryEntry::OnUpdate()
{
    if (day != PaidTime::StartOfDay())
        return OnBackKey();
    time->SetValue(HatLotteryManager::GetCountDown());
}

void UIHatLotteryEntry::Buy()
{
    const int price = HatLotteryManager::GetPrice();
    if (LocalUser::Current().UseDiamond(price, "StartHatLottery"))
        return Play(price);
    GlobalVars::PurchaseSource = "HatLotteryEntry";
    if (!HudManager::IsAcitve()) { // a new level has opened it over the board
        CurrentUI().Pop<UIShop>();
        return;
    }
    OnBackKey();
    HudManager::PageTo(HudManager::ShopPage);
}

// What an unfinished play had kept is shown before the hats of the new one.
void UIHatLotteryEntry::Play(int price)
{
    HatLotteryManager::LogPlay(price);
    auto& windows = *UIWindowManager::Instance();
    if (UIWindow* unfinished = windows.TryGetWindow(windows.GetWindowName<UIHatLottery>()))
        unfinished->DestoryWindow();
    CurrentUI().Pop<UIHatLottery>();
    if (auto& rewards = *GameRewardManager::Instance(); rewards.HasReward())
        rewards.Show(WindowMode::PopSub);
}
