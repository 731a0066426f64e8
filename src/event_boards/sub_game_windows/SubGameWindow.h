#pragma once

#include "events/SubGameManager.h"
#include "ui/StateUI.h"

// Both sub games have the same windows, each with its own template. A window's base has it all, and its Of()
// answers the one of a game.
template <class Base, class JewelMiner, class MasterBuilder> Base& SubGameWindow(SubGameManager::SubGame game)
{
    if (game == SubGameManager::SubGame::JewelMiner)
        return CurrentUI().Get<JewelMiner>();
    return CurrentUI().Get<MasterBuilder>();
}
