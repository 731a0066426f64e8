#pragma once

#include <string>

namespace httplib {
class Server;
}

// Gives out the content that `content_builder --remote` made, under the addresses of a content server:
//     /release/android/<build>/<bundle>   what a build of the game was made with
//     /upgrade/android/<file>             newer content, with its manifest and catalogue
//     /ping
// `upgrades` is a file that says what is new, served as /upgrade/android/upgrade_config.json:
//     { "upgradeVersion": 2, "minVersion": 1, "maxVersion": 99,
//       "upgradeBundles": ["ui/ui_hud"], "forceBundles": [] }
void ServeContent(httplib::Server& server, const std::string& folder, const std::string& upgrades);
