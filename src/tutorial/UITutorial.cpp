#include "tutorial/UITutorial.h"

#include "economy/MergeBaseSettingData.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/tools/EnumName.h"
#include "framework/tools/FilledText.h"
#include "merging/MergeDataManager.h"
#include "shell/StringHelper.h"

#include <algorithm>

using Special = MergeData::SpecialGameItem;

void UITutorial::OnPreShow()
{
    const Explanation shown = Explain();
    for (const auto& board : Find<Node>("Boards")->Children()) {
        board->SetActive(board->Name() == shown.board);
        if (const auto picture = Find<Image>("Item", board.get()))
            AppExtensions::SetSprite(picture, MergeDataManager::Instance()->GetItemIcon(ItemAtWork()));
    }
    Find<Text>("Tip")->SetValue(shown.text);
    const auto [group, level] = MergeDataManager::ParseMergeId(item);
    if (const auto* worth = MergeDataManager::Instance()->GetCollectConfig(group, level))
        AppExtensions::SetSprite(
            Find<Image>("Result", Find<Node>("ResBoard")), "use_" + std::string(EnumName(worth->type)));
    Find<Text>("InfiniteTimeText")
        ->SetValue(StringHelper::GetDurationString(MergeBaseSettingData::Instance->infiniteEnergyDuration));
}

// Some work only once they have become a better one.
int UITutorial::ItemAtWork() const
{
    const auto [group, level] = MergeDataManager::ParseMergeId(item);
    const auto* special = MergeDataManager::Instance()->GetSpecialConfig(group, level);
    return special ? MergeDataManager::GetMergeId(group, std::max(level, special->unlockLevel)) : item;
}

// Without a board, there is nothing to tell.
UITutorial::Explanation UITutorial::Explain() const
{
    if (type == TutorialType::OpenTreasure)
        return { "TreasureBoard", FilledText("UITutorial_Treasure") };
    if (type != TutorialType::Item)
        return { "", "" };
    const auto [group, level] = MergeDataManager::ParseMergeId(item);
    const auto& items = *MergeDataManager::Instance();
    const auto& settings = *MergeBaseSettingData::Instance;
    if (const auto* special = items.GetSpecialConfig(group, level))
        switch (special->item) {
        case Special::Refill:
            return { "AddBoard", FilledText("UIMergeItemBar_Additional", settings.RefillCharges(level)) };
        case Special::Scissor:
            return { "ScissorBoard", FilledText("UIMergeItemBar_Scissors_Short") };
        case Special::CopyCam:
            return { "CopyCamera", FilledText("UIMergeItemBar_CopyCamMax", settings.HighestCopy(level) + 1) };
        case Special::InfiniteHeart:
            return { "InfiniteEnergy",
                FilledText("UIMergeItemBar_InfiniteHeart", (settings.infiniteEnergyDuration + 59) / 60) };
        default:
            return { "", "" };
        }
    const auto* worth = items.GetCollectConfig(group, level);
    if (!worth)
        return { "", "" };
    if (level < items.GetGroupMaxLevel(group))
        return { "ResBoard", FilledText("UITutorial_Resource") };
    return { "ResBoard",
        FilledText("UIMergeItemBar_SpItemMax", worth->count,
            FilledText("UIMergeItemBar_" + std::string(EnumName(worth->type)))) };
}
