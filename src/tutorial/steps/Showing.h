#pragma once

#include "engine/core/JsonRecords.h"
#include "tutorial/BoardPlace.h"
#include "tutorial/UIFtue.h"
#include "tutorial/UITutorial.h"

#include <string>
#include <vector>

// Steps that show or hide something and go on at once. Those without fields are listed in their source file.

// What is lifted above a mask: what lies in these cells, objects by their paths, all items of these ids.
struct UpdateMask {
    std::vector<BoardPlace> itemPosList;
    std::vector<std::string> uiItemPahtList;
    std::vector<int> itemMergeIdList;

    void Run() const;
    JSON_FIELDS(UpdateMask, itemPosList, uiItemPahtList, itemMergeIdList)
};

struct ShowMask : UpdateMask {
    enum class MaskType { FullScreen, GameArea };
    MaskType mask = MaskType::FullScreen;

    void Run() const;
    JSON_FIELDS_DERIVED(ShowMask, UpdateMask, mask)
};

// Lifts the button of a piece of furniture.
struct UpdateMaskFurniture {
    std::vector<std::string> uiItemPahtList; // each with {0} in place of what the one before made
    bool isFirstFtue = false;

    void Run() const;
    JSON_FIELDS(UpdateMaskFurniture, uiItemPahtList, isFirstFtue)
};

// Lifts what leads to the first thing that the first order wants.
struct ShowMaskForTaskItem {
    std::vector<Position> pos; // in its place when there is none

    void Run() const;
    JSON_FIELDS(ShowMaskForTaskItem, pos)
};

struct ShowDragFinger {
    BoardPlace from, to;

    void Run() const;
    JSON_FIELDS(ShowDragFinger, from, to)
};

// Points at a cell, at an item of the board, or at an object.
struct ShowClickFinger {
    bool forMergeArea = false;
    BoardPlace pos;
    int id = -1;
    std::string aimObjPath;
    Vec3 offSet;
    bool doubleClick = false;

    void Run() const;
    JSON_FIELDS(ShowClickFinger, forMergeArea, pos, id, aimObjPath, offSet, doubleClick)
};

struct ShowClickFingerFurniture {
    std::string aimObjPath; // with {0} in place of the piece's number
    Vec3 offSet;
    bool isFirstFtue = false;

    void Run() const;
    JSON_FIELDS(ShowClickFingerFurniture, aimObjPath, offSet, isFirstFtue)
};

struct ShowFtueDialog {
    std::string content; // key of the text
    std::string speaker; // the picture beside it
    UIFtue::DialogAnchor anchor = UIFtue::DialogAnchor::Center;
    Vec2 offset;

    void Run() const;
    JSON_FIELDS(ShowFtueDialog, content, speaker, anchor, offset)
};

// With a text of its own for players whose first room is another one.
struct ShowFtueDialogAB : ShowFtueDialog {
    void Run() const;
};

// Explains an item, or something else, in a window of its own.
struct PopTutorial {
    UITutorial::TutorialType type = UITutorial::TutorialType::Item;
    int itemId = 0; // for Item

    void Run() const;
    JSON_FIELDS(PopTutorial, type, itemId)
};

// By its name; null for a kind that has fields, or that there is none of.
using PlainStep = void (*)();
PlainStep FindPlainStep(std::string_view kind);
