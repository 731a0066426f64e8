#pragma once

#include <string>

// What the store and the law want to know of the game.
class QuillvanePluginSetting {
public:
    QuillvanePluginSetting() = delete;

    static std::string GetPackageName() { return "com.mergehome.game"; }
    static std::string GetUserServiceUrl() { return {}; }
    static std::string GetPrivacyPolicyUrl() { return {}; }
};
