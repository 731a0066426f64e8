#pragma once

#include "cloud/mail/MailItem.h"
#include "ui/UIPopUp.h"

class LoopList;

// The mail box, what is new first.
class UIMailList final : public UIPopUp {
public:
    void Refresh();

private:
    void OnCreate() override;
    void OnPreShow() override { Refresh(); }
    void OnUpdate() override;
    void OnBackKey() override;

    void ShowTip(std::string_view key) const; // in place of the messages; "" when there are some
    void OnScrollMailCell(Node& cell, int index);

    Ref<LoopList> list;
    std::map<const Node*, std::unique_ptr<MailItem>> mailCells;
    bool isLoaded = false; // what is shown
};
