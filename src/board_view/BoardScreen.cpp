/*
 * Answers what a board asks of its surroundings by passing it on to the windows, the game camera
 * and the lessons. It keeps no state: windows and the current lesson step are looked up at each
 * call. The questions about touches and merges in a lesson go through RunningStep, so they are
 * answered with false while no board step is waiting.
 */
#include "board_view/BoardScreen.h"

#include "board_panels/UIGetMoreHeart.h"
#include "common_ui/UIGameTips.h"
#include "common_ui/WindowSurroundings.h"
#include "economy_windows/UINewContainer.h"
#include "economy_windows/UIResPanel.h"
#include "engine/draw/Camera.h"
#include "shell/GlobalVars.h"
#include "tutorial/FtueManager.h"
#include "tutorial/steps/BoardSteps.h"
#include "ui/StateUI.h"

namespace {
// Of a lesson, while it waits for something on the board.
BoardStep* RunningStep()
{
    // The cast gives null for a lesson step that is not about the board. A finished step counts as
    // none, too, so callers must test the result.
    auto* step = dynamic_cast<BoardStep*>(&FtueManager::GetCurrentBehaviour());
    return step && !step->IsDone() ? step : nullptr;
}
}

Node* BoardScreen::BoardRoot() const
{
    return GlobalVars::mergeRoot;
}

Vec2 BoardScreen::ScreenToWorld(Vec2 screen) const
{
    return GlobalVars::cameraGame->ScreenToWorld(screen).XY();
}

void BoardScreen::PlayCollectEffect(
    Node* from, MergeReward::RewardType type, int count, Action onAllComplete, int row)
{
    UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
        from, type, count, std::move(onAllComplete), false, row, true);
}

bool BoardScreen::HasPop() const
{
    // An advert is no pop-up, but covers the board, too. The window of a lesson lets touches through.
    return CurrentUI().CurrentPop() || (!IsFtueRunning() && WindowSurroundings::AwaitsAnswer());
}

bool BoardScreen::TakesTouches() const
{
    return !HasPop() && !UIWindowManager::Instance()->IsSecondTap();
}

void BoardScreen::PopGetMoreHeart()
{
    CurrentUI().Pop<UIGetMoreHeart>();
}

void BoardScreen::ShowTextTips(const std::string& text, float seconds)
{
    UIGameTips::ShowTextTips(text, seconds);
}

void BoardScreen::PopNewContainer(int groupId, int level, bool isFirst)
{
    // The window's type is known just at run time, so it is held by its base and popped as an
    // object. It gets its data before it opens.
    UINewContainerBase* window = &CurrentUI().Get<UINewContainer>();
    if (isFirst)
        window = &CurrentUI().Get<UINewContainerFirst>();
    window->SetData(groupId, level);
    CurrentUI().Pop(*window);
}

bool BoardScreen::IsFtueRunning() const
{
    return FtueManager::IsRunning();
}

bool BoardScreen::IsFinishedFtue(int id) const
{
    // Without a manager no lesson counts as finished.
    return FtueManager::Instance() && FtueManager::Instance()->IsFinishedFTUE(id);
}

// While a lesson does something else, or goes from one step to the next, the board takes no touches.
MergeScreen::FtueStep BoardScreen::GetFtueStep() const
{
    if (!FtueManager::IsRunning())
        return FtueStep::None;
    const BoardStep* step = RunningStep();
    // With no step waiting, WaitingClick keeps the lesson in force, and CanFtueTouch then refuses
    // every cell.
    return step ? step->Kind() : FtueStep::WaitingClick;
}
bool BoardScreen::CanFtueTouch(Position cell) const
{
    return RunningStep() && RunningStep()->CanTouch(cell);
}
bool BoardScreen::CanFtueTouchItem(int mergeId) const
{
    return RunningStep() && RunningStep()->CanTouchItem(mergeId);
}
bool BoardScreen::CanFtueMergeTo(Position cell) const
{
    return RunningStep() && RunningStep()->CanMergeTo(cell);
}
void BoardScreen::OnFtueStepDone()
{
    // A step that already reports itself as done is not returned, so it is not ended a second
    // time.
    if (BoardStep* step = RunningStep())
        step->Done();
}
