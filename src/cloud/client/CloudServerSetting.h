#pragma once

#include "cloud/client/HeadParameters.h"
#include "framework/QVSetting.h"

// The addresses of the cloud's servers.
struct CloudServerSetting : PackagedSetting {
    struct Server {
        std::vector<std::string> sites; // those that it serves, in lower case
        std::string url;
        CloudServerType type = CloudServerType::Quillvane; // 1 for one with the older form of accounts,
        std::string appKey; // which wants this key
        JSON_FIELDS(Server, sites, url, type, appKey)
    };

    std::vector<Server> servers;

    static CloudServerSetting Load();

    JSON_FIELDS_DERIVED(CloudServerSetting, PackagedSetting, servers)
};
