// The sets of buttons beside the selected item.

#include "board_panels/UIItemBar.h"
#include "engine/core/Contains.h"
#include "engine/text/Text.h"
#include "merging/MergeDataManager.h"

void UIItemBar::BindButton(ButtonId id, const char* button, const char* text, Action onClick)
{
    AddClickEvent(button, std::move(onClick));
    controls[static_cast<std::size_t>(id)] = { Find<Node>(button), text ? Find<Text>(text) : nullptr };
}

void UIItemBar::BindButtons()
{
    BindButton(ButtonId::Unlock, "ButtonUnlock", "TextUnlockTime", [this] { UnlockGift(); });
    BindButton(ButtonId::OpenNow, "ButtonOpenNow", "TextOpenPrice", [this] { OpenGiftNow(); });
    BindButton(ButtonId::SkipCd, "ButtonSkipCd", "TextSkipPrice", [this] { SkipCd(); });
    BindButton(ButtonId::WatchAD, "ButtonWatchAD", "TextWatchAD", [this] { OnClickWatchAd(); });
    BindButton(ButtonId::Cell, "ButtonCell", "TextCellPrice", [this] { OnClickCell(); });
    BindButton(ButtonId::InfoBig, "ButtonInfoBig", nullptr, [this] { OnClickInfoBig(); });
}

void UIItemBar::SetButton(BtnType type, const std::string& btnContent, const std::string& subBtnContent)
{
    using enum ButtonId;
    // What each set shows; the first text goes to the first button, the second one to the second.
    static constexpr std::array<std::array<ButtonId, 2>, 19> ButtonSets { {
        {}, // Empty
        { SkipCd }, { WatchAD }, { OpenNow }, { Unlock }, { Cell, BreakBubble }, { Sell }, { Remove },
        { Undo }, { UnlockBag }, { Cell, BreakBubble }, // CellAndWatchAD: the tip bubble has the advert
        { Sell, SkipCd }, { SkipCd, WatchAD }, { OpenNow, WatchAD }, { UnlockBag }, // UnlockBagAds
        { InfoBig }, // Tutorial
        { Booster }, { Sell, Booster }, { Sell, InfoBig }, // SellAndTutorial
    } };
    curBtnType = type;
    const auto& shown = ButtonSets[static_cast<std::size_t>(type)];
    for (std::size_t i = 0; i < controls.size(); ++i)
        if (controls[i].button)
            controls[i].button->SetActive(Contains(shown, static_cast<ButtonId>(i)));
    const std::array texts { &btnContent, &subBtnContent };
    for (std::size_t i = 0; i < shown.size(); ++i)
        if (const auto& text = controls[static_cast<std::size_t>(shown[i])].text; text && !texts[i]->empty())
            text->SetValue(*texts[i]);
}

int UIItemBar::GetSellPrice() const
{
    return MergeDataManager::Instance()->GetSellPrice(item->groupId, item->mergeLevel);
}
