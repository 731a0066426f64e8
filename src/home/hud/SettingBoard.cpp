#include "home/hud/SettingBoard.h"

void SettingBoard::Refresh() { }
