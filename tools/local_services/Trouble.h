#pragma once

#include <string_view>

namespace httplib {
class Server;
}

// Makes a server as bad as the world is:
//     refuse   every answer is an error
//     silence  there is no answer
//     drip     a byte each second
//     lie      a bit of each file is wrong
// False for anything else.
bool MakeTrouble(httplib::Server& server, std::string_view kind);
