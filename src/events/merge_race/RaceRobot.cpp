#include "events/merge_race/RaceRobot.h"

#include "engine/core/Random.h"
#include "events/merge_race/RacePlayer.h"

#include <algorithm>

namespace {
constexpr RaceRobot::Names NameGroups[] {
    { "Mila", "tom_k", "Светлана", "Big Fred" },
    { "Juno", "Oskar77", "nina.b", "Лёша" },
    { "Rosie P", "katzenmama", "Дарья", "hugo" },
    { "Lenka", "Mr Biscuit", "sam1984", "Полина" },
    { "Aunt May", "Вера", "pixel_pete", "Carla" },
    { "Theo", "marmelade", "Ольга К", "Jess" },
    { "Иришка", "Bella22", "dieter", "Sunny" },
    { "Camille", "Anton", "Марина", "oma_inge" },
    { "Nora L", "toast", "Юля", "Patrick" },
    { "Ines", "Рыжий Кот", "joey", "LittleFox" },
    { "Greta", "Тимур", "mo_mo", "Wendy" },
    { "Pablo", "Анюта", "cosy.cat", "Ruth" },
    { "Elif", "Stefan", "Надя", "honeybee" },
    { "Maja", "gardener9", "Костя", "Lou" },
    { "Yusuf", "Tante Emma", "Зоя", "rob_b" },
    { "Sofie", "Дима", "teapot", "Marlene" },
    { "Kasia", "Ben", "Людмила", "mrs_moss" },
    { "Hanna", "quiet_owl", "Артём", "Celeste" },
    { "Ivo", "Лена", "daisy3", "Walter" },
    { "Paula", "Nik", "Татьяна", "crumbs" },
    { "Alma", "Женя", "big_sis", "Otis" },
    { "Fatima", "Leo", "Ксюша", "rainyday" },
    { "Vera M", "Саша", "kapitan", "Dot" },
    { "Marco", "Tilda", "Алиса", "nana60" },
    { "Sanna", "Миша", "breadhead", "Claire" },
    { "Erik", "Rosa", "Галина", "zoe_z" },
    { "Petra", "Егор", "slowpoke", "Amelie" },
    { "Jonas", "Мамина кухня", "kiki", "Edith" },
    { "Lucia", "Влад", "woolly", "Frank" },
    { "Agnes", "Ника", "tim2tim", "Oma Lotte" },
    { "Dario", "Света", "plumcake", "Joan" },
};
}

RaceRobot RaceRobot::Make(const MergeRaceSettingData::RobotData& kind, std::string name)
{
    return { std::move(name), "portrait" + std::to_string(Random::Range(1, RacePlayer::Portraits + 1)),
        kind.defaultScore, kind.interval, kind.addScore, kind.weight, kind.defaultScore, kind.finalScore,
        Clock::UtcNow(), Clock::UtcNow() };
}

const RaceRobot::Names& RaceRobot::DrawNames()
{
    return NameGroups[Random::Range(0, static_cast<int>(std::size(NameGroups)))];
}

bool RaceRobot::ProcessScore(int totalScore)
{
    const Ticks passed = Clock::UtcNow() - modifyTicks, step = interval * TicksPerSecond;
    if (score >= totalScore || step <= 0 || passed <= step)
        return false;
    const int before = score;
    for (Ticks chances = passed / step; chances > 0 && score < finalScore; --chances)
        if (Random::Range(0, 100) < weight)
            score = std::min(score + addScore, finalScore);
    score = std::min(score, totalScore);
    modifyTicks = Clock::UtcNow();
    return score != before;
}
