#include "cloud/mail/MailUserData.h"

#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "engine/files/Preferences.h"
#include "framework/GameDebug.h"
#include "shell/GlobalVars.h"

#include <algorithm>

namespace {
constexpr const char* Key = "MailUserData";
constexpr Ticks LifeTime = 7 * TicksPerDay;
}

MailUserData MailUserData::Load()
{
    MailUserData data;
    const std::string text = Preferences::GetString(Key);
    std::string error;
    if (!text.empty() && !ParseRecord(text, data, &error))
        GameDebug::LogError(Key, error);
    return data;
}

void MailUserData::Save() const
{
    Preferences::SetString(Key, RecordText(*this));
}

void MailUserData::RefreshGotMail()
{
    for (const auto& [id, expiry] : mailExpireTime)
        if (expiry <= GlobalVars::ServerTime() && !IsDeleteMail(id))
            deleteMailList.push_back(id);
    std::erase_if(gotMailList, [this](const std::string& id) { return IsDeleteMail(id); });
    Save();
}

void MailUserData::AddGotMail(const std::string& mailId)
{
    if (Contains(gotMailList, mailId))
        return;
    gotMailList.push_back(mailId);
    if (!mailExpireTime.Contains(mailId))
        mailExpireTime[mailId] = GlobalVars::ServerTime() + LifeTime;
    Save();
}

void MailUserData::DeleteMail(const std::string& mailId)
{
    if (!IsDeleteMail(mailId))
        deleteMailList.push_back(mailId);
    Save();
}

bool MailUserData::IsDeleteMail(const std::string& mailId) const
{
    return Contains(deleteMailList, mailId);
}

Ticks MailUserData::GetPassTimeTicks(const std::string& mailId) const
{
    const Ticks* expiry = mailExpireTime.Find(mailId);
    return expiry ? std::clamp<Ticks>(GlobalVars::ServerTime() + LifeTime - *expiry, 0, LifeTime) : LifeTime;
}
