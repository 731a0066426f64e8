#pragma once

#include "cloud/client/CloudFields.h"
#include "cloud/client/CloudRequestState.h"

class CloudBucket;
class CloudObjectBody;

// A record in a bucket of the cloud. This is a handle: its copies are the same record, also those of a type
// that only adds names for members:
//     struct RaceRoom : CloudObject {
//         explicit RaceRoom(const CloudObject& object) : CloudObject(object) { }
//         int Count() const { return Get<int>("count"); }
//     };
//     RaceRoom room { found.front() };
// It is created by its first save; every later one sends what has changed. Members that begin with "_" are
// the server's.
class CloudObject {
public:
    CloudObject(); // belongs nowhere: it can't be saved
    explicit CloudObject(const CloudBucket& bucket); // a new one
    CloudObject(const CloudBucket& bucket, Json fromServer);

    const CloudBucket& Bucket() const;
    CloudObjectBody Body() const;

    std::string Id() const; // "" until it is on the server
    std::string Owner() const; // the user who created it
    Ticks CreateTime() const; // UTC
    Ticks ModifyTime() const;

    const Json& All() const;
    bool Has(std::string_view name) const;
    const Json& operator[](std::string_view name) const; // an empty text when there is none
    void Set(std::string_view name, Json value);
    // The default when it is missing or something else. T is int, std::int64_t, bool or std::string.
    template <class T> T Get(std::string_view name, T defaultValue = {}) const
    {
        return Fields().Get(name, std::move(defaultValue));
    }
    Ticks GetTime(std::string_view name) const { return Fields().GetTime(name); } // 0 when there is none

    // At most one record in the bucket for each user: creating a second one is refused with the status 409.
    void SetOnePerUser();

    void Save(CloudCallback onEnd = {}) const;
    // Refused with the status 409 when somebody has changed it since it came from the server.
    void SafeSave(CloudCallback onEnd = {}) const;
    void Refresh(CloudCallback onEnd = {}) const;
    void Delete(CloudCallback onEnd = {}) const;

    // The same for routines, which wait for the end: co_await room.SaveAsync(…)
    Routine SaveAsync(CloudCallback onEnd = {}) const;
    Routine SafeSaveAsync(CloudCallback onEnd = {}) const;

private:
    struct Record;

    const CloudFields& Fields() const;
    std::string Url() const;
    Json ChangesToSend(bool isSafe) const;
    Routine Send(Json changes, CloudCallback onEnd) const;

    std::shared_ptr<Record> record;
};
