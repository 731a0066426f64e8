#include "events/merge_race/RacePlayer.h"

#include "shell/GlobalVars.h"

#include <charconv>

namespace {
constexpr std::string_view Portrait = "portrait";
}

std::string RacePlayer::Head() const
{
    if (robot)
        return robot->head;
    const std::string head = entry.Get<std::string>("head");
    int number = 0;
    if (head.starts_with(Portrait))
        std::from_chars(head.data() + Portrait.size(), head.data() + head.size(), number);
    return fmt::format("{}{}", Portrait, number >= 1 && number <= Portraits ? number : 1);
}

Ticks RacePlayer::OnThisClock(Ticks ofServer)
{
    return ofServer - GlobalVars::ServerTimeSpan();
}
