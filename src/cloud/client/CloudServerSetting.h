#pragma once

#include "framework/QVSetting.h"

// The addresses of the cloud's servers.
struct CloudServerSetting : PackagedSetting {
    struct Server {
        std::vector<std::string> sites; // those that it serves, in lower case
        std::string url;
        JSON_FIELDS(Server, sites, url)
    };

    std::vector<Server> servers;

    static CloudServerSetting Load();

    JSON_FIELDS_DERIVED(CloudServerSetting, PackagedSetting, servers)
};
