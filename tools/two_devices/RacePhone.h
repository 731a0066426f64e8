#pragma once

#include "engine/core/JsonRecords.h"

#include <string>
#include <sys/types.h>

// A phone of somebody who races, without a window, so that hundreds of races take minutes. Each visit is a
// program of its own, which can be killed.
class RacePhone {
public:
    RacePhone(std::string ownFolder, std::string owner);

    enum class Task {
        Join, // until there is a seat
        Play, // some minutes with orders now and then
        Look, // how everybody stands
        Arrive // serves all that is missing, and takes the prize
    };
    void Visit(const std::string& server, Task task);
    void Kill(); // at once, unless it has ended
    void WaitForEnd(); // throws when it crashed

    // What the last visit has written down, and what the save says.
    Json Seen() const;
    int Saved(const char* key) const;

    // Such a visit, inside the program that Visit has started.
    static void Run(const std::string& folder, const std::string& server, Task task, int number);

    const std::string& Name() const { return name; }

private:
    std::string folder, name;
    int visits = 0;
    pid_t game = 0; // 0 while it doesn't run
};
