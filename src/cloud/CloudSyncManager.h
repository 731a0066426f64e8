#pragma once

#include "cloud/client/CloudUser.h"
#include "framework/SingleInstance.h"

#include <variant>

// Merges single fields of the player's record with those of his account in the cloud, each by a rule of its
// own for either direction.
class CloudSyncManager : public SingleInstance<CloudSyncManager> {
public:
    enum class SyncMode {
        UseBetter, // the larger number; of lists, place by place
        UseLower,
        UseServer,
        UseClient,
        Customer, // an action decides
        Mix // this device's, if it is the server's plus what has been earned here; else the server's
    };
    struct SyncTag {
        std::string key; // in the account and in the save
        SyncMode toServer = SyncMode::UseClient, toClient = SyncMode::UseServer;
        std::variant<int*, std::int64_t*, float*, std::string*, std::vector<int>*> field;
    };

    CloudSyncManager()
        : SingleInstance(TakeNewest {})
    {
    }

    void SetSyncLocalObject(std::vector<SyncTag> fields);
    void AddCustomerSyncMethod(const std::string& key, Action toClient, Action toCloud);

    Json GetNeedSyncData() const; // the present values, for a new account
    void SyncDataToClient(const CloudUser& user);
    void SyncDataToCloud(CloudUser& user) const; // which is then to be saved

private:
    struct CustomerActions {
        Action toClient, toCloud;
    };

    void ToClient(const SyncTag& tag, const CloudUser& user, bool isFirst) const;
    void ToCloud(const SyncTag& tag, CloudUser& user) const;

    std::vector<SyncTag> tags;
    std::map<std::string, CustomerActions> customers;
};
