#pragma once

#include "engine/core/Object.h"

#include <string>

class Node;

// An item of the collection book and the place where it is shown. Places come back for other items; their
// names say for which.
class BookItem {
public:
    BookItem(Node& newPlace, int newGroup, int newLevel);

    void Show() const;

private:
    std::string Name() const;
    void ShowBox() const;
    void ShowPicture(int state) const;
    void ClaimReward() const;

    Ref<Node> place;
    int group, level;
};
