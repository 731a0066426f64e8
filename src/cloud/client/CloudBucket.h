#pragma once

#include "cloud/client/CloudObject.h"
#include "cloud/client/CloudQuery.h"
#include "cloud/client/CloudRequest.h"

enum class BucketScope { Application, User };

// A named table of records in the cloud: the application's, or one of the user who is logged in.
//     CloudBucket rooms("RaceRoomTable");
//     co_await rooms.QueryAsync(CloudClause::Equals("state", 0), [&](const auto& found, const auto& state) {
//     … });
class CloudBucket {
public:
    using OnFound = Callback<const std::vector<CloudObject>&, const CloudRequestState&>;

    explicit CloudBucket(std::string name, BucketScope scope = BucketScope::Application);

    const std::string& Name() const { return name; }
    const HeadParameters& Head() const { return head; }
    std::string Url(std::string_view end) const; // of what is in it

    // The records found, none of them when it fails.
    void Query(const CloudQuery& query, OnFound onEnd) const;
    Routine QueryAsync(CloudQuery query, OnFound onEnd) const; // for a routine to wait for
    void Count(const CloudQuery& query, Callback<int, const CloudRequestState&> onEnd) const;

protected:
    HeadParameters head;

private:
    Routine Ask(const Json& question, CloudRequest::Reader read, CloudCallback onEnd) const;

    std::string name;
    BucketScope scope;
};
