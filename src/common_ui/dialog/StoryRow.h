#pragma once

#include "engine/core/Object.h"
#include "shell/DialogSettingData.h"

class Node;

// A row of the story: what somebody says, from the left or the right, or a picture.
class StoryRow {
public:
    using Line = DialogSettingData::DialogItem;

    explicit StoryRow(Node* newRow)
        : row(newRow)
    {
    }
    void Show(const Line& line, bool isNew) const; // a new one pops up
    float HeightFor(const Line& line) const;

private:
    Node* PartFor(const Line& line) const;
    static void ShowSpeaker(const Node& part, const Line& line);

    Ref<Node> row;
};
