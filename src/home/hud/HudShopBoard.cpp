#include "home/hud/HudShopBoard.h"

void HudShopBoard::Refresh() { }
void HudShopBoard::OnUpdate() { }
void HudShopBoard::OnLeave() { }
void HudShopBoard::RefreshDot() { }
