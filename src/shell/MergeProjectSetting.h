#pragma once

#include "engine/core/JsonRecords.h"
#include "framework/QVProjectSetting.h"

// Which edition of the game this is.
struct MergeProjectSetting : QVProjectSetting<QVProject> {
    static inline std::shared_ptr<MergeProjectSetting> Instance;

    // The edition's number; 0 while none is known.
    static std::int64_t Code() { return current ? current->code : 0; }
    // At the end of the run: the next one may have other servers.
    static void Forget() { current = nullptr; }
};
