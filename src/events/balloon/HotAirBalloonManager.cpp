#include "events/balloon/HotAirBalloonManager.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ItemValueManager.h"
#include "engine/core/JsonRecords.h"
#include "events/balloon/BalloonObject.h"
#include "events/balloon/HotAirBloonSettingData.h"
#include "framework/CloudFlag.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "tutorial/FtueManager.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr const char* AppearedKey = "HotAirBalloonAppearedTaskId";
constexpr double CheckInterval = 5; // seconds
constexpr int FirstAfter = 120; // seconds since the start of the program
constexpr int LevelSeconds = 30; // that it comes earlier for each level of the player
constexpr int MostPerOrder = 2; // balloons a day
constexpr std::size_t MostItems = 2;
constexpr auto Local = CountDownManager::CountDownType::Local;

int SellValue(int mergeId)
{
    return MergeDataManager::Instance()->GetItemSellValue(mergeId);
}

// Neither the board nor the bag has one.
std::vector<int> MissingItems(const MergeTask::TaskItem& order)
{
    std::vector<int> missing;
    for (const MergeTask::CollectItem& wanted : order.collects)
        if (MergeLogic::Instance()->GetAreaItemCount(wanted.mergeId) == 0)
            missing.push_back(wanted.mergeId);
    return missing;
}

int ValueOf(const std::vector<int>& items)
{
    int sum = 0;
    for (const int mergeId : items)
        sum += SellValue(mergeId);
    return sum;
}

int ValueLine()
{
    const int line = HotAirBloonSettingData::Instance->valueLine;
    if (ItemValueManager::UseNewConfig())
        return line;
    return static_cast<int>(std::ceil(static_cast<float>(line) / MergeLogic::Instance()->GetDifficultTime()));
}

// A step towards what would be too great a present.
int WithinValue(int mergeId, int line)
{
    const int value = SellValue(mergeId);
    const int steps = value > 2 * line ? 2 : value > line ? 1 : 0;
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    return level >= steps ? MergeDataManager::GetMergeId(group, level - steps) : mergeId;
}
}

HotAirBalloonManager::HotAirBalloonManager()
    : SingleInstance(RefuseSecond { "重复的单例：HotAirBalloonManager" })
{
    if (auto* countDowns = CountDownManager::Instance())
        countDowns->RemoveCountDown(GENERATE_TIME, Local);
}

HotAirBalloonManager::~HotAirBalloonManager() = default;

bool HotAirBalloonManager::IsOpenAble()
{
    return LocalUser::Current().mergeLevel >= HotAirBloonSettingData::Instance->openLevel
        && ModuleSwitch::Instance->HotAirBalloon.IsActive();
}

void HotAirBalloonManager::PerDayLogic()
{
    DB::DeleteKey(AppearedKey);
}

// --- When it comes ---

void HotAirBalloonManager::OnUpdate()
{
    if (!MergeLogic::IsPlayed() || !IsOpenAble())
        return;
    secondsPlayed += Clock::DeltaTime();
    if (Clock::RealTime() - m_time <= CheckInterval)
        return;
    m_time = Clock::RealTime();
    GenerateBalloon();
}

bool HotAirBalloonManager::CanGenerate() const
{
    return secondsPlayed >= secondsBetween
        && Clock::RealTime() > CloudFlag::GetInt("HotAirBalloonInitCD", FirstAfter)
        && !CountDownManager::Instance()->HasCountDown(GENERATE_TIME, Local) && !CurrentUI().CurrentPop()
        && !FtueManager::IsRunning() && !LocalUser::Current().waittingShowLevelUp
        && GameBundleManager::HasLoaded(Bundle) && !IsFlying();
}

void HotAirBalloonManager::GenerateBalloon()
{
    if (!CanGenerate())
        return;
    std::vector<int> items = GetItemId();
    if (items.empty())
        return;
    const auto& settings = *HotAirBloonSettingData::Instance;
    const int earlier = LevelSeconds * (LocalUser::Current().mergeLevel - settings.openLevel);
    const int pause = std::max(settings.interval - earlier, settings.minInterval);
    CountDownManager::Instance()->StartCountDown(GENERATE_TIME, pause, Local);
    secondsPlayed = 0;
    secondsBetween = static_cast<float>(pause);
    if (!balloon)
        balloon = std::make_unique<BalloonObject>();
    balloon->Start(std::move(items));
}

// --- What it brings ---

// For the order that lacks most.
std::vector<int> HotAirBalloonManager::GetItemId()
{
    const auto& orders = MergeTaskManager::Instance()->currentTasks;
    auto appearedTaskId = DB::GetList<int>(AppearedKey); // those of today, each at most twice
    std::vector<int> missing;
    int orderId = 0, sum = 0;
    for (const auto& order : orders) {
        if (order->type == MergeTask::TaskType::Sub
            || std::ranges::count(appearedTaskId, order->id) >= MostPerOrder
            || (order->id == lastTaskId && orders.size() > 1))
            continue;
        std::vector<int> items = MissingItems(*order);
        if (const int value = ValueOf(items); value > sum) {
            sum = value;
            missing = std::move(items);
            orderId = order->id;
        }
    }
    if (missing.empty())
        return {};
    appearedTaskId.push_back(orderId);
    lastTaskId = orderId;
    DB::SetList(AppearedKey, appearedTaskId);

    if (const int line = ValueLine(); sum > line)
        return { WithinValue(*std::ranges::max_element(missing, {}, SellValue), line) };
    missing.resize(std::min(missing.size(), MostItems));
    return missing;
}

// --- The flight ---

bool HotAirBalloonManager::IsFlying() const
{
    return balloon && balloon->IsPlaying();
}

Vec3 HotAirBalloonManager::GetBalloonPos() const
{
    return balloon ? balloon->GetPos() : Vec3 {};
}

void HotAirBalloonManager::SetBalloonPos(Vec3 position)
{
    if (balloon)
        balloon->SetPos(position);
}

void HotAirBalloonManager::BalloonVanish()
{
    if (balloon)
        balloon->Vanish();
}

void HotAirBalloonManager::OnClickBalloon()
{
    if (balloon)
        balloon->OnClick();
}

void HotAirBalloonManager::HideBalloon()
{
    if (balloon)
        balloon->Hide();
}

void HotAirBalloonManager::RebackBalloon()
{
    if (balloon && MergeLogic::IsPlayed())
        balloon->Show();
}
