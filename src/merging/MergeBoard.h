#pragma once

#include "engine/core/OrderedMap.h"
#include "merging/BoardItem.h"
#include "merging/MergeScreen.h"
#include "merging/MergeView.h"

struct Touch;

// A board of any size: what the player does with the items on it, and what they do by themselves. Each board
// of the game derives from it and adds what it has of its own; what energy, money or an order is, only those
// know. It is defined by duty in merging/merge_board/.
// A cell is one of the open grid: of what lies over the board while something does, else of the board.
class MergeBoard {
public:
    using Item = BoardItem;
    using ItemPtr = BoardItemPtr;
    using Cells = std::vector<Position>;

    static constexpr const char* TAG = "MergeBoard";

    virtual ~MergeBoard();
    MergeBoard(const MergeBoard&) = delete;

    OrderedMap<int, int> dictItemCount; // free items by id; ids without any are absent

    // Life (Life.cpp).
    virtual void InitGame(); // starts to listen for touches
    void ClearGame();
    virtual void Update(); // every frame
    virtual void ShowMergeArea();
    virtual void HideMergeArea(bool showHud, Action onComplete = nullptr);

    bool IsPlaying() const { return isPlaying; } // shown, and takes touches
    bool IsDragging() const { return isDragging; }
    bool Draged() const { return draged; } // the last touch dragged something

    // Geometry (Geometry.cpp): the middle of the board lies at GameAreaOffset in the world, a cell's centre at
    // GetPos from there.
    static constexpr Vec3 BLOCK_SCALE { 100, 100, 1 };
    static constexpr float BLOCK_SPRITE_SIZE = 130;
    static constexpr float BLOCK_SPACE = 5; // between two cells
    const Vec3 AREA_OFFSET; // of the board inside the root of all boards
    Vec3 GameAreaOffset() const;
    Vec3 GetPos(Position cell) const;
    // (-1, -1) beside the board and in its holes.
    Position GetBlockByTouch(Vec2 screen) const;

    // Cells (Cells.cpp). None for an empty cell, a hole, and off the board.
    virtual ItemGrid& AreaItems() const = 0; // the board's own
    virtual ItemGrid& OpenItems() const { return AreaItems(); } // or what lies over it
    bool HasGridDatas(Position cell) const; // false off the board and in its holes
    ItemPtr GetMergeItem(Position cell) const;
    ItemPtr GetAreaItem(Position cell) const;
    int GetGridLockLevel(Position cell) const;
    // Makes a new item, ready to use, in a cell. Group -1 empties the cell. False when it can't be made now.
    bool AddMergeItem(Position cell, int group, int level);
    // Puts a new item, or this one, in the place of what is there.
    void SetMergeItem(Position cell, int group, int level);
    void SetMergeItem(Position cell, ItemPtr item);
    void RemoveMergeItem(Position cell) { SetMergeItem(cell, nullptr); }
    // UnAvailablePos when there is none.
    Position GetNearestEmptyPos(Position target) const;
    bool HasEmptyPos() const;

    // The producer that a tap reaches: what a basket shows, else the item itself.
    virtual ItemPtr ProducerOf(const ItemPtr& item) const { return item; }
    ItemPtr ProducerAt(Position cell) const { return ProducerOf(GetMergeItem(cell)); }
    virtual bool IsBoosted(const Item& producer) const { return false; } // gives items of a level more
    virtual std::string GetLockIcon(int lockLevel) const;

    // Baskets, on a board that has some.
    virtual bool HasBasketPartner(const Item& item) const { return false; } // there is one for it, or in it
    virtual int GoesInto(const Item& basket) const { return 0; } // item id
    virtual bool IsRetired(int group) const { return false; } // the chain is over

    // Item counts, and what the current orders want (Counts.cpp).
    virtual void RefreshItemCount();
    virtual void AddItemCount(int mergeId, int count);
    void RemoveItemCount(int mergeId, int count);
    virtual void OnItemCountChange();
    int GetAreaItemCount(int mergeId) const;
    bool HasMergeItem(int mergeId) const { return dictItemCount.Contains(mergeId); }
    bool CanCollect(int mergeId) const; // an order wants it
    bool CanFinishTask(int mergeId) const; // it belongs to an order that can be handed in
    virtual bool CanUnlockGrid(int mergeId) const; // merging it would free a weakly locked one

    // Touch (Touch.cpp, AreaTouch.cpp, Dropping.cpp).
    void OnTouchBegin(const Touch& touch);
    void OnTouchMove(const Touch& touch);
    void OnTouchEnd(const Touch& touch);
    virtual void EndTouch(); // whatever is in the player's hand goes back
    Position SelectPos() const { return selectPos; }
    bool IsSelectPos(Position cell) const { return cell == selectPos; }
    void SetSelectPos(Position cell, bool hideFrame = false);
    void ExchangeMergeItem(Position a, Position b);

    // Merging (Merging.cpp). The touch rules have decided that the two may merge.
    virtual void MergeItem(Position from, Position to, bool needReduceCount);
    void SetGridLockLevel(Position cell, int lockLevel);

    // Producers and gifts (Producers.cpp, Gifts.cpp). True when the tap gave something.
    virtual bool ContainerProduce(Position cell) { return false; }
    bool GiftProduce(Position cell);
    bool CollectItem(Position cell); // a resource
    bool StartUnlockGift(); // the selected one; one at a time
    bool HasUnlockingGift() const;
    void OpenGiftNow(int cost);
    void UnlockGift(Position cell); // begins to
    void OpenGift(Position cell);

    // Timers (Timers.cpp), cool-downs and what they cost (CoolDowns.cpp): of the selected item.
    void SecondUpdate();
    void SkipCd(int price);
    void ReduceCd(int minutes);
    void ReduceGiftTime(int minutes);

    // Bubbles (Bubbles.cpp).
    void KeepBubbleData(int mergeId); // the selected one, for BuyBubble
    void BuyBubble(int price); // 0 after an advert

    // While an item is dragged: its twins are marked, and what a special item can be used on (Marks.cpp).
    void StartSameItemEffectCountDown();
    void ShowSameItemEffect();
    void HideSameItemEffect();
    virtual Cells GetSameMergeItemPos(Position cell) const;
    void OnDragBoosterStart(MergeData::SpecialGameItem kind);
    void OnDragBoosterEnd();

    // Straight to the view, and the screen around it.
    MergeScreen& Screen() const { return screen; }
    void RefreshArea() { view.RefreshArea(); }
    void ResetHelpPos() { view.ResetHelpPos(); }
    void PlayContainerHelp(Position cell, bool loop) { view.PlayContainerHelp(cell, loop); }
    void StopBlockAgile(Position cell) { view.StopBlockAgile(cell); }
    void SetFtueMaskActive(bool active) { view.SetMergeMaskActive(active); }
    void ShowSelectFrame(Position cell) { view.RefreshSelectFrame(cell, false); }
    Vec3 GetGridPos(Position cell) const { return view.GetGridPos(cell); }
    BlockView* GetMergeBlockView(Position cell) const { return view.GetMergeTransform(cell); }

protected:
    // Both belong to the derived board.
    MergeBoard(MergeView& itsView, MergeScreen& itsScreen, Vec3 areaOffset);
    // The derived constructor calls it when the board has its items.
    void Build();

    // --- What a board has of its own ---
    virtual void StartPlaying(); // it has been shown
    // What each order wants: item ids, each as often as it does.
    virtual std::vector<std::vector<int>> Orders() const { return {}; }
    // A new item gets its contents. False when there can't be one now.
    virtual bool SetUp(Item& item);
    virtual void OnNewItem(Position cell, const Item& item) { }
    virtual void OnMerged(Position cell, const Item& item) { OnNewItem(cell, item); }
    virtual void OnLockChange(Position cell, const Item& item, int oldLevel) { }
    virtual void GenMergedRewards(Position merged) { } // what a merge gives besides
    virtual std::vector<int> MergedGift(
        const Item& merged, const Item& source, const MergeData::GiftItem& config);
    virtual void OnUsedUp(const Item& item) { } // a producer begins to rest, a gift is empty
    virtual void Credit(const MergeData::CollectItem& resource, const Item& item, Position cell) { }
    // An item was dropped on another one that it neither merges nor changes places with. True when it was used.
    virtual bool UseOn(const Item& item, const Item& target, Position to) { return false; }
    virtual void DropBeside(const Item& item, const Touch& touch); // it goes back
    // What a tap on the selected item does. True when it did something.
    virtual bool UseItem(Position cell, const Item& item);
    // The item has no cell any more, or not yet.
    virtual void PlaceElsewhere(int mergeId, Position near);

    enum class Payment { SkipCd, SkipAutoCd, OpenGift, BuyBubble };
    // False, and the player knows why, when he has too few.
    virtual bool Pay(int diamonds, Payment payment) { return false; }
    virtual void OnBubbleBought(int mergeId, int price) { }

    virtual void OnAreaTouchBegin(const Touch& touch);
    virtual void OnAreaTouchMove(const Touch& touch);
    virtual void OnAreaTouchEnd(const Touch& touch);
    virtual void TickItem(Position cell, Item& item);
    virtual void LimitTimers(Item& item) const;
    virtual void RefreshCell(Position cell) const { view.RefreshItem(cell); } // of the open grid
    virtual void MarkForBooster(
        Position cell, const Item& item, MergeData::SpecialGameItem kind, const Item& dragged);

    // --- Steps for it ---
    static bool IsCounted(const Item& item); // bubbles and locked items are none of the player's yet
    void CountItems(const ItemGrid& grid);
    void PutItem(ItemGrid& grid, Position cell, ItemPtr item);
    bool MakeItem(ItemGrid& grid, Position cell, int group, int level);

    // Of a tap on a producer. The first three tell the player what is missing.
    ItemPtr ChargedProducer(Position cell);
    void RefuseForEnergy();
    void RefuseForSpace(Position cell);
    void Give(Position producer, Position to, int mergeId);
    // Starts its cool-downs; one that is used up rests, vanishes or becomes something else.
    void Rest(Position cell, Item& producer, const MergeData::ContainerItem& config);
    void PlayBreak(Position cell, const Item& broken); // what was in the cell broke
    void BurstBubble(Position cell);

    void SendBack(); // the dragged item goes back to its cell and stays selected
    void RefuseDrop(Position target, const char* tip, const char* blockAnimation);
    void PlaySelectSound(const Item& item) const;
    void MarkOrDim(Position cell, bool isUseful, const char* effect, bool isAnimation);
    Ticks RefillParts(Position cell, Item& producer);
    bool RefillAutoStock(Item& producer, const MergeData::ContainerItem& config);
    Ticks TickWait(Position cell, const Item& item);
    // A timer that ends long after it could is one of a clock that was set back: it begins anew.
    static void LimitTimer(Ticks& end, Ticks seconds);

    bool IsCovered() const { return &OpenItems() != &AreaItems(); }
    bool IsDoubleClick() const { return isDoubleClick; } // the touch began soon after the one before

    Position touchBeginPos = Position::UnAvailablePos; // off the board after a refused touch
    Position keptBubblePos = Position::UnAvailablePos; // of the bubble that is being bought

private:
    struct WantedItems {
        std::vector<int> canCollectID; // wanted by an order, and there
        std::vector<int> canFinishID; // of orders that can be handed in
        std::vector<int> canUnlockGridID; // weakly locked, with a free twin

        bool IsSameAs(const WantedItems& other) const;
    };

    void StopListening();
    WantedItems FindWantedItems() const;
    void AddOrder(const std::vector<int>& order, WantedItems& wanted) const;

    bool TakesTouches() const;
    void CancelDrag();
    void EndDrag();
    bool AreaTouchBeginFtue(Position cell);
    bool AreaTouchMoveFtue(Position cell) const;
    bool AreaTouchEndFtue(Position to);
    bool FromLockGrid(const Item& item, Position to);
    void ProcessDoubleClick(const ItemPtr& item);
    void DropOnCell(const ItemPtr& item, Position to);
    bool DropOnItem(const Item& item, Item& target, Position to);
    void DropOnTwin(const Item& item, Item& target, Position to);
    void WeakenNeighbours(Position cell);
    void PassTapToFtue(Position cell);
    void OnTimerEnd(Position cell, const Item& item);
    void AutoProduce(Position cell, Item& producer, const MergeData::ContainerItem& config);

    MergeView& view;
    MergeScreen& screen;

    bool isPlaying = false;
    bool isDragging = false;
    bool draged = false;
    Position selectPos = Position::UnAvailablePos;
    double lastClickTime = 0;
    bool isDoubleClick = false;
    float secondUpdateTime = 0;
    double containerIdleTime = 0;

    WantedItems wantedItems;
    double sameItemEffectTime = -1; // when the twins are to be marked; -1 for not
    bool showingSameItems = false;
    Cells sameEffectPos;
    bool playingBoosterEffect = false;
    Cells boosterEffectPos, halfAlphaPos; // what a special item can and can't be used on

    int keptBubbleItemId = 0;
};
