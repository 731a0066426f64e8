#pragma once

#include "cloud/mail/MailUserData.h"
#include "cloud/mail/UserMail.h"
#include "framework/SingleInstance.h"

// The mail box: messages of the game's makers, with presents in them.
class MailManager : public SingleInstance<MailManager> {
public:
    using Mail = MailCloudData::GameMailCloudObject;
    using Words = MailCloudData::LocalizationMailCloudObject;

    static constexpr int OpenLevel = 4; // of the player

    MailManager();

    static bool IsOpenAble(); // the player has come so far

    void Load(); // after each login
    void LoadFirst(); // once he has come so far; does nothing after that
    bool IsLoadOK() const { return state == State::Loaded; }
    const std::vector<Mail>& GetMailList() const { return mails; }
    const Words* GetMailLocalization(const Mail& mail) const;
    int GetNoReadCount() const;

    bool IsAccept(const Mail& mail) const { return userMail.IsAccept(mail); }
    // Marks it as done; who asks gives the presents, for true only.
    void AcceptMail(const Mail& mail, Callback<bool> onAcceptMail);
    bool IsAccepting(const Mail& mail) const { return userMail.IsAccepting(mail); } // the server is asked
    void DeleteMail(const Mail& mail);
    void DeleteAllAccept();
    void SortGameMailList(); // what is not accepted comes first
    Ticks GetPassTimeTicks(const Mail& mail) const { return received.GetPassTimeTicks(mail.Id()); }

private:
    enum class State { NotLoaded, Loading, Loaded, Failed };
    using OnFound = Callback<const std::vector<CloudObject>&>;

    void Ask(const char* table, const CloudClause& clause, OnFound onFound);
    CloudClause ForPlayer(const std::string& account) const;
    void LoadMails();
    void LoadWords(const std::string& language, Action onEnd);
    void EndLoading();
    bool HasWords(const Mail& mail) const;

    State state = State::NotLoaded;
    int loadNumber = 0;
    MailUserData received;
    UserMail userMail;
    std::vector<Mail> mails;
    std::map<std::string, Words> words; // by message
};
