#pragma once

#include "engine/scene/Component.h"

class Text;

// Shows the frame rate on the screen.
class FPSLogger : public Component {
public:
    static inline bool ShowFPS = false;

    void OnStart() override;
    void OnUpdate() override;
    void Describe(Fields& field) override;

private:
    void Measure();

    Ref<Text> text;
    bool showsAtStart = false;
    double windowStart = 0;
    int frames = 0;
    double framesPerSecond = 0;
};
