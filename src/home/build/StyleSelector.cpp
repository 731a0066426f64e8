#include "home/build/StyleSelector.h"

#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "home/UserRoomManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
// "p_sofa1" has the small picture "sofa1_mini".
std::string SmallPictureOf(std::string style)
{
    for (std::size_t at; (at = style.find("p_")) != std::string::npos;)
        style.erase(at, 2);
    return style + "_mini";
}
}

StyleSelector::StyleSelector(Node* panel)
    : expBoard(panel->FindDeep("ExpBoard"))
    , expIcon(panel->FindDeep("ExpIcon"))
    , expText(AppExtensions::FindComponent<Text>(panel, "ExpCount"))
{
    for (std::size_t i = 0; i < items.size(); ++i) {
        Node* slot = panel->FindDeep(fmt::format("Item{}", i + 1));
        items[i] = { slot, AppExtensions::FindComponent<Image>(slot, "ImageBG"),
            AppExtensions::FindComponent<Image>(slot, "ImageIcon") };
    }
}

void StyleSelector::Open(const FurnitureData& newPiece, int styleInUse, int exp)
{
    piece = &newPiece;
    inUse = styleInUse;
    expBoard->SetActive(exp > 0);
    expText->SetValue(fmt::format("x{}", exp));
    const auto found = std::ranges::find(piece->iconDatas, inUse, &FurnitureData::Item::id);
    Choose(found == piece->iconDatas.end() ? 0 : static_cast<int>(found - piece->iconDatas.begin()));
}

void StyleSelector::Choose(int index)
{
    if (index == chosen)
        return;
    chosen = index;
    Refresh();
    UserRoomManager::Instance()->RefreshFurniture(*piece, Chosen().view);
}

void StyleSelector::Refresh() const
{
    for (std::size_t i = 0; i < items.size(); ++i) {
        const auto& [slot, frame, picture] = items[i];
        slot->SetActive(i < piece->iconDatas.size());
        if (!slot->IsActive())
            continue;
        const bool isChosen = static_cast<int>(i) == chosen;
        AppExtensions::SetSprite(frame, isChosen ? "c_furniture_frame_selected" : "c_furniture_frame");
        AppExtensions::SetSprite(picture, SmallPictureOf(piece->iconDatas[i].view.resName));
    }
}

const FurnitureData::Item& StyleSelector::Chosen() const
{
    return piece->iconDatas[static_cast<std::size_t>(chosen)];
}

const FurnitureData::Item& StyleSelector::InUse() const
{
    const FurnitureData::Item* style = piece->GetStyle(inUse);
    return style ? *style : piece->iconDatas[0];
}
