#include "events/star_exchange/StarExchangeManager.h"

#include "framework/CloudFlag.h"
#include "framework/DB.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/PaidTime.h"
#include "shell/StringHelper.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr const char *EndKey = "StarExchangeStartTime", // it holds the end, whatever it is called
    *PopedKey = "UIStarExchangePopedToday", *Source = "StarExchange";
constexpr Ticks OpenTime = TicksPerDay / 12;
constexpr int UsualRate = 10;

void LogStarsLeft()
{
    constexpr int Steps[] { 500, 400, 300, 200, 100, 20, 0 };
    const auto* step
        = std::ranges::find_if(Steps, [](int least) { return LocalUser::Current().star >= least; });
    if (step != std::end(Steps))
        QuillvanePlugin::GA.LogEvent(fmt::format("AfterStarExchange:{}", *step));
}
}

void StarExchangeManager::PerDayLogic()
{
    DB::DeleteKey(EndKey);
    DB::DeleteKey(PopedKey);
}

bool StarExchangeManager::IsActive()
{
    return LocalUser::Current().FinishAllRoom() && GlobalVars::TimeNow() < EndTick();
}

Ticks StarExchangeManager::EndTick()
{
    const Ticks end = DB::GetLong(EndKey), now = GlobalVars::TimeNow();
    if (end > now || end - OpenTime >= PaidTime::StartOfDay())
        return end;
    PerDayLogic(); // the last one was on another day
    DB::SetLong(EndKey, now + OpenTime);
    return now + OpenTime;
}

std::string StarExchangeManager::GetTimeString()
{
    return StringHelper::GetTimeCountDownString(EndTick() - GlobalVars::TimeNow());
}

int StarExchangeManager::StarToDiamond()
{
    const int rate = CloudFlag::GetInt("StarExchangeTime", UsualRate);
    return rate > 0 ? rate : UsualRate;
}

void StarExchangeManager::Exchange(int count)
{
    LocalUser& user = LocalUser::Current();
    if (count < 1 || count > user.star / StarToDiamond() || !user.UseStar(count * StarToDiamond(), Source))
        return;
    user.AddMoney(count, Source);
    LogStarsLeft();
}

bool StarExchangeManager::PopedToday()
{
    return DB::GetInt(PopedKey) == 1;
}

void StarExchangeManager::OnPopWindow()
{
    DB::SetInt(PopedKey, 1);
}
