#pragma once

#include "board/MainBoardScreen.h"
#include "board/MainBoardView.h"
#include "board/MergeHints.h"
#include "board/UserMergeData.h"
#include "framework/SingleInstance.h"
#include "merging/MergeBoard.h"

// The controller of the main board: it owns the saved board and adds to what any board does the bag, orders,
// the reward queue, baskets, the booster, selling and the collection book. It is defined by duty in
// board/merge_logic/.
// Where nothing else is said, a cell is one of the open grid: of the bag while it is open, else of the board.
class MergeLogic final : public SingleInstance<MergeLogic>, public MergeBoard {
public:
    static constexpr const char* TAG = "MergeLogic";

    // Loads the saved board and builds the view. Throws while another controller exists.
    MergeLogic(std::unique_ptr<MainBoardView> view, std::unique_ptr<MainBoardScreen> screen);

    std::unique_ptr<UserMergeData> userMergeData; // the saved board
    const std::unique_ptr<MainBoardView> mergeView;
    const std::unique_ptr<MainBoardScreen> mergeScreen;
    const MergeHints hints { *this }; // what the player could do next

    static bool IsPlayed(); // the main board is there, shown, and takes touches

    // Life (Life.cpp).
    void LoadUserData();
    void InitGame() override;
    void StartGame() { RefreshItemCount(); }
    void RestartGame(bool showView); // after the saved board was replaced
    void UnloadGame() { ClearGame(); } // the owner destroys it then
    void Update() override;
    void SaveUserData(); // nothing during a tutorial
    void LoadAreaData(); // back to the start board
    void ShowMergeArea() override;
    void HideMergeArea(bool showHud, Action onComplete = nullptr) override;

    bool IsBagOpen() const { return isBagOpen; } // changes when the view's animation has ended
    bool IsBoosterMode() const { return isBoosterMode; } // taps cost twice and give a level more
    bool IsBoosterAvaliable() const;
    void SetBoosterAcitve(bool isOn);
    bool IsBoosted(const Item& producer) const override;

    // Cells (Cells.cpp). None for an empty cell and off the board.
    ItemGrid& AreaItems() const override { return userMergeData->mergeItems; }
    ItemGrid& OpenItems() const override { return Items(isBagOpen); }
    using MergeBoard::GetMergeItem;
    ItemPtr GetMergeItem(Position cell, bool fromBag) const;
    ItemPtr GetBagItem(Position cell) const { return GetMergeItem(cell, true); }
    int GetBagLockLevel(Position cell) const;

    // These put an item where it is said. Off the board it goes to the reward queue.
    using MergeBoard::AddMergeItem;
    bool AddMergeItem(Position cell, int group, int level, bool toBag);
    using MergeBoard::SetMergeItem;
    void SetMergeItem(Position cell, int group, int level, bool toBag);
    void SetMergeItem(Position cell, ItemPtr item, bool toBag);
    void RemoveAreaItem(Position cell) { SetMergeItem(cell, nullptr, false); }
    void RemoveBagItem(Position cell) { SetMergeItem(cell, nullptr, true); }

    // Searches in scan order. UnAvailablePos when there is none.
    Position GetEmptyAreaPos() const;
    Position GetEmptyBagPos() const; // in an open bag cell
    Position GetAvalibleBlockPos() const; // free, for the bag: a producer only when there is nothing else
    Cells GetMergeItemPos(int group, int level) const; // free or weakly locked
    Cells GetMergeItemPos(int mergeId, bool fromBag) const;
    Cells FindAllItemPos(int mergeId, bool inBag) const; // free
    Cells GetItemPosByGroup(int group, bool inBag) const; // any lock
    Cells GetMergeBlock(const std::vector<int>& mergeIds) const; // of the board, any lock

    int GetEmptyAreaCount() const;
    int GetGameSpace() const; // board cells that are empty or hold a free item
    int GetBagGridCount() const; // open bag cells
    int GetBagUnlockCount() const { return GetBagGridCount(); }
    int GetBagItemCount() const;

    // Item counts: of board and bag (Counts.cpp).
    void RefreshItemCount() override;
    void AddItemCount(int mergeId, int count) override;
    void MergeItemAnalytics(int group, int level);
    struct ContainerInfo {
        int count = 0, maxLevel = 0, maxLevelCount = 0;
    };
    ContainerInfo GetContainerInfo(int group) const;

    // Collection book (Book.cpp). An item's info is its BookState.
    int GetUserMergedInfo(int group, int level) const;
    void SetUserMergedInfo(int group, int level, int state); // never lowers it
    int GetMaxInfoLevel(int group) const; // highest merged level
    int GetMinContainerLevel(int group) const; // highest seen level
    int GetMinContainerLevel() const; // the lowest of that over the base producers

    // Merging (Merging.cpp), and what comes with it (MergeExtras.cpp).
    void MergeItem(Position from, Position to, bool needReduceCount) override;
    bool NeedGenFly(int level) const;
    static void ShowNewContainerUI(int group, int level);
    // Whether a producer's level is the best so far and new to the player.
    bool IsNewContainerLevel(int group, int level) const;
    // By the older chain rule, reaching a level can end a chain's retirement, which is then shown.
    static bool TryEndDisuseChain(int group, int level);

    // Producers, special items, and what things cost (Producers.cpp, SpecialItems.cpp, Prices.cpp, Bubbles.cpp).
    bool ContainerProduce(Position cell) override;
    void ProcessMagicHat(int cost, int group, int level);
    // True when it was used.
    bool ProcessSpecialItem(Position item, Position target, MergeData::SpecialGameItem kind, int level);
    bool ProcessRefill(Position item, Position target, int level);
    bool ProcessScissor(Position item, Position target);
    bool ProcessCopyCam(Position item, Position target, int level);
    bool ProcessInfiniteHeart(Position item);
    int GetGiftTimePrice(Ticks end) const;
    int GetContainerTimePrice(Ticks end) const;
    float GetDifficultTime() const;
    int GetBuyBubblePrice(int group, int level) const;
    int GetCanWatchBubbleAdsCost() const;
    void BreakBubble(Position cell);

    bool IsContainerGroup(int group) const; // any level above the first produces

    // Selling (Selling.cpp): the selected item, and back again.
    bool CanRemove(const Item& item) const;
    void RemoveSelectItem();
    void GetRemovedItemBack();

    // Bag (Bag.cpp, BagTouch.cpp).
    bool IsBagUnlock() const;
    void OpenMergeBag();
    void CloseMergeBag();
    void ExchangeBagItem(Position a, Position b);
    void PushToBag(Position from, Position to);
    void PushToArea(Position from, Position to);
    // One payment towards opening a bag cell, or the selected one.
    void UnlockBag() { UnlockBag(SelectPos()); }
    void UnlockBag(Position cell);
    bool UnlockBagByTouch(Position cell);
    void EndTouch() override;
    int GetBagUnlockDelta(Position cell) const; // what is still owed
    void UnlockBagNearby(Position cell);
    void SetBagLockLevel(Position cell, int lockLevel);
    void LogUnlockBagEvent() const;

    // Reward queue (RewardQueue.cpp): the newest reward is the first to leave.
    void AddRewardItem(const MergeReward& reward, bool refresh, const std::string& source);
    void ForceAddRewardItem(const MergeReward& reward, const std::string& source);
    bool AddRewardToArea(); // false when the board is full
    std::vector<UserMergeData::RewardItem>& GetRewardItems() { return userMergeData->rewardItems; }
    bool HasRewardItem(int mergeId) const;
    int GetRewardItemCount() const { return static_cast<int>(userMergeData->rewardItems.size()); }
    Position GetMinValueNoTaskPos() const; // what makes room for a reward that must go onto the board
    void LogAddRewardEvent(int mergeId, const std::string& source) const;
    void LogAddGiftEvent(int mergeId, const std::string& source) const;
    // Rewards of several level-ups at once are kept and given together.
    void SaveLevelReward(const std::vector<MergeReward>& rewards);
    void SendLevelReward();

    // Orders (Orders.cpp).
    void FinishTask(const TaskItemPtr& order);
    void FinishTaskNoAnim(const TaskItemPtr& order);
    void ForceFinishTask(const TaskItemPtr& order); // developers: takes nothing, pays nothing
    void SendTaskRewards(MergeTask::TaskItem& order);

    // Baskets and events that end (Baskets.cpp).
    ItemPtr ProducerOf(const ItemPtr& item) const override;
    bool HasBasketPartner(const Item& item) const override;
    int GoesInto(const Item& basket) const override;
    bool IsRetired(int group) const override;
    void SelectBasketItem(int group, int index);
    void PopOutBasketItem(int group, int index);
    void OneClickMergeAllBagItem(Position basket);
    void SendContainerBasket();
    void ResetContainerBasket(); // once a day
    void RemoveGroupItem(int group);
    void ClearBattlePassItem();

    // Straight to the view.
    void RefreshBag() { mergeView->RefreshBag(); }
    void RefreshBag(Position cell) { mergeView->RefreshBag(cell); }
    BagGridView* GetBagGridView(Position cell) const { return mergeView->GetBagGridView(cell); }
    using MergeBoard::GetMergeBlockView;
    std::vector<BlockView*> GetMergeBlockView(const std::vector<int>& mergeIds) const;
    std::vector<BlockView*> GetMergeBlockView(int mergeId) const
    {
        return GetMergeBlockView(std::vector { mergeId });
    }

private:
    // An item that goes to an order or into a basket.
    struct HandedIn {
        int collectIndex; // which of the order's wanted entries it serves
        Position cell;
        bool fromBag;
    };

    ItemGrid& Items(bool inBag) const { return inBag ? userMergeData->bagItems : userMergeData->mergeItems; }
    void RefreshCell(Position cell) const override;

    // What the main board adds to the rules of all.
    void StartPlaying() override;
    void OnAreaTouchBegin(const Touch& touch) override;
    void OnAreaTouchMove(const Touch& touch) override;
    void OnAreaTouchEnd(const Touch& touch) override;
    void DropBeside(const Item& item, const Touch& touch) override;
    bool UseOn(const Item& item, const Item& target, Position to) override;
    bool UseItem(Position cell, const Item& item) override;
    std::vector<std::vector<int>> Orders() const override;
    bool SetUp(Item& item) override;
    void OnNewItem(Position cell, const Item& item) override;
    void OnMerged(Position cell, const Item& item) override;
    void OnLockChange(Position cell, const Item& item, int oldLevel) override;
    void GenMergedRewards(Position merged) override;
    std::vector<int> MergedGift(
        const Item& merged, const Item& source, const MergeData::GiftItem& config) override;
    static void AddExtras(const Item& gift, int level, std::vector<int>& contents);
    void OnUsedUp(const Item& item) override;
    void Credit(const MergeData::CollectItem& resource, const Item& item, Position cell) override;
    void PlaceElsewhere(int mergeId, Position near) override;
    bool Pay(int diamonds, Payment payment) override;
    void OnBubbleBought(int mergeId, int price) override;
    void TickItem(Position cell, Item& item) override;
    void LimitTimers(Item& item) const override;
    void MarkForBooster(
        Position cell, const Item& item, MergeData::SpecialGameItem kind, const Item& dragged) override;

    // New items.
    bool SetUpBasket(Item& basket);
    Position PlaceOrQueue(Position near, int mergeId);

    // Dropping.
    bool TakeAway(const Item& item);
    void MoveToStore(int group, Position cell);
    bool DropIntoBasket(const Item& item, const Item& target, Position to);

    // Touch in the bag, and paying for its cells.
    void OnBagSwitched(bool isOpen);
    void OnBagTouchBegin(const Touch& touch);
    void OnBagTouchMove(const Touch& touch);
    void OnBagTouchEnd(const Touch& touch);
    bool TakeOutOfBag(Position from);
    void SelectBagCell(Position cell);
    void UnlockBagByItem(Position cell, int mergeId);
    void UnlockBagByMoney(Position cell);
    void UnlockBagByCoin(Position cell, int price);
    void PayForBagCell(Position cell, int count);
    void OpenBagCell(Position cell);

    // Merging.
    void GenExp(Position merged);
    void GenBubble(Position merged, const Item& item);
    void GenBP(Position merged, int level);

    // Producers.
    void Explode(Position cell, const Item& producer, const MergeData::ContainerItem& config);
    void ThrowOut(Position from, int mergeId);
    void TickBagItem(Position cell, Item& item);
    void TickBasket(Position cell, const Item& item);

    // Rewards, orders, baskets.
    void Enqueue(UserMergeData::RewardItem item);
    UserMergeData::RewardItem MakeRewardItem(const MergeReward& reward, const std::string& source) const;
    void QueueDisplaced(const Item& item);
    bool PlaceRewardItem(Position cell, const UserMergeData::RewardItem& item);
    std::vector<HandedIn> FindWanted(const MergeTask::TaskItem& order) const;
    std::vector<HandedIn> FindProducers(int group) const;
    void TakeItems(const std::vector<HandedIn>& items);
    void ShowTaken(const std::vector<HandedIn>& items);
    std::vector<HandedIn> Trade(MergeTask::TaskItem& order);

    bool isBagOpen = false;
    bool isBoosterMode = false;
    bool firstUpdateFinish = false;
    OrderedMap<int, std::vector<int>> mergeAnalytics; // items made by group and level, not yet reported
    ItemPtr removedItem; // the last one sold
    std::vector<MergeReward> levelRewards;
};
