#pragma once

#include "framework/SingleInstance.h"
#include "shop/piggy_bank/PiggyBankRecord.h"
#include "shop/piggy_bank/PiggyBankSettingData.h"

#include <string>

class UIWindow;

// The piggy bank fills with diamonds while the player earns stars. He may buy what is in it, and gets a
// larger one. A bank whose time is over is offered once more when it is more than half full; otherwise it is
// emptied and becomes smaller.
class PiggyBankManager : public SingleInstance<PiggyBankManager> {
public:
    static constexpr std::string_view Bundle = "ui/ui_piggybank";
    PiggyBankManager();

    static bool IsOpenAble();
    bool IsActive() const { return IsOpenAble(); }
    static bool HasWindows(); // its content may still be on its way
    static bool IsShown() { return IsOpenAble() && HasWindows(); }
    void CheckData(); // once a second: ends a period that is over
    void ReloadOnSyncToClient(); // the save was replaced
    void ResetData(); // a new one
    void OnDev(int diamonds); // developers: puts them in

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
    // Its time is over, and this is the last chance.
    bool WaittingResetData() const { return isLastChance && !IsBeingBought(); }
    std::string PigSprite() const; // as full as it is
    static std::string PigSprite(int level, bool isFull);
    bool DiamondChanged() const { return diamondChanged; } // since its window was last shown

    void OnGetStar(int stars);

    // --- Buying ---
    void OnBuy();
    // For ShopManager. Of a purchase of which only the product is known: its diamonds, and the end of the bank
    // that they are taken from, or 0.
    int DiamondsOf(int purchaseCode) const;
    Ticks EndOf(int purchaseCode) const;
    void OnSold(int purchaseCode, const PurchaseOrder& order); // before the save: the next level
    int LastBuyCount() const { return lastBuyCount; } // diamonds of the last purchase
    bool IsBuyingMaxLevel() const { return isBuyingMaxLevel; } // which brought no larger one

    void LevelDown(); // the player lets the last chance go
    void RefreshView(); // shows a change everywhere, and closes its window

    bool IsWorthOffering() const; // at least half full
    // Its offer: at the top level the main window sells it, below that the one that shows the next level.
    void PopWindow(bool asSubWindow) const;
    UIWindow& OfferWindow() const;

    // --- Its windows show themselves once a day ---
    void OnPopTipWindow(); // the offer is about to show
    bool NeedPopTipWindow() const;
    void OnPopFullWindow(); // the news that it is full
    bool NeedPopFullWindow() const;
    static void ResetPopFull(); // the player lacks diamonds: the news may come again
    static void PerDayLogic();

private:
    using Level = PiggyBankSettingData::PiggyBankLevel;

    const Level& CurrentConfig() const;
    void LoadData();
    void PutIn(int diamonds);
    bool IsBeingBought() const; // or was, and its diamonds are still to come
    void OfferLastChance();
    void ShowPurchase();
    static void RefreshButtons();
    bool IsFull() const;

    PiggyBankRecord record;
    bool diamondChanged = false;
    bool isLastChance = false;
    int lastBuyCount = 0;
    bool isBuyingMaxLevel = false;
};
