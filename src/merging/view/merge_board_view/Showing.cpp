/*
 * Shows and hides the board area, turns from one face to another and fades the tutorial's mask.
 * Each switch raises switchNumber before it wraps its callbacks, so that one left over from an
 * earlier switch cannot hide or finish what the new one shows. Faces are refreshed before their
 * animation starts.
 */
#include "framework/AppExtensions.h"
#include "merging/MergeBoard.h"
#include "merging/view/BlockView.h"
#include "merging/view/MergeBoardView.h"
#include "ui/AgileManager.h"

namespace {
// A later animation of the same object takes its place at once.
BaseMode& Play(const char* animation, Node* node)
{
    return AgileManager::Mode2(animation, node).EnableRepeat();
}
}

// --- The board among the screens ---

void MergeBoardView::ShowView(Action onComplete)
{
    ++switchNumber;
    Board().Screen().ShowWindows();
    board.node->SetLocalPosition({});
    board.node->SetActive(true);
    RefreshAll(board);
    // Some may have come meanwhile.
    SetGameAreaActive(true, UnlessLeft([this, onComplete = std::move(onComplete)] {
        CatchUp(board);
        onComplete();
    }));
}

void MergeBoardView::HideView(bool showHud, Action onComplete)
{
    ++switchNumber;
    SetGameAreaActive(false, WhileAlive(std::move(onComplete)));
    HideHelp();
    Board().Screen().HideWindows(showHud);
    // Cleared here so that a mask fade still under way also ends with the mask switched off, as
    // its callback reads this field.
    isMasked = false;
    mergeMask->SetActive(false);
}

void MergeBoardView::SetGameAreaActive(bool show, Action onComplete)
{
    // A hidden area has nothing to play, so the end is reported at once.
    if (!show && !gameArea->IsActive())
        return onComplete();
    gameArea->SetLocalPosition(Board().AREA_OFFSET);
    Play(show ? "MergeArea_Show" : "MergeArea_Hide", gameArea)
        .AutoOriginal()
        .Sound(show ? "sound_swtichboard" : "")
        .OnAllComplete(std::move(onComplete))
        .Play();
    if (underMask)
        Play(show ? "Dialog_MaskShow" : "Dialog_MaskHide", underMask).AutoOriginal().Play();
    // All pictures fade as one.
    Play(show ? "MergeArea_Item_Show" : "MergeArea_Item_Hide", fadingPart)
        .OnAllComplete(UnlessLeft([this, show] { gameArea->SetActive(show); }))
        .Play();
}

void MergeBoardView::Turn(
    Face& from, const char* hiding, Face& to, const char* showing, const char* sound, Action onEnd)
{
    ++switchNumber;
    RefreshAll(to);
    // The callback keeps a reference to the face, so the face must live as long as the view, as a
    // member does.
    Play(hiding, from.node)
        .AutoOriginal()
        .OnAllComplete(UnlessLeft([&from] { from.node->SetActive(false); }))
        .Play();
    Play(showing, to.node).AutoOriginal().Sound(sound).OnAllComplete(UnlessLeft(std::move(onEnd))).Play();
}

// --- The tutorial's mask ---

void MergeBoardView::SetMergeMaskActive(bool active)
{
    if (std::exchange(isMasked, active) == active)
        return;
    // The callback reads isMasked when it runs, not the active of this call. If the mask was
    // switched again during the fade, the latest state wins.
    Play(active ? "Dialog_MaskShow" : "Dialog_MaskHide", mergeMask)
        .OnAllComplete(WhileAlive([this] { mergeMask->SetActive(isMasked); }))
        .Play();
}
