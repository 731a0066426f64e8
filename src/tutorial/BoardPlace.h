#pragma once

#include "engine/core/Json.h"
#include "merging/Position.h"

#include <string>

// A cell of the main board as lessons name it: by its place, [3, 4], or by what lies there now, because no
// two players have the same board: an item's id, or words.
class BoardPlace {
public:
    BoardPlace() = default;
    BoardPlace(Position cell)
        : fixed(cell)
    {
    }

    // UnAvailablePos when there is no such thing.
    Position Find() const;
    bool IsAnywhere() const { return what.empty() && mergeId < 0 && fixed.x < 0; }

    template <class AnyJson> friend void to_json(AnyJson& json, const BoardPlace& place)
    {
        if (place.mergeId >= 0)
            json = place.mergeId;
        else
            place.what.empty() ? json = { place.fixed.x, place.fixed.y } : json = place.what;
    }
    template <class AnyJson> friend void from_json(const AnyJson& json, BoardPlace& place)
    {
        if (json.is_string())
            place.what = json.template get<std::string>();
        else if (json.is_number())
            place.mergeId = json.template get<int>();
        else
            place.fixed = { json.at(0), json.at(1) };
    }

private:
    Position fixed = Position::UnAvailablePos;
    std::string what;
    int mergeId = -1;
};
