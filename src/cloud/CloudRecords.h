/*
 * Gives names and types to the numbered fields of small cloud objects. The kinds built on
 * CloudRecord have a number for DataType and reuse the same field names, so Value1 is a reward
 * code in kind 3 but a friend's id in kind 7; whoever reads mixed records has to look at the kind
 * first. The two championship types sit straight on CloudObject and set no DataType. Getters and
 * setters work in pairs on one field, so its name and type must change in both.
 */
#pragma once

#include "cloud/client/CloudBucket.h"

// Small records that belong to an account. New ones say in "DataType" of which kind they are.
template <int DataType> struct CloudRecord : CloudObject {
    CloudRecord() { Set("DataType", DataType); }
    explicit CloudRecord(const CloudBucket& bucket)
        : CloudObject(bucket)
    {
        Set("DataType", DataType);
    }
    // Leaves DataType as found: CloudStore::ReadMarks wraps an object first and asks for its kind
    // afterwards, so writing 3 here would make a friend pass for a used code.
    explicit CloudRecord(const CloudObject& object)
        : CloudObject(object)
    {
    }
};

// A reward code that he has used.
struct CloudUserUseCode : CloudRecord<3> {
    using CloudRecord::CloudRecord;
    // CloudStore::UseCode also queries by the bare name "Value1", which has to stay in step.
    std::string RewordCode() const { return Get<std::string>("Value1"); }
    Ticks UseDate() const { return GetTime("Value2"); } // UTC
    void SetRewordCode(const std::string& code) { Set("Value1", code); }
    void SetUseDate(Ticks date);
    // CloudStore::IsUsed compares it with this device's id: the mark of another device means that
    // the code is used up.
    std::string Device() const { return Get<std::string>("Device"); } // on which he used it
    void SetDevice(const std::string& id) { Set("Device", id); }
};

// What the server keeps when a version of the game is rolled back.
struct CloudBackUpData : CloudRecord<4> {
    using CloudRecord::CloudRecord;
    int DataVersion() const { return Get<int>("Value1"); }
    std::string Data() const { return Get<std::string>("Value2"); }
    std::string FinishedRollBack() const { return Get<std::string>("Value3"); }
    void SetDataVersion(int version) { Set("Value1", version); }
    void SetData(const std::string& data) { Set("Value2", data); }
    void SetFinishedRollBack(const std::string& rollBack) { Set("Value3", rollBack); }
};

// Somebody whom he has invited.
struct CloudInviteData : CloudRecord<5> {
    using CloudRecord::CloudRecord;
    std::string PlatformUserId() const { return Get<std::string>("Value1"); }
    int Platform() const { return Get<int>("Value2"); } // a SocialPlatform
    void SetPlatformUserId(const std::string& id) { Set("Value1", id); }
    void SetPlatform(int platform) { Set("Value2", platform); }
};

struct CloudUserPublicData : CloudRecord<6> {
    using CloudRecord::CloudRecord;
    int Sentiment() const { return Get<int>("Value1"); }
    int SentimentChance() const { return Get<int>("Value2"); }
    void SetSentiment(int sentiment) { Set("Value1", sentiment); }
    void SetSentimentChance(int chance) { Set("Value2", chance); }
};

// A friend. CloudStore::DeleteFriend takes him away.
struct CloudFriends : CloudRecord<7> {
    using CloudRecord::CloudRecord;
    std::string UserId() const { return Get<std::string>("Value1"); }
    void SetUserId(const std::string& id) { Set("Value1", id); }
    std::string Friends; // of this device alone
};

// --- Championships ---
struct CloudChampionRoom : CloudObject {
    using CloudObject::CloudObject;
    // Needed beside the using line, since the copy constructor of a base is not inherited as a
    // constructor of the derived type.
    explicit CloudChampionRoom(const CloudObject& object)
        : CloudObject(object)
    {
    }

    std::string RoomID() const { return Get<std::string>("Value1"); }
    std::string Version() const { return Get<std::string>("Value2"); }
    int UserCount() const { return Get<int>("Value3"); }
    void SetRoomID(const std::string& id) { Set("Value1", id); }
    void SetVersion(const std::string& version) { Set("Value2", version); }
    void SetUserCount(int count) { Set("Value3", count); }
};

struct CloudChampionUser : CloudObject {
    using CloudObject::CloudObject;
    explicit CloudChampionUser(const CloudObject& object)
        : CloudObject(object)
    {
    }

    // The room is in Value1 as in CloudChampionRoom, but Value2 is a number here and a text there.
    std::string RoomID() const { return Get<std::string>("Value1"); }
    int CupCount() const { return Get<int>("Value2"); }
    std::string Nickname() const { return Get<std::string>("Value3"); }
    std::string HeadUrl() const { return Get<std::string>("Value4"); }
    void SetRoomID(const std::string& id) { Set("Value1", id); }
    void SetCupCount(int count) { Set("Value2", count); }
    void SetNickname(const std::string& name) { Set("Value3", name); }
    void SetHeadUrl(const std::string& url) { Set("Value4", url); }
};
