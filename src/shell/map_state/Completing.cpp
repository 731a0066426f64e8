// What happens once the home's content is there.

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "common_ui/MapPopManager.h"
#include "common_ui/notices/UINotice.h"
#include "common_ui/notices/UIPreGameTips.h"
#include "common_ui/notices/UIUpgradeNotice.h"
#include "economy/ChainManager.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "economy/MainTaskManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/core/Clock.h"
#include "engine/draw/Texture.h"
#include "engine/files/Preferences.h"
#include "events/EventRewards.h"
#include "events/SubGameManager.h"
#include "events/TimeMergeManager.h"
#include "events/hat_lottery/HatLotteryManager.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "framework/GameAudioManager.h"
#include "framework/GameBundleManager.h"
#include "framework/MessageCenter.h"
#include "home/FocusBuildingCamera.h"
#include "home/HudManager.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/UIBuild.h"
#include "home/UserRoomManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/GameManagers.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/MessageName.h"
#include "shell/StartState.h"
#include "shell/UILoading.h"
#include "shell/UIMainLoading.h"
#include "shell/local_user/UserKeys.h"
#include "shop/FlashSalesManager.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/purchases/PurchaseManager.h"
#include "ui/StateUI.h"

#include <algorithm>

#include <fmt/format.h>

namespace {
constexpr int UpgradeGiftLevel = 11; // lowest player level that gets it
constexpr int LongestInterval = 15; // days between purchases, as they are reported

// The higher the player's level, the better the items: each power of two in 2 × level − 20 is one item, of
// the level that is its exponent.
std::vector<int> UpgradeGiftSteps(int playerLevel)
{
    const int value = 2 * playerLevel - 20;
    std::vector<int> steps;
    for (int step = 30; step >= 0; --step)
        if (value >> step & 1)
            steps.push_back(step);
    return steps;
}

// One box of items for each of the oldest chains.
void GiveUpgradeGift()
{
    constexpr std::pair<int, int> BoxOfGroup[] { { 0, 3300 }, { 3, 2100 }, { 6, 3400 }, { 9, 3500 },
        { 15, 3600 } };
    for (const auto& [group, box] : BoxOfGroup) {
        MergeReward reward = MergeReward::Item(box);
        for (const int step : UpgradeGiftSteps(LocalUser::Current().mergeLevel))
            reward.products.push_back({ group * 100 + step, 1 });
        GameRewardManager::Instance()->Append(reward, "UpgradeReward");
    }
    GameRewardManager::Instance()->Finished();
}

void CheckUpgradeGift()
{
    if (!GlobalVars::CanGetUpgrade30200Reward())
        return;
    GlobalVars::SetGotUpgrade30200Reward();
    if (LocalUser::Current().mergeLevel < UpgradeGiftLevel)
        return;
    GlobalVars::WaittingPopUpgradeRewardWindow = true;
    GiveUpgradeGift();
}

void LogPurchaseInterval(const std::string& lastPurchase)
{
    if (lastPurchase.empty())
        return;
    const Ticks days
        = GlobalVars::TimeNow() / TicksPerDay - AppExtensions::ToInt64(lastPurchase) / TicksPerDay;
    if (days >= 0)
        QuillvanePlugin::GA.LogEvent(
            fmt::format("PurchaseInterval:{}", std::min<Ticks>(days, LongestInterval)));
}

void OnAfterBuySuccess(const PurchaseManager::PurchaseOrder&)
{
    if (GlobalVars::isDiscountUser) {
        GlobalVars::isDiscountUser = false;
        DB::DeleteKey(UserKeys::LogedStartDiscount);
        MessageCenter::SendMessage(MessageName::ON_DISCOUNT_CHANGE);
    }
    LocalUser& user = LocalUser::Current();
    LogPurchaseInterval(user.lastPurchaseTime);
    user.lastPurchaseTime = Preferences::GetString(UserKeys::LastPurchaseTime);
}
}

Routine MapState::OnReloadComplete()
{
    if (UI().IsActive<UIBuild>()) // of the room or save before
        UI().ClosePop();
    UIWindowManager::Instance()->Get<UIResPanel>().RefreshAll();
    FocusBuildingCamera::RefreshFocusData();
    isReload = true;
    co_await NextFrame();
}

// On the way in for the first time, one step a frame keeps the picture moving.
Routine MapState::OnLoadComplete()
{
    needCheckEnterRoomDialog = true;
    RoomManager::LoadRoomAtlas(roomIndex);
    if (IsFirstLoad()) {
        GameBundleManager::GetPrefab("UIHud"); // the largest one is ready when StartFeatures copies it
        co_await NextFrame();
        CurrentPool().PreLoadPrefab(
            "MergeBlock", GlobalVars::mergeRoot, Position::ColumnCount * Position::RowCount);
        co_await NextFrame();
        LoadMergeGame();
        co_await NextFrame();
        StartFeatures();
        co_await NextFrame();
        EnterHome();
    } else
        EnterHomeAgain();
    co_await BringPictures();
    FinishLoading();
}

// The loading screen covers the home until its pictures are there. They come little by little, but after a second the
// rest comes at once.
Routine MapState::BringPictures()
{
    constexpr float LongestWait = 1;
    const Texture::Patience patience;
    co_await WaitUntil { [end = Clock::GameTime() + LongestWait] {
        return (Texture::Patience::HasAll() || Clock::GameTime() > end)
            && UIWindowManager::Instance()->Get<UILoading>().EndShow();
    } };
}

void MapState::LoadMergeGame()
{
    GameManagers::Instance()->MakeBoard();
    ChainManager::Instance()->CheckDisuse(false);
}

void MapState::StartFeatures()
{
    GameManagers::Instance()->MakeEvents();
    HeartManager::LoadHeart();
    HudManager::Create();
    if (DB::GetInt(UserKeys::RemoveAD) == 1 || QuillvanePlugin::purchase.TotalPurchase() > 0)
        QuillvanePlugin::Ads.TagPurchase();
    if (StartGiftManager::IsActive())
        StartGiftManager::StartCountDown();
    CheckUpgradeGift();
    if (!GlobalVars::GotBasketUser()
        && MergeTaskManager::Instance()->GetCurrentChapterId() > MainTaskManager::LastChapterWithoutBasket)
        MergeLogic::Instance()->SendContainerBasket();
    QuillvanePlugin::purchase.OnAfterBuySuccess.Add(OnAfterBuySuccess);
    TryLoadBundle();
}

void MapState::EnterHome() const
{
    auto* windows = UIWindowManager::Instance();
    windows->Get<UIResPanel>().ShowPanel(windows->LayerPopUp(), true, true, true, true);
    windows->Get<UILoading>().Transform()->SetAsLastSibling(); // it still covers everything
    if (!UIUpgradeNotice::ShowNotice())
        UINotice::ShowNotice();
    UserRoomManager::Instance()->EnterAvaliableRoom(roomIndex, true);
    MapPopManager::AddPopInMapState();
    MapPopManager::CheckPopWindow();
    GameBundleManager::OnBundleErrorHappen.Remove(StartState::TellOfDamage);
    UIPreGameTips::Unload();
}

void MapState::EnterHomeAgain() const
{
    UserRoomManager::Instance()->EnterAvaliableRoom(roomIndex, true);
}

// A save from the cloud was taken in, and nothing could be written meanwhile, not even what was mended in it.
static void OpenOtherSave()
{
    DB::UnlockWrite();
    RoomOrderManager::LoadData();
    UserRoomManager::Instance()->LoadUserRoomData();
    GlobalVars::RefreshCheckPlayTime(); // the save has the time at which the other phone stopped
    MessageCenter::SendMessage(MessageName::ON_SUBGAMEBOARD_REFRESH); // the games begin their new day now
    GameManagers::Instance()->StartSideOrders();
}

void MapState::FinishLoading() const
{
    LocalUser::Current().RefreshAddCoin(0);
    LocalUser::Current().RefreshAddDiamond(0);
    if (!FocusBuildingCamera::HasInit)
        FocusBuildingCamera::Init();
    FocusBuildingCamera::RefreshFocusData();
    if (isReload)
        MergeRaceManager::Instance()->DetectActive();

    if (DB::IsWriteLocked())
        OpenOtherSave();
    HatLotteryManager::Init();
    GiveWhatWasLeft(TimeMergeManager::TAG);
    SubGameManager::OnEnterGame();
    if (isReload)
        FlashSalesManager::Reload();
    LocalUser::Current().SaveUserData(); // with the energy that refilled meanwhile, before any of it is spent
    ZazazEderidezIduvarive::Track_first_enter_map();
    if (auto* firstPicture = UIMainLoading::Instance()) {
        ZazazEderidezIduvarive::OnLogin();
        firstPicture->Destory();
    }
    GameBundleManager::PassTrial();
}

void MapState::OnAfterComplete()
{
    GameAudioManager::AutoPlayMusic();
}
