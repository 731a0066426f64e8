#pragma once

#include "cloud/mail/MailCloudData.h"
#include "engine/core/Action.h"
#include "framework/SingleInstance.h"

// The mail box: messages of the game's makers, with presents in them.
class MailManager : public SingleInstance<MailManager> {
public:
    using Mail = MailCloudData::GameMailCloudObject;

    MailManager();

    static bool IsOpenAble(); // the player has come so far

    void Load(); // after each login
    bool IsLoadOK() const;
    const std::vector<Mail>& GetMailList() const { return mails; }
    const MailCloudData::LocalizationMailCloudObject* GetMailLocalization(const Mail& mail) const;
    int GetNoReadCount() const;

    bool IsAccept(const Mail& mail) const;
    // Marks it as done; who asks gives the presents, for true only.
    void AcceptMail(const Mail& mail, Callback<bool> onAcceptMail);
    void DeleteMail(const Mail& mail);
    void DeleteAllAccept();
    void SortGameMailList(); // what is not accepted comes first
    Ticks GetPassTimeTicks(const Mail& mail) const; // since it came

private:
    std::vector<Mail> mails;
};
