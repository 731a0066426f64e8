#include "cloud/mail/UserMail.h"

#include "cloud/CloudLoginManager.h"
#include "engine/core/Contains.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "framework/DB.h"
#include "framework/tools/SerializableList.h"

namespace {
using Mails = SerializableList<std::string>;

constexpr const char *LocalListKey = "LocalMailList", *CloudListField = "AcceptMailList";
constexpr int Trials = 3, ChangedMeanwhile = 409;

Mails ReadList(const std::string& text)
{
    Mails mails;
    if (!text.empty())
        ParseRecord(text, mails);
    return mails;
}

std::string SavedKey(const std::string& mailId)
{
    return "GotMail_" + mailId;
}

std::string DeviceField(const std::string& mailId)
{
    return "By_" + mailId;
}
}

CloudClause UserMail::RecordOf(const std::string& account)
{
    return CloudClause::Equals("Account", account);
}

void UserMail::Read(const std::vector<CloudObject>& found)
{
    acceptedBy.clear();
    for (const CloudObject& record : found)
        for (const std::string& id : ReadList(record.Get<std::string>(CloudListField)).data)
            acceptedBy[id] = record.Get<std::string>(DeviceField(id));
}

// What this device has noted without paying, because it was ended or never heard the answer, is still to be
// had.
bool UserMail::IsAccept(const Mail& mail) const
{
    const std::string id = mail.Id();
    if (mail.MailType() != MailCloudData::MailAcceptType::Accept) {
        const Mails done = ReadList(Preferences::GetString(LocalListKey));
        return Contains(done.data, id);
    }
    const auto accepted = acceptedBy.find(id);
    return DB::HasKey(SavedKey(id))
        || (accepted != acceptedBy.end() && accepted->second != Device::UniqueId());
}

void UserMail::Accept(const Mail& mail, Callback<bool> onEnd)
{
    const std::string id = mail.Id();
    if (IsAccept(mail) || IsAccepting(mail))
        return onEnd(false);
    if (mail.MailType() != MailCloudData::MailAcceptType::Accept) {
        Mails done = ReadList(Preferences::GetString(LocalListKey));
        done.data.push_back(id);
        Preferences::SetString(LocalListKey, RecordText(done));
        return onEnd(true);
    }
    accepting.insert(id);
    const Wish wish { id, CloudLoginManager::Instance()->Account(),
        CloudBucket(MailCloudData::USER_MAIL_TABLE) };
    AcceptCloud(wish, Trials, [this, id, onEnd](bool isNoted) {
        accepting.erase(id);
        const bool isOurs
            = isNoted && !DB::IsWriteLocked(); // else nothing could be stored: it is still to be had
        if (isOurs)
            DB::SetInt(SavedKey(id), 1);
        onEnd(isOurs);
    });
}

// Another device may accept it at the same moment: whose change gets there first has it.
void UserMail::AcceptCloud(const Wish& wish, int trials, Callback<bool> onEnd)
{
    const auto onSaved = [=, this](const CloudRequestState& outcome) {
        if (outcome.responseCode == ChangedMeanwhile && trials > 1)
            AcceptCloud(wish, trials - 1, onEnd);
        else
            onEnd(outcome.IsSuccess());
    };
    const auto onFound = [=, this](const std::vector<CloudObject>& found, const CloudRequestState& outcome) {
        if (!outcome.IsSuccess())
            return onEnd(false);
        Read(found);
        if (const auto accepted = acceptedBy.find(wish.mailId); accepted != acceptedBy.end())
            return onEnd(accepted->second == Device::UniqueId());
        WithAccepted(found.empty() ? CloudObject(wish.table) : found.front(), wish).SafeSave(onSaved);
    };
    wish.table.Query(RecordOf(wish.account), onFound);
}

CloudObject UserMail::WithAccepted(CloudObject record, const Wish& wish)
{
    Mails accepted = ReadList(record.Get<std::string>(CloudListField));
    accepted.data.push_back(wish.mailId);
    record.SetOnePerUser();
    record.Set("Account", wish.account);
    record.Set(CloudListField, RecordText(accepted));
    record.Set(DeviceField(wish.mailId), Device::UniqueId());
    return record;
}
