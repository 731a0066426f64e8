#include "tutorial/UIFtue.h"

#include "board/MergeLogic.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/EnumName.h"
#include "shell/FingerManager.h"
#include "shell/GlobalVars.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

namespace {
constexpr const char* BagButton = "ButtonMenuBag";
constexpr float PixelsInUnit = 100;
constexpr float BoardHeight = 1276; // up to the tabs below it
}

// It may be wanted again before it has gone.
void UIFtue::Fading::Show(bool show)
{
    if (std::exchange(isShown, show) == show)
        return;
    AgileManager::Mode2(show ? showing : hiding, node)
        .EnableRepeat()
        .OnAllComplete([this, window = UIFtue::Get().shared_from_this()] {
            if (node)
                node->SetActive(isShown);
        })
        .Play();
}

UIFtue& UIFtue::Get()
{
    return CurrentUI().Get<UIFtue>();
}

void UIFtue::OnCreate()
{
    maskArea.node = Find<Node>("Mask1");
    maskAll.node = Find<Node>("Mask2");
    above = Find<Node>("Above");
    below = Find<Node>("Below");
    dialog.node = Find<Node>("FtueDialog");
    content = Find<Text>("Content");
    speakerPicture = Find<Image>("Speaker");
    tapToContinue = Find<Node>("Continue");
    highlights.emplace(Find<Node>("LightPanel"));
    for (const Fading* part : { &maskArea, &maskAll, &dialog })
        part->node->SetActive(false);
}

// --- Masks ---

void UIFtue::ShowFtueMask()
{
    maskAll.Show(true);
    maskArea.Show(false);
}

void UIFtue::ShowBoardMask()
{
    MergeLogic::Instance()->SetFtueMaskActive(true);
    maskArea.Show(true);
    maskAll.Show(false);
    const Rect screen = Transform()->LocalRect();
    above->SetSizeDelta({ 0, screen.Max().y - EdgeOfBoard(BoardHeight / 2) });
    below->SetSizeDelta({ 0, EdgeOfBoard(-BoardHeight / 2) - screen.y });
}

// As far above the board's middle, as this window sees it.
float UIFtue::EdgeOfBoard(float height) const
{
    constexpr Position Middle { 3, 4 };
    const Vec3 edge = MergeLogic::Instance()->GetGridPos(Middle) + Vec3 { 0, height, 0 };
    const Vec3 onScreen = GlobalVars::cameraGame->WorldToScreen(edge);
    return Transform()->WorldToLocal(UICamera()->ScreenToWorld(onScreen)).y;
}

void UIFtue::HideFtueMask()
{
    highlights->PutCellsBack();
    highlights->PutObjectsBack();
    if (auto* board = MergeLogic::Instance())
        board->SetFtueMaskActive(false);
    maskArea.Show(false);
    maskAll.Show(false);
}

void UIFtue::RefreshHighLightGameItems(const std::vector<Position>& cells)
{
    highlights->LiftCells(cells);
}

void UIFtue::RefreshHighLightUIItem(const std::vector<std::string>& paths)
{
    highlights->LiftObjects(paths);
}

Position UIFtue::RefreshHighLightBagFtueObject()
{
    const MergeLogic& board = *MergeLogic::Instance();
    ShowBoardMask();
    highlights->LiftObjects({ BagButton });
    const Position item = board.GetAvalibleBlockPos();
    if (item.IsAvailable())
        highlights->LiftCells({ item });
    Repeat([item](Action onComplete) {
        if (const Node* bag = Scene::Find(BagButton))
            FingerManager::Instance()->PlayFingerDrag(
                MergeLogic::Instance()->GetGridPos(item), bag->Position(), std::move(onComplete));
    });
    return item;
}

// --- The finger ---

void UIFtue::PlayDragFinger(Position from, Position to)
{
    Repeat([from, to](Action onComplete) {
        const MergeLogic& board = *MergeLogic::Instance();
        FingerManager::Instance()->PlayFingerDrag(
            board.GetGridPos(from), board.GetGridPos(to), std::move(onComplete));
    });
}

void UIFtue::PlayClickFinger(Position cell, bool isDouble)
{
    Repeat([cell, isDouble](Action onComplete) {
        Tap(MergeLogic::Instance()->GetGridPos(cell), isDouble, std::move(onComplete));
    });
}

// It follows what it points at.
void UIFtue::PlayClickFinger(const Node& target, Vec2 offset, bool isDouble)
{
    Repeat([target = Ref<const Node>(&target), offset, isDouble](Action onComplete) {
        if (target)
            Tap(target->Position() + Vec3 { offset.x / PixelsInUnit, offset.y / PixelsInUnit, 0 }, isDouble,
                std::move(onComplete));
    });
}

void UIFtue::Tap(Vec3 place, bool isDouble, Action onComplete)
{
    FingerManager& fingers = *FingerManager::Instance();
    isDouble ? fingers.PlayDoubleClickFinger(place, std::move(onComplete))
             : fingers.PlayClickFinger(place, std::move(onComplete));
}

void UIFtue::Repeat(Gesture newGesture)
{
    HideFinger();
    gesture = std::move(newGesture);
}

void UIFtue::HideFinger()
{
    gesture = nullptr;
    isPointing = false;
    FingerManager::Instance()->HideAllFinger();
}

void UIFtue::OnUpdate()
{
    if (!gesture || std::exchange(isPointing, true))
        return;
    gesture([this, window = shared_from_this()] { isPointing = false; });
}

// --- Words ---

void UIFtue::ShowDialog(std::string_view key, std::string_view speaker, DialogAnchor anchor, Vec2 offset)
{
    dialog.node->SetParentKeepingLocal(Find<Node>(EnumName(anchor)));
    dialog.node->SetAnchoredPosition(offset);
    content->SetValue(LocalizationManager::GetLocalizationStr(key));
    speakerPicture->GetNode().SetActive(!speaker.empty());
    if (!speaker.empty())
        AppExtensions::SetSprite(speakerPicture, speaker);
    ShowContinue(false);
    dialog.Show(true);
}

void UIFtue::HideDialog()
{
    dialog.Show(false);
}
