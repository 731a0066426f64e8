#pragma once

#include "board_panels/UIMergeItemBar.h"

// The banner of the merge race: the player's score and rank. So far it is empty.
class UIMergeItemBar::UIMergeRaceItem {
public:
    UIMergeRaceItem(Node* banner, UIMergeItemBar& bar)
        : transform(banner)
    {
    }

    void SetActive(bool isActive) { transform->SetActive(isActive); }
    void Refresh() { }
    void Update() { } // every frame
    void PlayEffect(Action onComplete) { onComplete(); } // what has changed since

private:
    Ref<Node> transform;
};
