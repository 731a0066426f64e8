#pragma once

#include "SourceJson.h"
#include "ui/Agile.h"

#include <map>
#include <set>
#include <string>
#include <vector>

// Makes the tables of the animation database from short descriptions: docs/content.md tells what they may
// say.
//     { "agiles": { "ButtonPop": { "seconds": 0.25, "scale": [0, 1] } },
//       "windows": { "UIShop": { "show": "ShopIn", "hide": "ShopOut", "parts": { … } } } }
class Animations {
public:
    explicit Animations(const std::vector<SourceJson>& files); // a Mistake tells what is wrong
    // The tables by their names, as texts.
    std::map<std::string, std::string> Tables() const;

private:
    void ReadAgile(const SourceJson& file, const JsonPath& at, const std::string& name);
    void ReadWindow(const SourceJson& file, const JsonPath& at, const std::string& name);
    // The animation that a window names there; "" for none.
    std::string ReadName(const SourceJson& file, const JsonPath& at, const char* kind) const;

    std::vector<TweenerData_Pos> moves;
    std::vector<TweenerData_Scale> scales;
    std::vector<TweenerData_Rotation> turns;
    std::vector<TweenerData_Alpha> fades;
    std::vector<TweenerData_Color> colors;
    std::vector<UIWindowSchema> windows;
    std::vector<Agile> agiles;
    std::set<std::string> endless; // names of those that have no end
};
