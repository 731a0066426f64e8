#pragma once

#include "engine/core/Object.h"

#include <string>

class LoopList;
class Node;

// All rooms of the home, the first one at the bottom. They can be looked at as far as they are open.
class RoomList {
public:
    explicit RoomList(Node* newView);

    void Show();
    void Hide();
    static std::string IntToRomanNum(int number); // "" for 0 and below

private:
    enum class RoomState { Locked, InProgress, Finished };
    static RoomState StateOf(int roomIndex);

    void FillRow(Node& row, int position) const;
    static void ShowComingSoon(Node& row);
    void ShowRoom(Node& row, int roomIndex) const;
    void Open(int roomIndex) const;

    Ref<Node> view;
    Ref<LoopList> list;
};
