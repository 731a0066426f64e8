/*
 * Turns random numbers into touches and key presses, and lets the game run on in between through
 * the play callback. DoSomething draws a number, picks an action by it and ends with a pause of up
 * to 0.55 seconds. Places come from the scene: cells through MergeCamera, widgets through
 * UICamera. All chance comes from the generator behind Below, so a seed repeats its choices as
 * long as the game answers alike. ReachLevel stands apart and makes a save with a different
 * player.
 */
#include "playthrough/Monkey.h"

#include "board/MergeLogic.h"
#include "board_view/MergeViewNormal.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "merging/MergeView.h"
#include "shell/LocalUser.h"
#include "soak/HeadlessGame.h"
#include "soak/TirelessPlayer.h"
#include "ui/UIWindowManager.h"

#include <filesystem>
#include <gtest/gtest.h>

void Monkey::DoSomething()
{
    // With a window on top, 0 to 74 tap a button and 75 to 84 go back, so merging, the bag and
    // cells are out of reach. Without one, 0 to 29 tap a button, 30 to 59 merge, 60 to 66 use the
    // bag and 67 to 84 tap a cell. From 85 on both go the same way.
    const int what = Below(100);
    if (what < 30 || (TopWindow() && what < 75))
        TapButton();
    else if (TopWindow() && what < 85) // some have hundreds of buttons, and only one that leaves
        Input::PressKey(Key::Back);
    else if (what < 60)
        Merge();
    else if (what < 67)
        UseBag();
    else if (what < 85)
        TapCell();
    else if (what < 95)
        DragAnything();
    else if (what < 98)
        Input::PressKey(Key::Back);
    else
        UseTwoFingers();
    play(0.05 * Below(12));
}

// The phone's own questions and messages lie over everything else.
const UIWindow* Monkey::TopWindow()
{
    const UIWindowManager& windows = *UIWindowManager::Instance();
    for (const char* name : { "UIStoreSheet", "UIPlatformSignIn", "UIMessageBox" })
        if (const UIWindow* window = windows.TryGetWindow(name); window && window->Activite())
            return window;
    return windows.CurrentPop();
}

std::vector<Vec2> Monkey::PlacesOfButtons()
{
    std::vector<Vec2> places;
    const auto add = [&places](const Node& root) {
        for (const Button* button : root.GetAllInChildren<Button>(false))
            places.push_back(
                OnScreen(button->GetNode().LocalToWorld(button->GetNode().LocalRect().Center())));
    };
    if (const UIWindow* pop = TopWindow())
        add(*pop->Transform());
    else
        for (const auto& root : Scene::Roots())
            add(*root);
    return places;
}

void Monkey::TapButton()
{
    const std::vector<Vec2> places = PlacesOfButtons();
    if (!places.empty())
        Tap(places[static_cast<std::size_t>(Below(static_cast<int>(places.size())))]);
}

bool Monkey::CanLeave(const UIWindow& window)
{
    constexpr double LongEnough = 5; // for whatever the window plays after a tap
    const auto isThere = [&window] { return TopWindow() == &window; };
    // The buttons are looked up anew in each round, since a tap may change them, and i moves on by
    // one. With three buttons that makes three taps and four back keys before it gives up. Another
    // window on top counts as left, too.
    for (std::size_t i = 0; isThere(); ++i) {
        Input::PressKey(Key::Back); // also out of what the last button has opened within it
        play(LongEnough);
        if (!isThere())
            break;
        const std::vector<Vec2> places = PlacesOfButtons();
        if (i >= places.size())
            return false;
        Tap(places[i]);
        play(LongEnough);
    }
    return true;
}

void Monkey::Merge()
{
    const auto pairs = MergeLogic::Instance()->hints.GetMergeItemPos(Below(5) == 0);
    // Below(0) would divide by zero, so an empty list has to end here.
    if (pairs.empty())
        return;
    const auto& [from, to] = pairs[static_cast<std::size_t>(Below(static_cast<int>(pairs.size())))];
    Drag(PlaceOf(from), PlaceOf(to));
}

// Puts something in, and out again while it is open.
void Monkey::UseBag()
{
    const MergeLogic& board = *MergeLogic::Instance();
    // An open bag offers its own cells, a closed one those of the board; both are dragged to the
    // same button.
    const auto cells = (board.IsBagOpen() ? board.userMergeData->bagItems : board.userMergeData->mergeItems)
                           .FindAll([](const auto& item) { return item && item->IsFree(); });
    const Node* button = Scene::Find("ButtonMenuBag");
    if (cells.empty() || !button)
        return;
    const Position cell = cells[static_cast<std::size_t>(Below(static_cast<int>(cells.size())))];
    Drag(PlaceOf(cell), OnScreen(button->Position()));
}

void Monkey::TapCell()
{
    const Vec2 place = PlaceOf({ Below(Position::ColumnCount), Below(Position::RowCount) });
    for (int taps = 1 + Below(4); taps > 0; --taps)
        Tap(place);
}

void Monkey::DragAnything()
{
    Drag(AnyPlace(), AnyPlace());
}

void Monkey::UseTwoFingers()
{
    const Vec2 first = AnyPlace(), second = AnyPlace();
    if (avoids(first) || avoids(second))
        return;
    Input::FingerDown(0, first);
    Input::FingerDown(1, second);
    play(0.1);
    Input::FingerMove(0, second);
    Input::FingerMove(1, first);
    play(0.1);
    if (Below(3) == 0)
        Input::CancelFingers();
    // The fingers are lifted even after a cancel, so the game also meets the end of touches that
    // were already called off.
    Input::FingerUp(0, second);
    Input::FingerUp(1, first);
    play(0.02);
}

void Monkey::Tap(Vec2 place)
{
    if (avoids(place))
        return;
    Input::FingerDown(0, place);
    play(0.03);
    Input::FingerUp(0, place);
    play(0.03);
}

void Monkey::Drag(Vec2 from, Vec2 to)
{
    if (avoids(from) || avoids(to))
        return;
    Input::FingerDown(0, from);
    play(0.02);
    // Moves in three steps with time in between, so the game sees a drag and not a jump: from 0 to
    // 100 by way of 30 and 70.
    for (const float share : { 0.3f, 0.7f, 1.f }) {
        Input::FingerMove(0, Lerp(from, to, share));
        play(0.02);
    }
    Input::FingerUp(0, to);
    play(0.03);
}

Vec2 Monkey::AnyPlace()
{
    return { static_cast<float>(Below(Screen::Width())), static_cast<float>(Below(Screen::Height())) };
}

Vec2 Monkey::PlaceOf(Position cell)
{
    // Works while the board has a MergeViewNormal; with another view the cast throws.
    const auto& view = dynamic_cast<const MergeViewNormal&>(*MergeLogic::Instance()->mergeView);
    return Scene::Find("MergeCamera")->Get<Camera>()->WorldToScreen(view.GetFloorPos(cell)).XY();
}

Vec2 Monkey::OnScreen(Vec3 widget)
{
    return Scene::Find("UICamera")->Get<Camera>()->WorldToScreen(widget).XY();
}

void ReachLevel(int level, const std::string& contentFolder, const std::string& save)
{
    constexpr int Whims = 20;
    const std::string played = save + " of a sensible player";
    std::filesystem::create_directory(played);
    {
        // The inner block ends this game before its save is copied. A failed assertion returns
        // from here without a copy, and copy_file throws if save exists already.
        HeadlessGame game(contentFolder, played);
        TirelessPlayer player(game, Whims);
        while (LocalUser::Current().mergeLevel < level)
            ASSERT_TRUE(player.Play());
        game.SaveAndRestart();
    }
    std::filesystem::copy_file(played + "/save.json", save);
}
