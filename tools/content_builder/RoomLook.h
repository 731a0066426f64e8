#pragma once

#include "Art.h"
#include "Atlas.h"
#include "Templates.h"

// One look of a piece of furniture, or something else that stands in a room, made from its recipe:
//     { "frame": "home_lamp", "at": [720, 0], "scale": 0.9, "flip": true, "metal": "brass", "move": "RoomSway",
//       "parts": [{ "frame": "home_glow", "at": [0, 300], "move": "RoomGlow" },
//                 { "effect": "RoomDust", "at": [0, 200] }] }
// Its parts are pictures of their own and lie on it, in the measure of its drawing; they know its colours.
// "move" names the clip that moves a picture, "effect" a shared piece.
struct RoomLook {
    std::vector<NamedDrawing> pictures;
    Json tree; // the template
    Json scene; // the recipes of its pictures, to draw it into another picture
    Rect box; // what its first picture covers of the room; y grows downwards
    Vec2 at;

    // A look that `grows` appears part by part when it is built.
    RoomLook(
        const std::string& name, const Json& recipe, bool grows, const Art& art, const Templates& templates);

private:
    Json AddPicture(const std::string& name, Json recipe, float scale, const Art& art);
};
