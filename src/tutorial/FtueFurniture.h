#pragma once

// The two pieces of the first room that lessons speak of.
int GetFtueFurniture(bool isFirst);
