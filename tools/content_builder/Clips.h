#pragma once

#include "SourceJson.h"
#include "engine/animation/Clip.h"

// Reads an animation from its short form, where a curve is a row of "time:value" with soft turns between them:
//     { "loops": true, "tracks": { "Icon": { "y": "0:0 1:12 2:0" }, "": { "rotation": "linear 0:0 9:360" } } }
// The names are paths below the animated node; "" is the node itself. AnimationClip lists the properties.
AnimationClip::Content ReadClip(const SourceJson& file);
