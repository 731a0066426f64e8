#pragma once

#include "board/MergeTask.h"
#include "common_ui/Novelty.h"
#include "merging/Position.h"
#include "ui/UIWindow.h"

class Image;
class LayoutGroup;
class ScrollView;
class Text;

// The row of orders above the board: a card for each, behind the buttons for news of other places and the
// side order's truck. It also plays what the player sees of a hand-in, one order at a time. It is defined by
// duty in board_view/merge_task/.
class UIMergeTask final : public UIWindow {
public:
    // Parts of the row.
    class UITaskItem; // a card
    class UICollectItem; // an item that it wants
    class UIRewardItem; // what it pays
    class UISubTaskCar;
    class UISubTaskBoard;
    class UIPiggyBankItem;

    UIMergeTask();
    ~UIMergeTask() override;

    // --- Cards. The one that is nearest to completion stands first (Cards.cpp) ---
    void OnTaskAdd(const TaskItemPtr& order); // nothing when it has a card
    void OnTaskRemoveRefreshTask(int orderId);
    // These two wait until no hand-in is being shown.
    void RefreshAllUsingTaskItem(); // what is there and what is missing
    void TrySortFinishedItem();
    // Where an order's wanted item is shown; the origin when the order has no card.
    Vec3 GetCollectPosition(const MergeTask::TaskItem& order, int collectIndex) const;

    // --- Scrolling. 0 is the start of the row ---
    void MoveScroll(float position); // keeps it there
    void MoveScrollEnd(); // until this

    // --- Buttons before the cards, each shown when it has something to say (Buttons.cpp) ---
    void RefreshBuildBtn(); // furniture that the player's stars can pay for
    void RefreshGiftBtn(bool hideImg = false); // items that wait for room on the board
    void RefreshRoomBtn(); // the next room is open
    bool buildBtnShowed = false;
    bool rewardBtnShowed = false;
    bool roomBtnShowed = false;
    Node* BuildButton() const;
    Node* GiftButton() const;
    Node* RoomButton() const;
    Vec3 GetGiftBtnPos() const { return GiftButton()->Position(); }
    Node* FinishedTaskButton() const; // of the first order that can be handed in; null when there is none

    // --- Handing in (HandIn.cpp) ---
    // False while another hand-in is being shown: this one follows. An open bag is only closed.
    bool FinishTask(const TaskItemPtr& order);
    void ForceFinishTask(const TaskItemPtr& order); // developers: takes nothing, pays nothing
    static bool Processing(); // a hand-in is being shown
    // An item flies to the order that wants it. After the last one the rewards fly, and the card goes.
    void PlayCollect(int collectIndex, const TaskItemPtr& order, Position from, bool fromBag, bool isLast);
    void OnCollectFlyEnd(const MergeTask::TaskItem& order); // the card or truck is hit
    // An item flies into the gift button, or the first one in it out to the board.
    void OnAddReward(std::string_view sprite, Vec3 from, Action onComplete);
    void OnAddRewardToMergeArea(std::string_view sprite, Vec3 to, Action onComplete);

    // --- Side order (SideOrder.cpp) ---
    void RefreshCar();
    void RefreshCarBoard();
    void HideCar();
    bool IsCarShowing() const; // it is coming
    Vec3 GetCarCollectPos(int collectIndex) const;

    // --- Piggy bank, at the end of the row while it is open (PiggyBank.cpp) ---
    void RefreshPiggyBankBoard();

    bool waittingForceRebuild = false; // the row is laid out anew in the next frame

private:
    using Card = std::shared_ptr<UITaskItem>;

    static void PopItemInfo(int mergeId); // explains a wanted item

    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;

    // --- Cards ---
    Card MakeCard(const TaskItemPtr& order);
    Card FindCard(int orderId) const; // one that waits to be served
    Card FindCard(const MergeTask::TaskItem& order) const; // served or not
    void MatchOrders(); // a card for each current order, and no other
    void RemoveCard(const Card& card);
    void SortCards();
    void PlaceInRow();
    void ChangeRow(const Action& change); // the cards move over to their new places
    void KeepSight();
    void ShowInRow(Node* button, bool isShown);
    // Not when it has only just come under the finger: the tap was meant for what stood there.
    void AddMeantClick(Button* button, Action onClick);
    void ShowStart(); // where presents wait
    bool SeesPresents() const; // that he can take, or is taking
    bool SeesReadyCard() const;
    void FollowReadyCard();
    void OnFinishTask() { followsReadyCard = isFollowing = true; } // an order has become complete

    // --- Hand-in ---
    void FlyItem(
        int collectIndex, const MergeTask::TaskItem& order, Position from, bool fromBag, Action onArrive);
    void ServeTapped(); // the next of them
    void ChargeRewards(const TaskItemPtr& order);
    void ChargeCar(const TaskItemPtr& order);
    void StartPiggyFlow(); // diamonds for the stars earned
    void InitPiggyBoard();
    void ReturnPiggyBank(); // into the row
    void AddRewardToArea(); // the gift button

    std::vector<Card> taskItems; // the one nearest to completion comes last
    Ref<Node> defaultItem; // what cards are copied from
    Ref<LayoutGroup> contentLayout;
    Ref<ScrollView> scroll;
    Ref<Button> buildBtn, giftBtn, roomBtn;
    Ref<Text> buildCount;
    Ref<Image> giftImg;
    std::unique_ptr<UISubTaskCar> car;
    std::unique_ptr<UISubTaskBoard> carBoard;
    std::unique_ptr<UIPiggyBankItem> piggyBankBoard; // null until the bank opens

    std::vector<TaskItemPtr> tappedOrders; // while another one was being served
    bool followsReadyCard = false; // until the player moves the row himself
    bool isFollowing = false; // the row is on its way there
    float presentTapped = 0; // when he last wanted to take one
    Novelty rowPlace; // since it last moved by itself
    float cardsStart = 0; // where the first of them stands
    std::size_t waitingGifts = 0; // when the gift button was last looked at
    bool carIsLoading = false; // what the side order wanted is on its way

    bool waittingSortItem = false;
};
