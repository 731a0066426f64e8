#include "shop/gifts/OfferDay.h"

#include "framework/DB.h"
#include "framework/LocalizationManager.h"
#include "shell/GlobalVars.h"
#include "shell/StringHelper.h"

#include <fmt/format.h>

bool BeginsNewDay(std::string_view dayKey)
{
    const int today = static_cast<int>(GlobalVars::TimeNow() / TicksPerDay);
    if (DB::GetInt(dayKey) == today)
        return false;
    DB::SetInt(dayKey, today);
    return true;
}

std::string TimeUntilTomorrow()
{
    return StringHelper::GetTimeCountDownString(TicksPerDay - GlobalVars::TimeNow() % TicksPerDay);
}

std::string LeftToday(int left, int limit)
{
    const std::string words = LocalizationManager::GetLocalizationStr("UIEnergyGift_Available");
    return fmt::format(fmt::runtime(words), fmt::format("{}/{}", left, limit));
}
