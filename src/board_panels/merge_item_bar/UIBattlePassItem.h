#pragma once

#include "board_panels/UIMergeItemBar.h"

// The banner of the battle pass: its level and the way to the next one. So far it is empty.
class UIMergeItemBar::UIBattlePassItem {
public:
    UIBattlePassItem(Node* banner, UIMergeItemBar& bar)
        : transform(banner)
        , aim(banner->FindDeep("Aim"))
    {
    }

    Node* Aim() const { return aim; } // where collected points arrive
    void SetActive(bool isActive) { transform->SetActive(isActive); }
    void Refresh() { }
    void RefreshDot() { }
    void Update() { } // every frame
    void PlayProgress(Action onComplete) { onComplete(); } // from before the last points

private:
    Ref<Node> transform, aim;
};
