#pragma once

#include "engine/scene/Component.h"

#include <string>

// Plays a sound whenever its node appears. A clip that shows the node so has sounds, too.
//     "SoundOnShow": { "sound": "sound_merge1" }
class SoundOnShow final : public Component {
public:
    void OnEnable() override;
    void Describe(Fields& field) override;

private:
    std::string sound;
};
