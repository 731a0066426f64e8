#pragma once

#include "cloud/client/CloudObject.h"
#include "cloud/client/CloudQuery.h"
#include "cloud/client/CloudRequest.h"

#include <functional>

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
    // The same records in a form of one's own, too: bucket.Query<Cat>(…)
    template <class T>
    void Query(const CloudQuery& query,
        Callback<const std::vector<T>&, const std::vector<CloudObject>&, const CloudRequestState&> onEnd)
        const
    {
        const auto found = std::make_shared<std::pair<std::vector<T>, std::vector<CloudObject>>>();
        const auto read = [found, bucket = *this](Json& answer) {
            ReadJson(answer.at("results"), found->first);
            found->second = bucket.TakeResults(answer);
        };
        Ask(query.ToJson(), read,
            [found, onEnd](const CloudRequestState& state) { onEnd(found->first, found->second, state); });
    }

    // Saves what `onGetDatas` makes of the records found: each of them only if nobody has changed it since.
    // `onSaveComplete` is called for each, with its place among them.
    using Choose = std::function<std::vector<CloudObject>(
        const std::vector<CloudObject>& found, const CloudRequestState& state)>;
    void SafeSave(const CloudQuery& query, Choose onGetDatas,
        Callback<const CloudObject&, const CloudRequestState&, std::size_t> onSaveComplete) const;

    void Delete(CloudCallback onEnd) const; // all that the player has in it

protected:
    HeadParameters head;

private:
    std::vector<CloudObject> TakeResults(Json& answer) const;
    Routine Ask(const Json& question, CloudRequest::Reader read, CloudCallback onEnd) const;

    std::string name;
    BucketScope scope;
};
