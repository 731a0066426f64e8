#include "Pilot.h"

#include "Sight.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/net/Http.h"
#include "engine/scene/Scene.h"
#include "sdk/outside/local/LocalStore.h"

#include <SDL.h>
#include <charconv>
#include <functional>
#include <iostream>

namespace {
constexpr double FrameSeconds = 1 / 60.0;
constexpr double TapSeconds = 0.05;
constexpr double DragSeconds = 0.3;
constexpr double LongestLook = 1.5;
constexpr double LongestFollowing = 120;

struct Mistake : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::vector<std::string_view> Split(std::string_view text)
{
    std::vector<std::string_view> words;
    while (true) {
        const std::size_t start = text.find_first_not_of(" \t\r");
        if (start == text.npos)
            return words;
        const std::size_t end = std::min(text.find_first_of(" \t\r", start), text.size());
        words.push_back(text.substr(start, end - start));
        text.remove_prefix(end);
    }
}

std::optional<double> ReadNumber(std::string_view word)
{
    if (word.starts_with('+'))
        word.remove_prefix(1);
    double number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc {} || end != word.data() + word.size())
        return std::nullopt;
    return number;
}

std::vector<double> Numbers(const std::vector<std::string_view>& words, std::size_t least, std::size_t most)
{
    std::vector<double> numbers;
    for (std::string_view word : words) {
        const std::optional<double> number = ReadNumber(word);
        if (!number)
            throw Mistake(fmt::format("\"{}\" is no number", word));
        numbers.push_back(*number);
    }
    if (numbers.size() < least || numbers.size() > most)
        throw Mistake(fmt::format("it takes {} numbers", least));
    return numbers;
}

bool GameWaitsForOthers()
{
    return Http::RunningCount() + BackgroundWork::RunningCount() > 0;
}
}

struct Pilot::Command {
    std::string_view name, arguments, help;
    std::function<void(Pilot&, std::string_view rest)> run;
};

const std::vector<Pilot::Command>& Pilot::Commands()
{
    static const std::string answers = LocalStore::AnswerNames();
    static const std::vector<Command> commands {
        { "wait", "SECONDS", "lets the game run", [](Pilot& pilot, auto rest) { pilot.Wait(Split(rest)); } },
        { "tap", "NAME | X Y", "taps an object, by its name or the end of its path, or a place",
            [](Pilot& pilot, auto rest) { pilot.Tap(rest); } },
        { "drag", "X1 Y1 X2 Y2 [SECONDS]", "moves a finger across the screen",
            [](Pilot& pilot, auto rest) { pilot.Drag(Split(rest)); } },
        { "finger", "NUMBER X Y", "puts one of several fingers down, or moves it",
            [](Pilot& pilot, auto rest) { pilot.PlaceFinger(Split(rest)); } },
        { "lift", "NUMBER", "takes that finger away",
            [](Pilot& pilot, auto rest) { pilot.LiftFinger(Split(rest)); } },
        { "follow", "SECONDS | NAME", "does what the game asks for, for a while or until an object comes",
            [](Pilot& pilot, auto rest) { pilot.Follow(rest); } },
        { "expect", "NAME TEXT", "is a mistake unless the object says so",
            [](Pilot& pilot, auto rest) { pilot.Expect(rest); } },
        { "within", "SECONDS", "is a mistake when the game has run for longer",
            [](Pilot&, auto rest) {
                if (Clock::GameTime() > Numbers(Split(rest), 1, 1)[0])
                    throw Mistake(fmt::format("it took {:.0f} seconds", Clock::GameTime()));
            } },
        { "shot", "FILE", "writes what the player sees as a PNG",
            [](Pilot& pilot, auto rest) { pilot.Shoot(rest); } },
        { "tree", "[NAME]", "prints the objects at and below one, or all",
            [](Pilot& pilot, auto rest) { pilot.PrintTree(rest); } },
        { "log", "", "prints what was logged since the last time",
            [](Pilot& pilot, auto) { pilot.PrintLog(); } },
        { "key", "back | tab | return | backspace", "presses a key",
            [](Pilot& pilot, auto rest) { pilot.Press(rest); } },
        { "type", "TEXT", "types into the field that was tapped",
            [](Pilot& pilot, auto rest) {
                Input::TypeText(rest);
                pilot.PassTime(FrameSeconds);
            } },
        { "clock", "+SECONDS", "moves the phone's clock alone, as a player can",
            [](Pilot&, auto rest) {
                Clock::Shift(
                    static_cast<Ticks>(Numbers(Split(rest), 1, 1)[0] * static_cast<double>(TicksPerSecond)));
            } },
        { "store", answers, "how the store takes what is bought from now on",
            [](Pilot&, auto rest) { LocalStore::SetAnswer(LocalStore::ParseAnswer(rest)); } },
        { "pause", "", "leaves the game as if for another app",
            [](Pilot&, auto) {
                Scene::SendFocus(false);
                Application::SetPaused(true);
            } },
        { "resume", "", "comes back to it",
            [](Pilot&, auto) {
                Application::SetPaused(false);
                Scene::SendFocus(true);
            } },
        { "screen", "WIDTH HEIGHT", "gives the phone another screen",
            [](Pilot& pilot, auto rest) { pilot.ResizeScreen(Split(rest)); } },
        { "notch", "TOP [BOTTOM]", "covers so many of its pixels with a notch, and with the system's own bar",
            [](Pilot& pilot, auto rest) { pilot.PlaceNotch(Split(rest)); } },
        { "help", "", "prints these commands", [](Pilot&, auto) { fmt::print("{}", Help()); } },
        { "quit", "", "ends the game",
            [](Pilot& pilot, auto) {
                Application::Quit();
                pilot.PassTime(FrameSeconds);
            } },
    };
    return commands;
}

std::string Pilot::Help()
{
    std::string help = "Commands:\n";
    for (const Command& command : Commands())
        help += fmt::format(
            "  {:<36} {}\n", fmt::format("{} {}", command.name, command.arguments), command.help);
    return help;
}

Pilot::Pilot(std::unique_ptr<Engine> started)
    : game(std::move(started))
{
    Log::SetSink([this](bool, std::string_view line) { log.emplace_back(line); });
    PassTime(FrameSeconds);
}

Pilot::~Pilot()
{
    Log::SetSink(nullptr);
}

bool Pilot::FlyByStandardInput()
{
    bool isGood = true;
    std::string line;
    for (int number = 1; !hasEnded && std::getline(std::cin, line); ++number) {
        try {
            Run(line);
        } catch (const std::runtime_error& e) {
            isGood = false;
            fmt::print(stderr, "pilot: line {}: {}: {}\n", number, line, e.what());
        }
        std::fflush(stdout);
    }
    return isGood;
}

void Pilot::Run(std::string_view line)
{
    const Words words = Split(line);
    if (words.empty() || words[0].starts_with('#'))
        return;
    std::string_view rest
        = words.size() > 1 ? line.substr(static_cast<std::size_t>(words[1].data() - line.data())) : "";
    rest = rest.substr(0, rest.find_last_not_of(" \t\r") + 1);
    for (const Command& command : Commands())
        if (command.name == words[0])
            return command.run(*this, rest);
    throw Mistake("there is no such command; help lists all");
}

// While the game waits for a file or a server, time goes no faster than theirs.
void Pilot::PassTime(double seconds)
{
    for (double left = seconds; left > FrameSeconds / 2 && !hasEnded; left -= FrameSeconds) {
        hasEnded = !game->SkipFrame(FrameSeconds);
        if (GameWaitsForOthers())
            SDL_Delay(static_cast<Uint32>(FrameSeconds * 1000));
    }
}

void Pilot::Wait(const Words& words)
{
    PassTime(Numbers(words, 1, 1)[0]);
}

void Pilot::Tap(std::string_view nameOrPlace)
{
    const Words words = Split(nameOrPlace);
    if (words.empty())
        throw Mistake("it takes a name or a place");
    if (words.size() == 2 && ReadNumber(words[0]) && ReadNumber(words[1]))
        return TouchAt(Sight::FromPicture(
            { static_cast<float>(*ReadNumber(words[0])), static_cast<float>(*ReadNumber(words[1])) }));
    TouchAt(Sight::FindTouchable(nameOrPlace));
}

void Pilot::TouchAt(Vec2 screen)
{
    Input::FingerDown(0, screen);
    PassTime(TapSeconds);
    Input::FingerUp(0, screen);
    PassTime(FrameSeconds);
}

void Pilot::Drag(const Words& words)
{
    const std::vector<double> numbers = Numbers(words, 4, 5);
    const auto place = [&numbers](std::size_t at) {
        return Sight::FromPicture({ static_cast<float>(numbers[at]), static_cast<float>(numbers[at + 1]) });
    };
    const Vec2 from = place(0), to = place(2);
    Swipe(from, to, numbers.size() > 4 ? numbers[4] : DragSeconds);
}

void Pilot::PlaceFinger(const Words& words)
{
    const std::vector<double> numbers = Numbers(words, 3, 3);
    const int finger = static_cast<int>(numbers[0]);
    const Vec2 place = Sight::FromPicture({ static_cast<float>(numbers[1]), static_cast<float>(numbers[2]) });
    if (fingers.insert_or_assign(finger, place).second)
        Input::FingerDown(finger, place);
    else
        Input::FingerMove(finger, place);
    PassTime(FrameSeconds);
}

void Pilot::LiftFinger(const Words& words)
{
    const auto lifted = fingers.extract(static_cast<int>(Numbers(words, 1, 1)[0]));
    if (lifted.empty())
        throw Mistake("it is not there");
    Input::FingerUp(lifted.key(), lifted.mapped());
    PassTime(FrameSeconds);
}

void Pilot::Swipe(Vec2 from, Vec2 to, double seconds)
{
    const int steps = std::max(1, static_cast<int>(seconds / FrameSeconds));

    Input::FingerDown(0, from);
    PassTime(FrameSeconds);
    for (int i = 1; i <= steps; ++i) {
        Input::FingerMove(0, Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)));
        PassTime(FrameSeconds);
    }
    Input::FingerUp(0, to);
    PassTime(FrameSeconds);
}

// A player who has never seen the game, and learns nothing either.
void Pilot::Follow(std::string_view secondsOrName)
{
    if (secondsOrName.empty())
        throw Mistake("it takes seconds or a name");
    const std::optional<double> seconds = ReadNumber(secondsOrName);
    const auto start = Clock::GameTime();
    while (!hasEnded && Clock::GameTime() - start < seconds.value_or(LongestFollowing)) {
        if (!seconds && Sight::IsTouchable(secondsOrName))
            return;
        DoAsAsked();
        PassTime(FrameSeconds);
    }
    if (!seconds)
        throw Mistake("it did not come");
}

void Pilot::DoAsAsked()
{
    const auto first = Sight::FindRequest();
    if (!first)
        return;
    auto last = first;
    const auto start = Clock::GameTime();
    for (auto now = first;
         now && now->kind == first->kind && Clock::GameTime() - start < LongestLook && !hasEnded;
         now = Sight::FindRequest()) {
        last = now;
        PassTime(FrameSeconds);
    }
    if (first->kind == Sight::Request::Kind::Drag)
        return Swipe(first->place, last->place, DragSeconds);
    TouchAt(first->place);
    if (first->kind != Sight::Request::Kind::DoubleTap)
        return;
    PassTime(TapSeconds * 2);
    TouchAt(first->place);
}

void Pilot::Expect(std::string_view nameAndText)
{
    const std::size_t blank = nameAndText.find(' ');
    if (blank == nameAndText.npos)
        throw Mistake("it takes a name and a text");
    const std::string text = Sight::ReadText(nameAndText.substr(0, blank));
    if (text != nameAndText.substr(blank + 1))
        throw Mistake(fmt::format("it says \"{}\"", text));
}

void Pilot::Shoot(std::string_view file)
{
    if (file.empty())
        throw Mistake("it takes a file name");
    hasEnded = !game->RunFrame(FrameSeconds);
    if (!game->SaveScreen(std::string(file)))
        throw Mistake("the file cannot be written");
}

void Pilot::PrintTree(std::string_view name)
{
    fmt::print("{}", Sight::DescribeTree(name));
}

void Pilot::PrintLog()
{
    for (const std::string& line : std::exchange(log, {}))
        fmt::print("{}\n", line);
}

void Pilot::Press(std::string_view key)
{
    if (key == "back")
        Input::PressKey(Key::Back);
    else if (key == "tab")
        Input::PressKey(Key::Tab);
    else if (key == "return")
        Input::TypeText("\n");
    else if (key == "backspace")
        Input::TypeText("\b");
    else
        throw Mistake("there is no such key: it is back, tab, return or backspace");
    PassTime(FrameSeconds);
}

void Pilot::ResizeScreen(const Words& words)
{
    const std::vector<double> size = Numbers(words, 2, 2);
    if (size[0] < 1 || size[1] < 1)
        throw Mistake("a screen has at least one pixel");
    Screen::SetSize(static_cast<int>(size[0]), static_cast<int>(size[1]));
    PassTime(FrameSeconds);
}

void Pilot::PlaceNotch(const Words& words)
{
    const std::vector<double> sizes = Numbers(words, 1, 2);
    const auto top = static_cast<float>(sizes[0]);
    const float bottom = sizes.size() > 1 ? static_cast<float>(sizes[1]) : 0;
    const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    if (top < 0 || bottom < 0 || top + bottom >= height)
        throw Mistake("it leaves nothing of the screen");
    Screen::SetSafeArea({ 0, bottom, width, height - top - bottom });
    PassTime(FrameSeconds);
}
