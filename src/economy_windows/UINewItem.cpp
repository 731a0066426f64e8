#include "economy_windows/UINewItem.h"

#include "board/MergeLogic.h"
#include "board_view/UIMergeTask.h"
#include "common_ui/GoToBoard.h"
#include "common_ui/ImageLocalization.h"
#include "economy_windows/UIResPanel.h"
#include "engine/core/OrderedMap.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Layout.h"
#include "framework/AnimationExtensions.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/ParticleEffect.h"
#include "framework/State.h"
#include "home/HudManager.h"
#include "merging/MergeDataManager.h"
#include "shell/Edition.h"
#include "shell/Timer.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <cstdint>

namespace {
constexpr const char* BoxBundle = "ui/ui_giftboxes";
constexpr float BoxJumpDelay = 0.2f;
constexpr float BoxIdleDelay = 0.5f; // after it has landed
constexpr float MaskAlpha = 0.66f;
constexpr int FlightRow = 4; // how far the rewards have to fly, as a row of the board

// Few rewards are large, and stand higher, above the open box.
struct Stage {
    std::size_t most;
    float scale, y;
};
constexpr Stage Stages[] { { 1, 2.1f, 190 }, { 3, 1.6f, 150 }, { 4, 1.2f, 100 }, { SIZE_MAX, 1, 60 } };

}

void UINewItem::ShowRewardsHere()
{
    GameRewardManager::OnShow = &UINewItem::Open;
}

bool UINewItem::IsPresenting()
{
    const auto* window = static_cast<const UINewItem*>(
        UIWindowManager::Instance()->TryGetWindow(UIWindowManager::GetWindowName<UINewItem>()));
    return window
        && (window->Activite() || window->State() == UIWindowState::Hiding || window->flyingBatches > 0);
}

void UINewItem::Open(const GameRewardManager::Rewards& rewards,
    const GameRewardManager::Presentation& presentation, WindowMode mode)
{
    auto& window = CurrentUI().Get<UINewItem>();
    const Action earlier = std::exchange(window.presentation.onComplete, nullptr);
    window.rewards = rewards;
    window.presentation = presentation;
    window.hasNewRewards = true;
    window.isBoxClosed = presentation.boxId > 0;
    if (window.Activite())
        window.Join(earlier);
    else if (mode == WindowMode::Normal)
        CurrentUI().Show(window);
    else if (mode == WindowMode::PopSub)
        CurrentUI().PopSub(window);
    else
        CurrentUI().Pop(window);
}

// A batch that comes while another is shown: the sums hold both.
void UINewItem::Join(const Action& earlier)
{
    presentation.onComplete = [earlier, later = presentation.onComplete] {
        earlier();
        later();
    };
    ReleaseEntries();
    OnPreShow();
}

void UINewItem::OnCreate()
{
    GameBundleManager::LoadBundleSpriteAtlas(BoxBundle);
    claimText = Find<Node>("ClaimText");
    items = Find<Node>("Items");
    title = Find<ImageLocalization>("Title");
    itemTemplate = Find<Node>("ItemObj");
    placeTemplate = Find<Node>("AimObj");
    mask = Find<Node>("Mask");
    idleEffect = Find<Node>("UIEffect_NewItem_Idle");
    box = Find<Node>("Box");
    boxIdle = Find<Node>("UIEffect_NewItem_BoxIdle");
    boxClosed = Find<Node>("Box_Close");
    flyBox = Find<Node>("FlyBox");
    flyBoxIdle = Find<Node>("UIEffect_NewItem_FlyBoxIdle");
    flyBoxIcon = Find<Node>("FlyBoxIcon");
    boxPlayer = Find<ClipPlayer>("BoxRoot");
    for (int i = 0; i < MostRows; ++i)
        rows[i] = Find<Node>("HorLayOut_" + std::to_string(i));
    itemTemplate->SetActive(false);
    placeTemplate->SetActive(false);
    AddClickEvent("Board", [this] { OnTap(); });
}

void UINewItem::OnPreShow()
{
    MakeEntries();
    SetUpBox();
    GameAudioManager::PlaySound("sound_show_reward");
    ShowTitle();
    idleEffect->SetActive(!isBoxClosed);
    boxIdle->SetActive(false);
    flyBoxIdle->SetActive(false);
    mask->Get<Image>()->SetAlpha(MaskAlpha);
}

// The end of the showing has unlocked the window, but a box that still flies cannot be opened.
void UINewItem::OnShowOver()
{
    if (isBoxFlying)
        LockEvent();
}

void UINewItem::OnPreHide()
{
    idleEffect->SetActive(false);
    boxIdle->SetActive(false);
    flyBoxIdle->SetActive(false);
    AnimationExtensions::CustomPlay(boxPlayer, "AniUINewItem_BoxHide").Start();
    if (std::exchange(isUntouched, false)) // another window takes its place
        GameRewardManager::RefreshCounters();
    if (hasNewRewards) // they cut the closing short
        return;
    GameRewardManager::Instance()->Finished(); // what comes from now on belongs to the next batch
    leftOver = std::exchange(presentation.onComplete, nullptr);
}

void UINewItem::OnHideOver()
{
    ReleaseEntries();
    std::exchange(leftOver, nullptr)();
}

void UINewItem::ReleaseEntries()
{
    auto& pool = App::Instance()->CurentState()->Pool();
    for (const Entry& entry : std::exchange(entries, {})) {
        pool.BackToPool(entry.object);
        pool.BackToPool(entry.place);
    }
}

// The rows only place the placeholders, so that an entry can leave its row without moving the others.
void UINewItem::OnUpdate()
{
    if (!std::exchange(needsLayout, false))
        return;
    Layout::Rebuild(Transform());
    for (const Entry& entry : entries)
        entry.object->SetPosition(entry.place->Position());
}

std::vector<int> UINewItem::SplitIntoRows(int count)
{
    if (count <= 0)
        return {};
    const bool isFew = count <= 12;
    const int rowCount = std::min((count - 1) / (isFew ? 4 : 5) + 1, MostRows);
    const int shortRow = isFew ? count / rowCount : 4;
    const int longRows = count - shortRow * rowCount;
    std::vector<int> sizes;
    for (int row = 0; row < rowCount; ++row)
        sizes.push_back(std::min(shortRow + (row < longRows ? 1 : 0), 5));
    return sizes;
}

void UINewItem::MakeEntries()
{
    if (!std::exchange(hasNewRewards, false)) {
        GameDebug::LogError(TAG, "需要先调用SetItems方法");
        return;
    }
    isUntouched = true;
    GameAudioManager::PlaySound("sound_packagepop");
    AddEntry(RewardType::Exp, "s_showexp", rewards.exp);
    AddEntry(RewardType::Heart, "s_showenergy", rewards.heart);
    AddEntry(RewardType::Coin, "s_showcoin", rewards.coins);
    AddEntry(RewardType::Diamond, "s_showdiamond", rewards.diamonds);
    AddEntry(RewardType::Star, "c_build_1", rewards.star);

    OrderedMap<int, int> items;
    for (int id : rewards.items)
        ++items[id];
    for (const auto& [id, count] : items)
        AddEntry(RewardType::MergeItem, MergeDataManager::Instance()->GetItemIcon(id), count);
    PlaceInRows();
}

void UINewItem::AddEntry(RewardType type, const std::string& sprite, int count)
{
    if (count <= 0)
        return;
    auto& pool = App::Instance()->CurentState()->Pool();
    Node* object = pool.CreateObject(itemTemplate);
    object->SetActive(true);
    const Ref<Image> icon = UIWindow::Find<Image>("Normal", object);
    icon->GetNode().SetActive(true);
    AppExtensions::SetSprite(icon, sprite);
    const Ref<Text> text = UIWindow::Find<Text>("Count", object);
    text->GetNode().SetActive(true);
    text->SetValue(fmt::format("x{}", count));
    entries.push_back({ object, pool.CreateObject(placeTemplate), type, count });
}

void UINewItem::PlaceInRows()
{
    for (const Ref<Node>& row : rows)
        row->SetActive(false);
    std::size_t next = 0;
    const std::vector<int> sizes = SplitIntoRows(static_cast<int>(entries.size()));
    for (std::size_t row = 0; row < sizes.size(); ++row) {
        rows[row]->SetActive(true);
        for (int i = 0; i < sizes[row] && next < entries.size(); ++i, ++next) {
            entries[next].place->SetParentKeepingLocal(rows[row]);
            entries[next].place->SetAsLastSibling();
            entries[next].place->SetActive(true);
        }
    }
    needsLayout = true;

    const Stage& stage
        = *std::ranges::find_if(Stages, [this](const Stage& each) { return entries.size() <= each.most; });
    items->SetLocalScale(stage.scale);
    items->SetAnchoredPosition({ 0, stage.y });
}

void UINewItem::SetUpBox()
{
    box->SetActive(isBoxClosed && !IsFlyingBox());
    flyBox->SetActive(isBoxClosed && IsFlyingBox());
    claimText->SetActive(true);
    if (!isBoxClosed)
        return;

    for (const Entry& entry : entries)
        entry.object->SetActive(false);
    if (IsFlyingBox())
        SetBoxSprites({ { "FlyBoxIcon", "close" }, { "FlyBoxOpen", "openbox" }, { "FlyBoxTop", "opentop" } });
    else
        SetBoxSprites({ { "Box_Close", "close" }, { "Box_Open1", "open1" }, { "Box_Open2", "open2" },
            { "Box_Open3", "open3" } });
    AnimationExtensions::ResetAnimation(boxPlayer, "AniUINewItem_BoxClose");
    if (presentation.flyBox)
        FlyBoxIn();
    else
        ShowBoxWaiting();
}

void UINewItem::SetBoxSprites(const std::vector<std::pair<const char*, const char*>>& parts) const
{
    for (const auto& [part, state] : parts)
        AppExtensions::SetSprite(Find<Image>(part), fmt::format("c_gift_{}_{}", presentation.boxId, state));
}

void UINewItem::ShowBoxWaiting()
{
    AnimationExtensions::CustomPlay(boxPlayer, "AniUINewItem_BoxCloseIdle").Start();
    GameAudioManager::PlaySound("sound_rewardjump");
}

void UINewItem::FlyBoxIn()
{
    LockEvent();
    isBoxFlying = true;
    claimText->SetActive(false);
    AgileManager::Mode2("UI_BoxFly", flyBoxIcon)
        .ScaleFromTo(presentation.flyBox->LocalScale(), OneVec)
        .MoveFromTo(presentation.flyBox->Position(), flyBoxIcon->Position())
        .OnAllComplete([this, self = shared_from_this()] {
            isBoxFlying = false;
            UnLockEvent();
            claimText->SetActive(true);
            Timer::AddDelayFunc(BoxIdleDelay, [this, self] {
                if (isBoxClosed)
                    AnimationExtensions::CustomPlay(boxPlayer, "AniUINewItem_BoxCloseIdle").Start();
            });
        })
        .Play();
}

void UINewItem::ShowTitle() const
{
    using Title = GameRewardManager::ETitle;
    title->SetKey(presentation.title == Title::Reward   ? "c_reward"
            : presentation.title == Title::VipPrivilege ? "c_vipprivilege"
                                                        : "c_congratulations");
}

void UINewItem::OnTap()
{
    GameAudioManager::StopSound("sound_rewardjump");
    if (isBoxClosed)
        OpenBox();
    else
        SendHome();
}

void UINewItem::OpenBox()
{
    isBoxClosed = false;
    LockEvent();
    AnimationExtensions::CustomPlay(boxPlayer, "AniUINewItem_BoxOpen").Start();
    GameAudioManager::PlaySound("sound_rewardopen");
    const Vec3 from = (IsFlyingBox() ? flyBoxIcon : boxClosed)->Position();
    for (std::size_t i = 0; i < entries.size(); ++i) {
        const Ref<Node>& object = entries[i].object;
        BaseMode& jump = AgileManager::Mode2("Reward_Jump_Parent", object)
                             .Delay(BoxJumpDelay)
                             .MoveFromTo(from, object->Position());
        if (i + 1 == entries.size())
            jump.OnAllComplete([this, self = shared_from_this()] {
                UnLockEvent();
                BoxIdleEffect()->SetActive(true);
                AnimationExtensions::CustomPlay(boxPlayer, "AniUINewItem_BoxOpenIdle").Start();
            });
        jump.Play();
    }
}

Node* UINewItem::BoxIdleEffect() const
{
    return IsFlyingBox() ? flyBoxIdle : boxIdle;
}

void UINewItem::SendHome()
{
    isUntouched = false;
    claimText->SetActive(false);
    if (!presentation.needFlyEffect) {
        EndWithoutFlight();
        return;
    }
    AgileManager::Mode2("UINewItem_MaskAlpha", mask).AutoOriginal().Play();
    const Action onLast
        = [this, self = shared_from_this(), onComplete = std::exchange(presentation.onComplete, nullptr)] {
              --flyingBatches;
              onComplete();
          };
    if (!entries.empty())
        ++flyingBatches;
    for (std::size_t i = 0; i < entries.size(); ++i)
        Fly(entries[i], i + 1 == entries.size() ? onLast : Action());
    Close();
    if (!IsOnAnyBoard())
        HudManager::Show();
}

void UINewItem::Fly(const Entry& entry, const Action& onLast)
{
    if (entry.type == RewardType::MergeItem) {
        FlyItem(entry, onLast);
        return;
    }
    auto& bar = UIWindowManager::Instance()->Get<UIResPanel>();
    bar.PlayCollectEffect(
        entry.object, entry.type, entry.count,
        [onLast] {
            GameAudioManager::PlaySound("sound_collect");
            onLast();
        },
        false, FlightRow);
    entry.object->SetActive(false);
}

// To the button for items that wait for the board, or to the way to the board.
void UINewItem::FlyItem(const Entry& entry, const Action& onLast)
{
    const bool toBoard = MergeLogic::IsPlayed();
    Vec3 target = HudManager::ItemPos();
    if (toBoard) {
        auto& orders = CurrentUI().Get<UIMergeTask>();
        orders.RefreshGiftBtn(true);
        target = orders.GetGiftBtnPos();
    }
    UIWindow::Find<Text>("Count", entry.object)->GetNode().SetActive(false);
    Node* flying = entry.object->CopyTo(items); // one of the pool might show another item
    entry.object->SetActive(false);
    AgileManager::Mode1("ItemFly")
        .Object(flying)
        .MoveFromTo(entry.object->Position(), target)
        .OpenEndTrigger()
        .SetTriggers("ItemFly_Icon", HudManager::StartBtn(), false)
        .OnAllComplete([onLast, toBoard] {
            if (toBoard)
                CurrentUI().Get<UIMergeTask>().RefreshGiftBtn(false);
            GameAudioManager::PlaySound("sound_collect");
            onLast();
            if (onLast && !toBoard)
                EffectManager::Instance()
                    ->CreateEffect<ParticleEffect>("UIEffect_HUDButton_Hit")
                    ->SetTarget(HudManager::StartBtn())
                    .SetScale({ 100, 100, 100 })
                    .SetOffset({ 0, Edition::HasOtherHome() ? 0 : 125.f })
                    .Play();
        })
        .Play();
    GameAudioManager::PlaySound("sound_getreward");
}

void UINewItem::EndWithoutFlight()
{
    const Action onComplete = std::exchange(presentation.onComplete, nullptr);
    Close();
    if (presentation.refreshResources) {
        GameRewardManager::RefreshCounters();
        if (MergeLogic::IsPlayed())
            CurrentUI().Get<UIMergeTask>().RefreshGiftBtn(false);
    }
    onComplete();
}

void UINewItem::Close()
{
    if (ShowMode() == WindowMode::Normal)
        CurrentUI().Hide(this);
    else
        CurrentUI().ClosePop();
}
