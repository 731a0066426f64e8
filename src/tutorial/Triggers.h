#pragma once

#include "engine/core/JsonRecords.h"
#include "tutorial/IFtueBehaviour.h"

#include <string>

// When lessons begin. Those without fields are listed in the source file.

struct UITrigger final : IFtueTrigger {
    enum class TriggerMode { OnShow, OnHide };
    std::string WindowName;
    TriggerMode Mode = TriggerMode::OnShow;

    bool Validate() const override; // only while the window comes or goes
    JSON_FIELDS(UITrigger, WindowName, Mode)
};

// The board shows this item.
struct ItemUnlockTrigger final : IFtueTrigger {
    int itemID = 0;

    bool Validate() const override;
    JSON_FIELDS(ItemUnlockTrigger, itemID)
};

// The player's newest room is this one, and empty.
struct EnterRoomTrigger final : IFtueTrigger {
    int roomIndex = 0;

    bool Validate() const override;
    JSON_FIELDS(EnterRoomTrigger, roomIndex)
};

// A piece of furniture is built in the player's newest room.
struct UnlockFurnitureTrigger final : IFtueTrigger {
    int roomIndex = 0, furnitureId = 0;

    bool Validate() const override;
    JSON_FIELDS(UnlockFurnitureTrigger, roomIndex, furnitureId)
};

struct UnlockFurnitureTriggerAB final : IFtueTrigger {
    int roomIndex = 0;
    bool isFirstFtue = false;

    bool Validate() const override;
    JSON_FIELDS(UnlockFurnitureTriggerAB, roomIndex, isFirstFtue)
};

// An item waits in the reward queue, and the player has reached the chapter.
struct GameChapterTrigger final : IFtueTrigger {
    int chapterId = 0, id = 0;

    bool Validate() const override;
    JSON_FIELDS(GameChapterTrigger, chapterId, id)
};

// By its name; null for a kind that has fields, or that there is none of.
using PlainTrigger = bool (*)();
PlainTrigger FindPlainTrigger(std::string_view kind);
