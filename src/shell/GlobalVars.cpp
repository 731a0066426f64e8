#include "shell/GlobalVars.h"

#include "cloud/CloudLoginManager.h"
#include "economy/ChainSettingData.h"
#include "engine/device/Device.h"
#include "engine/scene/Node.h"
#include "framework/App.h"
#include "framework/CloudFlag.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/Edition.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "shell/local_user/UserKeys.h"
#include "shop/purchases/PurchaseManager.h"

namespace {
constexpr std::string_view PlayTimeKey = "TotalPlayTime";
constexpr std::string_view CheckPointKey = "LastCheckPlayTimeTime";
constexpr std::string_view ReportedKey = "LogPlayTimeTag";
constexpr std::string_view StartDayKey = "PurchaseTag_StartCheckDay";
constexpr std::string_view BuysKey = "PurchaseUserTag";
constexpr std::string_view StarsKey = "TotalGotStar";
constexpr std::string_view BasketsResetKey = "ResetContainerBagPerDay";
constexpr std::string_view CheaperBagKey = "IsLowerPriceBagUser";
constexpr std::string_view HasBasketKey = "IsBasketUser";
constexpr std::string_view UpgradeGiftKey = "GetUpgradeGift30200";
constexpr std::string_view ChainNoticeKey = "WaittingLineChangeNotice";

constexpr int ReportedMinutes[] { 15, 20, 40, 60, 90 };
constexpr int DaysOfYear = 365;
constexpr int BestRating = 5; // stars
constexpr int FirstRatingLevel = 6, SecondRatingLevel = 7; // of the player

// From one day of the year to another, which may lie in the next year.
int DaysBetween(int from, int to)
{
    return to >= from ? to - from : to - from + DaysOfYear;
}
}

// --- Time ---

Ticks GlobalVars::ServerTimeSpan()
{
    CloudLoginManager* login = CloudLoginManager::Instance();
    return login ? login->CurrentUser().ServerTimeSpan() : 0;
}

Ticks GlobalVars::ServerTime()
{
    return Clock::UtcNow() + ServerTimeSpan();
}

std::int64_t GlobalVars::TimeStamp()
{
    static const Ticks unixStart = DateTime { .year = 1970 }.ToTicks();
    return (Clock::UtcNow() - unixStart) / TicksPerSecond;
}

std::string GlobalVars::GetDeviceId()
{
    return Device::UniqueId();
}

// --- Play time ---

void GlobalVars::RefreshCheckPlayTime()
{
    DB::SetLong(CheckPointKey, TimeNow());
}

void GlobalVars::RefreshPlayTime()
{
    const Ticks checkPoint = DB::GetLong(CheckPointKey);
    RefreshCheckPlayTime();
    // A clock that was set back has no play time behind it.
    if (checkPoint == 0 || checkPoint > TimeNow())
        return;
    const int seconds = static_cast<int>((TimeNow() - checkPoint) / TicksPerSecond);
    DB::SetInt(PlayTimeKey, DB::GetInt(PlayTimeKey) + seconds);
    PlayTime += seconds;
}

void GlobalVars::TryLogPlayTimeEvent()
{
    RefreshPlayTime();
    const int minutes = DB::GetInt(PlayTimeKey) / 60;
    GameDebug::Log("QuillvanePlayTime", "当前游戏时长(分钟):{}", minutes);
    for (std::size_t i = 0; i < std::size(ReportedMinutes); ++i) {
        if (minutes < ReportedMinutes[i] || DB::GetInt(ReportedKey) >= ReportedMinutes[i])
            continue;
        QuillvanePlugin::Firebase.LogEvent(fmt::format("playgame_time:{}", i));
        DB::SetInt(ReportedKey, ReportedMinutes[i]);
    }
}

void GlobalVars::ForgetPlayTime()
{
    DB::SetInt(PlayTimeKey, 0);
    DB::SetInt(ReportedKey, 0);
}

// --- Whether the player buys ---

bool GlobalVars::IsPurchaseUser()
{
    return DB::GetInt(BuysKey, 1) == 1;
}

void GlobalVars::SetIsPurchaseUser(bool isPurchaseUser)
{
    if (!DB::HasKey(BuysKey))
        DB::SetInt(BuysKey, isPurchaseUser ? 1 : 0);
}

void GlobalVars::PurchaseCheck()
{
    if (QuillvanePlugin::purchase.TotalPurchase() > 0)
        return SetIsPurchaseUser(true);
    const int today = DateTime::FromTicks(TimeNow()).dayOfYear;
    if (App::GetInstallState() == App::InstallState::Install && !DB::HasKey(StartDayKey))
        DB::SetInt(StartDayKey, today);
    const int startDay = DB::GetInt(StartDayKey, -1);
    if (startDay < 0 || DaysBetween(startDay, today) >= CloudFlag::GetInt("PurchaseCheckDayLength", 3))
        SetIsPurchaseUser(false);
}

// --- Other marks ---

int GlobalVars::TotalGotStar()
{
    return DB::GetInt(StarsKey);
}
void GlobalVars::SetTotalGotStar(int count)
{
    DB::SetInt(StarsKey, count);
}

void GlobalVars::DetectPopRateUs()
{
    needPopRateUsFirst = needPopRateUsSecond = false;
    if (CloudFlag::GetInt("ForceCloseRateUs", 0) == 1 || DB::GetInt(UserKeys::RatedUser) == 1)
        return;
    // Players who have upgraded the game are never asked.
    if (App::GetInstallState() == App::InstallState::Upgrade) {
        DB::SetInt(UserKeys::RatedUser, 1);
        return;
    }
    const int level = LocalUser::Current().mergeLevel;
    if (!ModuleSwitch::Instance->RateUs.IsActive())
        needPopRateUsSecond = true;
    else if (DB::GetInt(UserKeys::RateStar, -1) < BestRating)
        needPopRateUsFirst = level >= FirstRatingLevel;
    else
        needPopRateUsSecond = level >= SecondRatingLevel;
}

bool GlobalVars::ResetContainerBagPerDay()
{
    return DB::GetInt(BasketsResetKey) == 1;
}
void GlobalVars::SetResetContainerBagPerDay(bool isDone)
{
    DB::SetInt(BasketsResetKey, isDone ? 1 : 0);
}

bool GlobalVars::IsLowerPriceBagUser()
{
    return DB::GetInt(CheaperBagKey) == 1;
}
void GlobalVars::SetIsLowerPriceBagUser()
{
    DB::SetInt(CheaperBagKey, 1);
}

bool GlobalVars::GotBasketUser()
{
    return ChainSettingData::Instance->isNewRule || DB::GetInt(HasBasketKey) == 1;
}
void GlobalVars::SetGotBasketUser()
{
    DB::SetInt(HasBasketKey, 1);
}

bool GlobalVars::CanGetUpgrade30200Reward()
{
    return Edition::HasUpgradeGift() && DB::GetInt(UpgradeGiftKey) == 0;
}
void GlobalVars::SetGotUpgrade30200Reward()
{
    DB::SetInt(UpgradeGiftKey, 1);
}

// Those who began with this build know no older chains.
bool GlobalVars::WaittingLineChangeNotice()
{
    if (App::IsVersionNewUser())
        SetWaittingLineChangeNotice(false);
    return DB::GetInt(ChainNoticeKey, 1) == 1;
}
void GlobalVars::SetWaittingLineChangeNotice(bool isWaiting)
{
    DB::SetInt(ChainNoticeKey, isWaiting ? 1 : 0);
}
