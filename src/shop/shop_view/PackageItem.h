#pragma once

#include "shop/ShopSettingData.h"
#include "shop/UIShopView.h"
#include "ui/UIWindow.h"

// A package: several things for money.
class UIShopView::PackageItem {
public:
    using Package = ShopSettingData::PackageItem;

    PackageItem(Node* newRow, const Package& newPackage, const AddClick& addClick);
    ~PackageItem();

    const Package& Shown() const { return *package; }
    void SetShopItem(const Package& newPackage);
    void Refresh(); // its price may have changed
    void Hide() { row->SetActive(false); }
    Node* Row() const { return row; }

    // After a purchase of several things: shows them, and the shop looks again at what it has.
    static void ShowBought(WindowMode mode = WindowMode::PopSub);

private:
    void ShowTitle();
    void Buy() const;

    Ref<Node> row;
    const Package* package;
};
