#include "board_panels/UIMergeMenu.h"

#include "engine/widgets/Button.h"

UIMergeMenu::UIMergeMenu() = default;
UIMergeMenu::~UIMergeMenu() = default;

Vec3 UIMergeMenu::GetBagBtnPos() const
{
    return {};
}
void UIMergeMenu::SetBagImg() { }
void UIMergeMenu::OnPushToBag(bool) { }
void UIMergeMenu::OnAreaFull() { }
void UIMergeMenu::OnAreaNotFull() { }
void UIMergeMenu::RefreshContainerStore() { }
void UIMergeMenu::StartDownBalloon() { }
void UIMergeMenu::PauseBalloon() { }
void UIMergeMenu::ContinueBalloon() { }
void UIMergeMenu::SlowDownBalloon() { }
void UIMergeMenu::CrashBalloon() { }
