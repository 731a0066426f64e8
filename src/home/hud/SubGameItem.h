#pragma once

#include "engine/scene/Node.h"
#include "events/SubGameManager.h"
#include "framework/tools/EverySecond.h"

class Text;

// A sub game on the home screen's page with the games: opens its board, or says when that can be done.
class SubGameItem {
public:
    SubGameItem(SubGameManager::SubGame itsGame, Node* itsBoard);

    void Refresh();
    bool IsShown() const { return board->IsActive(); } // its day has come
    void OnUpdate(); // every frame while the page is seen

private:
    void Play() const;

    const SubGameManager::SubGame game;
    Ref<Node> board, btnPlay, tip, timeBoard;
    Ref<Text> time;
    EverySecond second;
};
