#include "economy/ItemManualManager.h"
#include "economy/EconomyTest.h"
#include "economy/MergeItemSortSettingData.h"

namespace {

using Page = ItemManualManager::Page;

class ItemManualManagerTest : public EconomyTest {
protected:
    ItemManualManagerTest()
    {
        MergeItemSortSettingData::Instance = std::make_shared<MergeItemSortSettingData>();
        UseRewards(true);
    }
    static void UseRewards(bool isOn)
    {
        ModuleSwitch::Instance->ManualReward = {};
        ModuleSwitch::Instance->ManualReward.cloudKey = "ManualReward";
        ModuleSwitch::Instance->ManualReward.state = isOn;
    }
    static std::string Counts(const ItemManualManager& book)
    {
        return fmt::format("{} {} {} {}", book.Count(Page::Normal), book.Count(Page::Container),
            book.Count(Page::Gift), book.Count(Page::Booster));
    }
};

TEST_F(ItemManualManagerTest, CountsWhatWaitsOnEachPage)
{
    MergeItemSortSettingData::Instance->container = { 3, 4 }; // 4 is an ordinary item, too
    for (const auto& [item, state] : { std::pair { 400, 1 }, { 401, 2 }, { 402, 2 }, { 403, 3 }, { 301, 2 } })
        board->SetUserMergedInfo(item / 100, item % 100, state);
    ItemManualManager book;
    book.LoadData();
    EXPECT_EQ(Counts(book), "2 1 0 0");

    int changes = 0;
    book.OnClaimDataChange.Add([&changes] { ++changes; });
    board->SetUserMergedInfo(3, 2, 2);
    board->SetUserMergedInfo(4, 1, 3);
    board->SetUserMergedInfo(4, 1, 3); // claimed already
    EXPECT_EQ(Counts(book), "1 2 0 0");
    EXPECT_EQ(book.TotalCount(), 3);
    EXPECT_EQ(changes, 2);

    UseRewards(false);
    book.LoadData();
    EXPECT_EQ(book.TotalCount(), 0);
    board->SetUserMergedInfo(4, 5, 2);
    EXPECT_EQ(book.TotalCount(), 0);
}
}
