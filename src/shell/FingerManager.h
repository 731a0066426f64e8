#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "framework/SingleInstance.h"

#include <string_view>

class Mode1Agile;
class Node;

// The pointing finger that shows the player what to do. There is one of each kind; playing it again replaces
// what it did before.
class FingerManager : public SingleInstance<FingerManager> {
public:
    FingerManager()
        : SingleInstance(KeepFirst {})
    {
    }

    // Positions are in the world. `onComplete` runs when the movement is over, or when the fingers are
    // hidden.
    void PlayFingerDrag(Vec3 from, Vec3 to, Action onComplete);
    void PlayClickFinger(Vec3 position, Action onComplete);
    void PlayDoubleClickFinger(Vec3 position, Action onComplete);
    void HideAllFinger();

private:
    struct Finger {
        std::string_view templateName, animation;
        Ref<Node> node; // while it moves
        Action onComplete;
    };

    static Mode1Agile& Start(Finger& finger, Action onComplete);
    static void Hide(Finger& finger);

    Finger drag { "FingerDrag", "FtueFingerMove" };
    Finger click { "FingerClick", "FtueFingerClick" };
    Finger doubleClick { "FingerDoubleClick", "FtueFingerOnceClick" };
};
