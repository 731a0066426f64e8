#pragma once

#include "events/battle_pass/BattlePassData.h"
#include "framework/SingleInstance.h"

#include <optional>
#include <string>

struct MergeRewards;
struct PurchaseOrder;

// The seasons of the battle pass. Merges drop stamps; collected ones raise the level of the season, and each
// level has a reward for everybody and one for those with the ticket. What was reached but not taken when a
// season ends, is paid at its end window.
//
// A season is known by its end. So a clock that was set forward and back again finds each season as it was
// left: none is paid twice, and no ticket is lost.
class BattlePassManager : public SingleInstance<BattlePassManager> {
public:
    static constexpr std::string_view Bundle = "ui/ui_battlepass";
    static constexpr int PurchaseCode = 18; // of the ticket
    static constexpr int TicketEnergy = 50; // it brings so much at once, and room for as much more

    BattlePassManager();

    static bool IsOpenAble();
    bool IsActive() const { return IsOpenAble(); }
    static bool HasWindows(); // its content may still be on its way
    static bool IsShown() { return IsOpenAble() && HasWindows(); }
    void OnUpdate(); // once a second
    void SettlementOldUserData(); // pays a season that is over, and begins the next one
    void ReloadOnSyncToClient() { LoadUserData(); } // the save was replaced
    static void PerDayLogic();

    // --- The season ---
    static Ticks SeasonEnd(); // by the calendar
    const BattlePassData* CurrentData() const { return season ? &*season : nullptr; } // null before the first
    void OnGetExp(int points);
    bool FinishPass() const { return season && season->IsFinished(); } // at its last level
    bool IsPaidUser() const { return season && season->paid; }
    int WaittingCollectRewardCount() const; // rewards that can be taken now
    float GetLevelProgress() const; // to the next level
    std::string GetDeltaTime(bool showDay) const; // until the end of the season

    // Level and experience at some moment.
    struct Progress {
        int level = -1, exp = -1;
        float Share() const; // of the way to the next level
    };
    const Progress& BeforeLastPoints() const { return beforeLastPoints; }
    float GetTmpProgress() const { return season ? beforeLastPoints.Share() : 0; } // then
    // The player has not seen yet how he rose from here. Its window asks once and shows it.
    bool WaittingPlayLevelUpEffect() const { return climb.has_value(); }
    Progress ShownProgress() const; // what he saw last
    void OnPlayLevelUpEffect() { climb.reset(); }

    // --- Rewards ---
    static const MergeRewards* GetRewardByLv(int lv, bool free);
    // The player has it, and the reward batch shows it. Null when there is none to be had.
    const MergeRewards* AcceptReward(int lv, bool free);
    bool HasSettlement() const { return !settlementReward.empty() || !settlementVipReward.empty(); }
    void AcceptSettlementRewards(); // of seasons that are over

    // --- Its window shows itself once a day, and after a new level ---
    bool NeedPopTipWindow() const;
    static void OnPopTipWindow();

    // --- The ticket (battle_pass/Ticket.cpp) ---
    bool CanBuyTicket() const { return IsShown() && season && !season->paid; }
    static void BuyTicket(const std::string& purchaseSource);
    // For ShopManager: what the buyer gets at once, and what else the sale changes.
    static std::vector<MergeReward> TicketGoods();
    void OnSold(const PurchaseOrder& order);

    static int GetLogIndex(int lv); // of a level, for analytics: 0 to 3

private:
    void LoadUserData();
    void Save() const;

    bool IsSeasonOver() const;
    void EndSeason();
    void CountStampsOnBoard();
    void BeginSeason();
    bool SettleEnded();
    void Settle(BattlePassData& ended);
    void TryGetLosedReward() const;

    void CountPoints(int points);
    bool AddExp(int points); // true when a level was reached
    void OnFinishPass() const;
    static void ClearStamps();
    static void AnalyticsGetReward(int lv, bool free);
    static void LogWithLevel(std::string_view event, int level);

    bool HasTicket(Ticks end) const; // the season that ends then
    bool PayMissedSeason(Ticks end);
    static bool TakeTicketLeft();

    std::optional<BattlePassData> season;
    std::vector<BattlePassData> otherSeasons; // the newest last
    std::vector<MergeReward> settlementReward, settlementVipReward; // wait for the end window
    Progress beforeLastPoints;
    std::optional<Progress> climb;
};
