#pragma once

#include "engine/scene/Component.h"
#include "ui/Mode1Agile.h"
#include "ui/Mode2Agile.h"
#include "ui/Mode3Agile.h"
#include "ui/ModeGroup.h"

#include <functional>
#include <string_view>
#include <vector>

class Camera;

// Marks the cameras from whose worlds pictures and objects may fly.
class AgileWorkingCamera final : public Component { };

// Starts UI animations from code: coins that fly to their counter, rewards that pop up. Each call takes an
// animation of the database by name and answers a mode to set up and play.
class AgileManager {
public:
    AgileManager() = delete;

    // Once the start scene and the first bundles are there. Throws when they lack what flights need.
    static void Init();
    static void Update(); // every frame

    static Mode1Agile& Mode1(std::string_view agileName); // flies a picture or an object
    static Mode2Agile& Mode2(std::string_view agileName, Node* target); // plays on the target
    static Mode3Agile& Mode3(
        std::string_view agileName, Node* target); // plays on a copy, with the target hidden
    // The same for several, one after the other.
    static Mode1Group Mode1s(std::string_view agileName, int count);
    static Mode2Group Mode2s(std::string_view agileName, std::vector<Node*> objects);

    static bool IsPlaying() { return UIAgileObject::GetPlayingAgileCount() > 0; }
    static void StopAll(); // ends everything that plays and forgets what still waits
    static void Quit(); // the same at the end of the program, when nobody waits for a flight any more
    static void PreloadAgileObjects(); // for the first flights not to stutter
    // Degrees of the direction from `to` to `from`, turned by 90.
    static float angle_360(Vec3 from, Vec3 to);
    static Camera* AgileCamera(); // shows the flights

private:
    friend class BaseMode;
    friend class Mode1Agile;
    friend class Mode3Agile;
    template <class Mode> static Mode& Take(std::string_view agileName);
    static void PlayLater(BaseMode& mode);
    // At a game time, once the condition holds.
    static void AddTimeAction(
        float time, UIAgileObject* object, Callback<Node*> action, std::function<bool()> condition);
    // Destroys it when nothing waits any more.
    static void DestroyLater(Node* node);
    static UIAgileObject* TakeHolder(std::string_view name);
    static void GiveBackHolder(UIAgileObject& holder);
    // The next place in a band: later flights are in front.
    static int GetDefaultAgileOrder(Mode1Agile::AgileOrder order);
    static void PlayWaiting();
    static void RunTimeActions();
};
