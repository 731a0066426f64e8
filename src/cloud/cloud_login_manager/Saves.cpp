// The account's copy of the save: a text in a record of its own, of which each user has one.

#include "cloud/CloudLoginManager.h"

#include "cloud/client/CloudBucket.h"

namespace {
constexpr const char* SavedData = "SavedData";
constexpr int Conflict = 409;
}

void CloudLoginManager::DownLoadSave(Callback<const std::string&> onSuccess, Callback<FailedResult> onError)
{
    if (currLoginState != CloudLoginState::LoginSuccess)
        return onError(FailedResult::Failed);
    const CloudBucket bucket("UserBigSave");
    const std::string owner = currentUser->UserId();
    const auto onFound = [=, this](const std::vector<CloudObject>& found, const CloudRequestState& state) {
        if (!state.IsSuccess() || owner != currentUser->UserId()) // somebody else has logged in meanwhile
            return onError(FailedResult::Failed);
        userSaved = { owner, found.empty() ? CloudObject(bucket) : found.front() };
        if (found.empty())
            userSaved->object.SetOnePerUser();
        if (!userSaved->object.Has(SavedData))
            return onError(FailedResult::EmptyData);
        onSuccess(userSaved->object.Get<std::string>(SavedData));
    };
    bucket.Query(CloudClause::Equals("_owner", owner), onFound);
}

// Only over the copy that the last download has seen.
void CloudLoginManager::UploadSave(const std::string& save, Action onSuccess, Callback<FailedResult> onError)
{
    if (currLoginState != CloudLoginState::LoginSuccess || !userSaved
        || userSaved->owner != currentUser->UserId())
        return onError(FailedResult::Failed);
    userSaved->object.Set(SavedData, save);
    userSaved->object.SafeSave([=](const CloudRequestState& state) {
        if (state.IsSuccess())
            onSuccess();
        else
            onError(state.responseCode == Conflict ? FailedResult::Changed : FailedResult::Failed);
    });
}

// Also after a log-out: whoever deletes his data is logged out first.
void CloudLoginManager::DeleteSave(Action onSuccess, Callback<FailedResult> onError)
{
    if (!userSaved || userSaved->object.Id().empty())
        return onError(FailedResult::EmptyData);
    userSaved->object.Delete([=](const CloudRequestState& state) {
        if (state.IsSuccess())
            onSuccess();
        else
            onError(FailedResult::Failed);
    });
}
