#include "home/hud_manager/Hud.h"

#include "board/MergeLogic.h"
#include "engine/draw/Camera.h"
#include "engine/widgets/PageView.h"
#include "framework/GameObjectPool.h"
#include "home/HudManager.h"
#include "shell/GlobalVars.h"
#include "shell/LarkmooreApp.h"
#include "ui/PageSelector.h"
#include "ui/UIWindowManager.h"

#include <utility>

namespace {
Node* MakeHud()
{
    return GameObjectPool::Instance().CreatePrefab(
        "UIHud", UIWindowManager::Instance()->LayerNormal(), GameObjectPool::CacheLevel::NoCache);
}
}

Hud::Hud()
    : root(MakeHud())
    , lock(root->FindDeep("LockObj"))
    , shop(root->FindDeep("ShopBoard"), root->FindDeep("ShopDot"))
    , menu(root->FindDeep("MenuBoard"))
    , main(root->FindDeep("MainBoard"))
    , subGames(root->FindDeep("SubGameBoard"), root->FindDeep("SubGameDot"))
    , settings(root->FindDeep("SettingBoard"))
    , groups(*root)
    , pageView(root->FindDeep("HUDUIWindow")->Get<PageView>())
    , tabs(root->FindDeep("BottomGroup")->Get<PageSelector>())
{
    pageView->SetDefaultIndex(HudManager::MainPage);
    pageView->onPageChange.Add({ this, &Hud::OnPageChange });
    pageView->onSwipe.Add([](int page) {
        if (page == HudManager::ShopPage)
            GlobalVars::PurchaseSource = "HUD";
    });
    pageView->moved.Add([this](Vec2) { PlaceRoom(); });
    tabs->Init(HudManager::MainPage);
    ListenToTabs();
    lock->SetActive(false);
    root->SetActive(false);
}

Hud::~Hud()
{
    if (root)
        root->Destroy();
}

HudBoard& Hud::Page() const
{
    return *pages[pageView->CurIndex()];
}

int Hud::CurrentPage() const
{
    return pageView->CurIndex();
}

// --- Pages ---

void Hud::ListenToTabs()
{
    for (int page = 0; page < PageSelector::TabCount; ++page)
        HudManager::AddClickEvent(tabs->GetButton(page), [this, page] {
            if (!tabs->CanClickBtn(page))
                return;
            if (page == HudManager::ShopPage)
                GlobalVars::PurchaseSource = "HUD";
            PageTo(page);
            HudManager::TraceClick(static_cast<HudManager::TraceBtnType>(page));
        });
}

void Hud::PageTo(int page)
{
    pageView->pageTo(page);
    if (!isShown)
        PlaceRoom();
}

void Hud::OnPageChange(int from, int to)
{
    pages[from]->OnLeave();
    if (root->IsActive())
        tabs->StartMove(to);
    else
        tabs->Init(to);
    pages[to]->OnEnter();
}

// The room lies behind the main page and goes with it, as far as that on the screen.
void Hud::PlaceRoom() const
{
    Node* room = GlobalVars::sceneRoot ? GlobalVars::sceneRoot->FindPath("Room") : nullptr;
    if (!room || !GlobalVars::cameraMap)
        return;
    const float pages = pageView->Content()->AnchoredPosition().x / pageView->GetNode().LocalRect().width;
    Vec3 place = room->LocalPosition();
    place.x = pages * GlobalVars::cameraMap->SeenArea().width;
    room->SetLocalPosition(place);
    GlobalVars::cameraMap->SetEnabled(IsRoomSeen()); // in the same frame, or its place would be black
}

// --- Coming and going ---

void Hud::Show(Action callBack)
{
    root->SetActive(true);
    if (!std::exchange(isShown, true)) {
        Move(&HudGroups::Show, std::move(callBack));
        Page().OnHudShow();
    } else if (isMoving)
        onMoved.Add(std::move(callBack));
    else
        callBack();
    if (!std::exchange(wasShown, true)) {
        shop.Refresh();
        subGames.Refresh();
    }
}

void Hud::Hide(Action callBack)
{
    if (std::exchange(isShown, false)) {
        Page().OnHudHide();
        Move(&HudGroups::Hide, std::move(callBack));
    } else if (isMoving)
        onMoved.Add(std::move(callBack));
    else
        callBack();
}

// Who waits for the end of a movement the other way waits in vain.
void Hud::Move(void (HudGroups::*way)(), Action callBack)
{
    onMoved.Clear();
    onMoved.Add(std::move(callBack));
    Lock();
    isMoving = true;
    (groups.*way)();
    if (!groups.IsMoving())
        EndMovement();
}

void Hud::EndMovement()
{
    isMoving = false;
    Unlock();
    if (!isShown) {
        pageView->SetDefaultIndex(pageView->CurIndex());
        PlaceRoom();
        root->SetActive(false);
    }
    std::exchange(onMoved, {})();
}

void Hud::Lock()
{
    isLocked = true;
    lock->SetActive(true);
    pageView->LockEvent();
}

// Something may have waited for a free home screen.
void Hud::Unlock()
{
    isLocked = false;
    lock->SetActive(false);
    pageView->UnLockEvent();
    if (isShown)
        LarkmooreApp::RealInstance()->ExecUpExceptFlow();
}

void Hud::Update()
{
    if (isMoving && !groups.IsMoving())
        EndMovement();
    if (isShown)
        Page().OnUpdate();
    if (isShown && second.IsDue())
        shop.RefreshDot(); // adverts come when they are ready
    GlobalVars::cameraMap->SetEnabled(IsRoomSeen());
}

// What another page or the board covers is not drawn.
bool Hud::IsRoomSeen() const
{
    return isShown || isMoving ? main.IsSeen() : !MergeLogic::IsPlayed();
}
