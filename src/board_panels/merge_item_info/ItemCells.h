#pragma once

#include "board_panels/UIMergeItemInfo.h"

class Button;
class Image;

// An item in the window. The shop may sell it right there.
class UIMergeItemInfo::ItemCell {
public:
    ItemCell(Node* cell, UIMergeItemInfo& window);

    void Hide() { transform->SetActive(false); }
    Node* Transform() const { return transform; }

protected:
    void SetItem(int groupId, int mergeLevel);
    int GetBookState() const; // how well the player knows it
    void ShowIcon(bool isKnown); // in full colour, or grey
    void ShowLock();
    void RefreshFlashSale();
    void RefreshBg();
    void BindInfo() const; // its button steps into it

    Ref<Node> transform;
    Ref<Image> imageIcon, imageBg;
    UIMergeItemInfo& ui;
    int group = -1, level = 0;
    bool isCurrent = false;
    bool isFlashSaleItem = false;
    int saleCost = 0; // as it is shown

private:
    void Buy();

    Ref<Node> btnFlashSale;
    Ref<Image> imgResIcon;
    Ref<Text> resCount;
};

class UIMergeItemInfo::UIMergeItem final : public ItemCell {
public:
    UIMergeItem(Node* cell, UIMergeItemInfo& window);
    void Show(int groupId, int mergeLevel, int maxLevel, int currentLevel, bool forceShow);

private:
    Ref<Node> imageArrow;
};

class UIMergeItemInfo::UIContainItem final : public ItemCell {
public:
    UIContainItem(Node* cell, UIMergeItemInfo& window);
    void Show(int groupId, int mergeLevel);
};

class UIMergeItemInfo::UIFromItem final : public ItemCell {
public:
    UIFromItem(Node* cell, UIMergeItemInfo& window);
    // The first source can be opened even when the player has never met it.
    void Show(int groupId, int mergeLevel, bool isFirst);

private:
    Ref<Node> buttonInfo;
};
