#include "home/hud/HudMainBoard.h"

void HudMainBoard::Refresh() { }
void HudMainBoard::OnUpdate() { }
