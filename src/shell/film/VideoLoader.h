#pragma once

#include "engine/scene/Component.h"

class ClipPlayer;
class Image;

// Plays the start film, once for each save, then opens the scene that the game begins with. The button that
// skips it appears after a while, but works from the start.
class VideoLoader final : public Component {
public:
    static void LoadFirstScene(); // the film, or the game for whoever has seen it
    static void LoadGame();

    void OnStart() override;
    void OnUpdate() override;
    void Describe(Fields& field) override;

private:
    static void ChangeScenes();
    void FadeSkipButton();

    float showSkipTime = 5; // seconds before the button appears
    float alphaDuration = 1; // seconds that it takes
    float alphaPlayTime = 0;
    bool showSkip = false;
    Ref<Image> skipImg;
    Ref<ClipPlayer> videoPlayer;
};
