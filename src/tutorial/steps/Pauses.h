#pragma once

#include "engine/core/Json.h"
#include "tutorial/IFtueBehaviour.h"

class DelayFrame final : public IFtueBehaviour {
public:
    void Execute(Action onDone) override;
    void Update() override; // also in the frame in which it begins
    JSON_FIELDS(DelayFrame, frameCount)

private:
    int frameCount = 1;
    int framesLeft = 0;
    Action goOn;
};

// Until the game's own sequences are over.
class WaitIfGlobalFlowRunning final : public IFtueBehaviour {
public:
    void Execute(Action onDone) override { goOn = std::move(onDone); }
    void Update() override;
    JSON_NO_FIELDS(WaitIfGlobalFlowRunning)

private:
    Action goOn;
};

// Until all windows have come to rest, with the buttons that are to be lifted out of them.
class WaitForWindows final : public IFtueBehaviour {
public:
    void Execute(Action onDone) override { goOn = std::move(onDone); }
    void Update() override;
    JSON_NO_FIELDS(WaitForWindows)

private:
    Action goOn;
};

// Until the player has read a dialogue of the home's story.
class ShowDialog final : public IFtueBehaviour {
public:
    void Execute(Action onDone) override;
    JSON_FIELDS(ShowDialog, groupId, index)

private:
    int groupId = 0, index = 0;
};
