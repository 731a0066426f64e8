#include "home/hud/EventButtons.h"

#include "cloud/MailManager.h"
#include "cloud/mail/UIMailList.h"
#include "common_ui/RemindDotManager.h"
#include "economy/ExtraStarManager.h"
#include "economy/InfiniteRewardManager.h"
#include "economy/SpContainerTaskManager.h"
#include "economy_windows/UIExtraStar.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "events/UIInfiniteReward.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/UIBattlePass.h"
#include "events/hat_lottery/HatLotteryManager.h"
#include "events/hat_lottery/UIHatLotteryEntry.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/merge_race/UIMergeRace.h"
#include "events/merge_race/UIMergeRaceTip.h"
#include "events/star_exchange/StarExchangeManager.h"
#include "events/star_exchange/UIStarExchange.h"
#include "framework/AppExtensions.h"
#include "home/HudManager.h"
#include "shell/Edition.h"
#include "shop/ShopSettingData.h"
#include "shop/gifts/EnergyGiftManager.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/UIEnergyGift.h"
#include "shop/gifts/UINoviceGift.h"
#include "shop/gifts/UIStarterGift.h"
#include "shop/gifts/WeeklyGiftManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/piggy_bank/UIPiggyBank.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

using Trace = HudManager::TraceBtnType;

struct EventButtons::Kind {
    std::string_view button;
    Trace trace;
    bool (*isOpen)();
    void (*open)();
    std::string_view timeText; // blank when it shows no time
    std::string (*time)() = nullptr;
    void (*refresh)(const Node& button) = nullptr; // what else it shows
};

namespace {
void SetText(const Node& button, std::string_view name, std::string_view value)
{
    button.FindDeep(name)->Get<Text>()->SetValue(value);
}

void SetProgress(const Node& button, std::string_view name, float share)
{
    button.FindDeep(name)->Get<Image>()->SetFillAmount(share);
}

void RefreshBattlePass(const Node& button)
{
    const auto* pass = BattlePassManager::Instance();
    RemindDotManager::Instance()->Show(button.FindDeep("BPRedDot"), pass->WaittingCollectRewardCount());
    SetProgress(button, "BPProgress", pass->GetLevelProgress());
}

void RefreshPiggyBank(const Node& button)
{
    const auto* bank = PiggyBankManager::Instance();
    AppExtensions::SetSprite(button.FindDeep("PiggyIcon")->Get<Image>(),
        Edition::HasOtherHome() ? fmt::format("h_pig_{}", bank->CurrentLevel()) : bank->PigSprite());
    SetProgress(button, "PiggyProgress", bank->CurProgress());
}

// There is nobody to ask before the event has run for the first time.
bool IsSpContainerOpen()
{
    const auto* event = SpContainerTaskManager::Instance();
    return event && event->IsPlaying();
}

void RefreshSpContainer(const Node& button)
{
    const auto* event = SpContainerTaskManager::Instance();
    AppExtensions::SetSprite(button.FindDeep("Icon")->Get<Image>(), event->GetHudImgStr());
    SetText(button, "NameText", event->GetHudNameStr());
}

// Once the race is over, its result waits to be opened.
void RefreshRace(const Node& button)
{
    const auto* race = MergeRaceManager::Instance();
    const bool isOver = race->IsRacingState() && race->IsProcessing();
    SetText(button, "RaceRank", std::to_string(race->IsJoiningState() ? 1 : race->GetPlayerRank(0)));
    AppExtensions::SetSprite(button.Get<Image>(), isOver ? "hud_event_disc_red" : "hud_event_disc");
    button.FindDeep("RaceOpen")->SetActive(isOver);
    button.FindDeep("RaceTime")->SetActive(!isOver);
}

void OpenRace()
{
    if (MergeRaceManager::Instance()->IsJoiningState())
        CurrentUI().Pop<UIMergeRaceTip>();
    else
        CurrentUI().Pop<UIMergeRace>();
}
}

// From top to bottom, first those at the left.
const std::vector<EventButtons::Kind>& EventButtons::Kinds()
{
    static const std::vector<Kind> kinds {
        { "InfiniteRewardBtn", Trace::InfiniteReward, InfiniteRewardManager::IsShown,
            [] { CurrentUI().Pop<UIInfiniteReward>(); }, "InfiniteRewardTime",
            InfiniteRewardManager::GetCountDown },
        { "BattlePassBtn", Trace::BP, BattlePassManager::IsShown, [] { CurrentUI().Pop<UIBattlePass>(); },
            "BPTime", [] { return BattlePassManager::Instance()->GetDeltaTime(true); }, RefreshBattlePass },
        { "PiggyBankBtn", Trace::Piggy, PiggyBankManager::IsShown, [] { CurrentUI().Pop<UIPiggyBank>(); },
            "PiggyTime", [] { return PiggyBankManager::Instance()->GetTimeString(); }, RefreshPiggyBank },
        { "SpContainerBtn", Trace::SPContainer, IsSpContainerOpen,
            [] { SpContainerTaskManager::Instance()->PopWindow(-1); }, {}, nullptr, RefreshSpContainer },
        { "ExtraStarBtn", Trace::ExtraStar, ExtraStarManager::IsTimeActive,
            [] { CurrentUI().Pop<UIExtraStar>(); }, "ExtraStarTime", ExtraStarManager::GetTimeStr },
        { "ExchangeStarBtn", Trace::ExchangeStar, StarExchangeManager::IsActive,
            [] { CurrentUI().Pop<UIStarExchange>(); }, "ExchangeStarTime",
            StarExchangeManager::GetTimeString },

        { "MailBtn", Trace::Mail, MailManager::IsOpenAble, [] { CurrentUI().Pop<UIMailList>(); }, {}, nullptr,
            [](const Node& button) {
                MailManager::Instance()->LoadFirst();
                RemindDotManager::Instance()->Show(
                    button.FindDeep("MailRedDot"), MailManager::Instance()->GetNoReadCount());
            } },
        { "HatLotteryBtn", Trace::Hat, HatLotteryManager::IsActive,
            [] { CurrentUI().Pop<UIHatLotteryEntry>(); } },
        { "StartGiftBtn", Trace::StarterGift, StartGiftManager::CanBuy,
            [] { CurrentUI().Pop<UIStarterGift>(); }, "TimeText", StartGiftManager::GetTimeStr },
        { "EnergyGiftBtn", Trace::EnergyGift, EnergyGiftManager::CanBuy,
            [] { CurrentUI().Pop<UIEnergyGift>(); }, "TimeText", EnergyGiftManager::GetTimeStr },
        { "WeeklyGiftBtn", Trace::Weekly, [] { return WeeklyGiftManager::Instance()->CanBuy(); },
            [] { WeeklyGiftManager::Instance()->PopWindow(false); }, "WeeklyGiftTime",
            [] { return WeeklyGiftManager::Instance()->GetTimeStr(); } },
        { "MergeRaceBtn", Trace::Race,
            [] {
                const auto* race = MergeRaceManager::Instance();
                return race->IsJoiningState() || race->IsRacingState();
            },
            OpenRace, "RaceTime", [] { return MergeRaceManager::Instance()->GetCountdownStr(); },
            RefreshRace },
        { "NoviceGiftBtn", Trace::NoviceGift,
            [] { return !ShopSettingData::Instance->noviceGiftItem.LimitCheck(); },
            [] { CurrentUI().Pop<UINoviceGift>(); } },
    };
    return kinds;
}

EventButtons::EventButtons(const Node& board)
{
    for (const Kind& kind : Kinds()) {
        const Ref<Node> button = board.FindDeep(kind.button);
        button->SetActive(false);
        HudManager::AddClickEvent(button->Get<Button>(), [&kind] {
            HudManager::TraceClick(kind.trace);
            kind.open();
        });
        buttons.push_back(button);
    }
}

void EventButtons::Refresh() const
{
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        const Kind& kind = Kinds()[i];
        const bool isOpen = kind.isOpen();
        buttons[i]->SetActive(isOpen);
        if (isOpen && kind.refresh)
            kind.refresh(*buttons[i]);
        if (isOpen && kind.time)
            SetText(*buttons[i], kind.timeText, kind.time());
    }
}
