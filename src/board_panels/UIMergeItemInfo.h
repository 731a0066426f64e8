#pragma once

#include "ui/UIWindow.h"

#include <memory>
#include <vector>

class Text;

// Explains an item: its chain, what it gives, and what gives it. From there the player can step into other
// items and back.
class UIMergeItemInfo final : public UIWindow {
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

    void OnCreate() override;

    template <class Cell> std::vector<std::unique_ptr<Cell>> MakeCells(const char* name, int count);
    void ShowChain(bool forceShow);
    void ShowContents();
    void ShowSources();
    void ShowShortcuts();

    void OnClickBack();
    void OnClickClose();
    void OnClickFlashSale();
    void OnClickTips();

    int currentGroup = -1, currentLevel = 0;
    std::vector<int> stackItems; // ids of those before it, the last one on top
    bool popFromGame = false;

    Ref<Text> title;
    Ref<Node> buttonBack, emptyImg, imageFrame;
    Ref<Node> containsListView, fromListView;
    Ref<Node> btnView, btnFlashSale, btnTips;
    std::vector<std::unique_ptr<UIMergeItem>> mergeItems;
    std::vector<std::unique_ptr<UIContainItem>> containItems;
    std::vector<std::unique_ptr<UIFromItem>> fromItems;
};
