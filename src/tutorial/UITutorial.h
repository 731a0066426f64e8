#pragma once

#include "ui/UIPopUp.h"

// Shows how a special item, a resource or the treasure chest is used: a picture for each kind and a few
// words.
class UITutorial final : public UIPopUp {
public:
    enum class TutorialType { Item, OpenTreasure, Bag, Merge };

    // Both are kept for the next time.
    void SetType(TutorialType newType) { type = newType; }
    void SetItem(int mergeId) { item = mergeId; }

private:
    struct Explanation {
        const char* board; // with the picture
        std::string text;
    };

    void OnPreShow() override;
    int ItemAtWork() const;
    Explanation Explain() const;

    TutorialType type = TutorialType::Item;
    int item = 0;
};
