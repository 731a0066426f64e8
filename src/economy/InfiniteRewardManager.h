#pragma once

#include "engine/core/Action.h"
#include "framework/SingleInstance.h"
#include "merging/MergeReward.h"

#include <string>
#include <vector>

// The infinite reward, a ladder of presents that never ends and begins anew each day. The player sees the next
// slots and takes the first one: two are free, every third one is had for an advert or, by players who buy
// now and then, for money.
class InfiniteRewardManager : public SingleInstance<InfiniteRewardManager> {
public:
    static constexpr std::string_view Bundle = "ui/ui_infinitereward";
    static constexpr const char* GET_COUNT = "InfiniteReward_GetCount";
    static constexpr const char* POP_PERDAY = "InfiniteReward_Pop_Perday";
    static constexpr const char* TIME_KEY = "InfiniteRewardTime";
    static constexpr const char* ADS_KEY = "GetInfiniteReward";
    static constexpr const char* EVENT_TAG = "InfiniteReward";
    static constexpr const char* DB_LastRewardTicks_InfiniteReward = "LastRewardTicks_InfiniteReward";
    static constexpr const char* DB_HasAnalyticsOpen_InfiniteReward = "HasAnalyticsOpen_InfiniteReward";

    struct InfiniteRewardItem {
        std::vector<MergeReward> rewards;
        bool IsFreeItem = false;
        bool IsPayItem = false; // bought when it is not free; otherwise it is had for an advert
        int purchaseId = 0; // code of the product
    };

    InfiniteRewardManager();

    static bool IsOpenAble();
    static bool IsActive() { return IsOpenAble(); }
    static bool IsShown(); // its content is there, too

    // --- Today ---
    static int GotRewardCount(); // slots taken
    static bool PopedToday(); // its window was shown
    static void SetPopedToday();
    static bool WatchedAdsToday();
    static void PerDayLogic(); // at midnight, or at the first start after it
    static std::string GetCountDown(); // to midnight, wherever he has flown
    void OnInit(); // builds the slots: on a new day, and when the save was replaced
    void OnUpdate(); // once a second

    // --- The slots ---
    static constexpr int SlotCount = 6;
    const InfiniteRewardItem& GetInfiniteRewardItem(int index) const; // from 0, which is the one to take
    bool FreeReward() const { return GetInfiniteRewardItem(0).IsFreeItem; }
    MergeReward FirstReward() const; // of the first slot

    // --- Taking the first one ---
    void TakeReward(); // its rewards are credited, and the ladder moves on
    static bool CanWatchAds();
    static void TrackAdsEvent(); // an advert is offered
    void OnWatchedAds(const InfiniteRewardItem& item); // for this slot, to its end
    void OnBuyItem(Action onGiven);
    // For ShopManager: the goods of a slot of which only the product is known, and what its sale changes.
    static std::vector<MergeReward> GoodsOf(int purchaseCode);
    void OnSold(int purchaseCode);

private:
    static void BeginDay();
    static InfiniteRewardItem MakeItem(int index);
    static InfiniteRewardItem MakePaidItem(int index);
    static void TryAnalyticsStart();
    static void AnalyticsGetReward();
    static void Give(const InfiniteRewardItem& item);
    void OnGetReward();

    std::vector<InfiniteRewardItem> items; // the next slots
};
