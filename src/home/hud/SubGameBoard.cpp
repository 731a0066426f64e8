#include "home/hud/SubGameBoard.h"

void SubGameBoard::Refresh() { }
void SubGameBoard::OnUpdate() { }
void SubGameBoard::OnHudShow() { }
void SubGameBoard::OnHudHide() { }
