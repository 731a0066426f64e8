#include "cloud/mail/UIMailList.h"

#include "cloud/mail/UIMailDetail.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/LoopList.h"
#include "framework/LocalizationManager.h"
#include "home/HudManager.h"
#include "ui/StateUI.h"

static constexpr float FullHeight = 1470, EmptyHeight = 1000;

void UIMailList::OnCreate()
{
    list = Find<LoopList>("MailListView");
    list->SetFillRow([this](Node& cell, int index) { OnScrollMailCell(cell, index); });
    AddClickEvent("DeleteBtn", [this] {
        MailManager::Instance()->DeleteAllAccept();
        Refresh();
    });
}

void UIMailList::Refresh()
{
    MailManager& box = *MailManager::Instance();
    isLoaded = box.IsLoadOK();
    box.SortGameMailList();
    const int count = isLoaded ? static_cast<int>(box.GetMailList().size()) : 0;
    list->Refill(count);
    const bool hasRead = count > 0 && box.IsAccept(box.GetMailList().back()); // those come last
    Find<Image>("DeleteBtn")->SetGrey(!hasRead);
    Find<Text>("Label", Find<Node>("DeleteBtn"))->SetGrey(!hasRead);
    if (!isLoaded)
        ShowTip("UI_Mail_ConnectError");
    else
        ShowTip(count == 0 ? "UI_Mail_NoData" : "");
}

void UIMailList::ShowTip(std::string_view key) const
{
    const bool isEmpty = !key.empty();
    Find<Node>("Tip")->SetActive(isEmpty);
    if (isEmpty)
        Find<Text>("Tip")->SetValue(LocalizationManager::GetLocalizationStr(key));
    Find<Node>("Tip2")->SetActive(!isEmpty);
    Find<Node>("DeleteBtn")->SetActive(!isEmpty);
    const auto panel = Find<Node>("Bg");
    panel->SetSize({ panel->LocalRect().Size().x, isEmpty ? EmptyHeight : FullHeight });
}

// Messages may come while it is open.
void UIMailList::OnUpdate()
{
    if (isLoaded != MailManager::Instance()->IsLoadOK())
        Refresh();
}

void UIMailList::OnScrollMailCell(Node& cell, int index)
{
    std::unique_ptr<MailItem>& item = mailCells[&cell];
    if (!item)
        item = std::make_unique<MailItem>(&cell, [](const MailManager::Mail& mail) {
            CurrentUI().Get<UIMailDetail>().SetMail(mail);
            CurrentUI().PopSub<UIMailDetail>();
        });
    item->SetMail(MailManager::Instance()->GetMailList()[static_cast<std::size_t>(index)]);
}

void UIMailList::OnBackKey()
{
    UIPopUp::OnBackKey();
    HudManager::RefreshData();
}
