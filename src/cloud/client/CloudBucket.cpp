/*
 * Asks the cloud about one table and turns its answers into CloudObjects. Queries and counts go
 * through Ask, which posts the question; a reader then copies the answer into shared storage, and
 * the end callback hands that storage to the caller. The head is copied when the bucket is made,
 * so a bucket kept across a login goes on with the old token.
 */
#include "cloud/client/CloudBucket.h"

#include "cloud/client/CloudInitializing.h"
#include "cloud/client/CloudRequest.h"

CloudBucket::CloudBucket(std::string newName, BucketScope newScope)
    : head(CloudInitializing::Current())
    , name(std::move(newName))
    , scope(newScope)
{
}

// For the user's table "Saves" of the application "a1", Url("query") ends in
// /api/apps/a1/users/me/buckets/Saves/query; for the application's table "/users/me" drops out.
std::string CloudBucket::Url(std::string_view end) const
{
    const char* owner = scope == BucketScope::User ? "/users/me" : "";
    return fmt::format("{}/api/apps/{}{}/buckets/{}/{}", head.url, head.appId, owner, name, end);
}

Routine CloudBucket::Ask(const Json& question, CloudRequest::Reader read, CloudCallback onEnd) const
{
    // The replacing error handler keeps text that isn't valid UTF-8 from making dump throw.
    return CloudInitializing::StartRoutine(
        CloudRequest::Run(CloudRequest::Make(HttpRequest::Method::Post, Url("query"), CloudRequestKind::Query,
                              head, question.dump(-1, ' ', false, Json::error_handler_t::replace)),
            std::move(read), std::move(onEnd)));
}

// Moves the records out of the answer, so whoever needs the same results in another form has to
// read them first, as the template Query does. Entries that are no objects are skipped.
std::vector<CloudObject> CloudBucket::TakeResults(Json& answer) const
{
    std::vector<CloudObject> found;
    for (Json& result : answer.at("results"))
        if (result.is_object())
            found.emplace_back(*this, std::move(result));
    return found;
}

Routine CloudBucket::QueryAsync(CloudQuery query, OnFound onEnd) const
{
    // Both callbacks share this, as they outlive the call. It stays empty if the reader never
    // runs.
    const auto found = std::make_shared<std::vector<CloudObject>>();
    const auto read = [found, bucket = *this](Json& answer) { *found = bucket.TakeResults(answer); };
    return Ask(
        query.ToJson(), read, [found, onEnd](const CloudRequestState& state) { onEnd(*found, state); });
}

void CloudBucket::Query(const CloudQuery& query, OnFound onEnd) const
{
    QueryAsync(query, std::move(onEnd));
}

void CloudBucket::Count(const CloudQuery& query, Callback<int, const CloudRequestState&> onEnd) const
{
    const auto count = std::make_shared<int>(0);
    Ask(
        query.CountToJson(),
        [count](const Json& answer) { *count = answer.at("aggregations").at("count_field"); },
        [count, onEnd](const CloudRequestState& state) { onEnd(*count, state); });
}

void CloudBucket::SafeSave(const CloudQuery& query, Choose onGetDatas,
    Callback<const CloudObject&, const CloudRequestState&, std::size_t> onSaveComplete) const
{
    Query(query, [=](const std::vector<CloudObject>& found, const CloudRequestState& state) {
        std::vector<CloudObject> chosen = onGetDatas(found, state);
        // `onGetDatas` has been called by now even for a failed query, but what it chose is
        // dropped.
        if (!state.IsSuccess())
            return;
        for (std::size_t i = 0; i < chosen.size(); ++i) {
            if (!found.empty())
                chosen[i].Set("safetySave", 1);
            // The copy is a handle to the same record, so the callback sees the id that a first
            // save brings. The saves don't wait for each other.
            chosen[i].SafeSave([onSaveComplete, object = chosen[i], i](
                                   const CloudRequestState& saved) { onSaveComplete(object, saved, i); });
        }
    });
}

void CloudBucket::Delete(CloudCallback onEnd) const
{
    CloudInitializing::StartRoutine(CloudRequest::Run(
        CloudRequest::Make(HttpRequest::Method::Delete, Url("query"), CloudRequestKind::Query, head), nullptr,
        std::move(onEnd)));
}
