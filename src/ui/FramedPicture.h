#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <string_view>

// Plays the sprites `prefix` + 1, 2, 3 … on the picture beside it. Copies side by side start out of step.
class FramedPicture : public Component {
public:
    void ResetToBeginningPos();
    void OnStart() override;
    void OnUpdate() override;
    void Describe(Fields& field) override;

protected:
    virtual void ShowSprite(std::string_view spriteName) = 0;

private:
    std::string prefix;
    int frameCount = 1;
    int randFrameStart = 0; // how many frames later it begins
    float frameRate = 10; // a second
    bool bLoop = true;
    std::string defaultSprite; // stays when a single run is over
    int curFrame = 0;
    float lastFrameTime = 0;
};

class FramedImage final : public FramedPicture {
    void ShowSprite(std::string_view spriteName) override;
};

class FramedSprite final : public FramedPicture {
    void ShowSprite(std::string_view spriteName) override;
};
