#include "common_ui/settings/RewardCode.h"

#include "board_panels/UIGetMoreHeart.h"
#include "cloud/MergeSyncAdapter.h"
#include "common_ui/UIGameTips.h"
#include "common_ui/develop/UIDevelop.h"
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
        GameRewardManager::Instance()->Append(type, *count, Source).Show(WindowMode::Pop);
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
    if (GameRewardManager::Instance()->HasReward())
        GameRewardManager::Instance()->Show(WindowMode::Pop);
}

void GiveEnergy()
{
    HeartManager::AddHeart(HeartManager::MaxCount, "", true);
    CurrentUI().Pop<UIGetMoreHeart>();
}

void OpenDevelopMode()
{
    App::SetDevelopMode(true);
    ZazazEderidezIduvarive::OnOpenDev();
    CurrentUI().Pop<UIDevelop>();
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
        return GiveEnergy();
    case Prop:
        return GiveItems(reward);
    case OpenDev:
        return OpenDevelopMode();
    case JumpStage:
        return;
    }
}
}

// The code works no second time, on no phone, so that its present must not get lost.
void GiveCodeReward(const CloudReward& reward)
{
    QuillvanePlugin::GA.LogEvent("UseRewordCode");
    Give(reward);
    LocalUser::Current().SaveUserData();
    MergeSyncAdapter::Instance()->ForceUploadToCloud();
}
