#include "event_boards/SubGameLogic.h"

#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board/PlayerPurse.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "framework/GameAudioManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {
constexpr float SecondsToLook = 0.7f;

int ValueOf(const MergeData::GiftItem& gift)
{
    int value = 0;
    for (const MergeData::ProductItem& product : gift.products)
        value += product.value;
    return value;
}
}

SubGameLogic::SubGameLogic(
    SubGame game, std::unique_ptr<MergeView> view, std::unique_ptr<SubGameScreen> screen)
    : SingleInstance(RefuseSecond { "重复的单例：SubGameLogic" })
    , EventBoard(*view, *screen, GameUtils::GetAreaOffset(game))
    , userMergeData(SubGameData::Make(game))
    , mergeView(std::move(view))
    , mergeScreen(std::move(screen))
{
    userMergeData->LoadUserData();
    Build();
    InitGame();
    SaveUserData(); // from now on there is something to settle at the end of the day
    SubGameManager::TryAnalyticsStart();
}

// --- The way of a game ---

void SubGameLogic::Update()
{
    if (!IsPlaying())
        return;
    if (flow == GameFlow::Playing)
        return MergeBoard::Update();
    if (flow == GameFlow::FinishTask && Clock::GameTime() < finishTime)
        return;
    if ((flow == GameFlow::Win || flow == GameFlow::TimeUp) && !mergeScreen->CanPopUnasked())
        return;
    switch (std::exchange(flow, GameFlow::WaittingAction)) {
    case GameFlow::FinishTask:
        return FinishTask();
    case GameFlow::Win:
        return mergeScreen->PopWin();
    case GameFlow::TimeUp:
        return mergeScreen->PopEventEnd();
    case GameFlow::GetReward:
        return mergeScreen->ShowRewards([] {
            if (Instance())
                Instance()->SetFlow(GameFlow::WaittingUnload);
        });
    case GameFlow::WaittingUnload:
        return UnloadGame();
    default:
        return;
    }
}

void SubGameLogic::OnItemCountChange()
{
    MergeBoard::OnItemCountChange();
    mergeScreen->RefreshCollect();
    const std::vector<int> goal = userMergeData->Goal();
    if (flow == GameFlow::Playing && !goal.empty() && CanFinishTask(goal.front())) {
        flow = GameFlow::FinishTask;
        finishTime = Clock::GameTime() + SecondsToLook;
    }
}

// Nothing moves any more once the game is decided.
void SubGameLogic::OnAreaTouchMove(const Touch& touch)
{
    if (flow == GameFlow::Playing)
        MergeBoard::OnAreaTouchMove(touch);
}
void SubGameLogic::OnAreaTouchEnd(const Touch& touch)
{
    if (flow == GameFlow::Playing)
        MergeBoard::OnAreaTouchEnd(touch);
}

// What is weakly locked comes free by it, too.
MergeBoard::Cells SubGameLogic::GetSameMergeItemPos(Position cell) const
{
    const ItemPtr dragged = GetAreaItem(cell);
    if (!dragged || dragged->mergeLevel == MergeDataManager::Instance()->GetGroupMaxLevel(dragged->groupId))
        return {};
    return AreaItems().FindAll([&dragged](const ItemPtr& item) {
        return item && item != dragged && item->Id() == dragged->Id()
            && (item->IsFree() || item->GetLockType() == Item::LockType::WeakLock);
    });
}

// The rewards and the end of the game enter the save together: who leaves now, or is thrown out, has won once.
void SubGameLogic::FinishTask()
{
    EndTouch();
    for (const MergeReward& reward : userMergeData->GetTasks().back().rewards)
        GameRewardManager::Instance()->Append(reward, userMergeData->GetName());
    isOver = true;
    userMergeData->ClearUserData();
    SubGameManager::SetFinished(CurrentSubGame(), true);
    LocalUser::Current().SaveUserData();
    TakeGoalItems();
}

void SubGameLogic::TakeGoalItems()
{
    std::vector<int> wanted = userMergeData->Goal();
    int taken = 0;
    for (const Position cell : AreaItems().Cells()) {
        const ItemPtr item = GetAreaItem(cell);
        const auto found = item && IsCounted(*item) ? std::ranges::find(wanted, item->Id()) : wanted.end();
        if (found == wanted.end())
            continue;
        wanted.erase(found);
        QuillvanePlugin::GA.LogEvent("SubGameSettlement:" + userMergeData->GetName() + "3");
        QuillvanePlugin::Firebase.LogEvent("SubGameSettlement_" + userMergeData->GetName() + "3");
        // They arrive together.
        mergeView->PlayCollect(cell, mergeScreen->GetCollectPos(taken), [this, taken] {
            mergeScreen->OnCollected(taken);
            if (taken == 0)
                flow = GameFlow::Win;
        });
        ++taken;
        RemoveMergeItem(cell);
        RefreshCell(cell);
    }
}

void SubGameLogic::EndDay()
{
    EndTouch();
    isOver = true;
    flow = GameFlow::TimeUp;
    userMergeData->Settlement();
}

void SubGameLogic::SaveUserData()
{
    if (!isOver && !IsLeaving() && !mergeScreen->IsFtueRunning())
        userMergeData->SaveUserData();
}

void SubGameLogic::UnloadGame()
{
    SaveUserData();
    Leave();
}

// --- The board's own rules ---

std::string SubGameLogic::GetLockIcon(int lockLevel) const
{
    return GameUtils::GetSubGameLockIcon(CurrentSubGame(), lockLevel);
}

bool SubGameLogic::ContainerProduce(Position cell)
{
    const ItemPtr producer = ChargedProducer(cell);
    if (!producer)
        return false;
    const auto& config
        = *MergeDataManager::Instance()->GetContainerConfig(producer->groupId, producer->mergeLevel);
    if (config.energy > 0 && !HeartManager::CanUseHeart(config.energy)) {
        RefuseForEnergy();
        return false;
    }
    const Position free = GetNearestEmptyPos(cell);
    if (!free.IsAvailable()) {
        RefuseForSpace(cell);
        return false;
    }
    Give(cell, free, producer->TakeProduct());
    Rest(cell, *producer, config);
    if (config.energy > 0)
        HeartManager::UseHeart(userMergeData->GetName(), config.energy, true);
    return true;
}

void SubGameLogic::OnNewItem(Position, const Item& item)
{
    MergeLogic::Instance()->SetUserMergedInfo(item.groupId, item.mergeLevel, BookState::Merged);
}

void SubGameLogic::OnMerged(Position cell, const Item& item)
{
    const auto* producer = MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel);
    if (producer && !producer->products.empty()
        && MergeLogic::Instance()->GetUserMergedInfo(item.groupId, item.mergeLevel) == BookState::NeverMet)
        MergeLogic::ShowNewContainerUI(item.groupId, item.mergeLevel);
    OnNewItem(cell, item);
}

void SubGameLogic::OnLockChange(Position cell, const Item& item, int oldLevel)
{
    if (const std::string effect = GameUtils::GetSubGameUnlockGridEffect(CurrentSubGame(), oldLevel);
        !effect.empty())
        mergeView->PlayEffect(effect, cell, OneVec, 0);
    if (const std::string sound = GameUtils::GetUnlockGridSound(CurrentSubGame(), oldLevel); !sound.empty())
        GameAudioManager::PlaySound(sound);
    MergeLogic::Instance()->SetUserMergedInfo(
        item.groupId, item.mergeLevel, item.lockLevel > 0 ? BookState::Seen : BookState::Merged);
}

// What was taken out of the two is missing in the new one, too.
std::vector<int> SubGameLogic::MergedGift(
    const Item& merged, const Item& source, const MergeData::GiftItem& config)
{
    std::vector<int> contents = MergeBoard::MergedGift(merged, source, config);
    const auto* before = MergeDataManager::Instance()->GetGiftConfig(merged.groupId, merged.mergeLevel - 1);
    if (config.lockTime > 0 || !before || ValueOf(*before) == 0)
        return contents;
    const double left = static_cast<double>(merged.products.size() + source.products.size())
        / (2 * ValueOf(*before)) * ValueOf(config);
    const auto kept = std::max<std::size_t>(static_cast<std::size_t>(std::ceil(left)), 1);
    if (contents.size() > kept)
        contents.erase(contents.begin(), contents.end() - static_cast<std::ptrdiff_t>(kept));
    return contents;
}

// --- The player's purse ---

void SubGameLogic::OnUsedUp(const Item& item)
{
    PlayerPurse::ReportUsedUp(item);
}

void SubGameLogic::Credit(const MergeData::CollectItem& resource, const Item& item, Position cell)
{
    if (const auto type = PlayerPurse::Credit(resource, item.mergeLevel))
        mergeView->PlayCollectResEffect(cell, *type, resource.count, [this] {
            if (mergeScreen->GetFtueStep() == MergeScreen::FtueStep::WaitingDoubleClickItem)
                mergeScreen->OnFtueStepDone();
        });
}

bool SubGameLogic::Pay(int diamonds, Payment payment)
{
    const std::string& name = userMergeData->GetName();
    const auto [source, purchaseSource] = [&]() -> std::pair<std::string, const char*> {
        switch (payment) {
        case Payment::SkipCd:
            return { "SkipCd", "SubGameSkipCd" };
        case Payment::SkipAutoCd:
            return { name + "SkipAutoCd", "SubGameSkipAutoCd" };
        case Payment::OpenGift:
            return { name + "OpenGiftItem", "SubGameOpenGift" };
        default:
            return { name + "BuyBubble", "SubGameBuyBubble" };
        }
    }();
    if (!PlayerPurse::Pay(diamonds, source, purchaseSource, *mergeScreen))
        return false;
    SubGameManager::Analytics_Cost(diamonds);
    return true;
}
