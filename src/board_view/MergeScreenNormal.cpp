/*
 * Passes the calls of the main board's rules and view on to the order strip, the item bar, the
 * board menu and some pop-ups. The windows are fetched from the current UI at each call through
 * Strip, Menu and ItemBar, so nothing is stored here. Several calls to the strip are dropped while
 * it is not loaded; the others go to it directly. In the other direction, the strip and the menu
 * give out nodes of buttons, at which hints and tips are shown.
 */
#include "board_view/MergeScreenNormal.h"

#include "board/MergeLogic.h"
#include "board_panels/UIEnergyBoosterInfo.h"
#include "board_panels/UIMaxContainer.h"
#include "board_panels/UIMergeItemBar.h"
#include "board_panels/UIMergeMenu.h"
#include "board_view/UIMergeTask.h"
#include "common_ui/UIMessageBox.h"
#include "economy_windows/UINewChain.h"
#include "engine/widgets/Button.h"
#include "events/balloon/HotAirBalloonManager.h"
#include "framework/App.h"
#include "home/HudManager.h"
#include "merging/MergeDataManager.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

// Fetched anew each time, so that no reference to a window of a former UI state is kept here.
UIMergeTask& MergeScreenNormal::Strip()
{
    return CurrentUI().Get<UIMergeTask>();
}
UIMergeMenu& MergeScreenNormal::Menu()
{
    return CurrentUI().Get<UIMergeMenu>();
}
UIMergeItemBar& MergeScreenNormal::ItemBar()
{
    return CurrentUI().Get<UIMergeItemBar>();
}

void MergeScreenNormal::ShowWindows()
{
    StateUI& windows = CurrentUI();
    windows.Show<UIMergeItemBar>();
    windows.Show<UIMergeTask>();
    windows.Show<UIMergeMenu>(); // its bubbles reach over the bar, and its balloon flies past the orders
    HudManager::Hide();
}

void MergeScreenNormal::HideWindows(bool showHud)
{
    // There may be no balloon manager. The balloon goes first, while the menu it belongs to is
    // still shown.
    if (auto* balloons = HotAirBalloonManager::Instance())
        balloons->HideBalloon();
    StateUI& windows = CurrentUI();
    windows.Hide<UIMergeMenu>();
    windows.Hide<UIMergeItemBar>();
    windows.Hide<UIMergeTask>();
    // ShowWindows has hidden the HUD, and it comes back just on request, so a caller that wants it
    // to stay hidden passes false.
    if (showHud)
        HudManager::Show();
}

// --- Order strip. Before it is there, it misses nothing: it begins with all current orders ---

void MergeScreenNormal::OnTaskAdd(const TaskItemPtr& order)
{
    if (UIWindowManager::Instance()->HasLoad<UIMergeTask>())
        Strip().OnTaskAdd(order);
}
void MergeScreenNormal::OnTaskRemoveRefreshTask(int orderId)
{
    if (UIWindowManager::Instance()->HasLoad<UIMergeTask>())
        Strip().OnTaskRemoveRefreshTask(orderId);
}
void MergeScreenNormal::TrySortFinishedItem()
{
    if (UIWindowManager::Instance()->HasLoad<UIMergeTask>())
        Strip().TrySortFinishedItem();
}
void MergeScreenNormal::RefreshGiftBtn()
{
    if (UIWindowManager::Instance()->HasLoad<UIMergeTask>())
        Strip().RefreshGiftBtn();
}
void MergeScreenNormal::RefreshCar()
{
    if (!UIWindowManager::Instance()->HasLoad<UIMergeTask>())
        return;
    // The car and its board are separate parts of the strip and are brought up to date together.
    Strip().RefreshCar();
    Strip().RefreshCarBoard();
}
void MergeScreenNormal::HideCar()
{
    Strip().HideCar();
}
void MergeScreenNormal::PlayCollect(
    int collectIndex, const TaskItemPtr& order, Position from, bool fromBag, bool isLast)
{
    Strip().PlayCollect(collectIndex, order, from, fromBag, isLast);
}
void MergeScreenNormal::RefreshBuildBtn()
{
    Strip().RefreshBuildBtn();
}
void MergeScreenNormal::OnAddRewardToMergeArea(int mergeId, Vec3 to, Action onArrive)
{
    // The strip gets the finished icon and not the item's id. MergeViewNormal passes an onArrive
    // that refreshes the target cell.
    Strip().OnAddRewardToMergeArea(
        MergeDataManager::Instance()->GetItemIcon(mergeId), to, std::move(onArrive));
}
Node* MergeScreenNormal::GiftButton() const
{
    // Null while the strip does not show this button. MoveHints then has nothing to point at and
    // goes on to the next lower kind of hint.
    return Strip().rewardBtnShowed ? Strip().GiftButton() : nullptr;
}
Node* MergeScreenNormal::FinishedTaskButton() const
{
    // Here the strip itself decides, without a flag being asked; MoveHints treats null as no
    // finished order.
    return Strip().FinishedTaskButton();
}
Node* MergeScreenNormal::BuildButton() const
{
    return Strip().buildBtnShowed ? Strip().BuildButton() : nullptr;
}
Node* MergeScreenNormal::RoomButton() const
{
    return Strip().roomBtnShowed ? Strip().RoomButton() : nullptr;
}

// --- Item bar and board menu ---

void MergeScreenNormal::SetSelectPos(Position cell, bool hideBoard)
{
    ItemBar().SetSelectPos(cell, hideBoard);
    // The banner is switched after the cell is set. ShowInItemBar sets the cell without asking for
    // another banner.
    ItemBar().ChangeType(UIMergeItemBar::BannerType::MergeItem, true, false);
}
void MergeScreenNormal::ShowInItemBar(Position cell)
{
    ItemBar().SetSelectPos(cell, false);
}
void MergeScreenNormal::RefreshBasketBoard()
{
    ItemBar().RefreshBasketBoard();
}
void MergeScreenNormal::OnCollectBP(Node* from, Position cell)
{
    ItemBar().OnCollectBP(from, cell);
}
void MergeScreenNormal::OnPushToBag()
{
    // The menu has one method for both results: true for an item that went in, false, as from
    // OnBagFull, for a bag without room.
    Menu().OnPushToBag(true);
}
void MergeScreenNormal::OnBagFull()
{
    Menu().OnPushToBag(false);
}
void MergeScreenNormal::OnAreaFull()
{
    Menu().OnAreaFull();
}
void MergeScreenNormal::OnAreaNotFull()
{
    Menu().OnAreaNotFull();
}
Node* MergeScreenNormal::BagButton() const
{
    // MergeViewNormal measures the distance of a touch from this node and shows the tip for a full
    // bag at it.
    return &Menu().ButtonBag()->GetNode();
}
void MergeScreenNormal::SetBagImg()
{
    Menu().SetBagImg();
}

// Lets the item's icon fly to the cell of the basket. With fromBag it starts at the menu's bag
// button and the cell in from is ignored; otherwise it starts at that cell.
void MergeScreenNormal::FlyToBasket(
    int mergeId, Position from, bool fromBag, Position basket, Action onComplete)
{
    const MergeLogic& board = *MergeLogic::Instance();
    AgileManager::Mode1("CollectElement")
        .Image(MergeDataManager::Instance()->GetItemIcon(mergeId))
        .MoveFromTo(fromBag ? Menu().GetBagBtnPos() : board.GetGridPos(from), board.GetGridPos(basket))
        .SetTimeScale(0.5f)
        .OnAllComplete(std::move(onComplete))
        .Play();
}

// --- Pop-ups ---

void MergeScreenNormal::PopBoosterTip()
{
    UIEnergyBoosterInfo::ShowTip();
}
// The answers are passed as yes, then no, but the window has no on the left and yes on the right.
// Swapping the two calls below would turn the player's answer round.
void MergeScreenNormal::Ask(const std::string& title, const std::string& text, Action onYes, Action onNo)
{
    CurrentUI()
        .Get<UIMessageBox>()
        .SetTitle(title)
        .SetTips(text)
        .SetLeftButton(std::move(onNo))
        .SetRightButton(std::move(onYes))
        .ShowMessage();
}
void MergeScreenNormal::PopDisusedChain(int groupId, int level, int newGroupId, int newLevel)
{
    // Both windows are filled here, though just the second is opened, because the other needs its
    // icons ready when the player gets there.
    CurrentUI().Get<UINewChain>().SetIcon(groupId, level, newGroupId, newLevel);
    CurrentUI().Get<UIMaxContainer>().SetData(groupId, level);
    CurrentUI().Pop<UIMaxContainer>(); // it leads on to the other
}
