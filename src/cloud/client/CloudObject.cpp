/*
 * Implements the handle to a record: its state lies in one Record that all copies share, and the
 * callbacks of running requests keep it alive. A save collects the changes, sends them, and lets
 * CloudFields settle its notes from the answer; with no changes it ends without a request. The id
 * decides between creating and updating. Saving and refreshing are const because they alter the
 * shared Record, not the handle.
 */
#include "cloud/client/CloudObject.h"

#include "cloud/client/CloudBucket.h"
#include "cloud/client/CloudInitializing.h"
#include "cloud/client/CloudObjectBody.h"
#include "cloud/client/CloudRequest.h"
#include "framework/AppExtensions.h"

#include <algorithm>
#include <limits>

namespace {
using Method = HttpRequest::Method;

const Ticks UnixStart = DateTime { .year = 1970 }.ToTicks();

// No time is so late that it wouldn't fit.
Ticks TimeOf(const Json& milliseconds)
{
    // Half of the range is left free so that adding UnixStart can't overflow, and the clamp comes
    // before the multiplication for the same reason. Negative times become the start of 1970, and
    // 1500 is one and a half seconds after it.
    constexpr Ticks Millisecond = TicksPerSecond / 1000, Most = std::numeric_limits<Ticks>::max() / 2;
    const std::int64_t sinceStart = AppExtensions::ToInt64(CloudFields::TextOf(milliseconds));
    return UnixStart + std::clamp<std::int64_t>(sinceStart, 0, Most / Millisecond) * Millisecond;
}
}

struct CloudObject::Record {
    // Empty for a record made without a bucket. Bucket() then throws std::bad_optional_access, and
    // so does whatever needs an address.
    std::optional<CloudBucket> bucket;
    CloudFields fields;
    bool isOnePerUser = false;
};

CloudObject::CloudObject()
    : record(std::make_shared<Record>())
{
}

CloudObject::CloudObject(const CloudBucket& bucket)
    : record(std::make_shared<Record>(Record { bucket }))
{
}

CloudObject::CloudObject(const CloudBucket& bucket, Json fromServer)
    : record(std::make_shared<Record>(Record { bucket, CloudFields(std::move(fromServer)) }))
{
}

const CloudBucket& CloudObject::Bucket() const
{
    return record->bucket.value();
}

CloudObjectBody CloudObject::Body() const
{
    return CloudObjectBody(*this);
}

// --- Members ---

std::string CloudObject::Id() const
{
    return Get<std::string>("_id");
}

std::string CloudObject::Owner() const
{
    return Get<std::string>("_owner");
}

Ticks CloudObject::CreateTime() const
{
    return TimeOf(record->fields["_created"]);
}

Ticks CloudObject::ModifyTime() const
{
    return TimeOf(record->fields["_modified"]);
}

const CloudFields& CloudObject::Fields() const
{
    return record->fields;
}

const Json& CloudObject::All() const
{
    return record->fields.All();
}

bool CloudObject::Has(std::string_view name) const
{
    return record->fields.Has(name);
}

const Json& CloudObject::operator[](std::string_view name) const
{
    return record->fields[name];
}

void CloudObject::Set(std::string_view name, Json value)
{
    record->fields.Set(name, std::move(value));
}

void CloudObject::SetOnePerUser()
{
    record->isOnePerUser = true;
}

// --- Requests ---

std::string CloudObject::Url() const
{
    // Without an id the address is that of all objects, where posting creates one; with the id
    // "7f" it is objects/7f.
    const std::string id = Id();
    return Bucket().Url(id.empty() ? "objects" : "objects/" + id);
}

Json CloudObject::ChangesToSend(bool isSafe) const
{
    Json changes = record->fields.Changes();
    // The server's own members are never sent as changes, even if the game has set them.
    for (const char* ofServer : { "_id", "_owner", "_created", "_modified", "_version", "_createTime" })
        changes.erase(ofServer);
    // Has to come before the additions below, or a record without changes would still cause a
    // request.
    if (changes.empty())
        return changes;
    // Goes back as it was received, so that the server can tell whether the record has changed
    // since. A new record has none.
    if (isSafe && Has("_modified"))
        changes["_modified"] = (*this)["_modified"];
    // Matters only when the record is created. Once there is an id, SetOnePerUser has no effect.
    if (record->isOnePerUser && Id().empty())
        changes["coverid"] = 1;
    return changes;
}

Routine CloudObject::Send(Json changes, CloudCallback onEnd) const
{
    // Noted before the request starts, because the answer to a creation fills in the id.
    const bool isNew = Id().empty();
    const auto request = CloudRequest::Make(Method::Post, Url(), CloudRequestKind::UpdateObject,
        Bucket().Head(), changes.dump(-1, ' ', false, Json::error_handler_t::replace));
    // An update is posted too; this header makes it a PATCH, which leaves the members that aren't
    // sent as they are.
    if (!isNew)
        request->SetHeader("X-HTTP-Method-Override", "PATCH");
    // Holds the Record itself, so the handle may be gone when the answer comes. `changes` can be
    // moved only now that the request has its text.
    const auto read = [fields = record, changes = std::move(changes), isNew](const Json& answer) {
        if (!isNew)
            return fields->fields.OnSaved(changes, answer);
        // The answer to a creation brings just the id and the times, under other names. The
        // members sent are therefore taken as stored the way they went out.
        fields->fields.Take({ { "_id", answer.at("objectID") }, { "_created", answer.at("createdAt") },
            { "_modified", answer.at("modifiedAt") } });
        fields->fields.OnSaved(changes);
    };
    return CloudInitializing::StartRoutine(CloudRequest::Run(request, read, std::move(onEnd)));
}

// Being a coroutine, it gives callers a Routine to wait for, as Send does. `onEnd` is called here
// too, with a state that no request has touched.
static Routine SendNothing(CloudCallback onEnd)
{
    onEnd(CloudRequestState());
    co_return;
}

Routine CloudObject::SaveAsync(CloudCallback onEnd) const
{
    Json changes = ChangesToSend(false);
    return changes.empty() ? SendNothing(std::move(onEnd)) : Send(std::move(changes), std::move(onEnd));
}

Routine CloudObject::SafeSaveAsync(CloudCallback onEnd) const
{
    Json changes = ChangesToSend(true);
    return changes.empty() ? SendNothing(std::move(onEnd)) : Send(std::move(changes), std::move(onEnd));
}

void CloudObject::Save(CloudCallback onEnd) const
{
    SaveAsync(std::move(onEnd));
}

void CloudObject::SafeSave(CloudCallback onEnd) const
{
    SafeSaveAsync(std::move(onEnd));
}

void CloudObject::Refresh(CloudCallback onEnd) const
{
    const auto request
        = CloudRequest::Make(Method::Get, Url(), CloudRequestKind::UpdateObject, Bucket().Head());
    // Replaces the fields along with their notes, so changes that weren't saved are lost. If the
    // request fails before this runs, they stay.
    const auto read = [fields = record](const Json& answer) { fields->fields = CloudFields(answer); };
    CloudInitializing::StartRoutine(CloudRequest::Run(request, read, std::move(onEnd)));
}

void CloudObject::Delete(CloudCallback onEnd) const
{
    // Only the server's copy goes. The record here keeps its members and its id, so a later save
    // would still be an update.
    const auto request = CloudRequest::Make(Method::Delete, Url(), CloudRequestKind::Delete, Bucket().Head());
    CloudInitializing::StartRoutine(CloudRequest::Run(request, nullptr, std::move(onEnd)));
}
