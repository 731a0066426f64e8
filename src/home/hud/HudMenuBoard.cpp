#include "home/hud/HudMenuBoard.h"

#include "common_ui/RemindDotManager.h"
#include "economy/ItemManualManager.h"
#include "engine/widgets/Button.h"
#include "framework/AppExtensions.h"
#include "home/HudManager.h"

#include <string>

using Page = ItemManualManager::Page;

HudMenuBoard::HudMenuBoard(Node* newBoard)
    : HudBoard(newBoard)
    , rooms(newBoard->FindDeep("RoomView"))
    , book(newBoard->FindDeep("ManualView"))
{
    for (const View each : { View::Room, View::Item, View::Container, View::Gift, View::Booster })
        HudManager::AddClickEvent(AppExtensions::FindComponent<Button>(
                                      board, std::string("Button") + ViewNames[static_cast<int>(each)]),
            [this, each] { ChangeView(each); });
    ChangeView(view);
    ItemManualManager::Instance()->OnClaimDataChange.Add({ this, &HudMenuBoard::RefreshBookDot });
    RefreshBookDot();
}

HudMenuBoard::~HudMenuBoard()
{
    if (auto* manual = ItemManualManager::Instance())
        manual->OnClaimDataChange.Remove({ this, &HudMenuBoard::RefreshBookDot });
}

void HudMenuBoard::Refresh()
{
    ChangeView(view);
}

void HudMenuBoard::ChangeView(View newView)
{
    view = newView;
    for (int i = 0; i < static_cast<int>(std::size(ViewNames)); ++i) {
        const bool isOpen = i == static_cast<int>(view);
        Ref<Node>(board->FindDeep(std::string("Button") + ViewNames[i]))->SetActive(!isOpen);
        Ref<Node>(board->FindDeep(ViewNames[i]))->SetActive(isOpen);
    }
    if (view == View::Room) {
        book.Hide();
        rooms.Show();
    } else {
        rooms.Hide();
        book.Show(static_cast<Page>(static_cast<int>(view) - 1));
    }
}

void HudMenuBoard::RefreshBookDot()
{
    const ItemManualManager& manual = *ItemManualManager::Instance();
    ShowDot("BookDot", manual.TotalCount());
    for (const Page page : { Page::Normal, Page::Container, Page::Gift, Page::Booster })
        ShowDot(std::string(ViewNames[static_cast<int>(page) + 1]) + "Dot", manual.Count(page));
}

// The one for the whole book lies outside, on the tab that leads here.
void HudMenuBoard::ShowDot(const std::string& name, int count) const
{
    const Node* top = board;
    while (top->Parent() && !top->FindDeep(name))
        top = top->Parent();
    if (Node* dot = top->FindDeep(name))
        RemindDotManager::Instance()->Show(dot, count);
}
