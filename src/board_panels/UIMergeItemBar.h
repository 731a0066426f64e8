#pragma once

#include "board/UserMergeData.h"
#include "events/WeekChallengeSettingData.h"
#include "framework/FlowManager.h"
#include "ui/UIWindow.h"

#include <vector>

class ClipPlayer;
class Image;
class Text;

// The bar under the board, which tells about the selected item and what can be done with it. Its tabs lead to
// the banners of timed events. It is defined by duty in board_panels/merge_item_bar/.
class UIMergeItemBar final : public UIWindow {
public:
    // What the tabs lead to: the item board and the banners.
    enum class BannerType { MergeItem, BP, WeekChallenge, Race };

    // Parts of the bar.
    class TabObject;
    class BlockTipBoard; // the bubble at the selected cell, which offers the quick way
    class BasketContainerObj; // a producer in a basket
    class UIBattlePassItem;
    class UIWeeklyItem;
    class UIMergeRaceItem;

    UIMergeItemBar();
    ~UIMergeItemBar() override;

    // --- The selected item (Selection.cpp) ---
    // Shows what a cell holds now, or nothing when it lies off the board. The tip bubble at the cell shows
    // unless `hideBoard`.
    void SetSelectPos(Position cell, bool hideBoard);
    void SetSelectItem(int mergeId); // one that is not on the board
    void OnTaskFinish() { }

    // --- Tabs (Tabs.cpp) ---
    // While a sequence runs on a banner, only a forced change is made.
    void ChangeType(BannerType type, bool refresh, bool forceChange);
    bool LockChangeType() const { return flowManager.IsRunning(); }
    void RefreshBpTab();
    void RefreshWeeklyTab();
    void RefreshRaceTab();

    // --- Progress of events, played on their banners one after another (Sequences.cpp) ---
    // A battle pass item, which is still in its cell, flies to the battle pass.
    void OnCollectBP(Node* from, Position cell);
    void OnFinishDayChallenge(const WeekChallengeSettingData::ChallengeItem& challenge, Action onAllComplete);
    void StartRaceFlow();
    void RefreshMergeRaceBoard();

    // --- Energy booster (Booster.cpp) ---
    void FTUEChangeBooster(); // the tutorial has switched it
    Vec3 GetBoosterButtonPos() const;

    // --- Basket (Basket.cpp) ---
    void RefreshBasketBoard();

private:
    // What is selected in place of a cell while the booster's board is shown.
    static constexpr Position BoosterUsePos { -10, -10 };

    enum class MidBoardType {
        None, // to be drawn anew
        Empty,
        Booster, // the energy booster is selected
        Normal, // an item, or a bag cell that can be opened now
        Basket
    };
    // What stands in the selected cell.
    enum class NormalBoardType {
        None, // to be drawn anew
        BagUnlock,
        Gift,
        UnlockGift, // its unlocking runs
        Bubble,
        SpecialItem,
        CollectItem,
        Normal,
        AutoContainerCD,
        ContainerCD,
        ContainerNormal
    };
    enum class TimeType { None, Hide, Gift, Bubble, AutoContainer, Container };
    // Sets of buttons.
    enum class BtnType {
        Empty,
        SkipCd,
        WatchAd,
        OpenNow,
        Unlock,
        Cell,
        Sell,
        Remove,
        Undo,
        UnlockBag,
        CellAndWatchAD,
        SellAndSkipCd,
        SkipCdAndWatchAd,
        OpenNowAndWatchAd,
        UnlockBagAds,
        Tutorial,
        Booster,
        SellAndBooster,
        SellAndTutorial
    };
    // How an item's level is written.
    struct FrontStr {
        std::string text;
        bool isMax = false;
    };
    // A button with the text that changes, if it has one.
    struct Control {
        Ref<Node> button;
        Ref<Text> text;
    };
    // What the tip bubble offers: one of its panels, and in it one of its buttons. Without a panel, nothing.
    struct TipOffer {
        std::string_view panel, button;
        bool isLong = false;
    };

    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;

    // --- Selection.cpp ---
    void SelectCell();
    void Reselect() { SetSelectPos(selectPos, false); }
    void DrawAnew(); // also what is still of the same kind
    void ForgetDrawn();
    NormalBoardType GetNormalBoardType() const; // of the selected item
    void SetMidBoardType(MidBoardType type);

    // --- Drawing.cpp ---
    void SetNormalBoardType(NormalBoardType type);
    void DrawBagUnlock();
    void DrawSpecialItem(const FrontStr& front);
    void DrawCollectItem(const FrontStr& front);
    void DrawNormal(const FrontStr& front);
    void DrawContainer(const FrontStr& front);
    FrontStr GetFrontStr() const;
    static FrontStr GetFrontStr(int group, int level);
    void SetMidText(const std::string& levelText, const std::string& content, bool showItem);
    void ShowLockIcon();
    void SetInfoActive(bool isActive); // there is a chain to explain
    void ShowName(const std::string& name);
    std::string GetName() const;

    // --- Buttons.cpp ---
    void BindButtons();
    void SetButton(BtnType type, const std::string& btnContent = {}, const std::string& subBtnContent = {});
    bool CanSell() const; // or throw away
    int GetSellPrice() const;

    // --- Timers.cpp ---
    void SetTimeType(TimeType type);
    Ticks GetTimerEnd() const;
    void RefreshTime();
    bool HasBagTimer() const; // of a producer in the bag, which can't be skipped
    int GetTimerPrice() const;
    void DrawPrice();
    void OfferAd(
        BtnType type, const char* logicPoint, const std::string& btnContent, const std::string& adText = {});
    static void ReportAd(const char* logicPoint);
    std::string GetAdText() const;
    void ShowTimeLeft();
    static std::string TimeLeftText(Ticks end); // "1h5m30s"

    // --- Actions.cpp ---
    void OpenItemInfo();
    void RemoveSelectItem();
    void RemoveItem();
    void GetRemovedItemBack();
    void UnlockGift();
    void OpenGiftNow();
    void SkipCd();
    void UnlockBag();
    void OnClickInfoBig();
    void OnClickCell();
    void OnClickBreakBubble();
    void OnClickWatchAd();
    void OnCollectReward();
    void OnUseInfiniteHeart();
    void ShowAd(const char* logicPoint, Action onWatched);

    // --- BlockTip.cpp ---
    void BindBlockTip();
    void ShowBlockTipBoard(BtnType type);
    void HideBlockTipBoard();
    TipOffer ChooseTip(BtnType type) const;
    TipOffer ContainerTip() const;
    TipOffer TopLevelTip() const;
    // The producer that a refill item can charge there; null for none.
    static UserMergeData::MergeItemPtr GetRefillTarget(Position cell);
    void OnClickUseItem();
    static void ProcessRefill(Position itemPos, Position targetPos, int level, bool itemFromBag);
    static Vec3 ToUIWorld(Vec3 onBoard);

    // --- Booster.cpp ---
    void BindBooster();
    void RefreshBoosterBoard(bool withAnim);
    void RefreshBasketBoosterBoard();
    void PlayOnBooster(std::string_view clip) const;
    void OnClickBooster();
    void OnClickBasketBooster();

    // --- Basket.cpp ---
    void BindBasket();
    UserMergeData::ContainerBag* CurBag() const; // null when none is selected
    void SelectBasketItem(int index);
    void ShowBasketFront();
    void UpdateBasket();
    void OfferBasketSkip(const UserMergeData::MergeItemPtr& producer);
    void OnClickOneClickMergeAll();
    void OpenBasketInfo();

    // --- Tabs.cpp ---
    void MakeTabs();
    TabObject& Tab(BannerType type) const;
    void OnClickBpTab();
    void OnClickWeeklyTab();
    void OnClickRaceTab();
    void SetBoardActive(BannerType type, bool isActive);
    void RefreshBanner(BannerType type);

    // --- Sequences.cpp ---
    bool AllBpTransFinishBefore() const;
    void FlyCollectedBP();
    void OnBPArrived(Action onComplete);
    void EndCollectBP();
    void ShowChallenge(const WeekChallengeSettingData::ChallengeItem& challenge, Action onAllComplete);

    // --- Selection ---
    Position selectPos = Position::UnAvailablePos;
    UserMergeData::MergeItemPtr item; // the board's own; null when there is none
    int itemId = -1; // of SetSelectItem
    int price = -1; // diamonds; -1 while it is not known
    BtnType curBtnType = BtnType::Empty;
    MidBoardType curMidBoardType = MidBoardType::None;
    NormalBoardType curNormalBoardType = NormalBoardType::None;
    TimeType curTimeType = TimeType::None;
    Ticks timeTick = 0; // end of the timer that is shown
    bool timeShow = false;
    double nextTimeRefresh = 0; // in real seconds

    // --- Item board ---
    Ref<Node> itemBoard, bg, buttonGroup, frontImageBg, buttonInfo, infoMark, timeTransform, addItemTag;
    Ref<Text> textName, textItemInfo, textItemInfoLevel, textTime, addItemCount;
    Ref<Image> frontImage, imageUnlockBag;
    std::vector<Control> controls; // as listed in Buttons.cpp
    std::unique_ptr<BlockTipBoard> blockTip;

    // --- Booster and basket ---
    Ref<Node> boosterBoard, boosterOnBoard, boosterOffBoard, buttonBooster;
    Ref<Image> boosterOn, boosterOff;
    Ref<Node> basketBoosterOn, basketBoosterOff, buttonBasketBooster;
    Ref<Node> containerBagBoard, basketButtonGroup, defaultBasketObj;
    Ref<Node> organizeAllBtn, openBagUIBtn, buttonSubOpenUI;
    Ref<Image> basketFrontImg;
    int curBag = -1; // the basket's group; -1 when none is selected
    std::vector<std::unique_ptr<BasketContainerObj>> basketContainerObjs;

    // --- Tabs and events ---
    BannerType curType = BannerType::MergeItem;
    std::vector<std::unique_ptr<TabObject>> tabs; // by BannerType
    std::unique_ptr<UIBattlePassItem> bpItem;
    std::unique_ptr<UIWeeklyItem> weeklyItem;
    std::unique_ptr<UIMergeRaceItem> raceItem;
    FlowManager flowManager { "UIMergeItemBarFlowManager" };
    std::vector<Ref<Node>> waittingBpTrans; // battle pass items that wait to fly
    int finishedBeforeCount = 0; // those of them that are ready
};
