// What a tap on a piece's button does.

#include "common_ui/UIGameTips.h"
#include "common_ui/UINoStar.h"
#include "economy/MergeBaseSettingData.h"
#include "economy/StarTaxManager.h"
#include "engine/core/Clock.h"
#include "framework/LocalizationManager.h"
#include "home/UIBuild.h"
#include "home/UserRoomManager.h"
#include "sdk/TAAnalytics.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

void UIBuild::OnClickIcon(const BuildIcon& icon)
{
    const auto text = [](std::string_view key) { return LocalizationManager::GetLocalizationStr(key); };
    if (icon.State() == BuildIcon::BuildIconState::Lock)
        return UIGameTips::ShowTextTips(
            fmt::format(fmt::runtime(text("UIPreview_NotUnlockTip")), text(icon.Piece().nickName)), 1);
    furniture = &icon.Piece();
    if (icon.State() == BuildIcon::BuildIconState::Select)
        PlayChangeEffect();
    else
        Buy(icon);
}

void UIBuild::Buy(const BuildIcon& icon)
{
    const int roomIndex = LocalUser::Current().availableRoomIndex;
    if (UserRoomManager::Instance()->GetFurniture(roomIndex, furniture->id))
        return;
    paidStars = UserRoomManager::GetPrice(*furniture);
    if (!LocalUser::Current().UseStar(paidStars, "BuildFurniture")) {
        blockHUD = true;
        CurrentUI().PopSub<UINoStar>();
        return;
    }
    isUnlock = true;
    coinToPos = icon.FlagPosition();
    PlayUnlockEffect(TakePiece());
    ZazazEderidezIduvarive::Track_decor_room(paidStars);
    TraceFirstPurchase();
}

// The stars are already spent, and nothing is saved until the piece is there. Whether it was the room's last.
bool UIBuild::TakePiece()
{
    LocalUser& user = LocalUser::Current();
    auto& rooms = *UserRoomManager::Instance();
    rooms.UnlockFurniture(user.availableRoomIndex, furniture->id);
    const bool isFinished = rooms.IsFinishedRoom(user.availableRoomIndex);
    if (isFinished) {
        rooms.FinishCurrentRoom(user.availableRoomIndex);
        StarTaxManager::OnUnlockNewRoom();
    }
    gainedExp = UserRoomManager::GetPrice(*furniture) * MergeBaseSettingData::Instance->StarToExp;
    user.AddMergeExp(gainedExp, "BuildFurniture", false);
    user.SaveUserData();
    return isFinished;
}

// --- Analytics ---

void UIBuild::TraceFirstPurchase()
{
    if (std::exchange(hasClickBuild, true))
        return;
    const LocalUser& user = LocalUser::Current();
    TAAnalytics::TraceDictionary("T0_ROOM",
        { { "U", "" }, { "RN", std::to_string(user.availableRoomIndex) }, { "SN", std::to_string(user.star) },
            { "L", std::to_string(user.mergeLevel) } });
}

void UIBuild::TraceVisit()
{
    if (!std::exchange(hasClickBuild, false))
        return;
    const LocalUser& user = LocalUser::Current();
    const bool isFinished = UserRoomManager::Instance()->IsFinishedRoom(user.availableRoomIndex);
    TAAnalytics::TraceDictionary("T0_ROOM1",
        { { "U", "" }, { "RN", std::to_string(user.availableRoomIndex) },
            { "T", std::to_string(static_cast<int>(Clock::GameTime() - traceTime)) },
            { "M_COST", std::to_string(traceCoins - user.star) }, { "S", isFinished ? "1" : "0" },
            { "O", "1" }, { "SN", std::to_string(user.star) }, { "L", std::to_string(user.mergeLevel) } });
}
