/*
 * Fills a board's cells with rewards, sets the price on its buy button and plays the effects of a
 * finished sale. ShowGoods hides the cells first and then shows those it has a reward for, so a
 * board can be filled again with other goods. The effects move a copy of the picture, and
 * ShowWaiting adds a sound and a tip to what ShowClaimed does.
 */
#include "shop/shop_view/Goods.h"

#include "common_ui/NumberEffect.h"
#include "common_ui/UIGameTips.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/GameDebug.h"
#include "shop/DiscountGroup.h"
#include "ui/AgileManager.h"

#include <fmt/format.h>

namespace {
constexpr int ItemCells = 6;

std::string ItemCell(int index)
{
    return fmt::format("Item_{}", index);
}

void Show(const Ref<Node>& cell, std::string_view text, const std::string& count)
{
    cell->SetActive(true);
    cell->FindDeep(text)->Get<Text>()->SetValue(count);
}
}

void ShowGoods(const Node& board, const std::vector<MergeReward>& goods)
{
    using enum MergeReward::RewardType;
    board.FindDeep("DiamondIcon")->SetActive(false);
    board.FindDeep("HeartIcon")->SetActive(false);
    for (int i = 0; i < ItemCells; ++i)
        board.FindDeep(ItemCell(i))->SetActive(false);

    // Counts the item cells in use: the first item goes to Item_0, the sixth to Item_5, and a
    // seventh falls through to the log.
    int items = 0;
    for (const MergeReward& reward : goods)
        if (reward.type == Diamond)
            Show(board.FindDeep("DiamondIcon"), "DiamondCount", NumberEffect::ToText(reward.count));
        else if (reward.type == Heart)
            Show(board.FindDeep("HeartIcon"), "HeartCount", NumberEffect::ToText(reward.count));
        else if (reward.type == MergeItem && items < ItemCells) {
            const Ref<Node> cell = board.FindDeep(ItemCell(items++));
            AppExtensions::SetSprite(cell->FindDeep("Icon")->Get<Image>(), reward.GetRewardIcon());
            Show(cell, "Count", reward.GetCountStr());
        } else
            GameDebug::LogError("Shop", "A gift has more than it can show: {}", reward.GetRewardIcon());
}

void ShowPrice(const Node& board, int purchaseCode)
{
    board.FindDeep("BuyBtn")->Get<DiscountGroup>()->SetProduct(purchaseCode);
}

void ShowClaimed(const Node& picture, Action onComplete)
{
    const Ref<Node> copy = picture.CopyTo(picture.Parent());
    // The callback holds its own reference to the copy and tests it after onComplete, because the
    // node may be gone by then.
    AgileManager::Mode2("UIBattlePass_ClaimReward", copy)
        .OnAllComplete([copy, onComplete = std::move(onComplete)] {
            onComplete();
            if (copy)
                copy->Destroy();
        })
        .Play();
}

void ShowWaiting(const Node& picture)
{
    ShowClaimed(picture);
    GameAudioManager::PlaySound("sound_buy");
    UIGameTips::ShowLocalizationTips("UIShopView_Waits");
}
