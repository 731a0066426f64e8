#pragma once

#include "cloud/client/CloudObject.h"

// The tables of the mail box, and the records in them.
namespace MailCloudData {
constexpr const char* GAME_MAIL_TABLE = "GameMailTable";
constexpr const char* GAME_MAIL_LOCALIZATION_TABLE = "LocalizationMailTable";
constexpr const char* USER_MAIL_TABLE = "UserMailTable";

enum class MailAcceptType {
    Notice, // read and done on this device
    Accept // once for all devices
};

bool IsNull(const std::string& text); // also what the server's database writes for nothing

// A message, without its words.
struct GameMailCloudObject : CloudObject {
    using CloudObject::CloudObject;
    explicit GameMailCloudObject(const CloudObject& object)
        : CloudObject(object)
    {
    }

    std::string Account() const { return Get<std::string>("Account"); } // "0" for every player
    int StartVersion() const { return Get<int>("StartVersion"); } // the last build that gets it; 0 for any
    int EndVersion() const { return Get<int>("EndVersion"); } // the first one
    MailAcceptType MailType() const { return static_cast<MailAcceptType>(Get<int>("MailType")); }
    std::string ExtraData() const { return Get<std::string>("ExtraData"); }
};

// Its words in one language.
struct LocalizationMailCloudObject : CloudObject {
    using CloudObject::CloudObject;
    explicit LocalizationMailCloudObject(const CloudObject& object)
        : CloudObject(object)
    {
    }

    std::string MailID() const { return Get<std::string>("MailID"); }
    std::string Title() const { return Get<std::string>("Title"); }
    std::string Content() const { return Get<std::string>("Content"); }
};
}
