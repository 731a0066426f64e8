#pragma once

#include "cloud/MailManager.h"
#include "cloud/mail/MailRewards.h"
#include "ui/UIPopUp.h"

// One message, with its presents.
class UIMailDetail final : public UIPopUp {
public:
    using Mail = MailManager::Mail;

    void SetMail(const Mail& newMail) { mail = newMail; } // before it is shown

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnUpdate() override;

    void RefreshMail();
    void SetReward(const MergeRewards& rewards, bool isAccept);
    void FillBoxTip(const MergeRewards& rewards) const;
    void SetBoxTip(bool isShown);
    void OnClaim();
    void OnAnswer(const Mail& claimed, bool isOurs);
    void Collect(const MergeRewards& rewards);
    void OnDelete();

    Mail mail;
    std::optional<MailRewards> rewardRow;
    float boxTime = 0; // when the list of what is in the box closes by itself
};
