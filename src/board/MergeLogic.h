#pragma once

#include "board/MergeScreen.h"
#include "board/MergeView.h"
#include "framework/SingleInstance.h"

#include <optional>

struct Touch;

// The controller of the main board: it owns the saved board, applies the rules to what the player does, runs
// the board's timers and tells the view what happened. It is defined by duty in board/merge_logic/.
// Where nothing else is said, a cell is one of the open grid: of the bag while it is open, else of the board.
class MergeLogic : public SingleInstance<MergeLogic> {
public:
    using Item = UserMergeData::MergeItem;
    using ItemPtr = UserMergeData::MergeItemPtr;
    using Cells = std::vector<Position>;
    using CellPairs = std::vector<std::pair<Position, Position>>;

    static constexpr const char* TAG = "MergeLogic";

    // Loads the saved board and builds the view. Throws while another controller exists.
    MergeLogic(std::unique_ptr<MergeView> view, std::unique_ptr<MergeScreen> screen);
    ~MergeLogic();

    std::unique_ptr<UserMergeData> userMergeData; // the saved board
    const std::unique_ptr<MergeView> mergeView;
    const std::unique_ptr<MergeScreen> mergeScreen;
    OrderedMap<int, int> dictItemCount; // free items on board and bag by id; ids without any are absent

    // What happened, for features that go along with the game.
    Event<const Item&, Position> merged; // the new item and its cell
    Event<const Item&, Position> produced; // an item out of a producer, by a tap or by itself, and its cell
    Event<const MergeTask::TaskItem&> orderServed; // handed in and paid

    // Life (Life.cpp).
    void LoadUserData();
    void InitGame(); // starts to listen for touches
    void StartGame() { RefreshItemCount(); }
    void RestartGame(bool showView); // after the saved board was replaced
    void ClearGame();
    void UnloadGame() { ClearGame(); } // the owner destroys it then
    void Update(); // every frame
    void SaveUserData(); // nothing during a tutorial
    void SaveDebugUserData() { }
    void LoadAreaData(); // back to the start board
    void ClearAreaData(); // to an empty one
    void ShowMergeArea();
    void HideMergeArea(bool showHud, Action onComplete = nullptr);

    bool IsPlaying() const { return isPlaying; } // shown, and takes touches
    bool IsDragging() const { return isDragging; }
    bool Draged() const { return draged; } // the last touch dragged something
    bool IsBagOpen() const { return isBagOpen; } // changes when the view's animation has ended
    bool IsBoosterMode() const { return isBoosterMode; } // taps cost twice and give a level more
    bool IsBoosterAvaliable() const;
    void SetBoosterAcitve(bool isOn);

    // Geometry (Geometry.cpp): a cell's centre lies at GameAreaOffset + GetPos(cell) in the world.
    static constexpr int BlockCountX = Position::ColumnCount;
    static constexpr int BlockCountY = Position::RowCount;
    static constexpr float BLOCK_SIZE = 1.3f;
    static constexpr Vec3 BLOCK_SCALE { 100, 100, 1 };
    static constexpr float BLOCK_SPRITE_SIZE = 130;
    static constexpr float BLOCKWIDTH = 130, BLOCKHEIGHT = 130;
    static constexpr float BLOCKWIDTHHALF = 65, BLOCKHEIGHTHALF = 65;
    static constexpr float BLOCK_SPACE = 5; // between two cells
    static constexpr float gameAreaX = -470, gameAreaY = -605; // upper left corner, y downwards
    static Vec3 AREA_OFFSET; // of the board inside its root object; lower on a screen with a notch
    static Vec3 GameAreaOffset;
    static constexpr float GetXPos(float column)
    {
        return gameAreaX + (BLOCKWIDTH + BLOCK_SPACE) * column + BLOCKWIDTHHALF;
    }
    // Downwards.
    static constexpr float GetYPos(float row)
    {
        return gameAreaY + (BLOCKHEIGHT + BLOCK_SPACE) * row + BLOCKHEIGHTHALF;
    }
    static constexpr float GetXPos(Position cell) { return GetXPos(static_cast<float>(cell.x)); }
    static constexpr float GetYPos(Position cell) { return GetYPos(static_cast<float>(cell.y)); }
    static constexpr Vec3 GetPos(Position cell) { return { GetXPos(cell), -GetYPos(cell), 0 }; }
    // (-1, -1) beside the board.
    Position GetBlockByTouch(Vec2 screen) const;

    // Cells (Cells.cpp). None for an empty cell and off the board.
    ItemPtr GetMergeItem(Position cell) const { return GetMergeItem(cell, isBagOpen); }
    ItemPtr GetMergeItem(Position cell, bool fromBag) const;
    ItemPtr GetAreaItem(Position cell) const { return GetMergeItem(cell, false); }
    ItemPtr GetBagItem(Position cell) const { return GetMergeItem(cell, true); }
    int GetGridLockLevel(Position cell) const;
    int GetBagLockLevel(Position cell) const;

    // Makes a new item, ready to use, in a cell. Group -1 empties the cell. False when a basket finds no
    // producer chain to hold: nothing is made then.
    bool AddMergeItem(Position cell, int group, int level, bool toBag = false);
    // Puts a new item, or this one, in the place of what is there. Off the board it goes to the reward queue.
    void SetMergeItem(Position cell, int group, int level, bool toBag = false);
    void SetMergeItem(Position cell, ItemPtr item, bool toBag);
    void RemoveMergeItem(Position cell) { SetMergeItem(cell, nullptr, isBagOpen); }
    void RemoveAreaItem(Position cell) { SetMergeItem(cell, nullptr, false); }
    void RemoveBagItem(Position cell) { SetMergeItem(cell, nullptr, true); }
    // What a gift or producer gives next.
    void SetItemProducts(Position cell, const std::vector<MergeData::ProductItem>& products, bool fixedOrder);
    void SetItemProducts(Position cell, std::vector<int> products);

    // Searches in scan order. UnAvailablePos when there is none.
    Position GetEmptyAreaPos() const;
    Position GetEmptyBagPos() const; // in an open bag cell
    Position GetNearestEmptyPos(Position target) const;
    Position GetAvalibleBlockPos() const; // free, for the bag: a producer only when there is nothing else
    Cells GetMergeItemPos(int group, int level) const; // free or weakly locked
    Cells GetMergeItemPos(int mergeId, bool fromBag) const;
    Cells FindAllItemPos(int mergeId, bool inBag) const; // free
    Cells GetItemPosByGroup(int group, bool inBag) const; // any lock
    Cells GetMergeBlock(const std::vector<int>& mergeIds) const; // of the board, any lock

    bool HasEmptyPos() const;
    int GetEmptyAreaCount() const;
    int GetGameSpace() const; // board cells that are empty or hold a free item
    int GetBagGridCount() const; // open bag cells
    int GetBagUnlockCount() const { return GetBagGridCount(); }
    int GetBagItemCount() const;

    // Item counts, and what the current orders want (Counts.cpp).
    void RefreshItemCount();
    void AddItemCount(int mergeId, int count);
    void RemoveItemCount(int mergeId, int count);
    void OnItemCountChange();
    int GetAreaItemCount(int mergeId) const;
    int GetAreaItemCount(const MergeTask::CollectItem& wanted) const
    {
        return GetAreaItemCount(wanted.mergeId);
    }
    bool HasMergeItem(int mergeId) const { return dictItemCount.Contains(mergeId); }
    bool CanCollect(int mergeId) const; // an order wants it
    bool CanFinishTask(int mergeId) const; // it belongs to an order that can be handed in
    bool CanUnlockGrid(int mergeId) const; // merging it would free a weakly locked one
    void MergeItemAnalytics(int group, int level);
    struct ContainerInfo {
        int count = 0, maxLevel = 0, maxLevelCount = 0;
    };
    ContainerInfo GetContainerInfo(int group) const;

    // Collection book: 0 unknown, 1 seen, 2 merged, 3 reward claimed (Book.cpp).
    int GetUserMergedInfo(int group, int level) const;
    void SetUserMergedInfo(int group, int level, int state); // never lowers it
    int GetMaxInfoLevel(int group) const; // highest merged level
    int GetMinContainerLevel(int group) const; // highest seen level
    int GetMinContainerLevel() const; // the lowest of that over the base producers

    // Touch (Touch.cpp, AreaTouch.cpp, Dropping.cpp, BagTouch.cpp).
    void OnTouchBegin(const Touch& touch);
    void OnTouchMove(const Touch& touch);
    void OnTouchEnd(const Touch& touch);
    void EndTouch(); // whatever is in the player's hand goes back
    Position SelectPos() const { return selectPos; }
    bool IsSelectPos(Position cell) const { return cell == selectPos; }
    void SetSelectPos(Position cell, bool hideFrame = false);
    void ExchangeMergeItem(Position a, Position b);
    void ExchangeBagItem(Position a, Position b);

    // Merging (Merging.cpp). The touch rules have decided that the two may merge.
    void MergeItem(Position from, Position to, bool needReduceCount);
    void GenMergedRewards(Position merged);
    bool NeedGenFly(int level) const;
    void SetGridLockLevel(Position cell, int lockLevel);
    static void ShowNewContainerUI(int group, int level);
    // Whether a producer's level is the best so far and new to the player.
    bool IsNewContainerLevel(int group, int level) const;
    // By the older chain rule, reaching a level can end a chain's retirement, which is then shown.
    static bool TryEndDisuseChain(int group, int level);

    // Producers, gifts, resources (Producers.cpp, Gifts.cpp, Resources.cpp). True when the tap gave
    // something.
    bool ContainerProduce(Position cell);
    bool GiftProduce(Position cell);
    void ProcessMagicHat(int cost, int group, int level);
    static float GetProduceCountTime(); // how many items a charge has, as a factor
    bool CollectItem(Position cell);

    bool StartUnlockGift(); // the selected one
    bool DoubleClickUnlockGift(Position cell);
    void UnlockGift(Position cell);
    void OpenGiftNow(int cost);
    void OpenGift(Position cell);
    std::vector<int> GetGiftProducts(const MergeData::GiftItem& config) const;
    Ticks UnlockGiftTime() const { return unlockGiftTime; } // local time

    // Timers (SecondTick.cpp).
    void SecondUpdate();

    // Cool-downs and what they cost (CoolDowns.cpp): of the selected item.
    void SkipCd(int price);
    void ReduceCd(int minutes);
    void ReduceGiftTime(int minutes);
    int GetGiftTimePrice(Ticks end) const;
    int GetContainerTimePrice(Ticks end) const;
    float GetDifficultTime() const;

    // Special items (SpecialItems.cpp). True when it was used.
    bool ProcessSpecialItem(Position item, Position target, MergeData::SpecialGameItem kind, int level);
    bool ProcessRefill(Position item, Position target, int level);
    bool ProcessScissor(Position item, Position target);
    bool ProcessCopyCam(Position item, Position target, int level);
    bool ProcessInfiniteHeart(Position item);
    // Marks what a dragged one can be used on.
    void OnDragBoosterStart(MergeData::SpecialGameItem kind);
    void OnDragBoosterEnd();

    // Bubbles (Bubbles.cpp).
    void KeepBubbleData(int mergeId); // the selected one, for BuyBubble
    void BuyBubble(int price); // 0 after an advert
    int GetBuyBubblePrice(int group, int level) const;
    int GetCanWatchBubbleAdsCost() const;
    void BreakBubble(Position cell);

    // Selling (Selling.cpp): the selected item, and back again.
    bool CanRemove(const Item& item) const;
    void RemoveSelectItem();
    void GetRemovedItemBack();

    // Bag (Bag.cpp).
    bool IsBagUnlock() const;
    void OpenMergeBag();
    void CloseMergeBag();
    void PushToBag(Position from, Position to);
    void PushToArea(Position from, Position to);
    // One payment towards opening a bag cell, or the selected one.
    void UnlockBag() { UnlockBag(selectPos); }
    void UnlockBag(Position cell);
    bool UnlockBagByTouch(Position cell);
    int GetBagUnlockDelta(Position cell) const; // what is still owed
    int GetBagUnlockDeltaOnEditor(Position cell) const;
    void UnlockBagNearby(Position cell);
    void SetBagLockLevel(Position cell, int lockLevel);
    void LogUnlockBagEvent() const;
    void ClearBagData(); // opens every cell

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
    void SelectBasketItem(int group, int index);
    void PopOutBasketItem(int group, int index);
    void OneClickMergeAllBagItem(Position basket);
    void SendContainerBasket();
    void ResetContainerBasket(); // once a day
    void RemoveGroupItem(int group);
    void ClearBattlePassItem();

    // Hints: what the player could do next (Hints.cpp).
    CellPairs GetMergeItemPos(bool onlyContainer) const;
    Cells GetContainerHelpPos(bool onlyTask) const;
    Cells GetGiftHelpPos() const;
    Cells GetMaxLevelResourcePos() const;
    Cells GetTipPosition(int mergeId) const; // what leads to the item
    int GetFromContainer(int mergeId) const; // -1 when no producer makes it
    Cells GetCanProductPos(int group) const;
    Cells GetLockContainerPos(int group) const;
    bool IsContainerGroup(int group) const;
    void ShowSameItemEffect();
    void HideSameItemEffect();
    void StartSameItemEffectCountDown();
    Cells GetSameMergeItemPos(Position cell) const;

    // Straight to the view.
    void RefreshArea() { mergeView->RefreshArea(); }
    void RefreshBag() { mergeView->RefreshBag(); }
    void RefreshBag(Position cell) { mergeView->RefreshBag(cell); }
    void ResetHelpPos() { mergeView->ResetHelpPos(); }
    void PlayContainerHelp(Position cell, bool loop) { mergeView->PlayContainerHelp(cell, loop); }
    void StopBlockAgile(Position cell) { mergeView->StopBlockAgile(cell); }
    void SetFtueMaskActive(bool active) { mergeView->SetMergeMaskActive(active); }
    void ShowSelectFrame(Position cell) { mergeView->RefreshSelectFrame(cell, false); }
    Vec3 GetGridPos(Position cell) const { return mergeView->GetGridPos(cell); }
    BagGridView* GetBagGridView(Position cell) const { return mergeView->GetBagGridView(cell); }
    BlockView* GetMergeBlockView(Position cell) const { return mergeView->GetMergeTransform(cell); }
    std::vector<BlockView*> GetMergeBlockView(const std::vector<int>& mergeIds) const;
    std::vector<BlockView*> GetMergeBlockView(int mergeId) const
    {
        return GetMergeBlockView(std::vector { mergeId });
    }

private:
    static constexpr Vec3 RootPosition { 100000, 100000, 0 }; // of the board's root object
    struct WantedItems {
        std::vector<int> canCollectID; // wanted by an order, and there
        std::vector<int> canFinishID; // of orders that can be handed in
        std::vector<int> canUnlockGridID; // weakly locked, with a free twin

        bool IsSameAs(const WantedItems& other) const;
    };
    // An item that goes to an order or into a basket.
    struct HandedIn {
        int collectIndex; // which of the order's wanted entries it serves
        Position cell;
        bool fromBag;
    };

    UserMergeData::ArrayMergeItem& Items(bool inBag) const
    {
        return inBag ? userMergeData->bagItems : userMergeData->mergeItems;
    }
    void RefreshCell(Position cell) const;

    void StopListening();
    void StartPlaying();

    // New items.
    void SetUpContainer(Item& item) const;
    void SetUpGift(Item& item) const;
    void SetUpMagicHat(Item& item) const;
    bool SetUpBasket(Item& basket);
    void Discover(Position cell, int group, int level);
    Position PlaceOrQueue(Position near, int mergeId);

    // Counts.
    static bool IsCounted(const Item& item);
    WantedItems FindWantedItems() const;
    void AddWantedItems(const MergeTask::TaskItem& order, WantedItems& wanted) const;

    // Touch on the board.
    bool TakesTouches() const;
    void CancelDrag();
    void EndDrag();
    void OnAreaTouchBegin(const Touch& touch);
    void OnAreaTouchMove(const Touch& touch);
    void OnAreaTouchEnd(const Touch& touch);
    bool AreaTouchBeginFtue(Position cell);
    bool AreaTouchMoveFtue(Position cell) const;
    bool AreaTouchEndFtue(const Touch& touch, Position to);
    bool FromLockGrid(const Item& item, Position to);
    void ProcessDoubleClick(const ItemPtr& item);
    bool UseItem(Position cell, const Item& item);
    void SendBack();
    void RefuseDrop(Position target, const char* tip, const char* blockAnimation);
    void PlaySelectSound(const Item& item) const;

    // Dropping.
    void ProcessBag(const Item& item, const Touch& touch);
    bool TakeAway(const Item& item);
    void MoveToStore(int group, Position cell);
    void DropOnCell(const ItemPtr& item, Position to);
    bool DropOnItem(const Item& item, Item& target, Position to);
    void DropOnTwin(const Item& item, Item& target, Position to);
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
    void RefuseUnlockBag(Position cell);
    void PayForBagCell(Position cell, int count);
    void OpenBagCell(Position cell);

    // Merging.
    void RechargeMerged(Item& merged, const Item& source, const MergeData::ContainerItem& config) const;
    void AnnounceContainer(int group, int level);
    void RefillMergedGift(Item& merged, const Item& source, const MergeData::GiftItem& config) const;
    void WeakenNeighbours(Position cell);
    void GenExp(Position merged);
    void GenBubble(Position merged, const Item& item);
    void GenBP(Position merged, int level);

    // Producers, gifts and resources.
    ItemPtr TappedProducer(Position cell) const;
    static int Boosted(int mergeId, bool isBoosted);
    void RefuseForEnergy();
    void RefuseForSpace(Position cell);
    void PassTapToFtue(Position cell);
    void OnContainerUsedUp(Position cell, const Item& producer, const MergeData::ContainerItem& config);
    void Explode(Position cell, const Item& producer, const MergeData::ContainerItem& config);
    void ThrowOut(Position from, int mergeId);
    void PlayBreak(Position cell, const Item& broken);
    bool HasUnlockingGift() const;
    std::optional<MergeReward::RewardType> Credit(const MergeData::CollectItem& resource);
    void OnResourceArrived(MergeData::CollectType type);

    // The second tick.
    void TickAreaItem(Position cell, Item& item);
    void TickBagItem(Position cell, Item& item);
    void TickBasket(Position cell, const Item& item);
    Ticks RefillParts(Position cell, Item& producer);
    bool RefillAutoStock(Item& producer, const MergeData::ContainerItem& config);
    void OnTimerEnd(Position cell, const Item& item);
    void AutoProduce(Position cell, Item& producer, const MergeData::ContainerItem& config);
    int NextAutoProduct(Item& producer, const MergeData::ContainerItem& config);

    // Paying, special items, bubbles, selling.
    bool PayDiamonds(int cost, const char* source, const char* purchaseSource);
    ItemPtr SelectedProducer() const;
    ItemPtr RefillTarget(const ItemPtr& target) const;
    void MarkForBooster(
        Position cell, const ItemPtr& item, MergeData::SpecialGameItem kind, const Item& dragged);
    void MarkOrDim(Position cell, bool isUseful, const char* effect, bool isAnimation);
    void LogBubble(int group, int level, int price) const;
    bool CanReplaceContainer(const Item& item) const;
    bool HasAnotherProducer(const Item& item) const;

    // Rewards, orders, baskets.
    void Enqueue(UserMergeData::RewardItem item);
    UserMergeData::RewardItem MakeRewardItem(const MergeReward& reward, const std::string& source) const;
    void QueueDisplaced(const Item& item);
    bool PlaceRewardItem(Position cell, const UserMergeData::RewardItem& item);
    bool IsWantedGroup(int group) const;
    std::vector<HandedIn> FindWanted(const MergeTask::TaskItem& order) const;
    std::vector<HandedIn> FindProducers(int group) const;
    void TakeItems(const std::vector<HandedIn>& items);
    void ShowTaken(const std::vector<HandedIn>& items);
    std::vector<HandedIn> Trade(MergeTask::TaskItem& order);
    void ShowGathered(Position basket, bool hasMerged);

    // Hints.
    CellPairs FindUnlockPairs(bool onlyContainer, std::vector<int>& used) const;
    bool IsSpare(int mergeId) const;
    bool IsMergeHint(int mergeId, bool onlyContainer) const;
    bool IsOpenedGift(const Item& item) const;
    std::vector<int> MissingGroups() const;
    Cells FindLowerLevels(int mergeId) const;

    bool isPlaying = false;
    bool isDragging = false;
    bool draged = false;
    bool isBagOpen = false;
    bool isBoosterMode = false;

    float secondUpdateTime = 0;
    double containerIdleTime = 0;
    bool firstUpdateFinish = false;

    Position touchBeginPos = Position::UnAvailablePos; // off the board after a refused touch
    Position selectPos = Position::UnAvailablePos;
    double lastClickTime = 0;
    bool isDoubleClick = false; // the touch began soon after the one before

    // While something is dragged: twins of the item, and what a special item can and can't be used on.
    double sameItemEffectTime = -1; // when the twins are to be marked; -1 for not
    bool showingSameItems = false;
    Cells sameEffectPos;
    bool playingBoosterEffect = false;
    Cells boosterEffectPos, halfAlphaPos;

    WantedItems wantedItems;
    OrderedMap<int, std::vector<int>> mergeAnalytics; // items made by group and level, not yet reported

    ItemPtr removedItem; // the last one sold
    int keptBubbleItemId = 0; // the bubble that is being bought
    Position keptBubblePos = Position::UnAvailablePos;
    Ticks unlockGiftTime = 0;
    std::vector<MergeReward> levelRewards;
};
