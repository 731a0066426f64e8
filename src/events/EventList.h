#pragma once

#include <span>
#include <string_view>

// An event or offer as the game around it sees it. A new one gets an entry in EventList.cpp, its manager in
// GameManagers.cpp, its settings in GameSettingLoader.cpp, and its button in EventButtons.cpp. What it doesn't
// need stays out of its entry.
struct EventEntry {
    std::string_view bundle; // its content
    int (*openLevel)() = nullptr; // the player's level that opens it: its content comes two levels earlier
    bool (*isNeeded)() = nullptr; // the content is loaded with the home

    void (*onNewDay)() = nullptr; // when a day begins
    void (*onUpdate)() = nullptr; // every frame at home and on the board
    void (*onSecond)() = nullptr; // once a second there
    void (*onOtherSave)() = nullptr; // another save has taken the place of this one
    bool (*popNews)() = nullptr; // once its content is there: opens its window if that is due, and says so
};

// In the order in which they are asked.
std::span<const EventEntry> AllEvents();

// Calls one of the functions of all who have it.
template <class Answer> void TellEvents(Answer (*EventEntry::*call)())
{
    for (const EventEntry& event : AllEvents())
        if (event.*call)
            (event.*call)();
}

// Opens the first window that wants to be seen once the player has leafed through a celebration. False when
// there is none.
bool PopDueEventWindow();
