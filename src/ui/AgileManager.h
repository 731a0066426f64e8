#pragma once

#include "ui/Mode1Agile.h"
#include "ui/Mode2Agile.h"
#include "ui/Mode3Agile.h"

#include <string_view>

class Camera;

// Starts UI animations from code: coins that fly to their counter, rewards that pop up. Each call takes an
// animation of the database by name and answers a mode to set up and play.
class AgileManager {
public:
    AgileManager() = delete;

    static void Init(); // once the start scene and the first bundles are there
    static void Update(); // every frame

    static Mode1Agile& Mode1(std::string_view agileName); // flies a picture or an object
    static Mode2Agile& Mode2(std::string_view agileName, Node* target); // plays on the target
    static Mode3Agile& Mode3(
        std::string_view agileName, Node* target); // plays on a copy, with the target hidden

    static bool IsPlaying();
    static void StopAll(); // ends everything that plays and forgets what still waits
    static void PreloadAgileObjects(); // for the first flights not to stutter
    // Degrees of the direction from `to` to `from`, turned by 90.
    static float angle_360(Vec3 from, Vec3 to);

    static Camera* AgileCamera();
};
