#include "soak/PlayDiary.h"

#include "board/MergeTaskManager.h"
#include "engine/core/Clock.h"
#include "shell/LocalUser.h"

#include <fmt/format.h>

void PlayDiary::Play(const std::string& what, double seconds)
{
    if (start == 0)
        start = Clock::UtcNow();
    ++moves[what];
    playSeconds += seconds;
}

void PlayDiary::RunOutOfEnergy()
{
    if (energyEnds++ == 0)
        firstSitting = playSeconds;
}

void PlayDiary::RunOutOfRoom()
{
    ++fullBoards;
}

void PlayDiary::WaitForProducer(double seconds)
{
    playSeconds += seconds;
    producerSeconds += seconds;
}

void PlayDiary::Serve()
{
    ++orders;
}

void PlayDiary::FinishRoom(int number)
{
    Note(fmt::format("room {} done", number));
}

void PlayDiary::LookAtPlayer()
{
    if (const int newLevel = LocalUser::Current().mergeLevel; newLevel != level)
        Note(fmt::format("level {}", level = newLevel));
    if (const int newChapter = MergeTaskManager::Instance()->GetCurrentChapterId(); newChapter != chapter) {
        chapter = newChapter;
        Note(newChapter == 99 ? "endless orders" : fmt::format("chapter {}", newChapter));
    }
}

void PlayDiary::Note(std::string what)
{
    marks.push_back({ std::move(what), playSeconds,
        static_cast<double>(Clock::UtcNow() - start) / static_cast<double>(TicksPerDay), orders, energyEnds,
        fullBoards });
}

std::string PlayDiary::Text() const
{
    std::string text = fmt::format("{:<16}{:>9}{:>8}{:>8}{:>12}{:>12}\n", "reached", "minutes", "days",
        "orders", "no energy", "full board");
    const auto line = [&text](const Mark& mark) {
        text += fmt::format("{:<16}{:>9.1f}{:>8.2f}{:>8}{:>12}{:>12}\n", mark.what, mark.playSeconds / 60,
            mark.days, mark.orders, mark.energyEnds, mark.fullBoards);
    };
    for (const Mark& mark : marks)
        line(mark);
    line(
        { "end", playSeconds, static_cast<double>(Clock::UtcNow() - start) / static_cast<double>(TicksPerDay),
            orders, energyEnds, fullBoards });
    text += fmt::format(
        "The first sitting lasted {:.1f} minutes. Waiting for producers took {:.1f} minutes.\n",
        (firstSitting > 0 ? firstSitting : playSeconds) / 60, producerSeconds / 60);
    for (const auto& [what, count] : moves)
        text += fmt::format("{} x {}, ", count, what);
    return text + "\n";
}
