#pragma once

#include "common_ui/Novelty.h"
#include "ui/UIPopUp.h"

#include <vector>

// What the balloon brings, for diamonds or an advert.
class UIHotAirBalloon final : public UIPopUp {
public:
    void SetItem(std::vector<int> items) { itemList = std::move(items); } // one or two

private:
    void OnCreate() override;
    void OnPreShow() override;

    void ShowItem(std::string_view cell, std::size_t index) const;
    int Price() const;
    void Buy() const;
    void Take() const;

    std::vector<int> itemList;
    Novelty offer; // comes up under the finger that has met the last small balloon
};
