// Coins, diamonds and stars.

#include "cloud/CloudLoginManager.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/core/CappedSum.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "framework/MessageCenter.h"
#include "home/RoomManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shell/local_user/UserKeys.h"

#include <fmt/format.h>

struct LocalUser::Currency {
    ResourceType type;
    int LocalUser::*amount;
    std::string_view key; // in the save
    std::string_view plural; // in analytics
    std::string_view singular;
    std::string_view total; // what "TotalGet" and "TotalCost" in the save end with
    bool isSummed; // small amounts are reported together
};

namespace {
constexpr int SumThreshold = 50;

void ReportDesignEvent(bool isSummed, const std::string& name, int count)
{
    if (isSummed)
        QuillvanePlugin::GA.LogSumEvent(name, count, SumThreshold);
    else
        QuillvanePlugin::GA.LogEvent(name, count);
}

void LogRoomLadder(const std::string& step)
{
    QuillvanePlugin::GA.LogEvent("GetStarLadder:" + step);
    QuillvanePlugin::Firebase.LogEvent("GetStarLadder_" + step);
}

int StarsForRoom(int roomIndex)
{
    constexpr float MostStars = 1'000'000; // whatever the settings say, a sum for all rooms is a number
    const int stars = RoomManager::GetRoomLevelTotalStarCount(RoomManager::GetRoomLevel(roomIndex));
    const float needed = std::ceil(RoomManager::GetRoomTime(roomIndex) * static_cast<float>(stars));
    return static_cast<int>(std::clamp(needed, 0.f, MostStars));
}

// Reports the first room that the stars received so far would finish, once for each room.
void TryLogStarEvent(int totalStars)
{
    int needed = 0;
    for (int room = 0; room < MergeBaseSettingData::Instance->maxRoomCount; ++room) {
        needed += StarsForRoom(room);
        if (totalStars < needed)
            return;
        const std::string key = fmt::format("LogedStarEvent{}", room);
        if (DB::GetInt(key) == 1)
            continue;
        DB::SetInt(key, 1);
        LogRoomLadder(fmt::format("{:04}", room));
        return;
    }
    constexpr std::string_view AllKey = "LogedStarEventMax";
    if (DB::GetInt(AllKey) == 1)
        return;
    DB::SetInt(AllKey, 1);
    LogRoomLadder("Max");
}

void CountStars(int count)
{
    const int total = CappedSum(GlobalVars::TotalGotStar(), count);
    GlobalVars::SetTotalGotStar(total);
    TryLogStarEvent(total);
    const bool isRookie = total <= StarsForRoom(0) + StarsForRoom(1);
    QuillvanePlugin::GA.LogEvent(isRookie ? "GetStar:Rookie" : "GetStar:NotRookie", count);
}
}

const LocalUser::Currency LocalUser::Coins { ResourceType::Coin, &LocalUser::coins, UserKeys::UserCoin,
    "Coins", "Coin", "Coins", true };
const LocalUser::Currency LocalUser::Diamonds { ResourceType::Diamond, &LocalUser::diamond,
    UserKeys::UserDiamond, "Money", "Diamond", "Diamond", false };
const LocalUser::Currency LocalUser::Stars { ResourceType::Star, &LocalUser::star, UserKeys::UserStar,
    "Stars", "Star", "Stars", false };

void LocalUser::Change(const Currency& currency, int difference)
{
    int& amount = this->*currency.amount;
    DB::SetInt(currency.key, amount = CappedSum(amount, difference));
}

void LocalUser::Report(const Currency& currency, bool isGain, int count, std::string_view source) const
{
    const std::string kind = isGain ? "Get" : "Cost";
    const std::string_view occasion = AppExtensions::IsNullOrWhiteSpace(source) ? "Empty" : source;
    QuillvanePlugin::Firebase.LogEvent(
        isGain ? FireBaseDimension::Earn_Virtual_Currency : FireBaseDimension::Spend_Virtual_Currency,
        { { "virtual_currency_name", std::string(currency.plural) }, { "value", count } });
    ReportDesignEvent(currency.isSummed, fmt::format("Resources:{}:Total{}", kind, currency.plural), count);
    ReportDesignEvent(
        currency.isSummed, fmt::format("Resources:{}:{}:{}", kind, currency.plural, occasion), count);

    if (auto* account = CloudLoginManager::Instance())
        account->UploadUserData();
    const std::string total = fmt::format("Total{}{}", kind, currency.total);
    DB::SetInt(total, CappedSum(DB::GetInt(total), count));
    ZazazEderidezIduvarive::Track_resource_change(
        currency.singular, source, isGain ? "Add" : "Use", count, this->*currency.amount);
}

// --- Receiving ---

void LocalUser::AddCoin(int count, std::string_view source, bool refresh)
{
    if (count < 1)
        return;
    Change(Coins, count);
    if (refresh)
        RefreshAddCoin(count);
    Report(Coins, true, count, source);
}

void LocalUser::AddMoney(int count, std::string_view source)
{
    if (count < 1)
        return;
    Change(Diamonds, count);
    Report(Diamonds, true, count, source);
}

void LocalUser::AddStar(int count, std::string_view source, bool refresh)
{
    if (count < 1)
        return;
    Change(Stars, count);
    if (refresh)
        RefreshAddStar(count);
    if (auto* challenge = WeekChallengeManager::Instance())
        challenge->OnGetStar(count);
    Report(Stars, true, count, source);
    CountStars(count);
}

// --- Spending ---

bool LocalUser::CanSpend(const Currency& currency, int count) const
{
    if (this->*currency.amount < count) {
        const std::string key = fmt::format("ResourceNotEnough_{}", static_cast<int>(currency.type));
        if (currency.type != ResourceType::Star)
            DB::SetInt(key, DB::GetInt(key) + 1);
        return false;
    }
    return count >= 0 || App::DevelopMode(); // developers may give themselves some
}

bool LocalUser::UseCoin(int count, std::string_view source)
{
    if (!CanSpend(Coins, count))
        return false;
    if (count == 0)
        return true;
    Change(Coins, -count);
    RefreshUseCoin(count);
    Report(Coins, false, count, source);
    return true;
}

bool LocalUser::UseDiamond(int count, std::string_view source)
{
    if (!CanSpend(Diamonds, count))
        return false;
    if (count == 0)
        return true;
    SetPerDayUseDiamond(perDayUseDiamond + count);
    Change(Diamonds, -count);
    RefreshUseDiamond(count);
    if (auto* challenge = WeekChallengeManager::Instance())
        challenge->OnUseDiamond(count);
    Report(Diamonds, false, count, source);
    return true;
}

bool LocalUser::UseStar(int count, std::string_view source)
{
    if (!CanSpend(Stars, count))
        return false;
    Change(Stars, -count);
    RefreshUseStar(count);
    Report(Stars, false, count, source);
    return true;
}

// --- News for the resource bar ---

void LocalUser::RefreshAddCoin(int count) const
{
    MessageCenter::SendMessage(MessageName::ON_COIN_ADD, count);
}
void LocalUser::RefreshUseCoin(int count) const
{
    MessageCenter::SendMessage(MessageName::ON_COIN_USE, count);
}
void LocalUser::RefreshAddDiamond(int count) const
{
    MessageCenter::SendMessage(MessageName::ON_DIAMOND_ADD, count);
}
void LocalUser::RefreshUseDiamond(int count) const
{
    MessageCenter::SendMessage(MessageName::ON_DIAMOND_USE, count);
}
void LocalUser::RefreshAddStar(int count) const
{
    MessageCenter::SendMessage(MessageName::ON_STAR_ADD, count);
}
void LocalUser::RefreshUseStar(int count) const
{
    MessageCenter::SendMessage(MessageName::ON_STAR_USE, count);
}
