// The sets of buttons beside the selected item.

#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "engine/text/Text.h"

namespace {
enum Control {
    None,
    Sell,
    Remove,
    Undo,
    Unlock,
    OpenNow,
    SkipCd,
    WatchAD,
    Cell,
    BreakBubble,
    UnlockBag,
    InfoBig,
    Booster
};

// What each set shows; the first text goes to the first button, the second one to the second.
constexpr std::array<std::array<Control, 2>, 19> ButtonSets { {
    {}, // Empty
    { SkipCd }, { WatchAD }, { OpenNow }, { Unlock }, { Cell, BreakBubble }, { Sell }, { Remove }, { Undo },
    { UnlockBag }, { Cell, BreakBubble }, // CellAndWatchAD: the tip bubble has the advert
    { Sell, SkipCd }, { SkipCd, WatchAD }, { OpenNow, WatchAD }, { UnlockBag }, // UnlockBagAds
    { InfoBig }, // Tutorial
    { Booster }, { Sell, Booster }, { Sell, InfoBig }, // SellAndTutorial
} };
}

void UIMergeItemBar::BindButtons()
{
    const auto bind = [this](const char* button, const char* text, void (UIMergeItemBar::*onClick)()) {
        AddClickEvent(button, [this, onClick] { (this->*onClick)(); });
        controls.push_back({ Find<Node>(button), text ? Find<Text>(text) : nullptr });
    };
    controls.emplace_back(); // None
    bind("ButtonSell", "TextSellPrice", &UIMergeItemBar::RemoveSelectItem);
    bind("ButtonRemove", nullptr, &UIMergeItemBar::RemoveSelectItem);
    bind("ButtonUndo", nullptr, &UIMergeItemBar::GetRemovedItemBack);
    bind("ButtonUnlock", "TextUnlockTime", &UIMergeItemBar::UnlockGift);
    bind("ButtonOpenNow", "TextOpenPrice", &UIMergeItemBar::OpenGiftNow);
    bind("ButtonSkipCd", "TextSkipPrice", &UIMergeItemBar::SkipCd);
    bind("ButtonWatchAD", "TextWatchAD", &UIMergeItemBar::OnClickWatchAd);
    bind("ButtonCell", "TextCellPrice", &UIMergeItemBar::OnClickCell);
    bind("ButtonBreakBubble", nullptr, &UIMergeItemBar::OnClickBreakBubble);
    bind("ButtonUnlockBag", "TextUnlockBagPrice", &UIMergeItemBar::UnlockBag);
    bind("ButtonInfoBig", nullptr, &UIMergeItemBar::OnClickInfoBig);
    bind("ButtonBooster", nullptr, &UIMergeItemBar::OnClickBooster);
}

void UIMergeItemBar::SetButton(BtnType type, const std::string& btnContent, const std::string& subBtnContent)
{
    curBtnType = type;
    const auto& shown = ButtonSets[static_cast<std::size_t>(type)];
    for (std::size_t i = Sell; i < controls.size(); ++i)
        controls[i].button->SetActive(std::ranges::count(shown, static_cast<::Control>(i)) > 0);
    if (controls[Booster].button->IsActive())
        RefreshBoosterBoard(false);
    const std::array texts { &btnContent, &subBtnContent };
    for (std::size_t i = 0; i < shown.size(); ++i)
        if (const auto& text = controls[shown[i]].text; text && !texts[i]->empty())
            text->SetValue(*texts[i]);
}

bool UIMergeItemBar::CanSell() const
{
    return MergeLogic::Instance()->CanRemove(*item);
}

int UIMergeItemBar::GetSellPrice() const
{
    return MergeDataManager::Instance()->GetSellPrice(item->groupId, item->mergeLevel);
}
