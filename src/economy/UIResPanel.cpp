#include "economy/UIResPanel.h"

UIResPanel::UIResPanel() = default;
UIResPanel::~UIResPanel() = default;

void UIResPanel::ShowPanel(Node*, bool, bool, bool, bool) { }
void UIResPanel::HidePanel() { }
void UIResPanel::RefreshAll() { }
void UIResPanel::PlayCollectEffect(const Node*, RewardType, int, Action onComplete, bool, int, bool)
{
    onComplete();
}
void UIResPanel::PlayCollectStar(const Node*, int, Action onComplete)
{
    onComplete();
}
void UIResPanel::PlayUseStar(Vec3, int, Action onLastStart, Action onAllComplete)
{
    onLastStart();
    onAllComplete();
}
Node* UIResPanel::GetRewardObj(RewardType) const
{
    return nullptr;
}
Vec3 UIResPanel::GetRewardPos(RewardType) const
{
    return {};
}
std::string_view UIResPanel::GetRewardSoundStr(RewardType)
{
    return "";
}
