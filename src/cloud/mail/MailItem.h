#pragma once

#include "cloud/MailManager.h"
#include "cloud/mail/MailRewards.h"

class Image;
class Text;

// A row of the mail list. The list uses it again for other messages.
class MailItem {
public:
    using Mail = MailManager::Mail;

    MailItem(Node* newRow, Callback<const Mail&> onClick);

    void SetMail(const Mail& newMail);
    static std::string TimeText(const Mail& mail); // when it came

private:
    Ref<Node> row;
    Ref<Text> title, time;
    MailRewards rewards;
    Mail mail;
};
