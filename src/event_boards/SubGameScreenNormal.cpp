#include "event_boards/SubGameScreenNormal.h"

#include "common_ui/MapPopManager.h"
#include "event_boards/UIMergeItemBarSubGame.h"
#include "event_boards/sub_game_windows/UISubGame.h"
#include "event_boards/sub_game_windows/UISubGameEventEnd.h"
#include "event_boards/sub_game_windows/UISubGameRewards.h"
#include "events/EventRewards.h"
#include "home/HudManager.h"

UISubGame& SubGameScreenNormal::Window() const
{
    return UISubGame::Of(game);
}

void SubGameScreenNormal::ShowWindows()
{
    CurrentUI().Show(Window());
    CurrentUI().Show<UIMergeItemBarSubGame>();
    HudManager::Hide();
}

void SubGameScreenNormal::HideWindows(bool showHud)
{
    CurrentUI().Hide<UIMergeItemBarSubGame>();
    CurrentUI().Hide(&Window());
    if (showHud)
        HudManager::Show();
}

void SubGameScreenNormal::SetSelectPos(Position cell, bool hideBoard)
{
    CurrentUI().Get<UIMergeItemBarSubGame>().SetSelectPos(cell, hideBoard);
}
void SubGameScreenNormal::ShowInItemBar(Position cell)
{
    SetSelectPos(cell, false);
}

void SubGameScreenNormal::RefreshCollect()
{
    Window().RefreshCollect();
}
Vec3 SubGameScreenNormal::GetCollectPos(int index) const
{
    return Window().GetCollectPos(index);
}
void SubGameScreenNormal::OnCollected(int index)
{
    Window().OnCollected(index);
}

void SubGameScreenNormal::PopWin()
{
    CurrentUI().Pop(UISubGameWin::Of(game));
}
bool SubGameScreenNormal::CanPopUnasked() const
{
    return MapPopManager::IsFree();
}
void SubGameScreenNormal::PopEventEnd()
{
    CurrentUI().Pop(UISubGameEventEnd::Of(game));
}

void SubGameScreenNormal::ShowRewards(Action onComplete)
{
    ShowGrantedRewards(std::move(onComplete));
}
