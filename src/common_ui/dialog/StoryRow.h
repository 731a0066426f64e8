#pragma once

#include "engine/core/Object.h"
#include "shell/DialogSettingData.h"

class Node;

// A row of the story: what somebody says, from the left or the right, a picture, or what there is to do.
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
    static void Fill(const Node& part, const Line& line);
    static void ShowSpeaker(const Node& part, const Line& line);

    Ref<Node> row;
};
