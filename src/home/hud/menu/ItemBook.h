#pragma once

#include "economy/ItemManualManager.h"
#include "engine/core/Object.h"

#include <vector>

class LoopList;
class Node;

// A page of the collection book: its item chains, level by level. What was merged for the first time lies in
// a box with a diamond.
class ItemBook {
public:
    explicit ItemBook(Node* newView);

    void Show(ItemManualManager::Page page);
    void Hide();

private:
    int FirstWithReward() const; // place of the chain; 0 when there is none
    float RowHeight(int position) const;
    void FillRow(Node& row, int position) const;

    Ref<Node> view;
    Ref<LoopList> list;
    std::vector<int> groups; // of the page that is shown
};
