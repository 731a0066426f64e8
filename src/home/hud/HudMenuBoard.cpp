#include "home/hud/HudMenuBoard.h"

void HudMenuBoard::Refresh() { }
void HudMenuBoard::OnUpdate() { }
