#include "events/hat_lottery/UIHatLottery.h"

#include "common_ui/NumberEffect.h"
#include "common_ui/consent/UIIOSGoToTracking.h"
#include "economy/GameRewardManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "events/hat_lottery/HatLotteryManager.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "sdk/AdsUnlockManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/Timer.h"
#include "shop/UIShop.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/UIStarterGift.h"
#include "ui/StateUI.h"

namespace {
constexpr float MusicFade = 0.2f;
constexpr int WholeBox = 3, HalfBox = 1;
constexpr float BesideButton = -110; // where the prizes are while one can stop

void ChangeMusic(Action next)
{
    GameAudioManager::StopMusic(MusicFade);
    Timer::AddDelayFunc(MusicFade, std::move(next));
}
}

struct UIHatLottery::Overlay {
    OtherBoardType type;
    const char* board;
    bool showsHalves; // what stopping takes
    bool showsPreview; // what the golden hats would bring
    const char* sound;
};

void UIHatLottery::OnCreate()
{
    FindHats();
    previewBoard = Find<Node>("ShowRewardBoard");
    AddClickEvent("TipBtn", [this] { ShowPreview(true); });
    AddClickEvent("MaskBtn", [this] { HidePreview(); });

    const auto opens = [this](const char* board, const char* button, OtherBoardType type) {
        AddClickEvent(Find<Button>(button, Find<Node>(board)), [this, type] { ChangeOtherBoardType(type); });
    };
    opens("MidImg", "QuitBtn", OtherBoardType::Quit);
    opens("QuitBoard", "ContinueBtn", OtherBoardType::Hide);
    opens("RetryBoard", "GiveUpBtn", OtherBoardType::SecondConfirm);
    opens("SecondConfirmBoard", "ContinueBtn", OtherBoardType::Retry);
    AddClickEvent("ClaimBtn", [this] { Finish(true); });
    AddClickEvent("WinBtn", [this] { Finish(true); });
    AddClickEvent(Find<Button>("GiveUpBtn", Find<Node>("SecondConfirmBoard")), [this] { Finish(false); });
    AddClickEvent("RetryBtn", [this] { Retry(); });
    AddClickEvent("AdsRetryBtn", [this] { WatchAds(); });
    HatLotteryManager::StartPlay();
}

void UIHatLottery::OnPreShow()
{
    CurrentUI().Get<UIResPanel>().SetLockEvent(true);
    ChangeMusic([this, self = shared_from_this()] {
        if (Activite())
            GameAudioManager::PlayMusic("sound_hatlottery");
    });
    if (currentType != OtherBoardType::None) // it was away for an offer
        return;
    RefreshHead();
    PrepareHats();
    ChangeOtherBoardType(OtherBoardType::Hide);
    ShowPreview(false);
}

void UIHatLottery::OnHideOver()
{
    CurrentUI().Get<UIResPanel>().SetLockEvent(false);
    ChangeMusic([] { GameAudioManager::AutoPlayMusic(); });
    if (needDestory)
        DestoryWindow();
}

// --- What lies over the hats ---

void UIHatLottery::ChangeOtherBoardType(OtherBoardType type)
{
    static constexpr Overlay Overlays[] {
        { OtherBoardType::Quit, "QuitBoard", false, true, "" },
        { OtherBoardType::Retry, "RetryBoard", true, false, "" },
        { OtherBoardType::SecondConfirm, "SecondConfirmBoard", true, true, "sound_hatsecondtip" },
        { OtherBoardType::Win, "WinBoard", false, false, "sound_hatfinish" },
    };
    if (type == currentType)
        return;
    currentType = type;
    const bool canPick = type == OtherBoardType::Hide;
    bool showsHalves = false;
    HidePreview();
    for (const Overlay& overlay : Overlays) {
        Find<Node>(overlay.board)->SetActive(overlay.type == type);
        if (overlay.type != type)
            continue;
        showsHalves = overlay.showsHalves;
        if (overlay.showsPreview) {
            ShowPreview(false);
            previewEnd = 0;
        }
        if (*overlay.sound)
            GameAudioManager::PlaySound(overlay.sound);
    }
    if (type == OtherBoardType::Retry)
        RefreshRetryBoard();
    HatLotteryManager::ProcessHalfRewards();
    Find<Text>("More", Find<Node>("SecondConfirmBoard"))
        ->SetValue(LocalizationManager::GetLocalizationStr(
            HatLotteryManager::KeepsSome() ? "UIHatLottery_SureMore" : "UIHatLottery_SureAll"));
    RefreshWon();
    Find<Node>("OneLine")->SetActive(!showsHalves);
    Find<Node>("DoubleLineBoard")->SetActive(showsHalves);
    Find<Node>("OutSide")->SetActive(canPick);
    Find<Node>("Won")->SetAnchoredPosition({ canPick ? BesideButton : 0.f, 0 });
    Find<Node>("PickTip")->SetActive(canPick);
    Find<Node>("Hats")->SetActive(canPick);
}

void UIHatLottery::RefreshRetryBoard() const
{
    const bool hasAds = HatLotteryManager::CanWatchAds();
    if (hasAds)
        QuillvanePlugin::Ads.TrackLogicPoint(HatLotteryManager::ADS_KEY);
    Find<Node>("AdsRetryBtn")->SetActive(hasAds);
    Find<Node>("RetryBtn")->SetActive(!hasAds);
    Find<Text>("Cost")->SetValue(NumberEffect::ToText(HatLotteryManager::GetCost()));
}

void UIHatLottery::Retry()
{
    const int cost = HatLotteryManager::GetCost();
    if (LocalUser::Current().UseDiamond(cost, "HatLottery")) {
        HatLotteryManager::OnCostDiamond(cost);
        return Pay();
    }
    GlobalVars::PurchaseSource = "HatLotteryRetry";
    if (StartGiftManager::CanBuy())
        CurrentUI().PopSub<UIStarterGift>();
    else
        CurrentUI().PopSub<UIShop>();
}

void UIHatLottery::WatchAds()
{
    if (AdsUnlockManager::IsIOSLATLimited()) {
        CurrentUI().PopSub<UIIOSGoToTracking>();
        return;
    }
    QuillvanePlugin::Ads.ShowAds(HatLotteryManager::ADS_KEY, [this, self = shared_from_this()] {
        if (needDestory) // he gave up before it came
            return;
        HatLotteryManager::OnWatchedAds();
        Pay();
    });
}

void UIHatLottery::Pay()
{
    isRetry = true;
    GameAudioManager::PlaySound("sound_hatpay");
    ChangeOtherBoardType(OtherBoardType::Hide);
}

void UIHatLottery::Finish(bool success)
{
    needDestory = true;
    HatLotteryManager::OnFinsh(success);
    success ? HatLotteryManager::LogQuitWin() : HatLotteryManager::LogQuitFail();
    auto& batch = *GameRewardManager::Instance();
    if (batch.HasReward())
        batch.BoxType(0).BoxId(success ? WholeBox : HalfBox).Show(WindowMode::Pop);
    else
        CurrentUI().ClosePop();
}
