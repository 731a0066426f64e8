#include "engine/widgets/LoopScrollCellPool.h"

#include "engine/scene/Node.h"

void LoopScrollCellPool::Prefill(const Node* cell, int count, Node* idleParent)
{
    parent = idleParent ? idleParent : cell->Parent();
    for (int i = 0; i < count; ++i)
        FreeToPool(cell->CopyTo(parent));
}

Node* LoopScrollCellPool::CreateObject(const Node* cell)
{
    Ref<Node> created;
    while (!created && !idle.empty()) {
        created = idle.back(); // null when somebody has destroyed it
        idle.pop_back();
    }
    if (!created)
        created = cell->CopyTo(parent ? parent.Get() : cell->Parent());
    created->SetActive(true);
    return created;
}

void LoopScrollCellPool::FreeToPool(Node* cell)
{
    if (parent && cell->Parent() != parent)
        cell->SetParentKeepingLocal(parent);
    cell->SetActive(false);
    idle.emplace_back(cell);
}
