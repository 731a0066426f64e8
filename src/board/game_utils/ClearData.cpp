/*
 * Wipes the player's data after a yes/no question: on the device alone or, for a signed-in player,
 * first in the account and the cloud and then on the device. GlobalVars::IsClearingData holds off
 * saving from the moment the question appears. GoOnSaving lifts it again on a refusal, and is also
 * the second callback of the account clearing. A finished wipe leaves the flag set and quits the
 * app.
 */
#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "cloud/CloudLoginManager.h"
#include "cloud/MergeSyncAdapter.h"
#include "cloud/sync/ReplacedSaves.h"
#include "engine/Engine.h"
#include "engine/core/Routine.h"
#include "engine/files/Preferences.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "shell/GlobalVars.h"

namespace {
void GoOnSaving()
{
    GlobalVars::IsClearingData = false;
}

Routine QuitSoon()
{
    // Leaves the tip from ClearDevice on screen for half a second before the app closes.
    co_await Seconds(0.5f);
    Application::Quit();
}

void ClearDevice()
{
    DB::DeleteAll();
    ReplacedSaves::DeleteAll();
    Preferences::DeleteAll();
    Preferences::Save();
    GameBundleManager::ClearCache();
    MergeLogic::Instance()->mergeScreen->ShowTextTips("Delete Data Success!");
    QuitSoon();
}

void ClearAccount()
{
    CloudLoginManager& login = *CloudLoginManager::Instance();
    const std::string account = login.Account();
    // The account is captured by value, so the callback doesn't depend on this function's locals
    // when it runs.
    const auto onCleared = [account] {
        if (auto* copies = MergeSyncAdapter::Instance())
            copies->DeleteCloudData(account);
        if (auto* race = MergeRaceManager::Instance())
            race->ClearData();
        ClearDevice();
    };
    login.CurrentUser().Clear1(account, onCleared, GoOnSaving);
}

// From the question on nothing is saved, so that nothing comes back; unless the answer is no.
void Ask(Action onConfirm)
{
    GlobalVars::IsClearingData = true;
    MergeLogic::Instance()->mergeScreen->Ask(
        "Delete Alert", "Do you want to delete all data?", std::move(onConfirm), GoOnSaving);
}
}

void GameUtils::ClearLocalData()
{
    Ask(ClearDevice);
}

void GameUtils::ClearUserData()
{
    const auto* login = CloudLoginManager::Instance();
    const bool isSignedIn = login && login->currLoginState == CloudLoginState::LoginSuccess;
    Ask(isSignedIn ? ClearAccount : ClearDevice);
}
