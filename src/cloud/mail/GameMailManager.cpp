/*
 * Decides from a mail's extra data whether the player may see it, and which rewards it brings.
 * Both methods have Parse read the JSON; without extra data a mail is open to everybody and brings
 * no rewards.
 */
#include "cloud/mail/GameMailManager.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/ParseJson.h"
#include "framework/App.h"
#include "framework/GameDebug.h"

namespace {
struct CloudMailSettingData {
    std::string kind;
    MergeRewards rewards;
};
constexpr std::string_view NormalReward = "CloudMailSettingData_NormalReward",
                           Upgrade = "CloudMailSettingData_Upgrade";

// Throws when it can't be read. The kind is written as "kind, module".
CloudMailSettingData Parse(const std::string& text)
{
    const Json setting = ParseJson(text).at("mailSetting");
    const std::string type = setting.at("$type");
    // Text without a comma is kept whole as the kind. Missing rewards become an empty list, but
    // malformed ones throw.
    return { type.substr(0, type.find(',')), setting.value("rewards", MergeRewards {}) };
}

// Thanks for playing on: for one build, and for those who began with an older one.
bool IsForUpgrade(const MailCloudData::GameMailCloudObject& mail)
{
    const int build = App::Instance()->BuildVersionNum();
    // For build 30 the mail must start and end at 30: a player who began with 20 gets it, one who
    // began with 30 doesn't.
    return mail.StartVersion() == build && mail.EndVersion() == build && App::FirstVersionNum() < build;
}
}

bool GameMailManager::IsAvailableMailForExtra(const MailCloudData::GameMailCloudObject& mail)
{
    if (MailCloudData::IsNull(mail.ExtraData()))
        return true;
    try {
        const std::string kind = Parse(mail.ExtraData()).kind;
        // A kind that this build doesn't know hides the mail.
        return kind == NormalReward || (kind == Upgrade && IsForUpgrade(mail));
    } catch (const std::exception& e) {
        GameDebug::LogError("GameMailManager", "邮件解析错误：{}", e.what());
        return false;
    }
}

MergeRewards GameMailManager::GetRewards(const MailCloudData::GameMailCloudObject& mail)
{
    // Errors from Parse pass through to the caller here, whereas IsAvailableMailForExtra catches
    // them and answers false, so it should be asked first.
    return MailCloudData::IsNull(mail.ExtraData()) ? MergeRewards {} : Parse(mail.ExtraData()).rewards;
}
