#pragma once

#include "ui/UIPopUp.h"

#include <memory>
#include <optional>
#include <vector>

class Text;

// Explains an item: its chain, what it gives, and what gives it. From there the player can step into other
// items and back.
class UIMergeItemInfo final : public UIPopUp {
public:
    UIMergeItemInfo();
    ~UIMergeItemInfo() override;

    // What the next showing is about. `forceShow`: in full colour even when the player never had it.
    // `fromGame`: from the board, so that it offers what the shop sells and the way on the board.
    void SetItem(int groupId, int mergeLevel, bool forceShow, bool fromGame);
    void PopItemInfo(int groupId, int mergeLevel); // steps into another one

private:
    friend class ItemCell;

    // Items by what they are to the one that is explained.
    class ItemCell;
    class UIMergeItem; // a level of its chain
    class UIContainItem; // something that it gives
    class UIFromItem; // something that gives it

    // What the player sees between opening the window and closing it.
    struct Visit {
        int group = -1, level = 0;
        bool forceShow = false, fromGame = false;
        std::vector<int> before; // ids of the items that he came from, the last one on top
    };

    void OnCreate() override;
    void OnPreShow() override;

    void ShowItem(int groupId, int mergeLevel, bool forceShow);
    template <class Cell> std::vector<std::unique_ptr<Cell>> MakeCells(const char* name, int count);
    void ShowChain();
    void ShowContents();
    void ShowSources();
    void ShowShortcuts();

    void OnClickBack();
    void OnClickFlashSale();
    void OnClickTips();

    Visit visit;
    std::optional<Visit> visitBelow; // while the shop, opened from there, explains an item of its own

    Ref<Text> title;
    Ref<Node> buttonBack, emptyImg, imageFrame;
    Ref<Node> containsListView, fromListView;
    Ref<Node> btnView, btnFlashSale, btnTips;
    std::vector<std::unique_ptr<UIMergeItem>> mergeItems;
    std::vector<std::unique_ptr<UIContainItem>> containItems;
    std::vector<std::unique_ptr<UIFromItem>> fromItems;
};
