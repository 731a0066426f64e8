#include "board_panels/UIContainerStore.h"

#include "board_panels/container_store/UIItemCell.h"
#include "economy/ContainerStoreManager.h"
#include "engine/widgets/LoopList.h"
#include "merging/KnownItems.h"
#include "merging/MergeDataManager.h"

UIContainerStore::UIContainerStore() = default;
UIContainerStore::~UIContainerStore() = default;

void UIContainerStore::OnCreate()
{
    itemListView = Find<LoopList>("ItemListView");
    itemListView->SetFillRow([this](Node& cell, int index) { OnScrollItemCell(cell, index); });
}

void UIContainerStore::OnPreShow()
{
    const ContainerStoreManager& store = *ContainerStoreManager::Instance();
    items = store.GetAllStoreGroups();
    // What only other content knows is kept there, out of sight.
    std::erase_if(items, [&store](int group) {
        const auto kept = store.GetInStoreItem(group);
        return !MergeDataManager::Instance()->GetMergeGroup(group) || (kept && !KnownItems::Has(*kept));
    });
    itemListView->Refill(static_cast<int>(items.size()));
}

void UIContainerStore::OnScrollItemCell(Node& cell, int index)
{
    auto& controller = itemCells[&cell];
    if (!controller)
        controller = std::make_unique<UIItemCell>(*this, &cell);
    controller->Show(items.at(index));
}
