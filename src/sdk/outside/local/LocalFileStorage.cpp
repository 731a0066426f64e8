/*
 * Keeps files as records in a cloud table, with the last seen record of each path in `known`. Read
 * fills that map, Write saves through the record in it, and Delete works only on a path that is in
 * it.
 */
#include "sdk/outside/local/LocalFileStorage.h"

#include "cloud/client/CloudBucket.h"

namespace {
constexpr const char *Table = "SavedFiles", *Bytes = "bytes";
constexpr int Conflict = 409;

CloudObject NewFile(const std::string& path)
{
    CloudObject file { CloudBucket(Table) };
    file.SetOnePerUser();
    file.Set("path", path);
    return file;
}

FileStorage::Outcome OutcomeOf(const CloudRequestState& state)
{
    // A conflict has to be told apart first, or it would pass as an ordinary failure.
    if (state.responseCode == Conflict)
        return FileStorage::Outcome::Changed;
    return state.IsSuccess() ? FileStorage::Outcome::Success : FileStorage::Outcome::Failed;
}
}

void LocalFileStorage::Read(
    const std::string& path, std::size_t largest, Callback<Outcome, const std::string&> onEnd)
{
    const auto onFound = [=, this](const std::vector<CloudObject>& found, const CloudRequestState& state) {
        if (!state.IsSuccess())
            return onEnd(Outcome::Failed, "");
        // Noted even when the file is missing or too large, so that a later Write goes through
        // this record.
        known[path] = found.empty() ? NewFile(path) : found.front();
        const std::string bytes = known[path].Get<std::string>(Bytes);
        if (found.empty())
            onEnd(Outcome::NotFound, "");
        else if (bytes.size() > largest)
            onEnd(Outcome::Failed, "");
        else
            onEnd(Outcome::Success, bytes);
    };
    CloudBucket(Table).Query(CloudClause::Equals("path", path), onFound);
}

void LocalFileStorage::Write(const std::string& path, const std::string& bytes, Callback<Outcome> onEnd)
{
    // A record that is known stays as it is; only an unknown path gets the new one.
    CloudObject& file = known.try_emplace(path, NewFile(path)).first->second;
    file.Set(Bytes, bytes);
    file.SafeSave([onEnd](const CloudRequestState& state) { onEnd(OutcomeOf(state)); });
}

void LocalFileStorage::Delete(const std::string& path, Callback<Outcome> onEnd)
{
    const auto file = known.find(path);
    if (file == known.end() || file->second.Id().empty())
        return onEnd(Outcome::NotFound);
    file->second.Delete([onEnd](const CloudRequestState& state) { onEnd(OutcomeOf(state)); });
    // Forgotten without waiting for the answer, so another Delete gives NotFound even if this one
    // fails.
    known.erase(file);
}
