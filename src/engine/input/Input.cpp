/*
 * Collects finger steps, keys and text as they are handed in, and delivers them together once a
 * frame. RunFrame swaps the waiting lists out and plays the steps in order through Begin, Move and
 * End. These keep one Finger for each touch under way, tell the gesture listeners and pass the
 * touch on to PointerRouter. Whether a touch becomes a tap or a swipe depends on whether it has
 * ever been farther from its start than TapRange.
 */
#include "engine/input/Input.h"

#include "engine/core/Clock.h"
#include "engine/core/Contains.h"
#include "engine/core/Guard.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/PointerRouter.h"

#include <SDL.h>
#include <algorithm>
#include <deque>
#include <map>
#include <utility>
#include <vector>

namespace {
enum class Step { Down, Move, Up, Cancel };

struct FingerStep {
    Step step;
    int finger;
    Vec2 screen;
};

struct Finger {
    Touch touch;
    Vec2 start;
    bool leftItsSpot = false;
};

// What a listener hands in during delivery lands in waiting and is played in the next frame, so
// the list being walked does not grow.
std::vector<FingerStep> waiting, delivering;
std::vector<Key> waitingKeys, keys;
std::string waitingText, text;
std::map<int, Finger> fingers;
std::deque<float> lastTouches; // when they began, in game time

void Tell(const Event<const Touch&>& event, const Touch& touch)
{
    Guarded("A touch listener", [&] { event(touch); });
}

void MoveTo(Finger& finger, Vec2 screen)
{
    finger.touch.delta = screen - finger.touch.position;
    finger.touch.position = screen;
    // Once set, this stays set: a finger that slips away and comes back no longer makes a tap.
    if ((screen - finger.start).Length() > Input::TapRange())
        finger.leftItsSpot = true;
}

void End(int id, Vec2 screen, bool cancelled)
{
    auto found = fingers.find(id);
    // After a cancel, the fingers' own Up steps may still arrive; they find nothing here and are
    // dropped.
    if (found == fingers.end())
        return;
    // The last position counts too, so a release too far from the start is no tap even if no move
    // came before.
    MoveTo(found->second, screen);
    const Finger finger = found->second;
    fingers.erase(found);

    // The tap comes before the widget's own click: a listener may have opened or closed the way for it.
    Tell(Gestures::TouchUp(), finger.touch);
    // A cancelled touch gets its TouchUp but no Tap.
    if (!cancelled && !finger.leftItsSpot)
        Tell(Gestures::Tap(), finger.touch);
    if (cancelled)
        PointerRouter::Cancel(id);
    else
        PointerRouter::Up(id, screen);
}

void Begin(int id, Vec2 screen)
{
    // A second Down for a finger that is still down means that its Up was lost. The old touch is
    // ended as cancelled, so that widgets do not keep it.
    if (auto lost = fingers.find(id); lost != fingers.end())
        End(id, lost->second.touch.position, true);
    constexpr std::size_t Remembered = 64;
    // The times must rise for LongestPauseSince to work, so a clock that has gone back empties the
    // list.
    if (!lastTouches.empty() && lastTouches.back() > Clock::GameTime())
        lastTouches.clear(); // of an earlier game
    lastTouches.push_back(Clock::GameTime());
    if (lastTouches.size() > Remembered)
        lastTouches.pop_front();
    Finger& finger = fingers[id];
    finger.start = screen;
    // The widgets are asked before TouchStart is told, so listeners already see in overUI whether
    // one took the touch.
    finger.touch = { .finger = id, .position = screen, .overUI = PointerRouter::Down(id, screen) };
    Tell(Gestures::TouchStart(), Touch { finger.touch });
}

void Move(int id, Vec2 screen)
{
    auto found = fingers.find(id);
    if (found == fingers.end() || found->second.touch.position == screen)
        return;
    MoveTo(found->second, screen);
    const Finger finger = found->second;
    // The delta runs from the last step, not from the start. With a range of 20, moves from 100 to
    // 110 and 125 give no swipe at first, then one with a delta of 15.
    if (finger.leftItsSpot)
        Tell(Gestures::Swipe(), finger.touch);
    PointerRouter::Move(id, screen);
}

void Deliver(const FingerStep& step)
{
    switch (step.step) {
    case Step::Down:
        return Begin(step.finger, step.screen);
    case Step::Move:
        return Move(step.finger, step.screen);
    case Step::Up:
        return End(step.finger, step.screen, false);
    case Step::Cancel:
        // End erases the finger it is given, so the loop comes to its end. It takes the id and
        // position by value, which keeps them valid after that.
        while (!fingers.empty())
            End(fingers.begin()->first, fingers.begin()->second.touch.position, true);
    }
}
}

namespace Gestures {
Event<const Touch&>& TouchStart()
{
    static Event<const Touch&> event;
    return event;
}
Event<const Touch&>& Swipe()
{
    static Event<const Touch&> event;
    return event;
}
Event<const Touch&>& TouchUp()
{
    static Event<const Touch&> event;
    return event;
}
Event<const Touch&>& Tap()
{
    static Event<const Touch&> event;
    return event;
}
}

namespace Input {
float TapRange()
{
    constexpr float ShareOfWidth = 0.0185f; // 20 pixels of the design's 1080
    // The shorter side keeps the range the same when the screen is turned. At 1080 it is 19.98
    // pixels.
    return ShareOfWidth * static_cast<float>(std::min(Screen::Width(), Screen::Height()));
}

float LongestPauseSince(float gameTime)
{
    float longest = 0;
    // Each touch closes one gap and opens the next. Since 10, with touches at 8, 13 and 20 and the
    // time now 24, the gaps are 3, 7 and 4, so the answer is 7. The gap still open is added after
    // the loop.
    for (const float touch : lastTouches)
        if (touch > gameTime)
            longest = std::max(longest, touch - std::exchange(gameTime, touch));
    return std::max(longest, Clock::GameTime() - gameTime);
}

bool WentDown(Key key)
{
    return Contains(keys, key);
}
const std::string& TypedText()
{
    return text;
}

void ShowKeyboard(bool shown)
{
    if (shown)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
}

void FingerDown(int finger, Vec2 screen)
{
    waiting.push_back({ Step::Down, finger, screen });
}
void FingerUp(int finger, Vec2 screen)
{
    waiting.push_back({ Step::Up, finger, screen });
}
void CancelFingers()
{
    waiting.push_back({ Step::Cancel, 0, {} });
}

// Only the step at the very end is overwritten, so a move does not jump over an Up or another
// finger's step.
void FingerMove(int finger, Vec2 screen)
{
    // A mouse reports many moves a frame; the last one tells it all.
    if (!waiting.empty() && waiting.back().step == Step::Move && waiting.back().finger == finger)
        waiting.back().screen = screen;
    else
        waiting.push_back({ Step::Move, finger, screen });
}

void PressKey(Key key)
{
    waitingKeys.push_back(key);
}
void TypeText(std::string_view utf8)
{
    waitingText += utf8;
}

void RunFrame()
{
    // Keys and text last for exactly one frame. They are swapped in before the touches are played,
    // so a touch listener can already ask for them.
    keys.clear();
    keys.swap(waitingKeys);
    text.clear();
    text.swap(waitingText);
    delivering.clear();
    delivering.swap(waiting);
    for (std::size_t i = 0; i < delivering.size(); ++i)
        Deliver(delivering[i]);
}
}
