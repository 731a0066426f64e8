/*
 * Plays the sound named in its data each time the component is enabled.
 */
#include "common_ui/SoundOnShow.h"

#include "engine/scene/Fields.h"
#include "framework/GameAudioManager.h"

void SoundOnShow::OnEnable()
{
    GameAudioManager::PlaySound(sound);
}

void SoundOnShow::Describe(Fields& field)
{
    field("sound", sound);
}
