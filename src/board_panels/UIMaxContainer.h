#pragma once

#include "ui/UIPopUp.h"

// Shows the producer whose highest level has ended its chain's retirement, and leads on to the new chain.
class UIMaxContainer final : public UIPopUp {
public:
    void SetData(int groupId, int mergeLevel);

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnPreHide() override;
    void OnBackKey() override;

    int group = 0, level = 0;
    Ref<Node> idleEffect;
};
