#pragma once

#include "home/hud/HudBoard.h"
#include "home/hud/menu/ItemBook.h"
#include "home/hud/menu/RoomList.h"

// The list of the rooms, and the collection book with its pages.
class HudMenuBoard final : public HudBoard {
public:
    explicit HudMenuBoard(Node* newBoard);
    ~HudMenuBoard() override;

    void Refresh() override;
    void OnHudShow() override { Refresh(); }

private:
    enum class View { Room, Item, Container, Gift, Booster };
    static constexpr const char* ViewNames[] { "Room", "Item", "Container", "Gift", "Booster" };

    void ChangeView(View newView);
    void RefreshBookDot();
    void ShowDot(const std::string& name, int count) const;

    RoomList rooms;
    ItemBook book;
    View view = View::Room;
};
