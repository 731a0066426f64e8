#pragma once

// Loads all setting records of the game, each into its Instance.
namespace GameSettingLoader {
// Throws for one that is missing or broken.
void LoadSettingData();
}
