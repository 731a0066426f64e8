#include "event_boards/sub_game_windows/UISubGame.h"

#include "engine/animation/Clip.h"
#include "engine/draw/Camera.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "event_boards/SubGameLogic.h"
#include "events/EventRewards.h"
#include "framework/AppExtensions.h"
#include "merging/MergeDataManager.h"
#include "shell/GlobalVars.h"

#include <fmt/format.h>

#include <algorithm>

UISubGame& UISubGame::Of(SubGame game)
{
    return SubGameWindow<UISubGame, UIJewelMiner, UIMasterBuilder>(game);
}

void UISubGame::OnCreate()
{
    for (std::size_t i = 0; i < taskItems.size(); ++i)
        taskItems[i] = Find<Node>(fmt::format("TaskItem_{}", i));
    timeText = Find<Text>("TimeText");
    AddClickEvent("QuitBtn", [this] { OnBackKey(); });
}

void UISubGame::OnPreShow()
{
    RefreshCollect();
}

void UISubGame::OnUpdate()
{
    if (second.IsDue())
        timeText->SetValue(SubGameManager::GetTimeStr(Game()));
}

// While the goal flies here, the game is about to say that it is won.
void UISubGame::OnBackKey()
{
    if (auto* board = SubGameLogic::Instance();
        board && board->CurrentFlow() == SubGameLogic::GameFlow::Playing)
        board->UnloadGame();
}

void UISubGame::RefreshCollect()
{
    const auto data = SubGameData::Make(Game());
    const std::vector<int> goal = data->Goal();
    const SubGameLogic* board = SubGameLogic::Instance();
    for (std::size_t i = 0; i < taskItems.size(); ++i) {
        taskItems[i]->SetActive(i < goal.size());
        if (i >= goal.size())
            continue;
        AppExtensions::SetSprite(
            taskItems[i]->FindDeep("Icon")->Get<Image>(), MergeDataManager::Instance()->GetItemIcon(goal[i]));
        // One item of the board stands for one that is wanted.
        const auto earlier = std::count(goal.begin(), goal.begin() + static_cast<std::ptrdiff_t>(i), goal[i]);
        const bool isThere = board && board->GetAreaItemCount(goal[i]) > earlier;
        Node* tick = taskItems[i]->FindDeep("FinishIcon");
        if (isThere && !tick->IsActive() && Activite())
            taskItems[i]->Get<ClipPlayer>()->Play("AniUI_Time_wupin_enter");
        tick->SetActive(isThere);
    }
}

// Of more things than there are places, the rest goes to the last one.
const Ref<Node>& UISubGame::PlaceOf(int index) const
{
    return taskItems[std::min<std::size_t>(index, taskItems.size() - 1)];
}

Vec3 UISubGame::GetCollectPos(int index) const
{
    const Vec3 onScreen = GlobalVars::cameraUI->WorldToScreen(PlaceOf(index)->Position());
    return GlobalVars::cameraGame->ScreenToWorld(onScreen);
}

void UISubGame::OnCollected(int index) const
{
    PlayArrival(*PlaceOf(index));
}
