#include "events/UIInfiniteReward.h"

#include "common_ui/GoToBoard.h"
#include "common_ui/NumberEffect.h"
#include "common_ui/UIGameTips.h"
#include "economy/GameRewardManager.h"
#include "economy/InfiniteRewardManager.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/MessageCenter.h"
#include "framework/ParticleEffect.h"
#include "home/HudManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shop/purchases/PurchaseManager.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
constexpr int BoardCount = 4, ShownBoards = 3, ItemCount = 3, Colors = 3;
constexpr int Box = 10;

InfiniteRewardManager& Ladder()
{
    return *InfiniteRewardManager::Instance();
}
}

// --- A slot ---

class UIInfiniteReward::UIRewardObject {
public:
    UIRewardObject(Ref<Node> slot, UIInfiniteReward& window);

    Node& Object() const { return *obj; }
    void Refresh(int newIndex);
    void PlayUnlock() const;

private:
    void AddClick(UIInfiniteReward& window, std::string_view button, void (UIInfiniteReward::*take)());
    void ShakeLock() const;

    Ref<Node> obj, lock;
    int index = 0; // on the ladder, from the slot that can be taken
};

UIInfiniteReward::UIRewardObject::UIRewardObject(Ref<Node> slot, UIInfiniteReward& window)
    : obj(std::move(slot))
    , lock(obj->FindDeep("Lock"))
{
    AddClick(window, "GetButton", &UIInfiniteReward::TakeFree);
    AddClick(window, "AdsButton", &UIInfiniteReward::TakeForAd);
    AddClick(window, "PayBtn", &UIInfiniteReward::Buy);
    window.AddClickEvent(AppExtensions::FindComponent<Button>(obj, "NoAdsButton"),
        [] { UIGameTips::ShowLocalizationTips("UIMergeItemBar_NoAds"); });
}

void UIInfiniteReward::UIRewardObject::AddClick(
    UIInfiniteReward& window, std::string_view button, void (UIInfiniteReward::*take)())
{
    window.AddClickEvent(AppExtensions::FindComponent<Button>(obj, button), [this, &window, take] {
        if (index != 0)
            ShakeLock();
        else if (window.IsOfToday())
            (window.*take)();
    });
}

void UIInfiniteReward::UIRewardObject::Refresh(int newIndex)
{
    index = newIndex;
    const auto& slot = Ladder().GetInfiniteRewardItem(index);
    lock->SetActive(index != 0);
    for (std::size_t i = 0; i < ItemCount; ++i) {
        const Ref<Node> item = obj->FindDeep(fmt::format("Item{}", i));
        item->SetActive(i < slot.rewards.size());
        if (i >= slot.rewards.size())
            continue;
        AppExtensions::SetSprite(item->Get<Image>(), slot.rewards[i].GetRewardIcon());
        AppExtensions::FindComponent<Text>(item, "Count")
            ->SetValue(NumberEffect::ToText(slot.rewards[i].count));
    }
    const bool isForAd = !slot.IsFreeItem && !slot.IsPayItem;
    const bool canWatch = isForAd && InfiniteRewardManager::CanWatchAds();
    obj->FindDeep("GetButton")->SetActive(slot.IsFreeItem);
    obj->FindDeep("PayBtn")->SetActive(!slot.IsFreeItem && slot.IsPayItem);
    obj->FindDeep("AdsButton")->SetActive(canWatch);
    obj->FindDeep("NoAdsButton")->SetActive(isForAd && !canWatch);
    if (!slot.IsFreeItem && slot.IsPayItem)
        AppExtensions::FindComponent<Text>(obj, "PayText")
            ->SetValue(QuillvanePlugin::purchase.GetStorePurchaseString(slot.purchaseId));
    AppExtensions::SetSprite(obj->Get<Image>(),
        fmt::format("a_infinitebg_{}", (index + InfiniteRewardManager::GotRewardCount()) % Colors));
}

void UIInfiniteReward::UIRewardObject::PlayUnlock() const
{
    EffectManager::Instance()
        ->CreateEffect<ParticleEffect>("Effect_UIInfiniteReward_Unlock")
        ->SetTarget(CurrentUI().Get<UIInfiniteReward>().Transform()) // the ladder's edge would cut it off
        .SetPosition(lock->Position())
        .SetScale({ 100, 100, 1 })
        .SetAudio("sound_unlockendless")
        .Play();
}

void UIInfiniteReward::UIRewardObject::ShakeLock() const
{
    AgileManager::Mode2("LockShake", lock).Sound("sound_lockshake").Play();
}

// --- The window ---

UIInfiniteReward::UIInfiniteReward() = default;
UIInfiniteReward::~UIInfiniteReward() = default;

void UIInfiniteReward::OnCreate()
{
    timeText = Find<Text>("TimeText");
    for (int i = 0; i < BoardCount; ++i) {
        const auto slot = Find<Node>(fmt::format("Reward{}", i));
        rewardPos.push_back(slot->LocalPosition());
        rewardBoards.push_back(std::make_unique<UIRewardObject>(slot, *this));
    }
}

void UIInfiniteReward::OnPreShow()
{
    Refresh(false);
    InfiniteRewardManager::SetPopedToday();
}

void UIInfiniteReward::Refresh(bool playEffect)
{
    if (playEffect)
        rewardBoards.front()->PlayUnlock();
    for (int i = 0; i < BoardCount; ++i) {
        rewardBoards[i]->Refresh(i);
        Node& slot = rewardBoards[i]->Object();
        slot.SetActive(i < ShownBoards);
        slot.SetLocalPosition(rewardPos[i]);
        slot.SetLocalScale(1);
    }
    if (!Ladder().FreeReward())
        InfiniteRewardManager::TrackAdsEvent();
    shownSlot = InfiniteRewardManager::GotRewardCount();
    isSliding = false;
    UnLockEvent();
}

void UIInfiniteReward::OnUpdate()
{
    if (!second.IsDue())
        return;
    timeText->SetValue(InfiniteRewardManager::GetCountDown());
    if (!isSliding && !IsOfToday())
        Refresh(false);
}

// Since midnight the player sees slots that are gone.
bool UIInfiniteReward::IsOfToday() const
{
    return shownSlot == InfiniteRewardManager::GotRewardCount();
}

void UIInfiniteReward::OnHideOver()
{
    if (!IsOnAnyBoard() && !HudManager::IsAcitve())
        HudManager::Show();
}

// --- Taking the first slot ---

void UIInfiniteReward::TakeFree()
{
    Ladder().TakeReward();
    OnGetReward();
}

void UIInfiniteReward::TakeForAd()
{
    TAAnalytics::TraceAdsClick(InfiniteRewardManager::ADS_KEY);
    QuillvanePlugin::Ads.ShowAds(InfiniteRewardManager::ADS_KEY,
        [this, self = shared_from_this(), item = Ladder().GetInfiniteRewardItem(0)] {
            Ladder().OnWatchedAds(item);
            OnGetReward();
        });
}

void UIInfiniteReward::Buy()
{
    Ladder().OnBuyItem([this, self = shared_from_this()] { OnGetReward(); });
}

void UIInfiniteReward::OnGetReward()
{
    shownSlot = InfiniteRewardManager::GotRewardCount(); // it slides there
    LocalUser::Current().SaveUserData();
    MessageCenter::SendMessage(MessageName::ON_INFINITEREWARD_CHANGE);
    if (!Activite()) { // closed while an advert or the store was there
        GameRewardManager::Instance()->Show(WindowMode::Normal);
        return;
    }
    isSliding = true;
    LockEvent();
    FlowManager& flow = App::Instance()->GlobalFlowManager();
    flow.Begin("InfiniteRewardFlow");
    flow.Charge("ShowNewItem").Then([&flow] {
        auto& rewards = *GameRewardManager::Instance();
        if (!rewards.HasReward()) // another window has shown it
            return flow.GoToNextFlow();
        rewards.BoxId(Box)
            .BoxType(1)
            .OnAllComplete([&flow] { flow.GoToNextFlow(); })
            .Show(WindowMode::Normal);
    });
    flow.Charge("ShowItem").Then([this, self = shared_from_this(), &flow] {
        Node& taken = rewardBoards.front()->Object();
        AgileManager::Mode2("UIInfiniteReward_ItemHide", &taken)
            .OnAllComplete([slot = Ref<Node>(&taken)] { slot->SetActive(false); })
            .Play();
        AgileManager::Mode2("UIInfiniteReward_ItemShow", &rewardBoards.back()->Object())
            .OnAllComplete([&flow] { flow.GoToNextFlow(); })
            .Play();
    });
    flow.Charge("MoveItem").Then([this, self = shared_from_this()] { Slide(); });
    flow.End();
}

// The other slots move up, and the one from outside takes the last place.
void UIInfiniteReward::Slide()
{
    for (int i = 1; i < BoardCount; ++i) {
        Node& slot = rewardBoards[i]->Object();
        const Vec3 from = slot.Position(), to = rewardBoards[i - 1]->Object().Position();
        auto& move = AgileManager::Mode2("UIInfiniteReward_ItemMove", &slot).MoveFromTo(from, to);
        if (i == BoardCount - 1)
            move.OnAllComplete([this, self = shared_from_this()] {
                App::Instance()->GlobalFlowManager().GoToNextFlow();
                Refresh(true);
            });
        move.Play();
    }
}
