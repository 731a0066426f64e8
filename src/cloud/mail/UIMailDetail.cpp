#include "cloud/mail/UIMailDetail.h"

#include "cloud/MergeSyncAdapter.h"
#include "cloud/mail/GameMailManager.h"
#include "cloud/mail/MailItem.h"
#include "cloud/mail/UIMailList.h"
#include "common_ui/UIGameTips.h"
#include "economy/GameRewardManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"
#include "ui/UIWindowManager.h"

static constexpr float BoxTipSeconds = 3;

void UIMailDetail::OnCreate()
{
    rewardRow.emplace(Find<Node>("RewardRoot").Get(), Find<Node>("RewardItem").Get());
    AddClickEvent("ClaimButton", [this] { OnClaim(); });
    AddClickEvent("DeleteButton", [this] { OnDelete(); });
}

void UIMailDetail::OnPreShow()
{
    SetBoxTip(false);
    RefreshMail();
}

// A notice is done as soon as it is read.
void UIMailDetail::OnShowOver()
{
    if (mail.MailType() != MailCloudData::MailAcceptType::Accept)
        OnClaim();
}

void UIMailDetail::OnUpdate()
{
    if (boxTime > 0 && Clock::GameTime() > boxTime)
        SetBoxTip(false);
}

void UIMailDetail::RefreshMail()
{
    const MailManager& box = *MailManager::Instance();
    const bool isAccept = box.IsAccept(mail), isLoading = box.IsAccepting(mail);
    const bool isNotice = mail.MailType() != MailCloudData::MailAcceptType::Accept;
    if (const auto* words = box.GetMailLocalization(mail)) {
        Find<Text>("MailTitle")->SetValue(words->Title());
        Find<Text>("Detail")->SetValue(words->Content());
    }
    Find<Text>("LeftTime")->SetValue(MailItem::TimeText(mail));
    AppExtensions::SetSprite(Find<Image>("IconMail").Get(), isAccept ? "mail_open" : "mail_cloes");
    SetReward(GameMailManager::GetRewards(mail), isAccept);
    Find<Node>("Loading")->SetActive(isLoading);
    Find<Node>("ClaimButton")->SetActive(!isAccept && !isLoading && !isNotice);
    Find<Node>("DeleteButton")->SetActive(isAccept);
}

// --- Presents ---

void UIMailDetail::SetReward(const MergeRewards& rewards, bool isAccept)
{
    rewardRow->Show(rewards, isAccept);
    if (!MailRewards::IsBox(rewards))
        return;
    FillBoxTip(rewards);
    rewardRow->Pictures().front()->Get<Button>()->clicked.Add([this] { SetBoxTip(boxTime == 0); });
}

void UIMailDetail::FillBoxTip(const MergeRewards& rewards) const
{
    const auto tip = Find<Node>("BoxTip");
    const int count = static_cast<int>(rewards.mergeRewards.size());
    while (tip->ChildCount() < count)
        tip->Child(0)->CopyTo(tip.Get());
    for (int i = 0; i < tip->ChildCount(); ++i) {
        Node* row = tip->Child(i);
        row->SetActive(i < count);
        if (i >= count)
            continue;
        const MergeReward& reward = rewards.mergeRewards[static_cast<std::size_t>(i)];
        AppExtensions::SetSprite(row->FindDeep("Icon")->Get<Image>(), reward.GetRewardIcon());
        row->FindDeep("Count")->Get<Text>()->SetValue(reward.GetCountStr());
    }
}

void UIMailDetail::SetBoxTip(bool isShown)
{
    boxTime = isShown ? Clock::GameTime() + BoxTipSeconds : 0;
    Find<Node>("BoxTip")->SetActive(isShown);
}

// --- Taking them ---

// The answer may take long, and the player may have gone on by then.
void UIMailDetail::OnClaim()
{
    SetBoxTip(false);
    MailManager::Instance()->AcceptMail(
        mail, [this, self = shared_from_this(), claimed = mail](bool isOurs) { OnAnswer(claimed, isOurs); });
    if (MailManager::Instance()->IsAccepting(mail))
        RefreshMail();
}

void UIMailDetail::OnAnswer(const Mail& claimed, bool isOurs)
{
    const MergeRewards rewards = GameMailManager::GetRewards(claimed);
    if (isOurs) {
        rewards.Accept("Mail");
        GameRewardManager::Instance()->Finished();
        LocalUser::Current().SaveUserData();
        MergeSyncAdapter::Instance()->ForceUploadToCloud(); // no other phone will get them
    }
    const bool isSeen = Activite() && claimed.Id() == mail.Id();
    if (isOurs && isSeen)
        return Collect(rewards);
    if (isOurs) {
        UIWindowManager::Instance()->Get<UIResPanel>().RefreshAll();
        if (auto& list = CurrentUI().Get<UIMailList>(); list.Activite())
            list.Refresh();
        return;
    }
    if (isSeen && !MailManager::Instance()->IsAccept(mail))
        UIGameTips::ShowLocalizationTips("UI_Claim_Failed");
    if (isSeen)
        RefreshMail();
}

// They fly to their counters, and the first to arrive ends it.
void UIMailDetail::Collect(const MergeRewards& rewards)
{
    Find<Node>("ClaimButton")->SetActive(false);
    Find<Node>("Loading")->SetActive(false);
    const Action onArrived = [this, self = shared_from_this(), isOver = std::make_shared<bool>()] {
        if (!std::exchange(*isOver, true))
            RefreshMail();
    };
    const auto& pictures = rewardRow->Pictures();
    for (std::size_t i = 0; i < rewards.mergeRewards.size(); ++i) {
        const MergeReward& reward = rewards.mergeRewards[i];
        UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
            pictures[std::min(i, pictures.size() - 1)].get(), reward.type, reward.count, onArrived);
    }
    if (rewards.mergeRewards.empty())
        onArrived();
}

void UIMailDetail::OnDelete()
{
    MailManager::Instance()->DeleteMail(mail);
    OnBackKey();
}
