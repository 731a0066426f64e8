#pragma once

#include "engine/core/Action.h"
#include "framework/tools/EverySecond.h"
#include "home/hud/HudMainBoard.h"
#include "home/hud/HudMenuBoard.h"
#include "home/hud/HudShopBoard.h"
#include "home/hud/SettingBoard.h"
#include "home/hud/SubGameBoard.h"
#include "home/hud_manager/HudGroups.h"

#include <array>

class PageSelector;
class PageView;

// The home screen itself: its frame with the pages and tabs, and how they come, go and turn. HudManager is
// what the rest of the game knows of it.
class Hud {
private:
    Ref<Node> root, lock;

public:
    Hud();
    ~Hud();
    Hud(const Hud&) = delete;

    HudShopBoard shop;
    HudMenuBoard menu;
    HudMainBoard main;
    SubGameBoard subGames;
    SettingBoard settings;

    void Show(Action callBack);
    void Hide(Action callBack);
    bool IsShown() const { return isShown; }
    // Neither shows nor hides, and is not locked.
    bool IsFree() const { return !isMoving && !isLocked; }
    void Lock();
    void Unlock();
    void PageTo(int page);
    int CurrentPage() const;
    void Update();

private:
    void ListenToTabs();
    void OnPageChange(int from, int to);
    void Move(void (HudGroups::*way)(), Action callBack);
    void EndMovement();
    void PlaceRoom() const;
    bool IsRoomSeen() const;

    std::array<HudBoard*, 5> pages { &shop, &menu, &main, &subGames, &settings };
    HudBoard& Page() const;

    HudGroups groups;
    Ref<PageView> pageView;
    Ref<PageSelector> tabs;
    bool isShown = false, wasShown = false;
    bool isMoving = false, isLocked = false;
    Event<> onMoved; // called once
    EverySecond second;
};
