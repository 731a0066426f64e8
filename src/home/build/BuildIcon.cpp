#include "home/build/BuildIcon.h"

#include "common_ui/NumberEffect.h"
#include "engine/draw/Camera.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "framework/AppExtensions.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "ui/AgileManager.h"

#include <algorithm>
#include <fmt/format.h>
#include <utility>

namespace {
constexpr Color PriceForLater { 107 / 255.f, 63 / 255.f, 29 / 255.f };
constexpr Color AroundPrice { 47 / 255.f, 138 / 255.f, 43 / 255.f };
}

BuildIcon::BuildIcon(Node* newIcon)
    : icon(newIcon)
    , flag(icon->FindDeep("BuildFlag"))
    , picture(AppExtensions::FindComponent<Image>(icon, "Icon"))
    , cost(AppExtensions::FindComponent<Text>(icon, "CoinCount"))
    , effect(icon->FindDeep("Effect_UIBuild_Icon"))
    , effectCircle(icon->FindDeep("Effect_UIBuild_Icon_Circle"))
{
    icon->SetActive(false);
}

Button* BuildIcon::GetButton() const
{
    return picture->GetNode().Get<Button>();
}

void BuildIcon::SetValue(BuildIconState newState, const FurnitureData& newPiece)
{
    const bool isNewOffer = newState == BuildIconState::Build && (state != newState || piece != &newPiece);
    state = newState;
    piece = &newPiece;
    icon->SetActive(true);
    icon->SetName(fmt::format("build_flag{}", piece->id));
    flag->SetActive(state == BuildIconState::Build);
    effect->SetActive(false);
    effectCircle->SetActive(false);
    if (state == BuildIconState::Build)
        ShowPrice();
    else
        AppExtensions::SetSprite(
            picture, state == BuildIconState::Lock ? "c_build_locking" : "c_build_replace");
    picture->SetNativeSize();
    if (isNewOffer)
        AgileManager::Mode2("UIBuild_NewOffer", icon).EnableRepeat().Play();
}

void BuildIcon::ShowPrice() const
{
    const int price = UserRoomManager::GetPrice(*piece);
    AppExtensions::SetSprite(picture, piece->iconResName);
    cost->SetValue(NumberEffect::ToText(price));
    const bool canPay = LocalUser::Current().star >= price;
    AppExtensions::SetSprite(flag->Get<Image>(), canPay ? "build_price" : "build_price_later");
    cost->SetColor(canPay ? Color {} : PriceForLater);
    cost->SetOutline(AroundPrice, canPay ? 4.f : 0.f);
    if (!canPay)
        return;
    const RoomData* room = RoomManager::GetRoomByIndex(LocalUser::Current().availableRoomIndex);
    (room && room->useCircleParticle ? effectCircle : effect)->SetActive(true);
}

void BuildIcon::Hide()
{
    icon->SetActive(false);
}

void BuildIcon::FollowRoom(const Node& room) const
{
    if (!icon->IsActive())
        return;
    const Vec3 place = piece->buildPos == Vec3 {} ? piece->baseView.pos : piece->buildPos;
    const Vec3 onScreen = GlobalVars::cameraMap->WorldToScreen(room.LocalToWorld(place));
    const Node& area = *icon->Parent();
    const Vec3 point = area.WorldToLocal(GlobalVars::cameraUI->ScreenToWorld(onScreen));
    const Rect free = area.LocalRect();
    icon->SetLocalPosition(
        { std::clamp(point.x, free.x, free.Max().x), std::clamp(point.y, free.y, free.Max().y) });
}

Vec3 BuildIcon::FlagPosition() const
{
    return flag->Position();
}
