#pragma once

#include "engine/Engine.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Font.h"

#include <memory>
#include <vector>

class Node;
class Text;

// As much as a crowded moment of the game shows: 300 moving pictures, 60 texts of which ten count up, and 40
// tweens, on a whole phone screen without a window. love/main.lua shows the same.
class BusyScreen {
public:
    static constexpr const char* FontFile
        = PROJECT_FOLDER "/node_modules/@expo-google-fonts/fredoka/600SemiBold/Fredoka_600SemiBold.ttf";

    BusyScreen();

    void Count();
    // A frame without and with drawing.
    void Update();
    void Draw();

    Engine engine;

private:
    void AddPictures();
    void AddTexts();

    std::unique_ptr<Texture> texture;
    std::unique_ptr<Sprite> sprite;
    Font font;
    std::vector<Text*> counters;
    int count = 10000;
};
