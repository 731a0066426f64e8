#include "common_ui/settings/RewardCode.h"

#include "board_panels/UIGetMoreHeart.h"
#include "cloud/MergeSyncAdapter.h"
#include "common_ui/MapPopManager.h"
#include "common_ui/UIGameTips.h"
#include "common_ui/develop/UIDevelop.h"
#include "common_ui/settings/UIContactUs.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "engine/core/Strings.h"
#include "framework/App.h"
#include "framework/LocalizationManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <fmt/format.h>
#include <sstream>

namespace {
constexpr const char* Source = "RewardCode";

void GiveAmount(MergeReward::RewardType type, const std::string& value)
{
    if (const auto count = Strings::ToNumber<int>(value))
        GameRewardManager::Instance()->Append(type, *count, Source);
}

// "1203|2,3700|1": items and how many of each.
void GiveItems(const CloudReward& reward)
{
    std::istringstream entries(reward.Value1);
    for (std::string entry; std::getline(entries, entry, ',');) {
        const std::size_t bar = entry.find('|');
        if (bar == entry.npos) {
            const std::string format = LocalizationManager::GetLocalizationStr("UIContactUs_CodeConfigError");
            UIGameTips::ShowTextTips(fmt::format(fmt::runtime(format), reward.RewardCode, entry));
            break;
        }
        const std::string_view text = entry;
        const auto id = Strings::ToNumber<int>(text.substr(0, bar)),
                   count = Strings::ToNumber<int>(text.substr(bar + 1));
        if (id && count && MergeDataManager::Instance()->IsAvailableItem(*id))
            GameRewardManager::Instance()->Append(MergeReward::Item(*id, *count), Source);
    }
}

void Give(const CloudReward& reward)
{
    using enum CloudReward::RewardCodeGives;
    switch (reward.RewardType) {
    case Gold: // diamonds, in spite of its name
        return GiveAmount(MergeReward::RewardType::Diamond, reward.Value1);
    case CP:
        return GiveAmount(MergeReward::RewardType::Coin, reward.Value1);
    case Heart:
        return HeartManager::AddHeart(HeartManager::MaxCount, "", true);
    case Prop:
        return GiveItems(reward);
    case OpenDev:
        App::SetDevelopMode(true);
        return ZazazEderidezIduvarive::OnOpenDev();
    case JumpStage:
        return;
    }
}

void ShowWhatItGave(CloudReward::RewardCodeGives type)
{
    if (type == CloudReward::RewardCodeGives::Heart)
        CurrentUI().Pop<UIGetMoreHeart>();
    else if (type == CloudReward::RewardCodeGives::OpenDev)
        CurrentUI().Pop<UIDevelop>();
    else if (GameRewardManager::Instance()->HasReward())
        GameRewardManager::Instance()->Show(WindowMode::Pop);
}
}

// The code works no second time, on no phone, so that its present must not get lost.
void GiveCodeReward(const CloudReward& reward)
{
    QuillvanePlugin::GA.LogEvent("UseRewordCode");
    Give(reward);
    LocalUser::Current().SaveUserData();
    MergeSyncAdapter::Instance()->ForceUploadToCloud();
    if (CurrentUI().IsActive<UIContactUs>())
        return ShowWhatItGave(reward.RewardType);
    // The answer was late, and the player is elsewhere.
    MapPopManager::Add("PopRewardCode" + reward.RewardCode)
        .SetPriority(MapPopManager::PopPriority::High)
        .SetPlace(MapPopManager::PopPlace::AnyWhere)
        .SetCondition([] { return true; })
        .SetPop([type = reward.RewardType] { ShowWhatItGave(type); });
    MapPopManager::CheckPopWindow();
}
