#include "tutorial/steps/TapSteps.h"

#include "board/MergeLogic.h"
#include "common_ui/WindowSurroundings.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/HitTest.h"
#include "framework/SafeCall.h"
#include "home/UserRoomManager.h"
#include "tutorial/FtueFurniture.h"
#include "tutorial/FtueManager.h"
#include "tutorial/UIFtue.h"
#include "ui/UIWindowManager.h"

#include <fmt/format.h>

namespace {
Node* FindTarget(const std::string& path)
{
    Node* found = UIFtue::Get().FindObject(path);
    if (!found)
        Log::Error("Lesson: there is no {} to tap", path);
    return found;
}

// An area of twice the size, for those who miss it by a little.
bool IsOn(const Node& target, Vec2 screen)
{
    constexpr float Generosity = 2;
    const Vec2 size = target.LocalRect().Size() * Generosity;
    const Vec2 corner = target.LocalRect().Center() - size * 0.5f;
    return Rect { corner.x, corner.y, size.x, size.y }.Contains(ScreenToLocal(target, screen));
}

// False when the button does not listen now, because its window is still on its way.
bool Press(const Node& target)
{
    const auto button = target.Get<Button>();
    if (!button)
        return true;
    const int before = UIWindowManager::ClickCount();
    FtueManager::LockClicks(false);
    button->Click();
    FtueManager::LockClicks(true);
    return UIWindowManager::ClickCount() > before;
}
}

void TapStep::Wait(Node* newTarget, Action onDone)
{
    target = newTarget;
    goOn = std::move(onDone);
    words.Begin();
}

void TapStep::OnTap(const Touch& gesture)
{
    const bool hasTarget = target && target->IsActiveInHierarchy();
    if (goOn && (hasTarget ? IsOn(*target, gesture.position) && Press(*target) : IsNoticed()))
        SafeCall::Call(goOn);
}

// Its words are new, also when the lesson has said others before.
bool TapStep::IsNoticed() const
{
    return !WindowSurroundings::Surprises(UIFtue::Get()) && words.IsNoticed();
}

void WaitingClick::Execute(Action onDone)
{
    const bool isAnywhere = click != ClickType::ClickObject;
    UIFtue::Get().ShowContinue(isAnywhere);
    Wait(isAnywhere ? nullptr : FindTarget(objectPath), std::move(onDone));
}

void WaitingClickFurniture::Execute(Action onDone)
{
    const std::string path = fmt::format(fmt::runtime(objectPath), GetFtueFurniture(isFirstFtue));
    Wait(FindTarget(path), std::move(onDone));
}

bool WaitingClickFurniture::IsPossible() const
{
    constexpr int FirstRoom = 0;
    return !UserRoomManager::Instance()->GetFurniture(FirstRoom, GetFtueFurniture(isFirstFtue));
}

void StopTaskLoopAgile::Execute(Action onDone)
{
    if (const auto* step = FtueManager::Instance()->GetFtueDynamicParameter<WaitingClickTask>())
        for (const Position cell : step->pos)
            MergeLogic::Instance()->StopBlockAgile(cell);
    onDone();
}
