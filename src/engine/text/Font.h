#pragma once

#include "engine/scene/Asset.h"

// A typeface by name, with those that stand in for letters it lacks.
class Font final : public Asset {
public:
    // `families` in the order in which a letter is looked for: "Fredoka SemiBold", "Noto Sans Thai Bold"…
    Font(std::string_view name, std::vector<std::string> families);
    const std::vector<std::string>& Families() const { return families; }

    // Makes a font file known under the family names that it carries, for the program's whole life.
    static bool LoadFile(const std::string& file);

private:
    std::vector<std::string> families;
};
