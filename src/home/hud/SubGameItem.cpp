#include "home/hud/SubGameItem.h"

#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "event_boards/MergeViewSubGame.h"
#include "event_boards/SubGameLogic.h"
#include "event_boards/SubGameScreenNormal.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/EnumName.h"
#include "framework/tools/FilledText.h"
#include "home/HudManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GameManagers.h"

SubGameItem::SubGameItem(SubGameManager::SubGame itsGame, Node* itsBoard)
    : game(itsGame)
    , board(itsBoard)
    , btnPlay(board->FindDeep("PlayButton"))
    , tip(board->FindDeep("NotUnlockTip"))
    , timeBoard(board->FindDeep("TimeBoard"))
    , time(board->FindDeep("TimeText")->Get<Text>())
{
    HudManager::AddClickEvent(btnPlay->Get<Button>(), [this] { Play(); });
}

void SubGameItem::Refresh()
{
    second.StartAnew();
    board->SetActive(SubGameManager::InDay(game));
    const bool isOpen = SubGameManager::IsLevelEnough(game);
    const bool canPlay = isOpen && !SubGameManager::IsFinished(game);
    btnPlay->SetActive(canPlay);
    timeBoard->SetActive(canPlay);
    tip->SetActive(!canPlay);
    tip->FindDeep("Lock")->SetActive(!isOpen);
    tip->FindDeep("TipText")->Get<Text>()->SetValue(isOpen
            ? LocalizationManager::GetLocalizationStr("SubGame_Finished_1")
                + LocalizationManager::GetLocalizationStr("SubGame_Finished_2")
            : FilledText("UI_UnlockAtLevel", SubGameManager::OpenLevel(game)));
}

void SubGameItem::OnUpdate()
{
    if (board->IsActive() && timeBoard->IsActive() && second.IsDue())
        time->SetValue(FilledText("UI_SubGame_CloseAfter", SubGameManager::GetTimeStr(game)));
}

void SubGameItem::Play() const
{
    const auto make = [this] {
        return std::make_unique<SubGameLogic>(
            game, std::make_unique<MergeViewSubGame>(game), std::make_unique<SubGameScreenNormal>(game));
    };
    if (!GameManagers::Instance()->OpenEventBoard(make))
        return;
    QuillvanePlugin::GA.LogEvent("SubGameEnter:" + EnumName(game));
    QuillvanePlugin::Firebase.LogEvent("SubGameEnter_" + EnumName(game));
}
