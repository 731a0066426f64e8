/*
 * Brings the merge board on and off the screen, turns it over to the bag and back, and fades the
 * tutorial's mask. Each of the four switches first raises switchNumber, then starts animations
 * whose callbacks finish the work. ShowView and HideView move gameArea as a whole, while the bag
 * methods swap board and bag.
 */
#include "board/MergeLogic.h"
#include "board_view/BlockView.h"
#include "board_view/MergeViewNormal.h"
#include "framework/AppExtensions.h"
#include "ui/AgileManager.h"

namespace {
// A later animation of the same object takes its place at once.
BaseMode& Play(const char* animation, Node* node)
{
    return AgileManager::Mode2(animation, node).EnableRepeat();
}
}

// --- The board among the screens ---

void MergeViewNormal::ShowView(Action onComplete)
{
    ++switchNumber;
    MergeLogic::Instance()->mergeScreen->ShowWindows();
    // Starts with the board's face, even if the view was last left with the bag open or a turn
    // half done.
    for (const Area* area : { &board, &bag }) {
        area->node->SetLocalPosition({});
        area->node->SetActive(area == &board);
    }
    RefreshAll(board);
    // Some may have come meanwhile.
    SetGameAreaActive(true, UnlessLeft([this, onComplete = std::move(onComplete)] {
        CatchUp(board);
        onComplete();
    }));
}

void MergeViewNormal::HideView(bool showHud, Action onComplete)
{
    ++switchNumber;
    SetGameAreaActive(false, WhileAlive(std::move(onComplete)));
    HideHelp();
    MergeLogic::Instance()->mergeScreen->HideWindows(showHud);
    // Reset by hand, because SetMergeMaskActive would otherwise take the next call with true for a
    // repeat and do nothing.
    isMasked = false;
    mergeMask->SetActive(false);
}

// onComplete waits for the slide of gameArea, while the end of the fade switches gameArea on or
// off.
void MergeViewNormal::SetGameAreaActive(bool show, Action onComplete)
{
    // There is nothing to slide out, so onComplete runs at once, before HideView goes on to
    // HideHelp.
    if (!show && !gameArea->IsActive())
        return onComplete();
    gameArea->SetLocalPosition(MergeLogic::AREA_OFFSET);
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

// --- The bag, its other face ---

void MergeViewNormal::OpenMergeBag(Action onComplete)
{
    ++switchNumber;
    RefreshAll(bag);
    HideArea(board, "PlayArea_Hide");
    ShowArea(bag, "BagArea_Show", "sound_switchbag", std::move(onComplete));
}

void MergeViewNormal::CloseMergeBag(Action onComplete)
{
    ++switchNumber;
    RefreshAll(board);
    HideArea(bag, "BagArea_Hide");
    ShowArea(board, "PlayArea_Show", "sound_swtichboard", std::move(onComplete));
}

void MergeViewNormal::HideArea(Area& area, const char* animation)
{
    Play(animation, area.node)
        .AutoOriginal()
        .OnAllComplete(UnlessLeft([&area] { area.node->SetActive(false); }))
        .Play();
}

void MergeViewNormal::ShowArea(Area& area, const char* animation, const char* sound, Action onComplete)
{
    Play(animation, area.node)
        .AutoOriginal()
        .Sound(sound)
        .OnAllComplete(UnlessLeft(std::move(onComplete)))
        .Play();
}

// --- The tutorial's mask ---

void MergeViewNormal::InitMergeMask()
{
    mergeMask = AppExtensions::FindTransform(gameArea, "MergeMask");
    mergeMask->SetActive(false);
}

void MergeViewNormal::SetMergeMaskActive(bool active)
{
    // The new state is stored and the old one compared, so a repeated call starts no second fade.
    if (std::exchange(isMasked, active) == active)
        return;
    // The callback reads isMasked when the fade ends, not `active`: after true and then false in
    // quick succession the mask ends up off.
    Play(active ? "Dialog_MaskShow" : "Dialog_MaskHide", mergeMask)
        .OnAllComplete(WhileAlive([this] { mergeMask->SetActive(isMasked); }))
        .Play();
}
