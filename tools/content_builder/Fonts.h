#pragma once

#include "SourceJson.h"

#include <string>
#include <vector>

// Makes the parts of a font, packed as a bundle has them, from a list of font files, the first letter's home
// first. Each is a file's name, or an object with a face of a collection, and which letters to keep:
//     ["Fredoka_600SemiBold.ttf",
//         { "file": "NotoSansCJK-Bold.ttc", "face": "Noto Sans CJK SC", "letters": "GB2312" }]
// "letters" is an encoding, whose letters are kept; or ranges such as "0020-024F 2010-2030".
class Fonts {
public:
    // Looks for font files at and below these folders.
    explicit Fonts(const std::vector<std::filesystem::path>& folders);

    std::vector<std::string> Make(const Json& recipe) const;
    // The same list as drawings name it: "'Fredoka', 'Jua'".
    std::string FamiliesOf(const Json& recipe) const;
    // How far a text in bold letters reaches, for a letter size of 1.
    struct Extents {
        float width, above, below; // the baseline
    };
    Extents Measure(const std::string& text, const std::string& families) const;
    // Lets drawings use a font.
    void UseForDrawing(const std::string& fileName) const;

private:
    std::string FileNamed(const std::string& name) const;

    std::map<std::string, std::string> files; // by file name
};
