#pragma once

#include "economy/ContainerStoreManager.h"

// By the older chain rule, a basket holds all producers of a retired chain. It stands on the board or is put
// away; what it holds stays in it.
class StoreLogic_Old final : public ContainerStoreManager::IStoreLogic {
public:
    bool MoveToArea(int group) const override;
    bool MoveToStore(int group, Position cell) const override; // gathers them wherever they are

private:
    static bool RemoveBasket(int group);
    static void GatherProducers(int group);
};

// By the newer one, the store keeps the chain's best producer itself. A basket that is there already goes in and out
// as it is.
class StoreLogic_New final : public ContainerStoreManager::IStoreLogic {
public:
    bool MoveToArea(int group) const override;
    bool MoveToStore(int group, Position cell) const override;

private:
    static UserMergeData::MergeItemPtr TakeProducer(int group, Position cell);
};
