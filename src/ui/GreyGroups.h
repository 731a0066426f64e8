#pragma once

#include "engine/scene/Component.h"

// Turn all pictures at and below their node grey, hidden ones included, or give them their own colours back.
class GreyImageGroup final : public Component {
public:
    void ChangeToGrey();
    void ChangeToWhite();
};

// The same for sprites.
class GreySpriteGroup final : public Component {
public:
    void ChangeToGrey();
    void ChangeToWhite();
};
