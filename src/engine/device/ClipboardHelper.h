#pragma once

#include <string>

class ClipboardHelper {
public:
    ClipboardHelper() = delete;

    // For the player to paste elsewhere.
    static void Copy(const std::string& text);
};
