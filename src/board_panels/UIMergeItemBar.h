#pragma once

#include "board/UserMergeData.h"
#include "board_panels/UIItemBar.h"
#include "events/week_challenge/WeekChallengeSettingData.h"
#include "framework/FlowManager.h"
#include "framework/tools/EverySecond.h"

#include <vector>

// The main board's bar. It tells of bag cells, baskets and the booster, too, and its tabs lead to the banners
// of timed events. It is defined by duty in board_panels/merge_item_bar/.
class UIMergeItemBar final : public UIItemBar {
public:
    // What the tabs lead to: the item board and the banners.
    enum class BannerType { MergeItem, BP, WeekChallenge, Race };

    // Parts of the bar.
    class TabObject;
    class BasketContainerObj; // a producer in a basket
    class UIBattlePassItem;
    class UIWeeklyItem;
    class UIMergeRaceItem;

    UIMergeItemBar();
    ~UIMergeItemBar() override;

    // --- The selected item (Selection.cpp) ---
    void SetSelectPos(Position cell, bool hideBoard) override;
    void SetSelectItem(int mergeId); // one that is not on the board
    void OnTaskFinish() { }

    // --- Tabs (Tabs.cpp) ---
    // While a sequence runs on a banner, only a forced change is made.
    void ChangeType(BannerType type, bool refresh, bool forceChange);
    bool LockChangeType() const { return flowManager.IsRunning(); }
    void RefreshBpTab();
    void RefreshWeeklyTab();
    void TakeRewardOfDay(); // for the first ladder of tasks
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
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
    void RefreshWhatEnded(); // days and seasons, on their banners

    // --- Selection.cpp ---
    MergeBoard* FindBoard() const override;
    void SelectCell() override;
    void ForgetDrawn() override;
    void SetMidBoardType(MidBoardType type);

    // --- Drawing.cpp, Buttons.cpp, Prices.cpp ---
    void DrawBagUnlock();
    void ShowLockIcon();
    void DrawNormal(const FrontStr& front) override;
    void DrawContainer(const FrontStr& front) override;
    std::string GetName() const override;
    std::string_view EmptyText() const override;
    void BindOwnButtons();
    void SetButton(
        BtnType type, const std::string& btnContent = {}, const std::string& subBtnContent = {}) override;
    bool CanSell() const override;
    int GetGiftTimePrice() const override;
    int GetContainerTimePrice(Ticks end) const override;
    int GetBuyBubblePrice(int group, int level) const override;
    bool IsBubbleForAds(int group) const override;
    bool CanSkip() const override;

    // --- Actions.cpp ---
    int GetInfoItem() const override;
    void RemoveSelectItem();
    void RemoveItem();
    void GetRemovedItemBack();
    void UnlockBag();
    void OnClickInfoBig() override;
    void OnClickBreakBubble();
    void OnUseInfiniteHeart();

    // --- BlockTip.cpp ---
    void BindOwnTips();
    TipOffer ChooseTip(BtnType type) const override;
    TipOffer ContainerTip() const;
    bool IsBestInfiniteHeart() const;
    void OnClickUseItem();
    static void ProcessRefill(Position itemPos, Position targetPos, int level, bool itemFromBag);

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
    void ShowOpenTabs();
    void RefreshBanner(BannerType type);

    // --- Sequences.cpp ---
    bool AllBpTransFinishBefore() const;
    void FlyCollectedBP();
    void OnBPArrived(Action onComplete);
    void EndCollectBP();
    void ShowChallenge(const WeekChallengeSettingData::ChallengeItem& challenge, Action onAllComplete);

    // --- Item board ---
    int itemId = -1; // of SetSelectItem
    MidBoardType curMidBoardType = MidBoardType::None;
    bool isBagDrawn = false; // what is drawn belongs to the bag
    Ref<Node> itemBoard, bg, buttonGroup;
    Ref<Image> imageUnlockBag;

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
    EverySecond tabsSecond; // which events are open
    std::vector<Ref<Node>> waittingBpTrans; // battle pass items that wait to fly
    int finishedBeforeCount = 0; // those of them that are ready
};
