// What the bar says of the selected item.

#include "board_panels/UIItemBar.h"
#include "common_ui/NumberEffect.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/EnumName.h"
#include "framework/tools/FilledText.h"
#include "merging/MergeDataManager.h"
#include "shell/StringHelper.h"

#include <fmt/format.h>

using Special = MergeData::SpecialGameItem;

namespace {
constexpr int SecondsPerMinute = 60;

// Some lines differ for the top level of a chain.
std::string ByRank(std::string key, bool isMax)
{
    return LocalizationManager::GetLocalizationStr(isMax ? key + "Max" : key);
}
}

void UIItemBar::SetNormalBoardType(NormalBoardType type)
{
    const int refills = item ? static_cast<int>(item->refillProducts.size()) : 0;
    addItemTag->SetActive(refills > 0);
    if (refills > 0)
        addItemCount->SetValue(std::to_string(refills));
    if (type == curNormalBoardType)
        return;
    curNormalBoardType = type;

    const FrontStr front = GetFrontStr();
    switch (type) {
    case NormalBoardType::Gift:
        SetMidText(front.text, ByRank("UIMergeItemBar_RewardBox_Close", front.isMax), true);
        SetButton(BtnType::Unlock,
            StringHelper::GetDurationString(
                MergeDataManager::Instance()->GetGiftConfig(item->groupId, item->mergeLevel)->lockTime));
        return SetTimeType(TimeType::Hide);
    case NormalBoardType::UnlockGift:
        SetMidText(front.text, FilledText("UIMergeItemBar_RewardBox_Waitting"), true);
        return SetTimeType(TimeType::Gift);
    case NormalBoardType::Bubble:
        SetMidText({}, FilledText("UIMergeItemBar_Bubble"), false);
        return SetTimeType(TimeType::Bubble);
    case NormalBoardType::SpecialItem:
        DrawSpecialItem(front);
        return SetTimeType(TimeType::Hide);
    case NormalBoardType::CollectItem:
        DrawCollectItem(front);
        return SetTimeType(TimeType::Hide);
    case NormalBoardType::AutoContainerCD:
        SetMidText(front.text, ByRank("UIMergeItemBar_ContainerCD", front.isMax), true);
        return SetTimeType(TimeType::AutoContainer);
    case NormalBoardType::ContainerCD:
        SetMidText(front.text, ByRank("UIMergeItemBar_ContainerCD", front.isMax), true);
        return SetTimeType(TimeType::Container);
    case NormalBoardType::ContainerNormal:
        DrawContainer(front);
        return SetTimeType(TimeType::Hide);
    default:
        DrawNormal(front);
        return SetTimeType(TimeType::Hide);
    }
}

void UIItemBar::DrawSpecialItem(const FrontStr& front)
{
    const auto& settings = *MergeBaseSettingData::Instance;
    std::string content;
    switch (MergeDataManager::Instance()->GetSpecialConfig(item->groupId, item->mergeLevel)->item) {
    case Special::Refill:
        content = FilledText("UIMergeItemBar_Additional", settings.RefillCharges(item->mergeLevel));
        break;
    case Special::Scissor:
        content = FilledText("UIMergeItemBar_Scissors_Short");
        break;
    case Special::CopyCam:
        content = FilledText(front.isMax ? "UIMergeItemBar_CopyCamMax" : "UIMergeItemBar_CopyCam",
            settings.HighestCopy(item->mergeLevel) + 1);
        break;
    case Special::InfiniteHeart: {
        const int minutes = (settings.infiniteEnergyDuration + SecondsPerMinute - 1) / SecondsPerMinute;
        content = front.isMax ? FilledText("UIMergeItemBar_InfiniteHeart", minutes)
                              : FilledText("UIMergeItemBar_ItemTip");
        break;
    }
    case Special::MagicHat:
        content = FilledText("UIMergeItemBar_MagicHat");
        break;
    }
    SetMidText(front.text, content, true);
    if (CanSell())
        SetButton(BtnType::SellAndTutorial, "+" + NumberEffect::ToText(GetSellPrice()));
    else
        SetButton(BtnType::Tutorial);
}

void UIItemBar::DrawCollectItem(const FrontStr& front)
{
    const auto& config = *MergeDataManager::Instance()->GetCollectConfig(item->groupId, item->mergeLevel);
    SetMidText(front.text,
        FilledText(front.isMax ? "UIMergeItemBar_SpItemMax" : "UIMergeItemBar_SpItem", config.count,
            FilledText("UIMergeItemBar_" + std::string(EnumName(config.type)))),
        true);
    SetButton(BtnType::Tutorial);
}

void UIItemBar::DrawNormal(const FrontStr& front)
{
    SetMidText(front.text, ByRank("UIMergeItemBar_ItemTip", front.isMax), true);
    addItemTag->SetActive(false);
    SetButton(BtnType::Empty);
}

void UIItemBar::DrawContainer(const FrontStr& front)
{
    SetMidText(front.text, ByRank("UIMergeItemBar_Container", front.isMax), true);
    SetButton(BtnType::Empty);
}

UIItemBar::FrontStr UIItemBar::GetFrontStr() const
{
    return item ? GetFrontStr(item->groupId, item->mergeLevel) : FrontStr {};
}

UIItemBar::FrontStr UIItemBar::GetFrontStr(int group, int level)
{
    const int maxLevel = MergeDataManager::Instance()->GetGroupMaxLevel(group);
    if (level == maxLevel)
        return { FilledText("UIMergeItemBar_MaxLevel"), true };
    return { FilledText("UIMergeItemBar_Level", fmt::format("{}/{}", level + 1, maxLevel + 1)), false };
}

void UIItemBar::SetMidText(const std::string& levelText, const std::string& content, bool showItem)
{
    SetInfoActive(true);
    ShowName(GetName());
    textItemInfo->SetValue(content);
    textItemInfoLevel->GetNode().SetActive(!levelText.empty());
    textItemInfoLevel->SetValue(levelText);
    frontImageBg->SetActive(showItem);
    if (showItem && item)
        AppExtensions::SetSprite(
            frontImage, MergeDataManager::Instance()->GetItemIcon(item->groupId, item->mergeLevel));
}

void UIItemBar::SetInfoActive(bool isActive)
{
    buttonInfo->SetActive(isActive);
    infoMark->SetActive(isActive);
}

std::string_view UIItemBar::EmptyText() const
{
    return "UIMergeItemBar_Empty";
}

std::string UIItemBar::GetName() const
{
    const int id = GetInfoItem();
    if (id < 0)
        return {};
    const auto [group, level] = MergeDataManager::ParseMergeId(id);
    return FilledText(MergeDataManager::Instance()->GetItemName(group, level));
}

void UIItemBar::ShowName(const std::string& name)
{
    textName->GetNode().SetActive(!name.empty());
    textName->SetValue(name);
}
