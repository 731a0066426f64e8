#include "events/pinata/UIPinataHelp.h"

#include "ui/AgileManager.h"

void UIPinataHelp::OnPreShow()
{
    Node* tip = Find<Node>("Continue");
    if (ShowCount() == 0)
        AgileManager::Mode2("UIGameWin_TextAlpha", tip).Play();
}
