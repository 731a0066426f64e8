/*
 * Keeps the numbers of the bar in step with LocalUser and HeartManager. A message only says that
 * something changed; its handler reads the current total and lets the text count towards it.
 * Experience instead goes through animQueue: OnExpChange appends steps and OnUpdate plays them one
 * at a time, while the energy display is worked out anew in each update. Heart changes are heard
 * from creation to destruction, the other messages only from OnPreShow to OnHideOver, so showing
 * has to begin with RefreshAll.
 */
#include "economy_windows/UIResPanel.h"

#include "board/MergeLevelManager.h"
#include "board_panels/UIGetMoreHeart.h"
#include "board_panels/UIMergeLevel.h"
#include "common_ui/NumberEffect.h"
#include "common_ui/UINoStar.h"
#include "economy/ExtraStarManager.h"
#include "economy/HeartManager.h"
#include "economy_windows/UIExtraStar.h"
#include "engine/animation/Clip.h"
#include "engine/core/Clock.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "framework/MessageCenter.h"
#include "home/HudManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shop/UIShop.h"
#include "ui/StateUI.h"

#include <cmath>

namespace {
constexpr float CountSeconds = 0.5f;
constexpr float JumpSeconds = 0.01f;

void OpenShop()
{
    if (HudManager::IsAcitve()) {
        GlobalVars::PurchaseSource = "HUD";
        HudManager::PageTo(HudManager::ShopPage);
    } else {
        GlobalVars::PurchaseSource = "InGame";
        CurrentUI().Pop<UIShop>();
    }
}

void OpenStars()
{
    if (ExtraStarManager::IsActive())
        CurrentUI().Pop<UIExtraStar>();
    else
        CurrentUI().Pop<UINoStar>();
}

// A difference of one is no reason to count.
void CountTo(Text* text, int target)
{
    // The difference is taken from what the text shows now, not from the last total: with 100
    // shown, 101 is reached in 0.01 seconds, while 102 takes half a second.
    const double difference = std::abs(NumberEffect::FromText(text->Value()) - target);
    NumberEffect::DONumber(text, target, difference < 2 ? JumpSeconds : CountSeconds);
}
}

UIResPanel::UIResPanel() = default;
UIResPanel::~UIResPanel()
{
    ListenToPurse(false);
    // ListenToPurse leaves this message out, so it has to be removed on its own.
    MessageCenter::RemoveListener(MessageName::ON_HEART_CHANGE, Action(this, &UIResPanel::OnHeartChange));
}

void UIResPanel::OnCreate()
{
    buttonLevel = Find<Button>("ButtonLevel");
    levelProgress = Find<Image>("LevelProgress");
    levelTrans = Find<Node>("ImageLevelIcon");
    levelText = Find<Text>("TextLevel");

    buttonHeart = Find<Button>("ButtonHeart");
    heartAnim = Find<ClipPlayer>("ButtonHeart");
    heartImg = Find<Node>("ImageHeartIcon");
    heartText = Find<Text>("TextHeartCount");
    addHeartTrans = Find<Node>("ImageAddHeart");
    unfullHeartTrans = Find<Node>("BgCountDown");
    heartCountDown = Find<Text>("TextHeartTime");
    infiniteHeartImg = Find<Node>("ImageHeartInfiniteIcon");
    infiniteIcon = Find<Node>("InfiniteImg");
    infiniteEnergyTrans = Find<Node>("BgInfinite");
    infiniteCountDown = Find<Text>("TextInfiniteTime");
    infiniteEffect = Find<Node>("UIEffect_power_flash");

    buttonCoin = Find<Button>("ButtonCoin");
    coinTrans = Find<Node>("ImageCoinIcon");
    coinText = Find<Text>("TextCoinCount");
    buttonDiamond = Find<Button>("ButtonDiamond");
    diamondTrans = Find<Node>("ImageDiamondIcon");
    diamondText = Find<Text>("TextDiamondCount");
    buttonStar = Find<Button>("ButtonStar");
    starTrans = Find<Node>("ImageStarIcon");
    starText = Find<Text>("TextStarCount");
    effectParent = Find<Node>("ResFlyParent");

    const auto listen = [this](Button* button, HudManager::TraceBtnType type, Action open) {
        AddClickEvent(button, [type, open = std::move(open)] {
            HudManager::TraceClick(type);
            open();
        });
    };
    using enum HudManager::TraceBtnType;
    listen(buttonLevel, Level, [] { CurrentUI().Pop<UIMergeLevel>(); });
    listen(buttonHeart, Heart, [] { CurrentUI().Pop<UIGetMoreHeart>(); });
    listen(buttonCoin, Coin, OpenShop);
    listen(buttonDiamond, Diamond, OpenShop);
    listen(buttonStar, Star, OpenStars);

    // Unlike the purse listeners this one stays while the bar is hidden, so lastHeart and the
    // heart text follow changes then too.
    MessageCenter::AddListener(MessageName::ON_HEART_CHANGE, Action(this, &UIResPanel::OnHeartChange));
    RefreshAll();
}

// --- Showing ---

void UIResPanel::ShowPanel(Node* parent, bool showHeart, bool showCoin, bool showDiamond, bool showStar)
{
    buttonHeart->GetNode().SetActive(showHeart);
    buttonCoin->GetNode().SetActive(showCoin);
    buttonDiamond->GetNode().SetActive(showDiamond);
    buttonStar->GetNode().SetActive(showStar);
    if (Transform()->Parent() != parent)
        Transform()->SetParentKeepingLocal(parent);
    UIWindowManager::Instance()->Show(*this);
}

void UIResPanel::HidePanel()
{
    // Undoes the move made by ShowPanel, so that the hidden bar no longer hangs on the node it was
    // shown under.
    Transform()->SetParentKeepingLocal(UIWindowManager::Instance()->LayerNormal());
    UIWindowManager::Instance()->Hide(this);
}

void UIResPanel::OnPreShow()
{
    ListenToPurse(false); // it may have been hiding
    ListenToPurse(true);
    RefreshAll();
}

void UIResPanel::OnHideOver()
{
    ListenToPurse(false);
}

void UIResPanel::ListenToPurse(bool listens)
{
    using namespace MessageName;
    // Removal builds its Actions afresh, so it counts on two Actions with the same object and
    // method being equal. A handler that is to work only while the bar is shown belongs in this
    // table, which serves both directions.
    const std::pair<std::string_view, Action> listeners[] {
        { ON_COIN_ADD, Action(this, &UIResPanel::OnCoinChange) },
        { ON_COIN_USE, Action(this, &UIResPanel::OnCoinChange) },
        { ON_DIAMOND_ADD, Action(this, &UIResPanel::OnDiamondChange) },
        { ON_DIAMOND_USE, Action(this, &UIResPanel::OnDiamondChange) },
        { ON_STAR_ADD, Action(this, &UIResPanel::OnStarChange) },
        { ON_STAR_USE, Action(this, &UIResPanel::OnStarChange) },
        { ON_EXP_CHANGE, Action(this, &UIResPanel::OnExpChange) },
    };
    for (const auto& [message, listener] : listeners)
        if (listens)
            MessageCenter::AddListener(message, listener);
        else
            MessageCenter::RemoveListener(message, listener);
}

void UIResPanel::RefreshAll()
{
    const LocalUser& user = LocalUser::Current();
    lastHeart = HeartManager::HeartCount();
    lastLevel = user.mergeLevel;
    // Steps still waiting would otherwise play on over the values set here and put older levels
    // back into the text.
    animQueue.clear();
    NumberEffect::DONumber(heartText, lastHeart, 0);
    NumberEffect::DONumber(coinText, user.coins, 0);
    NumberEffect::DONumber(diamondText, user.diamond, 0);
    NumberEffect::DONumber(starText, user.star, 0);
    levelText->SetValue(std::to_string(lastLevel));
    levelProgress->SetFillAmount(LevelFill());
}

// --- Counters ---

void UIResPanel::OnHeartChange()
{
    const int count = HeartManager::HeartCount();
    // The exchange stores the new count and yields the old one: 10 to 11 is set at once, 10 to 12
    // counts for half a second.
    const bool counts = std::abs(std::exchange(lastHeart, count) - count) >= 2;
    NumberEffect::DONumber(heartText, count, counts ? CountSeconds : 0);
}

void UIResPanel::OnCoinChange()
{
    CountTo(coinText, LocalUser::Current().coins);
}
void UIResPanel::OnDiamondChange()
{
    CountTo(diamondText, LocalUser::Current().diamond);
}
void UIResPanel::OnStarChange()
{
    CountTo(starText, LocalUser::Current().star);
}

float UIResPanel::LevelFill()
{
    const LocalUser& user = LocalUser::Current();
    const int needed = MergeLevelManager::Instance()->GetLevelExp(user.mergeLevel);
    // A level that needs no experience gives an empty bar instead of a division by zero.
    return needed > 0 ? static_cast<float>(user.mergeExp) / static_cast<float>(needed) : 0;
}

// The bar runs full once for each level gained.
void UIResPanel::OnExpChange()
{
    // New steps continue where the queue will end, not where the bar stands now. From level 3 at
    // 0.6 to level 5 at 0.2 the queue gets 0.6 to 1 (then level 4), 0 to 1 (then level 5) and 0 to
    // 0.2, which takes about 1.6 seconds in all.
    float fill = animQueue.empty() ? levelProgress->FillAmount() : animQueue.back().endFill;
    const int level = LocalUser::Current().mergeLevel;
    for (; lastLevel < level; fill = 0)
        animQueue.push_back({ fill, 1, ++lastLevel });
    lastLevel = level;
    animQueue.push_back({ fill, LevelFill(), level });
}

void UIResPanel::OnUpdate()
{
    ShowEnergy();
    FillLevel();
}

void UIResPanel::ShowEnergy()
{
    const bool isFree = HeartManager::HasInfiniteEnergy();
    // Three states follow from these two flags: free energy shows the infinite set, energy below
    // full shows the countdown and the add icon, and full energy shows only the plain icon and
    // number.
    const bool refills = !isFree && !HeartManager::IsFullHeart();
    for (const auto& shown : { infiniteEnergyTrans, infiniteIcon, infiniteHeartImg, infiniteEffect })
        shown->SetActive(isFree);
    heartImg->SetActive(!isFree);
    heartText->GetNode().SetActive(!isFree);
    unfullHeartTrans->SetActive(refills);
    addHeartTrans->SetActive(refills);
    if (refills)
        heartCountDown->SetValue(HeartManager::GetHeartTimeStr());
    if (isFree) {
        infiniteCountDown->SetValue(HeartManager::GetInfiniteEnergyStr());
        heartAnim->Play("Ani_InfinitePowerFlashloop");
    } else if (heartAnim->IsPlaying())
        heartAnim->Stop();
}

void UIResPanel::FillLevel()
{
    if (animQueue.empty())
        return;
    LevelChangeFillAnim& step = animQueue.front();
    // Backdated by one frame, so that the bar already moves in the frame in which its step begins.
    if (step.startTime < 0)
        step.startTime = Clock::GameTime() - Clock::DeltaTime();
    const float elapsed = Clock::GameTime() - step.startTime;
    // The bar fills by 1 per second, so elapsed seconds can be added to the fill directly. If the
    // end lies below the start, the duration is negative and the step jumps to its end at once.
    if (elapsed <= step.Duration()) {
        levelProgress->SetFillAmount(step.startFill + elapsed);
        return;
    }
    levelProgress->SetFillAmount(step.endFill);
    // The number changes only when its step is over, so a new level appears as the bar gets full.
    levelText->SetValue(std::to_string(step.endLevel));
    animQueue.pop_front();
}
