/*
 * Loads the lessons, chooses the next one and runs it. TryCharge picks a lesson, which then counts
 * as charged; TryStart begins it, and Complete lets it go. Update drives the flows and the steps,
 * and taps go to the running step. Clicks are locked when a lesson starts and released when it
 * completes.
 */
#include "tutorial/FtueManager.h"

#include "board/MergeLogic.h"
#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/Asset.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "home/HudManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "shell/LocalUser.h"
#include "ui/UIWindowManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr const char* FinishedKey = "FtueFinishedList";
constexpr int LastOfTheFirstLessons = 4;

void LogFinish(int id)
{
    // Lesson 4 sends these events in addition to the ones below.
    if (id == LastOfTheFirstLessons) {
        TAAnalytics::TraceDictionary("T0A_F", { { "U", "" } });
        QuillvanePlugin::AF.LogEvent("af_tutorial_complete");
        QuillvanePlugin::Firebase.LogEvent("tutorial_complete");
    }
    QuillvanePlugin::GA.LogEvent(fmt::format("FinishFTUE:{}", id));
    QuillvanePlugin::Firebase.LogEvent(fmt::format("FinishFTUE_{}", id));
}
}

FtueManager::FtueManager()
    : SingleInstance(KeepFirst {})
{
}

FtueManager::~FtueManager()
{
    Gestures::Tap().Remove(Callback<const Touch&>(this, &FtueManager::OnTap));
    // If the manager goes in the middle of a lesson, windows and HUD would otherwise stay locked.
    LockClicks(false);
}

void FtueManager::LoadData()
{
    const TextAsset* data = GameBundleManager::GetTextAsset("NewFtueData");
    if (!data)
        return Log::Error("There are no lessons");
    const Json table = ParseJson(data->Text());
    // One that is broken costs the player no other.
    for (const Json& lesson : table.at("Ftues"))
        try {
            // The try stands inside the loop, so a lesson that throws is logged and the next one
            // is still read.
            lessons.push_back(std::make_unique<Ftue>(lesson));
        } catch (const std::exception& e) {
            Log::Error("Lesson {} can't be read: {}", lesson.value("id", -1), e.what());
        }
    ReloadOnSyncToClient();
    Gestures::Tap().Add(Callback<const Touch&>(this, &FtueManager::OnTap));
}

void FtueManager::ReloadOnSyncToClient()
{
    finishedIds = DB::GetIntArray(FinishedKey);
}

// --- Choosing and beginning ---

bool FtueManager::IsFinishedFTUE(int id) const
{
    return Contains(finishedIds, id);
}

bool FtueManager::IsOffered(const Ftue& lesson) const
{
    // The cheap tests come first; Validate goes through triggers and steps.
    return !IsFinishedFTUE(lesson.Id()) && (lesson.SaveFtue() || !LocalUser::Current().closeFTUE)
        && lesson.Validate();
}

// Not for a home that is about to load anew: a lesson that has been chosen locks all windows until it begins.
void FtueManager::TryCharge()
{
    // One lesson at a time: currentFtue stays set from the choice until Complete.
    if (currentFtue || App::Instance()->Flow() != App::AppFlow::Normal)
        return;
    // The order in the data is the priority: the first lesson that can be offered wins.
    const auto next
        = std::ranges::find_if(lessons, [this](const auto& lesson) { return IsOffered(*lesson); });
    if (next != lessons.end())
        currentFtue = next->get();
}

// The player's save is written before the lesson counts as begun, and then only after it. What he taps until
// its first step comes would open windows over it.
void FtueManager::TryStart()
{
    if (!HasCharge())
        return;
    OnFtueStart();
    // The id enters the finished list at the start, not at the end, so a lesson that is broken off
    // isn't offered again.
    finishedIds.push_back(currentFtue->Id());
    DB::SetIntArray(FinishedKey, finishedIds);
    currentFtue->Start(flowManager, [this] { Complete(); });
    LockClicks(true);
    if (auto* board = MergeLogic::Instance())
        board->EndTouch();
}

void FtueManager::Complete()
{
    // Cleared before the rest runs, so from here on neither IsRunning nor HasCharge holds. The
    // lesson itself lives on in lessons.
    LogFinish(std::exchange(currentFtue, nullptr)->Id());
    parameters.clear();
    LockClicks(false);
    OnFtueComplete();
}

// --- Running ---

void FtueManager::Update()
{
    flowManager.Update();
    // Tested after the flows have moved, since the last one may have completed the lesson just
    // now.
    if (currentFtue)
        currentFtue->Update();
}

bool FtueManager::IsRunning()
{
    const FtueManager* tutorial = Instance();
    return tutorial && tutorial->currentFtue && tutorial->currentFtue->IsRunning();
}

bool FtueManager::HasCharge()
{
    const FtueManager* tutorial = Instance();
    // The counterpart of IsRunning: chosen but not started. With a current lesson exactly one of
    // the two is true.
    return tutorial && tutorial->currentFtue && !tutorial->currentFtue->IsRunning();
}

IFtueBehaviour& FtueManager::GetCurrentBehaviour()
{
    // There is no step yet between Start and the first Run. Callers then get the empty behaviour
    // and need no null test.
    IFtueBehaviour* step = IsRunning() ? Instance()->currentFtue->GetCurrentBehaviour() : nullptr;
    return step ? *step : EmptyBehaviour::Empty();
}

void FtueManager::OnTap(const Touch& gesture)
{
    GetCurrentBehaviour().OnTap(gesture);
}

void FtueManager::LockClicks(bool isLocked)
{
    UIWindowManager::SetLockAllEvent(isLocked);
    HudManager::SetFtueLock(isLocked);
}
