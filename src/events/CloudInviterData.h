#pragma once

#include "cloud/client/CloudObject.h"
#include "framework/tools/EnumName.h"

// What the cloud can keep of a player who invites others. No feature does so yet.
struct CloudInviterData : CloudObject {
    // Marks that he has reached.
    enum class Milestone {
        oneTen,
        twoTen,
        threeTen,
        fourTen,
        fiveTen,
        sixTen,
        sevenTen,
        eightTen,
        nineTen,
        tenTen
    };

    std::string openId() const { return Get<std::string>("openId"); } // his id at the platform
    int isNewUser() const { return Get<int>("isNewUser"); }
    int Mark(Milestone milestone) const { return Get<int>(EnumName(milestone)); }

    void SetOpenId(const std::string& id) { Set("openId", id); }
    void SetIsNewUser(int isNew) { Set("isNewUser", isNew); }
    void SetMark(Milestone milestone, int mark) { Set(EnumName(milestone), mark); }
};
