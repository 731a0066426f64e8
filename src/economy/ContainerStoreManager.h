#pragma once

#include "board/UserMergeData.h"
#include "framework/SingleInstance.h"
#include "merging/Position.h"

#include <cstdint>
#include <memory>

// The store for producers whose chains have retired. Each chain has an entry, which goes on from "in use" to
// a place in the store; putting the producer there for the first time earns a reward.
class ContainerStoreManager : public SingleInstance<ContainerStoreManager> {
public:
    static constexpr const char* TAG = "ContainerStoreManager";
    static constexpr const char* KEY_CONTAINER_DATA = "ContainerStoreData";

    enum class ItemState : std::uint8_t {
        Using,
        Disused, // its chain has retired
        Unlock, // a level later, its place is open
        NewGrid, // and shown as new: the producer can be put in
        OutStore, // taken out again, onto the board
        InStore
    };
    enum class RewardState : std::uint8_t { Locked, Unlock, WaitClaim, Claimed };

    struct StoreItem {
        ItemState itemState = ItemState::Using;
        RewardState rewardState = RewardState::Locked;
        UserMergeData::MergeItemPtr item; // the producer that is kept here, by the newer chain rule

        JSON_FIELDS(StoreItem, itemState, rewardState, item)
    };
    using DictStoreItem = OrderedMap<int, StoreItem>; // by producer group

    // How producers move between board and store; it depends on the chain rule.
    class IStoreLogic {
    public:
        virtual ~IStoreLogic() = default;
        virtual bool MoveToArea(int group) const = 0;
        virtual bool MoveToStore(int group, Position cell) const = 0;

    protected:
        static void ReportPutIn(int group, ItemState stateBefore); // for the first time
    };

    ContainerStoreManager();
    ~ContainerStoreManager();

    void Init(); // reads the save
    void ReloadOnSyncToClient() { Init(); } // it was replaced
    void SaveUserData() const;

    // --- Life of an entry ---
    void CheckDisuseItem(const std::vector<int>& disusedContainers);
    // The first four states are only ever passed forwards.
    void SetItemState(int group, ItemState state);
    void TryUnlockStoreGrid(); // at each level-up
    void TryAddNewGrid(); // when the player has seen the level-up

    // --- Moving the producer; false when nothing moved ---
    bool MoveToStore(int group, Position cell); // the one in this cell, else the first found
    bool MoveToArea(int group);
    bool ClaimReward(int group); // for the first time that it was put in

    // --- Questions ---
    bool IsActive() const { return isActive; } // there is something to see in the store
    bool HasDisusedItem() const;
    ItemState GetItemState(int group) const; // Using without an entry
    const StoreItem* GetItem(int group) const { return storeItem.Find(group); }
    UserMergeData::MergeItemPtr GetInStoreItem(int group) const;
    void SetInStoreItem(int group, UserMergeData::MergeItemPtr item);
    int GetNewItemCount() const;
    int GetUnlockGroup() const { return FirstGroup(ItemState::Unlock); } // -1 for none
    int GetDisusedGroup() const { return FirstGroup(ItemState::Disused); }
    std::vector<int> GetAllStoreGroups() const;

private:
    void LoadItems();
    void DetectActive();
    std::vector<int> GroupsAt(ItemState state) const;
    int FirstGroup(ItemState state) const;

    DictStoreItem storeItem;
    bool isActive = false;
    std::unique_ptr<IStoreLogic> logic;
};
