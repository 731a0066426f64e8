#include "board_panels/UIMergeItemInfo.h"

#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board_panels/merge_item_info/ItemCells.h"
#include "common_ui/UIGameTips.h"
#include "engine/text/Text.h"
#include "engine/widgets/Layout.h"
#include "framework/App.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shop/FlashSalesManager.h"
#include "shop/UIShop.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <utility>

namespace {
constexpr int ChainCells = 16, OtherCells = 8;
constexpr float BoostTipSeconds = 3;

// Shows an entry in each cell, as far as both go, and hides the other cells.
template <class Cells, class Entries, class Show>
void Fill(const Cells& cells, const Entries& entries, const Show& show)
{
    for (std::size_t i = 0; i < cells.size(); ++i)
        if (i < entries.size())
            show(*cells[i], entries[i], i);
        else
            cells[i]->Hide();
}
}

UIMergeItemInfo::UIMergeItemInfo() = default;
UIMergeItemInfo::~UIMergeItemInfo() = default;

void UIMergeItemInfo::OnCreate()
{
    title = Find<Text>("Title");
    buttonBack = Find<Node>("ButtonBack");
    emptyImg = Find<Node>("ImageEmpty");
    imageFrame = Find<Node>("ImageFrame");
    containsListView = Find<Node>("ContainsListView");
    fromListView = Find<Node>("FromListView");
    btnView = Find<Node>("BtnView");
    btnFlashSale = Find<Node>("BtnFlashSale");
    btnTips = Find<Node>("BtnTips");
    mergeItems = MakeCells<UIMergeItem>("Item", ChainCells);
    containItems = MakeCells<UIContainItem>("Contain", OtherCells);
    fromItems = MakeCells<UIFromItem>("From", OtherCells);
    AddClickEvent("ButtonBack", [this] { OnClickBack(); });
    AddClickEvent("BtnFlashSale", [this] { OnClickFlashSale(); });
    AddClickEvent("BtnTips", [this] { OnClickTips(); });
}

template <class Cell>
std::vector<std::unique_ptr<Cell>> UIMergeItemInfo::MakeCells(const char* name, int count)
{
    std::vector<std::unique_ptr<Cell>> cells;
    for (int i = 1; i <= count; ++i)
        cells.push_back(std::make_unique<Cell>(Find<Node>(name + std::to_string(i)), *this));
    return cells;
}

void UIMergeItemInfo::SetItem(int groupId, int mergeLevel, bool forceShow, bool fromGame)
{
    if (!UIWindowManager::Instance()->IsCovered(*this))
        visitBelow.reset();
    else if (!visitBelow)
        visitBelow = visit;
    visit = { .fromGame = fromGame };
    ShowItem(groupId, mergeLevel, forceShow);
}

void UIMergeItemInfo::OnPreShow()
{
    if (!visitBelow || UIWindowManager::Instance()->IsCovered(*this))
        return;
    visit = *std::exchange(visitBelow, {});
    ShowItem(visit.group, visit.level, visit.forceShow);
}

void UIMergeItemInfo::ShowItem(int groupId, int mergeLevel, bool forceShow)
{
    visit.group = groupId;
    visit.level = mergeLevel;
    visit.forceShow = forceShow;
    title->SetValue(
        LocalizationManager::GetLocalizationStr(MergeDataManager::Instance()->GetItemNickName(visit.group)));
    buttonBack->SetActive(!visit.before.empty());
    emptyImg->SetActive(visit.before.empty());
    ShowChain();
    ShowContents();
    ShowSources();
    ShowShortcuts();

    Layout::Rebuild(Transform());
    if (visit.level >= 0 && visit.level < ChainCells)
        imageFrame->SetPosition(mergeItems[visit.level]->Transform()->Position());
}

void UIMergeItemInfo::ShowChain()
{
    const int maxLevel = MergeDataManager::Instance()->GetGroupMaxLevel(visit.group);
    for (int level = 0; level < ChainCells; ++level)
        if (level <= maxLevel)
            mergeItems[level]->Show(visit.group, level, maxLevel, visit.level, visit.forceShow);
        else
            mergeItems[level]->Hide();
}

void UIMergeItemInfo::ShowContents()
{
    const auto& items = *MergeDataManager::Instance();
    const auto* gift = items.GetGiftConfig(visit.group, visit.level);
    const auto* producer = items.GetContainerConfig(visit.group, visit.level);
    containsListView->SetActive(gift || producer);
    if (!gift && !producer)
        return;
    const auto& products = gift ? gift->products
        : producer->isAuto      ? producer->autoProducts
                                : producer->products;
    Fill(containItems, products, [](auto& cell, const MergeData::ProductItem& product, std::size_t) {
        const auto [group, level] = MergeDataManager::ParseMergeId(product.mergeId);
        cell.Show(group, level);
    });
}

// A gift tells only what is in it.
void UIMergeItemInfo::ShowSources()
{
    const auto& items = *MergeDataManager::Instance();
    std::vector<int> sources;
    if (!items.GetGiftConfig(visit.group, visit.level))
        sources = items.GetFromList(visit.group, visit.level, false);
    std::ranges::sort(sources);
    fromListView->SetActive(!sources.empty());
    Fill(fromItems, sources, [](auto& cell, int id, std::size_t i) {
        const auto [group, level] = MergeDataManager::ParseMergeId(id);
        cell.Show(group, level, i == 0);
    });
}

void UIMergeItemInfo::ShowShortcuts()
{
    const MergeLogic& board = *MergeLogic::Instance();
    const int id = MergeDataManager::GetMergeId(visit.group, visit.level);
    const bool isForSale = FlashSalesManager::IsActive()
        && (FlashSalesManager::HasCollectItem(id) || FlashSalesManager::HasCollectSubItem(id));
    const bool isOnBoard = board.IsPlaying() && !board.IsBagOpen() && !board.hints.GetTipPosition(id).empty();
    btnFlashSale->SetActive(isForSale);
    btnTips->SetActive(isOnBoard);
    btnView->SetActive(visit.fromGame && (isForSale || isOnBoard));
}

void UIMergeItemInfo::PopItemInfo(int groupId, int mergeLevel)
{
    if (MergeDataManager::Instance()->IsAvailableItem(visit.group, visit.level))
        visit.before.push_back(MergeDataManager::GetMergeId(visit.group, visit.level));
    ShowItem(groupId, mergeLevel, false);
}

void UIMergeItemInfo::OnClickBack()
{
    const auto [group, level] = MergeDataManager::ParseMergeId(visit.before.back());
    visit.before.pop_back();
    ShowItem(group, level, false);
}

void UIMergeItemInfo::OnClickFlashSale()
{
    CurrentUI().PopSub<UIShop>();
}

// Points at the cells of the board that lead to the item.
void UIMergeItemInfo::OnClickTips()
{
    CurrentUI().ClosePop();
    MergeLogic& board = *MergeLogic::Instance();
    if (board.IsBagOpen())
        return;
    const int id = MergeDataManager::GetMergeId(visit.group, visit.level);
    const auto cells = board.hints.GetTipPosition(id);
    for (const Position cell : cells) {
        board.PlayContainerHelp(cell, false);
        GameAudioManager::PlaySound("sound_tasktip");
    }
    // Boosted producers never give the first of a chain.
    if (visit.level == 0 && board.IsBoosterMode()
        && GameUtils::IsBaseContainer(MergeHints::GetFromContainer(id)))
        UIGameTips::ShowLocalizationTips("UIMergeItemInfo_Boosted", BoostTipSeconds);
    if (!cells.empty() && App::StartPerDayLogic("LogedClickCollectItem")) {
        QuillvanePlugin::GA.LogEvent("ClickTip");
        QuillvanePlugin::Firebase.LogEvent("ClickTip");
    }
}
