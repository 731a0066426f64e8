#include "cloud/mail/MailRewards.h"

#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "ui/GreyGroups.h"

void MailRewards::Show(const MergeRewards& rewards, bool isGrey) const
{
    row->DestroyChildren();
    row->SetActive(!rewards.mergeRewards.empty());
    if (IsBox(rewards))
        return Add(rewards.GetIconStr(), rewards.GetCountStr(), isGrey);
    for (const MergeReward& reward : rewards.mergeRewards)
        Add(reward.GetRewardIcon(), reward.GetCountStr(), isGrey);
}

void MailRewards::Add(const std::string& icon, const std::string& count, bool isGrey) const
{
    Node* added = picture->CopyTo(row.Get());
    added->SetActive(true);
    const Ref<Node> shown = added->FindDeep("RewardIcon");
    AppExtensions::SetSprite(shown->Get<Image>(), icon);
    if (isGrey)
        shown->Get<GreyImageGroup>()->ChangeToGrey();
    added->FindDeep("RewardCount")->Get<Text>()->SetValue(count);
}

const std::vector<std::unique_ptr<Node>>& MailRewards::Pictures() const
{
    return row->Children();
}
