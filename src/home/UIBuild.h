#pragma once

#include "common_ui/Novelty.h"
#include "home/build/BuildIcon.h"
#include "home/build/BuildPanel.h"
#include "home/build/BuildProgress.h"
#include "home/build/RewardTip.h"
#include "home/build/StyleSelector.h"
#include "ui/UIPopUp.h"

#include <optional>
#include <vector>

// Decorating: over the room lies a button for each piece of furniture, to build it or to choose another
// style.
class UIBuild final : public UIPopUp {
public:
    // It was opened from the board, and leads back there. Call it right after opening the window.
    void SetEnterInGame() { enterInGame = true; }

private:
    enum class BuildState {
        None,
        Preview, // the whole room with its buttons
        BuildSelect, // the player chooses a style of what he has just bought
        Select // or of what stands there
    };

    void OnCreate() override;
    void OnPreShow() override;
    void OnPreHide() override;
    void OnUpdate() override;
    void OnDestroy() override;
    void OnBackKey() override;

    void ChangeState(BuildState newState);
    void ShowPreview();
    void RefreshIcons();
    BuildIcon::BuildIconState StateOf(const FurnitureData& piece, const std::vector<int>& offers) const;
    static void TellOfNewRoom();
    void ReturnToBoardOrHome();

    // --- Buying (build/Buying.cpp) ---
    void OnClickIcon(const BuildIcon& icon);
    void Buy(const BuildIcon& icon);
    bool TakePiece();
    void TraceFirstPurchase();
    void TraceVisit();

    // --- Choosing a style (build/Choosing.cpp) ---
    void ShowSelecter();
    void OnClickSelect();
    void OnClickCancle();
    void Build(const FurnitureData::Item& style, const ViewData& before);
    void EndChoice();

    // --- What is played after a tap (build/Sequences.cpp) ---
    void PlayUnlockEffect(bool finishRoom);
    void PlayChangeEffect();
    void BeginSequence(std::string_view name);
    void AddStep(std::string_view name, void (UIBuild::*step)());
    void EndSequence();
    void SetLocked(bool isLocked);
    // The steps.
    void FlyStars();
    void GoToPiece();
    void OnPieceReached();
    void GoBack();
    void GoBackAfterChange();
    void LookAtRoom();
    void GoOnBuilding();
    void LoadInitialFurniture();
    void CelebrateRoom();
    void ShowRoomRewards();
    void TellStory();
    void ShowFinishAllRoom();
    void ShowLevelUp();
    void SkipLevelUp();

    BuildState state = BuildState::None;
    bool enterInGame = false;
    bool blockHUD = false; // hiding brings back neither the home screen nor the board

    const FurnitureData* furniture = nullptr; // being bought or changed
    bool isUnlock = false; // it has just been bought
    int paidStars = 0, gainedExp = 0; // for it
    Novelty choice; // of a style
    Vec3 coinToPos; // where its price was

    // For analytics.
    bool hasClickBuild = false;
    int traceCoins = 0;
    float traceTime = 0;

    Ref<Node> room, buttonDialog;
    std::vector<BuildIcon> icons;
    std::optional<BuildPanel> iconRow, topBoard, bottomBoard, selectorBoard;
    std::optional<BuildProgress> progress;
    std::optional<RewardTip> tip;
    std::optional<StyleSelector> selector;
};
