#include "board_panels/UIMergeMenu.h"

#include "board/MergeLogic.h"
#include "board_panels/UIContainerStore.h"
#include "cloud/CloudLoginManager.h"
#include "common_ui/RemindDotManager.h"
#include "common_ui/UIGameTips.h"
#include "economy/ContainerStoreManager.h"
#include "economy/InfiniteRewardManager.h"
#include "economy/InfiniteRewardSettingData.h"
#include "economy/ItemManualManager.h"
#include "engine/animation/Clip.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "event_boards/TimeMergeSettingData.h"
#include "events/SubGameManager.h"
#include "events/TimeMergeManager.h"
#include "events/UIInfiniteReward.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "framework/MessageCenter.h"
#include "framework/tools/FilledText.h"
#include "home/HudManager.h"
#include "shell/FingerManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shop/UIShop.h"
#include "ui/StateUI.h"

using SubGame = SubGameManager::SubGame;
using TimeGame = TimeMergeManager::GameType;

namespace {
constexpr Vec3 BagIconPosition { 0, 10, 0 };
}

void UIMergeMenu::OnCreate()
{
    buttonBack = Find<Button>("ButtonBack");
    toHome = Find<Node>("ToHome");
    toBoard = Find<Node>("ToBoard");
    backDot = Find<Node>("BackDot");

    buttonBag = Find<Button>("ButtonMenuBag");
    bagAnim = Find<ClipPlayer>("ButtonMenuBag");
    imgBag = Find<Image>("ImageBag");
    bagIconAnim = Find<ClipPlayer>("ImageBag");
    bagDot = Find<Node>("MenuBagDot");
    bagProgress = Find<Text>("BagProgress");

    buttonShop = Find<Button>("ButtonShop");
    buttonInfinite = Find<Button>("ButtonInfinite");
    imgInfinite = Find<Image>("InfiniteIcon");
    buttonMasterTask = Find<Button>("ButtonMasterTask");
    imgMasterTask = Find<Image>("MasterTaskIcon");
    buttonContainerStore = Find<Button>("ButtonContainerStore", Transform());
    if (buttonContainerStore) {
        containerStoreIcon = Find<Image>("ImageIcon", &buttonContainerStore->GetNode());
        containerStoreDot = Find<Node>("ContainerStoreDot");
        AddClickEvent(buttonContainerStore, [this] { OnClickContainerStore(); });
    }
    bagTip = { Find<Node>("BagTip"), Find<Image>("BagTipItem") };
    shopTip = { Find<Node>("ShopTip"), Find<Image>("ShopTipItem") };
    infiniteTip = { Find<Node>("InfiniteTip"), Find<Image>("InfiniteReward") };
    masterTaskTip = { Find<Node>("MasterTaskTip"), Find<Image>("MasterTaskItem") };
    HideTips(false);

    AddClickEvent(buttonBack, [this] { OnClickBack(); });
    AddClickEvent(buttonBag, [this] { OnClickBag(); });
    AddClickEvent(buttonShop, [this] { OnClickShop(); });
    AddClickEvent(buttonInfinite, [this] { OnClickInfinite(); });
    AddClickEvent(buttonMasterTask, [this] { OnClickMasterTask(); });
    ItemManualManager::Instance()->OnClaimDataChange.Add(Action(this, &UIMergeMenu::RefreshBackDot));
}

UIMergeMenu::~UIMergeMenu()
{
    Listen(false);
    if (auto* book = ItemManualManager::Instance())
        book->OnClaimDataChange.Remove(Action(this, &UIMergeMenu::RefreshBackDot));
}

// --- Showing ---

void UIMergeMenu::OnPreShow()
{
    Listen(false); // it may have been hiding
    Listen(true);
    RefreshBackDot();
    SetBagImg();
    RefreshInfinite();
    RefreshMasterTask();
}

void UIMergeMenu::OnHideOver()
{
    Listen(false);
}

void UIMergeMenu::Listen(bool listens)
{
    const std::pair<std::string_view, Action> listeners[] {
        { MessageName::ON_LEVEL_CHANGE, Action(this, &UIMergeMenu::SetBagImg) },
        { MessageName::ON_LEVEL_CHANGE, Action(this, &UIMergeMenu::RefreshMasterTask) },
        { MessageName::ON_INFINITEREWARD_CHANGE, Action(this, &UIMergeMenu::RefreshInfinite) },
    };
    for (const auto& [message, listener] : listeners)
        if (listens)
            MessageCenter::AddListener(message, listener);
        else
            MessageCenter::RemoveListener(message, listener);
}

void UIMergeMenu::RefreshBackDot()
{
    RemindDotManager::Instance()->Show(backDot, ItemManualManager::Instance()->TotalCount());
}

void UIMergeMenu::RefreshInfinite()
{
    imgInfinite->SetGrey(!InfiniteRewardManager::IsActive());
}

void UIMergeMenu::RefreshMasterTask()
{
    imgMasterTask->SetGrey(!TimeMergeManager::IsActive(TimeGame::TimeMerge));
}

void UIMergeMenu::RefreshContainerStore()
{
    if (!buttonContainerStore)
        return;
    const auto* store = ContainerStoreManager::Instance();
    const bool isActive = store && store->IsActive();
    const int count = isActive ? store->GetNewItemCount() : 0;
    containerStoreIcon->SetGrey(!isActive);
    RemindDotManager::Instance()->Show(containerStoreDot, count);
    RemindDotManager::Instance()->Show(bagDot, MergeLogic::Instance()->IsBagOpen() ? 0 : count);
}

// The open bag leads to the store, and the board to everything else.
void UIMergeMenu::RefreshButtons()
{
    const bool leadsToStore = buttonContainerStore && MergeLogic::Instance()->IsBagOpen();
    if (buttonContainerStore)
        buttonContainerStore->GetNode().SetActive(leadsToStore);
    for (const auto& button : { buttonShop, buttonInfinite, buttonMasterTask })
        button->GetNode().SetActive(!leadsToStore);
}

// --- Bag ---

Vec3 UIMergeMenu::GetBagBtnPos() const
{
    return buttonBag->GetNode().Position();
}

void UIMergeMenu::SetBagImg()
{
    const MergeLogic& board = *MergeLogic::Instance();
    AppExtensions::SetSprite(imgBag, board.IsBagOpen() ? "c_back" : "c_package");
    imgBag->SetGrey(!board.IsBagUnlock());
    RefreshBagCount();
    RefreshContainerStore();
    RefreshButtons();
    toHome->SetActive(!board.IsBagOpen());
    toBoard->SetActive(board.IsBagOpen());
}

void UIMergeMenu::RefreshBagCount()
{
    bagFill = GetBagFill();
    bagProgress->SetValue(MergeLogic::Instance()->IsBagUnlock()
            ? fmt::format("{}/{}", bagFill.first, bagFill.second)
            : LocalizationManager::GetLocalizationStr("UI_Btn_Locked"));
}

std::pair<int, int> UIMergeMenu::GetBagFill()
{
    const MergeLogic& board = *MergeLogic::Instance();
    return { board.GetBagItemCount(), board.GetBagGridCount() };
}

void UIMergeMenu::OnPushToBag(bool success)
{
    bagAnim->Play(success ? "Ani_Knapsack" : "Ani_KnapsackFull");
    if (success)
        RefreshContainerStore();
}

void UIMergeMenu::OnAreaFull()
{
    bagIconAnim->Play();
    GameAudioManager::PlaySound("sound_bagtip");
}

void UIMergeMenu::OnAreaNotFull()
{
    bagIconAnim->Stop();
    imgBag->GetNode().SetLocalPosition(BagIconPosition);
    imgBag->GetNode().SetLocalEulerAngles({});
}

// --- Buttons ---

void UIMergeMenu::OnClickBack()
{
    MergeLogic& board = *MergeLogic::Instance();
    if (board.IsBagOpen()) {
        board.CloseMergeBag();
        return OnAreaNotFull();
    }
    board.HideMergeArea(true);
    HideTips(false);
    if (auto* cloud = CloudLoginManager::Instance(); cloud && cloud->SyncDataToClient())
        GameDebug::Log(TAG, "server data has sync to client!");
}

void UIMergeMenu::OnClickBag()
{
    MergeLogic& board = *MergeLogic::Instance();
    if (!board.IsBagUnlock())
        return UIGameTips::ShowLocalizationTips("UI_BagNotUnlock");
    OnAreaNotFull();
    if (board.IsBagOpen())
        return board.CloseMergeBag();
    board.OpenMergeBag();
    if (auto* fingers = FingerManager::Instance())
        fingers->HideAllFinger();
    HideTip(bagTip);
}

void UIMergeMenu::OnClickShop()
{
    GlobalVars::PurchaseSource = "InGame";
    CurrentUI().Pop<UIShop>();
    HideTips(true);
}

void UIMergeMenu::OnClickInfinite()
{
    if (!InfiniteRewardManager::IsActive())
        return UIGameTips::ShowTextTips(
            FilledText("UIMergeMenu_InfiniteRewardTip", InfiniteRewardSettingData::Instance->openLevel));
    if (!InfiniteRewardManager::IsShown())
        return UIGameTips::ShowLocalizationTips("UI_Waiting");
    CurrentUI().Pop<UIInfiniteReward>();
    HideTips(true);
}

void UIMergeMenu::OnClickMasterTask()
{
    const bool isOpen = SubGameManager::IsActive(SubGame::MasterBuilder)
        || SubGameManager::IsActive(SubGame::JewelMiner) || TimeMergeManager::IsActive(TimeGame::TimeMerge);
    if (isOpen)
        MergeLogic::Instance()->HideMergeArea(true, [] { HudManager::PageTo(HudManager::SubGamePage); });
    else {
        const int openLevel = TimeMergeSettingData::Instance->openLevel;
        UIGameTips::ShowTextTips(LocalUser::Current().mergeLevel < openLevel
                ? FilledText("UI_UnlockAtLevel", openLevel)
                : LocalizationManager::GetLocalizationStr("UITimeMerge_NotToday"));
    }
}

void UIMergeMenu::OnClickContainerStore()
{
    if (ContainerStoreManager::Instance()->IsActive())
        CurrentUI().Pop<UIContainerStore>();
    else
        UIGameTips::ShowLocalizationTips("UI_ContainerStore_Locked");
}

void UIMergeMenu::OnUpdate()
{
    // Items come and go, and cells open, in many ways.
    if (bagFill != GetBagFill())
        RefreshBagCount();
    if (UIWindowManager::Instance()->CurrentPop())
        return;
    UpdateTips();
    FlyBalloon();
}
