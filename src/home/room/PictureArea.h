#pragma once

#include "engine/core/Math.h"

class Node;
class ParticleEffect;

// The area that the pictures at and below the node cover, in its own space.
Rect PictureArea(const Node& object);

// Lets the effect's particles start anywhere in an area of this size, given in the effect's own units. One
// kind of smoke is wider and lower than all others.
void SetArea(const ParticleEffect& effect, Vec2 size);
