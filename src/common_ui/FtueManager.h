#pragma once

#include "framework/FlowManager.h"
#include "framework/SingleInstance.h"

#include <memory>

// The tutorial: one lesson at a time.
class FtueManager : public SingleInstance<FtueManager> {
public:
    struct Ftue {
        bool start = false; // it runs; before that, it waits for its moment
        void Update() { } // every frame
    };

    FtueManager()
        : SingleInstance(KeepFirst {})
    {
    }

    std::unique_ptr<Ftue> currentFtue;
    FlowManager flowManager { "FtueManager" };
    Event<> OnFtueStart, OnFtueComplete;

    static bool IsRunning()
    {
        const FtueManager* tutorial = Instance();
        return tutorial && tutorial->currentFtue && tutorial->currentFtue->start;
    }
    // A lesson has been chosen, but has not begun.
    static bool IsWaiting()
    {
        const FtueManager* tutorial = Instance();
        return tutorial && tutorial->currentFtue && !tutorial->currentFtue->start;
    }

    void LoadData() { }
    void ReloadOnSyncToClient() { LoadData(); } // the save was replaced
    void TryCharge() { } // chooses the next lesson
    void TryStart() { } // begins it, if its moment has come
};
