/*
 * Shows the floor and the lock of one bag cell with a prefab from the pool. The constructor places
 * it at the cell's position and then calls Refresh, which reads the lock level from MergeLogic and
 * derives from it what is visible. No lock state is kept here, so Refresh has to follow a change
 * in the model. The two animations change just the look: shaking refreshes before it starts,
 * unlocking when it ends.
 */
#include "board_view/BagGridView.h"

#include "board/MergeLogic.h"
#include "common_ui/NumberEffect.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "framework/AppExtensions.h"
#include "framework/State.h"
#include "merging/MergeDataManager.h"
#include "ui/AgileManager.h"

using AppExtensions::FindComponent;

BagGridView::BagGridView(Position bagCell, Node* parent)
    : cell(bagCell)
    , transform(CurrentPool().CreatePrefab("BagGrid", parent))
    , lockTrans(AppExtensions::FindTransform(transform, "Lock"))
    , icon(FindComponent<SpriteRenderer>(transform, "Icon"))
    , lockIcon(FindComponent<SpriteRenderer>(transform, "LockIcon"))
    , price(FindComponent<Text>(transform, "Price"))
    , sortingGroup(FindComponent<SortingGroup>(transform, "Lock"))
{
    transform->SetLocalPosition(MergeLogic::Instance()->GetPos(cell));
    transform->SetLocalScale(MergeBoard::BLOCK_SCALE);
    // Cells with an odd sum of coordinates show the floor sprite: (1, 2) has it, (2, 2) does not.
    AppExtensions::SetActive(FindComponent<SpriteRenderer>(transform, "Floor"), (cell.x + cell.y) % 2 != 0);
    Refresh();
}

BagGridView::~BagGridView()
{
    EndLife();
    if (transform)
        CurrentPool().BackToPool(transform);
}

// Level 0 hides icon, price and both locks. Level 1 shows the lock node with icon and price, and
// another level, such as 2, shows the lock icon alone.
void BagGridView::Refresh()
{
    const auto& board = *MergeLogic::Instance();
    const auto& items = *MergeDataManager::Instance();
    const int lockLevel = board.GetBagLockLevel(cell);
    const bool canBeOpened = lockLevel == 1;
    AppExtensions::SetActive(icon, canBeOpened);
    AppExtensions::SetActive(price, canBeOpened);
    lockTrans->SetActive(canBeOpened);
    AppExtensions::SetActive(lockIcon, lockLevel != 0 && !canBeOpened);
    if (canBeOpened) {
        // Without a lock item the icon keeps its former sprite, while the price is still written.
        if (const auto* lock = items.GetBagLockItem(cell))
            AppExtensions::SetSprite(icon, items.GetBagLockIcon(*lock));
        price->SetValue(NumberEffect::ToText(board.GetBagUnlockDelta(cell)));
    } else if (lockLevel != 0) {
        AppExtensions::SetSprite(lockIcon, board.GetLockIcon(lockLevel));
        lockIcon->SetAlpha(1);
    }
}

void BagGridView::PlayUnlockAnim()
{
    // The price reads 0 while the animation runs. The Refresh at its end hides it, or writes it
    // anew if the cell can still be opened.
    price->SetValue("0");
    AgileManager::Mode2("UnlockGrid", transform)
        .EnableRepeat()
        .Sound("sound_bagunclock")
        .OnAllComplete([self = Ref<BagGridView>(this)] {
            // The view can be destroyed before the animation ends, so the callback holds a Ref and
            // tests it.
            if (self)
                self->Refresh();
        })
        .Play();
}

void BagGridView::PlayLockShake()
{
    Refresh();
    AgileManager::Mode2("ShakeGrid", transform).EnableRepeat().Sound("sound_bagunclock1").Play();
}

// Once a cell has the FTUE order, it keeps it until a call with endFtue. Normal is ignored at 200,
// but with endFtue it sets 10.
void BagGridView::SetSortingOrder(BagGridOrder order, bool endFtue)
{
    if (endFtue || GetSortingOrder() != BagGridOrder::FTUE)
        sortingGroup->SetSortingOrder(static_cast<int>(order));
}

BagGridView::BagGridOrder BagGridView::GetSortingOrder() const
{
    // The sorting group holds the sole copy of the order, so there is no field to keep in step.
    return static_cast<BagGridOrder>(sortingGroup->SortingOrder());
}

Vec3 BagGridView::GetPos() const
{
    return transform->Position();
}
