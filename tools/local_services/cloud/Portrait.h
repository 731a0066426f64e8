#pragma once

#include <string>

// A platform's picture of one of its players: a face that is always the same for an id.
std::string PortraitOf(const std::string& id); // a PNG file
