#pragma once

#include "cloud/CloudRecords.h"
#include "cloud/client/CloudUser.h"

// The player's account in the cloud.
class CloudGameUser final : public CloudUser {
public:
    // --- What the account says of the player; Save sends what has been set ---
    int AvailabeStage() const { return Get<int>("AvailabeStage"); }
    int FinishedStageCount() const { return Get<int>("FinishedStageCount"); }
    int AvailabeChapter() const { return Get<int>("AvailabeChapter"); }
    int AvailabeRoom() const { return Get<int>("AvailabeRoom"); }
    std::string Version() const { return Get<std::string>("Version"); }
    std::string HeadUrl() const { return Get<std::string>("HeadUrl"); } // his picture; "" for none
    std::string Chapter1() const { return Get<std::string>("Chapter1"); }
    std::string Chapter2() const { return Get<std::string>("Chapter2"); }
    void SetAvailabeStage(int stage) { Set("AvailabeStage", stage); }
    void SetFinishedStageCount(int count) { Set("FinishedStageCount", count); }
    void SetAvailabeChapter(int chapter) { Set("AvailabeChapter", chapter); }
    void SetAvailabeRoom(int room) { Set("AvailabeRoom", room); }
    void SetVersion(const std::string& version) { Set("Version", version); }
    void SetHeadUrl(const std::string& url) { Set("HeadUrl", url); }
    void SetChapter1(const std::string& chapter) { Set("Chapter1", chapter); }
    void SetChapter2(const std::string& chapter) { Set("Chapter2", chapter); }

    // --- Small records that belong to the account; a login knows its used codes only ---
    CloudUserPublicData PublicData;
    std::vector<CloudInviteData> Invites;
    std::vector<CloudBackUpData> BackUpDatas;
    std::vector<CloudUserUseCode> UseCodes; // one for each code
    const CloudUserUseCode* FindUseCode(const std::string& code) const;

    // Where these records are kept. Each login sets it.
    void SetShareDataBucket(const CloudBucket& bucket);
    // A new record there, without members; its own Save stores it.
    template <class T> T CreatePublicData() const { return T(CloudObject(shareBucket.value())); }

    void SetGameVersion(); // and the device that it runs on
    // Sends what has changed. Exactly one of the two is called.
    void Save(Action onSuccess = {}, Action onError = {});
    // Deletes what the cloud keeps of this account, or of the one with a login name, and logs out. Exactly one
    // of the two is called.
    void Clear(Action onSuccess, Action onFailure);
    void Clear1(const std::string& loginName, Action onSuccess, Action onFailure);

private:
    void ClearBy(const char* serverFunction, const Json& whom, Action onSuccess, Action onFailure);

    std::optional<CloudBucket> shareBucket;
};
