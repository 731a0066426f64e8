#include "home/hud/menu/RoomList.h"

#include "economy/MergeBaseSettingData.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoopList.h"
#include "framework/AppExtensions.h"
#include "framework/GameBundleManager.h"
#include "framework/LocalizationManager.h"
#include "home/HudManager.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/UIDownloadingRoom.h"
#include "home/UserRoomManager.h"
#include "shell/Edition.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace {
constexpr Color OpenText { 164 / 255.f, 85 / 255.f, 0 }, LockedText { 121 / 255.f, 117 / 255.f, 152 / 255.f };
constexpr Color BrightText { 198 / 255.f, 123 / 255.f, 50 / 255.f }, BrightNumber {};
constexpr Color PalePicture { 1, 0.95f, 0.88f, 0.5f };

int RoomCount()
{
    return MergeBaseSettingData::Instance->maxRoomCount;
}

// Once all rooms are finished, the list says that more are coming.
int RowCount()
{
    return RoomCount() + (LocalUser::Current().FinishAllRoom() ? 1 : 0);
}

template <class T> T& Part(const Node& row, std::string_view name)
{
    return *AppExtensions::FindComponent<T>(&row, name);
}

void SetShown(const Node& row, std::initializer_list<std::string_view> names, bool isShown)
{
    for (const std::string_view name : names)
        Ref<Node>(row.FindDeep(name))->SetActive(isShown);
}

std::string NumberText(int number)
{
    if (Edition::HasOtherHome())
        return fmt::format("No.{}", number);
    return Edition::HasBrightRoomList() ? std::to_string(number) : RoomList::IntToRomanNum(number);
}

void ShowName(const Node& row, int number, std::string_view nameKey, bool isOpen)
{
    auto &id = Part<Text>(row, "RoomId"), &name = Part<Text>(row, "RoomName");
    id.SetValue(NumberText(number));
    name.SetValue(LocalizationManager::GetLocalizationStr(nameKey));
    if (Edition::HasOtherHome()) { // the rest keeps the template's colours
        if (isOpen)
            id.SetColor(BrightNumber);
        return;
    }
    const bool isBright = Edition::HasBrightRoomList();
    id.SetColor(!isOpen ? LockedText : isBright ? BrightNumber : OpenText);
    name.SetColor(!isOpen ? LockedText : isBright ? BrightText : OpenText);
}

// Some editions put each room in a frame. In most of them it is grey while the room is locked.
void ShowFrame(const Node& row, bool isOpen)
{
    const auto frame = AppExtensions::FindComponent<Image>(&row, "BoardTop");
    if (!frame || Edition::HasOtherHome())
        return;
    AppExtensions::SetSprite(frame, isOpen ? "c_menuroom" : "c_menuroom_grey");
    AppExtensions::SetSprite(
        &Part<Image>(row, "RoomIDBg"), isOpen ? "c_menuroom_down" : "c_menuroom_downgrey");
}

void ShowPicture(const Node& row, const std::string& sprite, bool isOpen)
{
    auto& picture = Part<Image>(row, "RoomImg");
    AppExtensions::SetSprite(&picture, sprite);
    picture.SetGrey(!isOpen);
    picture.SetColor(isOpen ? Color {} : PalePicture);
    ShowFrame(row, isOpen);
}

void Bind(const Node& row, std::string_view name, Action action)
{
    auto& button = Part<Button>(row, name);
    button.clicked.Clear();
    HudManager::AddClickEvent(&button, std::move(action));
}
}

RoomList::RoomList(Node* newView)
    : view(newView)
    , list(AppExtensions::FindComponent<LoopList>(newView, "RoomScroll"))
{
    list->SetFillRow([this](Node& row, int position) { FillRow(row, position); });
}

void RoomList::Show()
{
    view->SetActive(true);
    const int position = RoomCount() - 1 - LocalUser::Current().currentViewRoomIndex;
    list->Refill(RowCount(), position + RowCount() - RoomCount());
}

void RoomList::Hide()
{
    view->SetActive(false);
}

RoomList::RoomState RoomList::StateOf(int roomIndex)
{
    const LocalUser& user = LocalUser::Current();
    if (roomIndex > user.availableRoomIndex)
        return RoomState::Locked;
    return roomIndex < user.availableRoomIndex || user.FinishAllRoom() ? RoomState::Finished
                                                                       : RoomState::InProgress;
}

void RoomList::FillRow(Node& row, int position) const
{
    const int roomIndex = RowCount() - 1 - position;
    if (roomIndex < RoomCount())
        ShowRoom(row, roomIndex);
    else
        ShowComingSoon(row);
}

void RoomList::ShowComingSoon(Node& row)
{
    SetShown(row, { "ProgressBg", "CompleteTrans", "LockImg", "Selected", "ViewBtn" }, false);
    ShowPicture(row, Edition::HasFormerSprites() ? "staytuned_bg2" : "staytuned_bg3", true);
    ShowName(row, RoomCount() + 1, "UIMyHome_CommingSoon", true);
}

void RoomList::ShowRoom(Node& row, int roomIndex) const
{
    const RoomState state = StateOf(roomIndex);
    const bool isOpen = state != RoomState::Locked,
               isSeen = isOpen && roomIndex == LocalUser::Current().currentViewRoomIndex;
    SetShown(row, { "LockImg" }, !isOpen);
    SetShown(row, { "CompleteTrans" }, state == RoomState::Finished);
    SetShown(row, { "ProgressBg" }, state == RoomState::InProgress);
    SetShown(row, { "Selected" }, isSeen);
    SetShown(row, { "ViewBtn" }, isOpen && !isSeen);

    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    ShowPicture(row, UserRoomManager::GetPicture(roomIndex), isOpen);
    ShowName(row, roomIndex + 1, room ? room->roomName : "", isOpen);
    const float progress
        = UserRoomManager::Instance()->GetCurrentBuildPercent(LocalUser::Current().availableRoomIndex);
    Part<Image>(row, "Progress").SetFillAmount(progress);
    Part<Text>(row, "ProgressText").SetValue(fmt::format("{}%", static_cast<int>(progress * 100)));

    Bind(row, "ViewBtn", [this, roomIndex] { Open(roomIndex); });
    Bind(row, "Selected", [] { HudManager::PageTo(HudManager::MainPage); });
}

// Art that is on its way already is only told of.
void RoomList::Open(int roomIndex) const
{
    if (!RoomManager::IsOnDevice(roomIndex)
        && std::ranges::none_of(RoomManager::BundlesOf(RoomOrderManager::GetRoomId(roomIndex)),
            GameBundleManager::IsDownloadingBundle))
        return CurrentUI().Get<UIDownloadingRoom>().OpenRoomIndex(roomIndex);
    UserRoomManager::Instance()->OnRoomChange(roomIndex);
    HudManager::RefreshBuildBtn();
    list->RefreshRows();
}

std::string RoomList::IntToRomanNum(int number)
{
    constexpr std::pair<int, const char*> Symbols[] { { 1000, "M" }, { 900, "CM" }, { 500, "D" },
        { 400, "CD" }, { 100, "C" }, { 90, "XC" }, { 50, "L" }, { 40, "XL" }, { 10, "X" }, { 9, "IX" },
        { 5, "V" }, { 4, "IV" }, { 1, "I" } };
    std::string text;
    for (const auto& [value, symbol] : Symbols)
        for (; number >= value; number -= value)
            text += symbol;
    return text;
}
