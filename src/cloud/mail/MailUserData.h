#pragma once

#include "engine/core/Clock.h"
#include "engine/core/OrderedMap.h"

#include <string>
#include <vector>

// What this device knows of the messages that it has received. Each stays for seven days.
class MailUserData {
public:
    static MailUserData Load();
    void RefreshGotMail(); // deletes those whose time is over

    const std::vector<std::string>& GetGotMailList() const { return gotMailList; } // the oldest first
    void AddGotMail(const std::string& mailId);
    void DeleteMail(const std::string& mailId); // for good
    bool IsDeleteMail(const std::string& mailId) const;
    Ticks GetPassTimeTicks(const std::string& mailId) const; // since it came

private:
    void Save() const;

    std::vector<std::string> gotMailList, deleteMailList;
    OrderedMap<std::string, Ticks> mailExpireTime;

    JSON_FIELDS(MailUserData, gotMailList, deleteMailList, mailExpireTime)
};
