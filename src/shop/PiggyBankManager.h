#pragma once

#include "framework/SingleInstance.h"

#include <string>

// The piggy bank fills with diamonds while the player earns stars. He may buy what is in it, and gets a
// larger one. A bank whose time is over is offered once more when it is more than half full; otherwise it is
// emptied and becomes smaller.
class PiggyBankManager : public SingleInstance<PiggyBankManager> {
public:
    PiggyBankManager();

    static bool IsOpenAble();
    bool IsActive() const { return IsOpenAble(); }
    void CheckData(); // once a second: ends a period that is over
    void ReloadOnSyncToClient(); // the save was replaced

    // --- What it holds; 0 before it has opened ---
    int CurrentLevel() const; // from 0
    bool IsMaxLevel() const;
    int CurDiamond() const;
    int CurMinDiamond() const; // from here on it is offered
    int CurMaxDiamond() const;
    int NextMaxDiamond() const; // of the next level
    float CurProgress() const; // 1 when it is full
    int CurPurchaseId() const; // code of the store product
    float CurDiscount() const;
    std::string GetTimeString() const; // that is left
    bool WaittingResetData() const; // its time is over, and this is the last chance
    bool DiamondChanged() const; // since its window was last shown

    void OnGetStar(int stars);

    // --- Buying ---
    void OnBuy();
    // For ShopManager: the diamonds of a purchase of which only the product is known, and before the save the
    // next level. `diamonds` were sold; what came in since then stays.
    int DiamondsOf(int purchaseCode) const;
    void OnSold(int diamonds);
    int LastBuyCount() const; // diamonds of the last purchase
    bool IsBuyingMaxLevel() const; // which was made at the top level

    void LevelDown(); // the player lets the last chance go
    void RefreshView(); // shows a change everywhere, and closes its window

    // --- Its windows show themselves once a day ---
    void OnPopTipWindow(); // the offer is about to show
    bool NeedPopTipWindow() const;
    void OnPopFullWindow(); // the news that it is full
    bool NeedPopFullWindow() const;
    static void ResetPopFull(); // the player lacks diamonds: the news may come again
    static void PerDayLogic();
};
