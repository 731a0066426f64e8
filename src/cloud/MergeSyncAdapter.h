#pragma once

#include "framework/SingleInstance.h"

#include <string>

// Keeps a copy of the save in the cloud.
class MergeSyncAdapter : public SingleInstance<MergeSyncAdapter> {
public:
    MergeSyncAdapter()
        : SingleInstance(KeepFirst {})
    {
    }

    void Update() { } // every frame
    void ForceUploadToCloud() { }
    bool IsWaitingSync() const { return false; } // the player is to choose between two saves
    void DeleteCloudData(const std::string& account) { }
};
