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

    void DeleteCloudData(const std::string& account) { }
};
