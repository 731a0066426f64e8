#include "board_panels/UILevelUp.h"

#include "board/MergeLevelManager.h"
#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "board_panels/UIMergeMenu.h"
#include "board_view/UIMergeTask.h"
#include "common_ui/GoToBoard.h"
#include "common_ui/MapPopManager.h"
#include "common_ui/Novelty.h"
#include "economy/ContainerStoreManager.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "events/EventList.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/SafeCall.h"
#include "home/HudManager.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"
#include "shell/Timer.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
constexpr std::size_t RewardCells = 3;
constexpr float FanfareSeconds = 3.1f;

void FillCell(Node* cell, const std::string& sprite, const std::string& count)
{
    AppExtensions::SetSprite(AppExtensions::FindComponent<Image>(cell, "Icon"), sprite);
    AppExtensions::FindComponent<Text>(cell, "Count")->SetValue(count);
}
}

void UILevelUp::ShowLevelUp(Action onHideOver, WindowMode mode)
{
    auto& window = CurrentUI().Get<UILevelUp>();
    window.afterHide = std::move(onHideOver);
    mode == WindowMode::PopSub ? CurrentUI().PopSub(window) : CurrentUI().Pop(window);
}

void UILevelUp::TryShowLevelUp()
{
    if (LocalUser::Current().waittingShowLevelUp && MapPopManager::IsFree())
        ShowLevelUp();
}

void UILevelUp::OnCreate()
{
    AddClickEvent("Board", [this] { OnBackKey(); });
    SetIdleEffects(false);
}

void UILevelUp::OnPreShow()
{
    LocalUser& player = LocalUser::Current();
    player.waittingShowLevelUp = false;
    Find<Text>("LevelText")->SetValue(fmt::format("{}", player.mergeLevel));
    appearing.clear();
    FillRewards();
    FillContainerStore();
    SetIdleEffects(true);
    // The level's rewards went through the batch; this window shows them in its place.
    GameRewardManager::Instance()->Finished();
    for (const Ref<Node>& object : appearing)
        object->SetActive(false);
    Find<Node>("ClaimText")->SetActive(false);

    GameAudioManager::StopMusic(0);
    GameAudioManager::PlaySound("sound_levelup");
    Timer::AddDelayFunc(FanfareSeconds, [] { GameAudioManager::AutoPlayMusic(); });
}

// Of the level that was just left.
void UILevelUp::FillRewards()
{
    const auto rewards
        = MergeLevelManager::Instance()->GetLevelReward(LocalUser::Current().mergeLevel - 1, false);
    for (std::size_t i = 0; i < RewardCells; ++i) {
        const Ref<Node> cell = Find<Node>(fmt::format("ItemObj_{}", i));
        cell->SetActive(false);
        if (i >= rewards.size())
            continue;
        FillCell(cell, rewards[i].GetRewardIcon(), rewards[i].GetCountStr());
        appearing.push_back(cell);
    }
}

// A group of the producer store that opens with this level.
void UILevelUp::FillContainerStore()
{
    const Ref<Node> cell = Transform()->FindDeep("ItemObj_ContainerStore");
    if (!cell)
        return;
    cell->SetActive(false);
    const int group = ContainerStoreManager::Instance()->GetUnlockGroup();
    Find<Node>("UIEffect_NewItem_Idle_ContainerStore")->SetActive(group != -1);
    if (group == -1)
        return;
    const auto* items = MergeDataManager::Instance();
    FillCell(cell, items->GetItemIcon(group, items->GetGroupMaxLevel(group)), "x1");
    appearing.push_back(cell);
}

void UILevelUp::SetIdleEffects(bool isActive)
{
    for (int i = 1; i <= 3; ++i)
        Find<Node>(fmt::format("UIEffect_NewItem_Idle{}", i))->SetActive(isActive);
}

void UILevelUp::OnShowOver()
{
    for (const Ref<Node>& object : appearing)
        AgileManager::Mode2("UI_Btn_Show", object).Play();
    // It does not ask for a tap that would not count yet.
    const auto prompt = Find<Node>("ClaimText");
    AgileManager::Mode2("UI_Btn_Show", prompt).Delay(Novelty::SecondsToNotice).Play();
}

// An event's window may lead anywhere, so nothing waits below it.
void UILevelUp::OnBackKey()
{
    if (!PopDueEventWindow())
        UIPopUp::OnBackKey();
    else if (ShowMode() == WindowMode::PopSub)
        CurrentUI().ClearWindowStack();
}

void UILevelUp::OnPreHide()
{
    ContainerStoreManager::Instance()->TryAddNewGrid();
    const bool goesBack = ShowMode() == WindowMode::PopSub && HideMode() == WindowMode::PopSub;
    if (MergeLogic::IsPlayed())
        RefreshBoardWindows();
    else if (!goesBack && !IsOnAnyBoard() && !HudManager::IsAcitve())
        HudManager::Show();
    HeartManager::RefreshHeart();
    LocalUser::Current().RefreshAddCoin(0);
    LocalUser::Current().RefreshAddDiamond(0);
    SetIdleEffects(false);
}

void UILevelUp::RefreshBoardWindows()
{
    auto& orders = CurrentUI().Get<UIMergeTask>();
    orders.RefreshGiftBtn(false);
    orders.RefreshPiggyBankBoard();
    CurrentUI().Get<UIMergeItemBar>().RefreshBpTab();
    CurrentUI().Get<UIMergeMenu>().RefreshContainerStore();
}

void UILevelUp::OnHideOver()
{
    SafeCall::Call(afterHide);
}
