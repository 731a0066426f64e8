#pragma once

#include "board/Position.h"
#include "framework/SingleInstance.h"

#include <cstdint>

// The store into which producers of retired chains go.
class ContainerStoreManager : public SingleInstance<ContainerStoreManager> {
public:
    enum class ItemState : std::uint8_t {
        Using,
        Disused,
        Unlock,
        NewGrid, // a place waits for it
        OutStore, // it has a place and stands on the board
        InStore
    };

    ContainerStoreManager()
        : SingleInstance(KeepFirst {})
    {
    }

    bool isActive = false;

    void SaveUserData() { }

    ItemState GetItemState(int group) const { return ItemState::Using; }
    // Takes the chain's item off the board: the one in this cell, else the first found.
    bool MoveToStore(int group, Position cell) { return false; }
};
