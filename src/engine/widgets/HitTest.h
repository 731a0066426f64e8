#pragma once

#include "engine/core/Math.h"

class Graphic;
class Node;

// The top-most widget's picture at a point of the screen that takes touches, or null. It looks in the order
// of drawing, and minds masks and alpha groups. Boards and rooms are no widgets.
Graphic* TouchedGraphic(Vec2 screen);

// A point of the screen in a node's own space, as the camera that shows the node sees it.
Vec2 ScreenToLocal(const Node& node, Vec2 screen);
