#pragma once

#include "common_ui/Novelty.h"
#include "merging/MergeBoard.h"
#include "ui/UIWindow.h"

#include <array>

class Image;
class Text;

// The bar under a board, which tells about the selected item and what can be done with it. Each board has one
// that derives from it. It is defined by duty in board_panels/item_bar/.
class UIItemBar : public UIWindow {
public:
    class BlockTipBoard; // the bubble at the selected cell, which offers the quick way

    ~UIItemBar() override;

    // Shows what a cell holds now, or nothing when it lies off the board. The tip bubble at the cell shows
    // unless `hideBoard`.
    virtual void SetSelectPos(Position cell, bool hideBoard);

protected:
    // What stands in the selected cell.
    enum class NormalBoardType {
        None, // to be drawn anew
        BagUnlock, // of the main board's bag
        Gift,
        UnlockGift, // its unlocking runs
        Bubble,
        SpecialItem,
        CollectItem,
        Normal,
        AutoContainerCD,
        ContainerCD,
        ContainerNormal,
        Empty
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
    enum class ButtonId {
        None,
        Sell,
        Remove,
        Undo,
        Unlock,
        OpenNow,
        SkipCd,
        WatchAD,
        Cell,
        BreakBubble,
        UnlockBag,
        InfoBig,
        Booster,
        Count
    };
    // How an item's level is written.
    struct FrontStr {
        std::string text;
        bool isMax = false;
    };
    // What the tip bubble offers: one of its panels, and in it one of its buttons. Without a panel, nothing.
    struct TipOffer {
        std::string_view panel, button;
        bool isLong = false;
        std::string advert {}; // what one brings, on a button that shows it
    };

    UIItemBar();
    void OnCreate() override;
    void OnUpdate() override;

    // --- What a board's bar has of its own ---
    virtual MergeBoard* FindBoard() const = 0; // null when it is over
    virtual void SelectCell(); // an item or nothing
    virtual void ForgetDrawn();
    virtual bool CanSell() const { return false; } // or throw away
    virtual void DrawNormal(const FrontStr& front);
    virtual void DrawContainer(const FrontStr& front);
    virtual std::string GetName() const; // of what is selected
    virtual std::string_view EmptyText() const; // its key: what is said while nothing is selected
    virtual int GetInfoItem() const; // whose chain the info button explains; -1 for none
    virtual void OnClickInfoBig();
    virtual TipOffer ChooseTip(BtnType type) const;
    // Diamonds for not waiting, and for what a bubble holds.
    virtual int GetGiftTimePrice() const;
    virtual int GetContainerTimePrice(Ticks end) const;
    virtual int GetBuyBubblePrice(int group, int level) const = 0;
    virtual bool IsBubbleForAds(int group) const = 0; // at the present price
    virtual bool CanSkip() const { return true; } // a producer's wait
    virtual std::string SkipCdPoint() const { return "SkipCD"; } // of the advert that shortens it

    // --- Selection.cpp ---
    MergeBoard& Board() const { return *FindBoard(); }
    void Reselect() { SetSelectPos(selectPos, false); }
    void DrawAnew(); // also what is still of the same kind
    NormalBoardType GetNormalBoardType() const; // of the selected item
    void DrawEmpty();

    // --- Drawing.cpp ---
    void SetNormalBoardType(NormalBoardType type);
    void DrawSpecialItem(const FrontStr& front);
    void DrawCollectItem(const FrontStr& front);
    FrontStr GetFrontStr() const;
    static FrontStr GetFrontStr(int group, int level);
    void SetMidText(const std::string& levelText, const std::string& content, bool showItem);
    void SetInfoActive(bool isActive); // there is a chain to explain
    void ShowName(const std::string& name);

    // --- Buttons.cpp ---
    void BindButton(ButtonId id, const char* button, const char* text, Action onClick);
    void BindButtons();
    virtual void SetButton(
        BtnType type, const std::string& btnContent = {}, const std::string& subBtnContent = {});
    int GetSellPrice() const;

    // --- Timers.cpp ---
    void SetTimeType(TimeType type);
    Ticks GetTimerEnd() const;
    void RefreshTime();
    int GetTimerPrice() const;
    void DrawPrice();
    void OfferAd(BtnType type, const std::string& logicPoint, const std::string& btnContent,
        const std::string& adText = {});
    static void ReportAd(const std::string& logicPoint);
    std::string GetAdText(std::string_view ifItEndsTheWait = "UIMergeItemBar_OpenNow") const;
    void ShowTimeLeft();
    static std::string TimeLeftText(Ticks end); // "1h5m30s"

    // --- Actions.cpp: one call of the board's rules, then another look at the cell ---
    void OpenItemInfo();
    void UnlockGift();
    void OpenGiftNow();
    void SkipCd();
    void OnClickCell();
    void OnClickWatchAd();
    void OnCollectReward();
    void ShowAd(const std::string& logicPoint, Action onWatched);

    // --- BlockTip.cpp ---
    void BindBlockTip();
    void AddPaidEvent(std::string_view tipButton, Action pay);
    void ShowBlockTipBoard(BtnType type);
    void HideBlockTipBoard();
    static Vec3 ToUIWorld(Vec3 onBoard); // the UI has a world of its own

    Position selectPos = Position::UnAvailablePos;
    BoardItemPtr item; // the board's own; null when there is none
    int price = -1; // diamonds; -1 while it is not known
    BtnType curBtnType = BtnType::Empty;
    NormalBoardType curNormalBoardType = NormalBoardType::None;
    TimeType curTimeType = TimeType::None;

    Ref<Node> frontImageBg, addItemTag;
    Ref<Image> frontImage;

private:
    // A button with the text that changes, if it has one.
    struct Control {
        Ref<Node> button;
        Ref<Text> text;
    };

    Ticks timeTick = 0; // end of the timer that is shown
    bool timeShow = false;
    double nextTimeRefresh = 0; // in real seconds
    static constexpr float PauseToRead = 0.6f; // a price beside the finger is easily overlooked
    Novelty quickOpening; // comes up below the finger that has unlocked a gift, for diamonds or an advert

    Ref<Node> buttonInfo, infoMark, timeTransform;
    Ref<Text> textName, textItemInfo, textItemInfoLevel, textTime, addItemCount;
    std::array<Control, static_cast<std::size_t>(ButtonId::Count)> controls; // those that it has
    std::unique_ptr<BlockTipBoard> blockTip;
};
