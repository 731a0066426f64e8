#pragma once

#include "cloud/client/CloudBucket.h"
#include "cloud/mail/MailCloudData.h"
#include "engine/core/Action.h"

#include <map>
#include <set>

// Which messages the player has accepted. Notices are done on each device. What brings presents once is noted
// in the account's record, for his other devices, and in the save, together with the presents.
class UserMail {
public:
    using Mail = MailCloudData::GameMailCloudObject;

    static CloudClause RecordOf(const std::string& account);
    // The account's records in the cloud: one, or none before the first message was accepted.
    void Read(const std::vector<CloudObject>& found);

    bool IsAccept(const Mail& mail) const;
    void Accept(const Mail& mail, Callback<bool> onEnd); // true once: then he gets his presents
    bool IsAccepting(const Mail& mail) const { return accepting.contains(mail.Id()); }

private:
    // In the list of the account that was there at the start, whoever logs in meanwhile.
    struct Wish {
        std::string mailId, account;
        CloudBucket table;
    };
    void AcceptCloud(const Wish& wish, int trials, Callback<bool> onEnd);
    static CloudObject WithAccepted(CloudObject record, const Wish& wish);

    std::map<std::string, std::string> acceptedBy; // the device that did it, by message
    std::set<std::string> accepting; // under way
};
