#include "home/build/BuildProgress.h"

#include "engine/animation/Tween.h"
#include "engine/text/Text.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "home/UserRoomManager.h"
#include "shell/LocalUser.h"
#include "ui/AgileManager.h"

BuildProgress::BuildProgress(Node* board)
    : bar(AppExtensions::FindComponent<Image>(board, "Progress"))
    , label(AppExtensions::FindComponent<Text>(board, "ProgressText"))
    , package(board->FindDeep("Package"))
    , head(board->FindDeep("Head"))
{
}

void BuildProgress::Refresh()
{
    const LocalUser& user = LocalUser::Current();
    const int roomIndex = user.availableRoomIndex;
    const bool isComplete = user.currentViewRoomIndex != roomIndex || user.FinishAllRoom();
    package->SetActive(!isComplete);
    head->SetActive(isComplete);
    if (isComplete) {
        bar->SetFillAmount(1);
        return ShowComplete();
    }
    const auto* rooms = UserRoomManager::Instance();
    bar->SetFillAmount(rooms->GetCurrentBuildPercent(roomIndex));
    label->SetValue(rooms->GetCurrentBuildProgressStr(roomIndex));
}

void BuildProgress::ShowComplete()
{
    label->SetValue(LocalizationManager::GetLocalizationStr("UIWorldMap_Tip_Complete"));
}

// Somebody waits for the end, also when the bar has gone meanwhile.
void BuildProgress::FillTo(float share, float seconds, Action onFinish)
{
    GameAudioManager::PlaySound("sound_progress");
    AgileManager::Mode2("ItemFly_Icon", package).Play();
    const auto get = [image = bar] { return image ? image->FillAmount() : 0; };
    const auto set = [image = bar](float now) {
        if (image)
            image->SetFillAmount(now);
    };
    Tweens::Value(nullptr, get, set, share, seconds).OnComplete(std::move(onFinish));
}
