#include "cloud/mail/MailItem.h"

#include "cloud/mail/GameMailManager.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"

static constexpr Color Dark { 0x6B / 255.f, 0x3F / 255.f, 0x1D / 255.f, 1 },
    Light { 0x8A / 255.f, 0x56 / 255.f, 0x30 / 255.f, 1 };

MailItem::MailItem(Node* newRow, Callback<const Mail&> onClick)
    : row(newRow)
    , title(row->FindDeep("Title")->Get<Text>())
    , time(row->FindDeep("LeftTime")->Get<Text>())
    , rewards(row->FindDeep("RewardRoot"), row->FindDeep("RewardItem"))
{
    row->FindDeep("CellBg")->Get<Button>()->clicked.Add([this, onClick] { onClick(mail); });
}

std::string MailItem::TimeText(const Mail& mail)
{
    const Ticks days = MailManager::Instance()->GetPassTimeTicks(mail) / TicksPerDay;
    const auto text = LocalizationManager::GetLocalizationStr;
    return days == 0 ? text("UI_Mail_LeftTime_Today")
                     : std::to_string(days) + text("UI_Mail_LeftTime_Before");
}

void MailItem::SetMail(const Mail& newMail)
{
    mail = newMail;
    const bool isAccepted = MailManager::Instance()->IsAccept(mail);
    AppExtensions::SetSprite(
        row->FindDeep("CellBg")->Get<Image>(), isAccepted ? "c_board_inside" : "bg_youjian01");
    row->FindDeep("IconMailOpen")->SetActive(isAccepted);
    row->FindDeep("IconMail")->SetActive(!isAccepted);
    row->FindDeep("IconNew")->SetActive(!isAccepted);
    if (const auto* words = MailManager::Instance()->GetMailLocalization(mail))
        title->SetValue(words->Title());
    title->SetColor(isAccepted ? Light : Dark);
    time->SetValue(TimeText(mail));
    rewards.Show(GameMailManager::GetRewards(mail), isAccepted);
}
