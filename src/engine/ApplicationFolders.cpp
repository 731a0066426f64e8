/*
 * Keeps the two folders by themselves, needing no window, scene or sound; both begin as the
 * working directory.
 */
#include "engine/Engine.h"

namespace Application {
namespace {
std::string dataFolder = ".";
std::string contentFolder = ".";
}

const std::string& DataFolder() { return dataFolder; }
const std::string& ContentFolder() { return contentFolder; }

void SetFolders(const std::string& data, const std::string& content)
{
    dataFolder = data;
    contentFolder = content;
}
}
