#include "economy/GameRewardManager.h"

#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "engine/core/CappedSum.h"
#include "framework/AppExtensions.h"
#include "framework/GameDebug.h"
#include "framework/MessageCenter.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "ui/UIWindowManager.h"

#include <algorithm>

// At once, whatever a damaged save or a wrong letter says. Each new level takes its time.
static constexpr int MostItems = 100, MostExp = 100'000;

bool GameRewardManager::Rewards::IsEmpty() const
{
    return std::max({ coins, diamonds, exp, star, heart }) < 1
        && std::ranges::all_of(items, [](int mergeId) { return mergeId < 0; });
}

GameRewardManager::GameRewardManager()
    : SingleInstance(KeepFirst {})
{
    MergeReward::OnAccept
        = [](const MergeReward& reward, const std::string& source) { Instance()->Append(reward, source); };
}

// --- Granting ---

GameRewardManager& GameRewardManager::Append(const MergeReward& reward, const std::string& source)
{
    using enum MergeReward::RewardType;
    switch (reward.type) {
    case Star:
        return AppendStars(reward.count, source);
    case Diamond:
        return AppendMoney(reward.count, source);
    case Heart:
        return AppendHeart(reward.count, source);
    case Exp:
        return AppendExp(reward.count, source);
    case MergeItem:
        return AppendItem(reward, source);
    case Coin:
        return AppendCoins(reward.count, source);
    case BP: // events count these themselves
    case RacePoint:
        break;
    }
    return *this;
}

GameRewardManager& GameRewardManager::Append(
    MergeReward::RewardType type, int count, const std::string& source)
{
    if (type == MergeReward::RewardType::MergeItem) {
        GameDebug::LogError(TAG, "该方法仅支持值类型的奖励,请检查调用.");
        return *this;
    }
    return Append(MergeReward { .type = type, .count = count }, source);
}

GameRewardManager& GameRewardManager::AppendCoins(int count, const std::string& source)
{
    CheckSource(source);
    LocalUser::Current().AddCoin(count, source, false);
    return Add(rewards.coins, count);
}
GameRewardManager& GameRewardManager::AppendMoney(int count, const std::string& source)
{
    CheckSource(source);
    LocalUser::Current().AddMoney(count, source);
    return Add(rewards.diamonds, count);
}
GameRewardManager& GameRewardManager::AppendStars(int count, const std::string& source)
{
    CheckSource(source);
    LocalUser::Current().AddStar(count, source, false);
    return Add(rewards.star, count);
}
GameRewardManager& GameRewardManager::AppendExp(int count, const std::string& source)
{
    CheckSource(source);
    const int given = std::min(count, MostExp);
    LocalUser::Current().AddMergeExp(given, source, false);
    return Add(rewards.exp, given);
}
GameRewardManager& GameRewardManager::AppendHeart(int count, const std::string& source)
{
    CheckSource(source);
    HeartManager::AddHeart(count, source, false);
    return Add(rewards.heart, count);
}
GameRewardManager& GameRewardManager::AppendItem(const MergeReward& reward, const std::string& source)
{
    CheckSource(source);
    MergeReward given = reward;
    given.count = std::clamp(reward.count, 0, MostItems);
    rewards.items.insert(rewards.items.end(), given.count, given.mergeId);
    MergeLogic::Instance()->AddRewardItem(given, false, source);
    flow = RewardFlow::HasSavedToLocal;
    return *this;
}

GameRewardManager& GameRewardManager::Add(int& sum, int count)
{
    sum = CappedSum(sum, count);
    flow = RewardFlow::HasSavedToLocal;
    return *this;
}

void GameRewardManager::CheckSource(const std::string& source)
{
    if (AppExtensions::IsNullOrWhiteSpace(source))
        GameDebug::LogError(TAG, "没有设置奖励来源!");
}

// --- How it is shown ---

GameRewardManager& GameRewardManager::BoxId(int id)
{
    if (id > 0)
        presentation.boxId = id;
    return *this;
}
GameRewardManager& GameRewardManager::BoxType(int type)
{
    presentation.boxType = type;
    return *this;
}
GameRewardManager& GameRewardManager::FlyBox(Node* from)
{
    presentation.flyBox = from;
    return *this;
}
GameRewardManager& GameRewardManager::NeedPlayFlyEffect(bool isNeeded)
{
    presentation.needFlyEffect = isNeeded;
    return *this;
}
GameRewardManager& GameRewardManager::SetTitle(ETitle title)
{
    presentation.title = title;
    return *this;
}
GameRewardManager& GameRewardManager::RefreshResources(bool isNeeded)
{
    presentation.refreshResources = isNeeded;
    return *this;
}
GameRewardManager& GameRewardManager::OnAllComplete(Action callback)
{
    if (presentation.onComplete)
        throw std::logic_error("不要在OnAllComplete中继续调用OnAllComplete!");
    presentation.onComplete = std::move(callback);
    return *this;
}

// --- Ending it ---

// The batch stays filled until the window has shown it: see HasReward.
void GameRewardManager::Show(WindowMode mode)
{
    if (!HasReward()) {
        EndEmpty(mode);
        return;
    }
    flow = RewardFlow::PlayAnimation;
    if (OnShow) {
        Presentation how = presentation;
        presentation.onComplete = nullptr; // the next batch may have its own
        OnShow(rewards, how, mode);
        return;
    }
    const Action onComplete = presentation.onComplete;
    Finished();
    onComplete();
}

void GameRewardManager::EndEmpty(WindowMode mode)
{
    std::string name = "Empty", from = "Empty";
    UIWindowManager* windows = UIWindowManager::Instance();
    if (const UIWindow* pop = windows ? windows->CurrentPop() : nullptr) {
        name = pop->Name();
        if (pop->PopFrom())
            from = pop->PopFrom()->Name();
        if (mode == WindowMode::Pop)
            windows->ClosePop();
    }
    GameDebug::LogError(TAG, "Empty reward! CurrentPop {} PopFrom {}", name, from);
    // The callback may fill and show the next batch.
    const Action onComplete = presentation.onComplete;
    Finished();
    onComplete();
}

void GameRewardManager::RefreshCounters()
{
    using namespace MessageName;
    for (const std::string_view counter : { ON_COIN_ADD, ON_DIAMOND_ADD, ON_STAR_ADD })
        MessageCenter::SendMessage(counter, 0);
    MessageCenter::SendMessage(ON_HEART_CHANGE);
    MessageCenter::SendMessage(ON_EXP_CHANGE);
}

void GameRewardManager::Finished()
{
    rewards = {};
    presentation = { .boxType = presentation.boxType };
    flow = RewardFlow::Success;
}
