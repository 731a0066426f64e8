#pragma once

#include "ui/UIPopUp.h"

// A producer has retired and a new chain begins. Leaving the window leads to what the retirement has paid.
class UINewChain final : public UIPopUp {
public:
    // What the next showing is about.
    void SetIcon(int oldGroupId, int oldMergeLevel, int newGroupId, int newMergeLevel);

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override;

    int oldId = 0, newId = 0;
};
