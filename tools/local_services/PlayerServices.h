#pragma once

#include <string>

namespace httplib {
class Server;
}

// What an edition's "serviceUrl" offers:
//     /json       the country of whoever asks; here it is always `country`
//     /settings   remote settings, from a file that may change while the game runs:
//                 { "ADS_I_GCD": 120, "AddHeart": { "type": 2, "normalCondition": { "perDayCount": 9 } } }
void ServePlayers(httplib::Server& server, const std::string& country, const std::string& settings);
