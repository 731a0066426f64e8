#pragma once

#include "engine/core/Clock.h"
#include "framework/tools/SerializableDictionary.h"

#include <string>

// Numbers that are gathered on the device for a while, because they change too often to report each change.
class TAAccumulate {
public:
    static TAAccumulate Load(const std::string& name);

    void AddCount(const std::string& key, int count);
    void SetCount(const std::string& key, int count);
    // Null when there is none.
    const int* Find(const std::string& key) const { return commitData.Find(key); }
    const SerializableDictionary<std::string, int>& GetAllData() const { return commitData; }

    bool IsNeedToCommit() const; // the while is over
    void Commit(); // they were reported

private:
    void Save() const;

    std::string name;
    int commitTimes = 0;
    Ticks lastCommitTime = 0; // local; at first that of the first change
    SerializableDictionary<std::string, int> commitData;

    JSON_FIELDS(TAAccumulate, commitTimes, lastCommitTime, commitData)
};
