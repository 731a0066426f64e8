#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "framework/SingleInstance.h"
#include "shop/piggy_bank/PiggyBankSettingData.h"

#include <optional>
#include <string>

class UIWindow;
struct PurchaseOrder;

// The piggy bank as it is saved.
struct PiggyBankUserData {
    int currentLevel = 0;
    Ticks endTick = 0; // of its period; local
    int currentDiamond = 0;
    JSON_FIELDS(PiggyBankUserData, currentLevel, endTick, currentDiamond)
};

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
    bool WaittingResetData() const { return isLastChance; } // its time is over, and this is the last chance
    std::string PigSprite() const; // as full as it is
    static std::string PigSprite(int level, bool isFull);
    bool DiamondChanged() const { return diamondChanged; } // since its window was last shown

    void OnGetStar(int stars);

    // --- Buying ---
    void OnBuy();
    // For ShopManager: the diamonds of a purchase of which only the product is known, and before the save the
    // next level. `diamonds` were sold; what came in since then stays. So does a bank that they are not from.
    int DiamondsOf(int purchaseCode) const;
    bool IsFromHere(const PurchaseOrder& order) const; // not from another save's
    void OnSold(int purchaseCode, int diamonds, bool isFromHere = true);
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

    static int TopLevel();
    const Level& CurrentConfig() const;
    void LoadData();
    void SaveData() const;
    void Empty(int newLevel, int diamonds = 0); // for a whole new period
    void PutIn(int diamonds);
    void OfferLastChance();
    static bool IsTimeOf(const PiggyBankUserData& bank);
    void ShowPurchase();
    static void RefreshButtons();
    bool IsFull() const;
    // Only newer content has a bank of this level. It is shown as the largest that there is, and kept as it is.
    bool IsUnknown() const;

    std::optional<PiggyBankUserData> userData; // none before it opens
    std::optional<PiggyBankUserData> other; // the one before, if nobody has bought it
    bool diamondChanged = false;
    bool isLastChance = false;
    int lastBuyCount = 0;
    bool isBuyingMaxLevel = false;
};
