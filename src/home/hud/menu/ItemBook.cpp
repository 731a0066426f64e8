#include "home/hud/menu/ItemBook.h"

#include "board/MergeLogic.h"
#include "engine/text/Text.h"
#include "engine/widgets/LoopList.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "home/hud/menu/BookItem.h"
#include "merging/MergeDataManager.h"
#include "ui/UIWindow.h"

#include <algorithm>

namespace {
constexpr int MostLevels = 16, ItemsInLine = 4;
constexpr float TitleHeight = 100, LineHeight = 236; // with what lies between them

int CountLevels(int group)
{
    return std::clamp(MergeDataManager::Instance()->GetGroupMaxLevel(group) + 1, 0, MostLevels);
}

bool HasReward(int group)
{
    for (int level = 0; level < CountLevels(group); ++level)
        if (MergeLogic::Instance()->GetUserMergedInfo(group, level) == BookState::Merged)
            return true;
    return false;
}

// The template has the first one.
Node& Place(Node& items, int level)
{
    while (items.ChildCount() <= level)
        items.Child(0)->CopyTo(&items);
    return *items.Child(level);
}
}

ItemBook::ItemBook(Node* newView)
    : view(newView)
    , list(AppExtensions::FindComponent<LoopList>(newView, "ManualScroll"))
{
    list->SetRowHeight([this](int position) { return RowHeight(position); });
    list->SetFillRow([this](Node& row, int position) { FillRow(row, position); });
}

void ItemBook::Show(ItemManualManager::Page page)
{
    view->SetActive(true);
    groups = ItemManualManager::Instance()->Groups(page);
    list->Refill(static_cast<int>(groups.size()), FirstWithReward());
}

void ItemBook::Hide()
{
    view->SetActive(false);
}

int ItemBook::FirstWithReward() const
{
    const auto found = std::ranges::find_if(groups, HasReward);
    return found == groups.end() ? 0 : static_cast<int>(found - groups.begin());
}

float ItemBook::RowHeight(int position) const
{
    const int lines
        = (CountLevels(groups[static_cast<std::size_t>(position)]) + ItemsInLine - 1) / ItemsInLine;
    return TitleHeight + LineHeight * static_cast<float>(lines);
}

void ItemBook::FillRow(Node& row, int position) const
{
    const int group = groups[static_cast<std::size_t>(position)];
    const auto* config = MergeDataManager::Instance()->GetMergeGroup(group);
    AppExtensions::FindComponent<Text>(&row, "TextTitle")
        ->SetValue(LocalizationManager::GetLocalizationStr(config ? config->name : ""));
    Node& items = *row.FindDeep("Items");
    const int count = CountLevels(group);
    for (int level = 0; level < std::max(count, items.ChildCount()); ++level) {
        Node& place = Place(items, level);
        place.SetActive(level < count);
        if (level < count)
            BookItem(place, group, level).Show();
    }
}
