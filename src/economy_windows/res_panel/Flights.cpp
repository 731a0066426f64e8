// Rewards that fly to their counter, and stars that leave it.

#include "board_panels/UILevelUp.h"
#include "common_ui/NumberEffect.h"
#include "economy/GameRewardManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/core/Random.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/widgets/Button.h"
#include "framework/App.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/MessageCenter.h"
#include "framework/ParticleEffect.h"
#include "framework/State.h"
#include "home/UIBuild.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
constexpr std::string_view EndTrigger = "ItemFly_Icon"; // what is hit bumps
constexpr float StarGap = 0.1f;
constexpr int MostStars = 100; // at once, whatever a letter says
constexpr float IconsTogether = 0.4f; // seconds in which all icons leave, when they leave one by one
constexpr Vec3 EffectScale { 100, 100, 1 };

// Everything that differs between the types that have a counter.
struct CounterType {
    std::string_view icon, sound, message;
};
// The message is one that the bar itself listens to, so sending it on arrival is what makes the
// counter move. The entries are static, so a flight can keep the pointer after this returns.
const CounterType* FindType(MergeReward::RewardType type)
{
    using namespace MessageName;
    static constexpr CounterType Star { "Effect_StarFly", "sound_starhit", ON_STAR_ADD };
    static constexpr CounterType Diamond { "Effect_Fly_Diamond", "sound_gemhit", ON_DIAMOND_ADD };
    static constexpr CounterType Heart { "Effect_Fly_Lightning", "sound_energyhit", ON_HEART_CHANGE };
    static constexpr CounterType Exp { "Effect_Fly_Experience", "sound_exphit", ON_EXP_CHANGE };
    static constexpr CounterType Coin { "Effect_Fly_Goldcoin", "sound_coinhit", ON_COIN_ADD };
    switch (type) {
    case MergeReward::RewardType::Star:
        return &Star;
    case MergeReward::RewardType::Diamond:
        return &Diamond;
    case MergeReward::RewardType::Heart:
        return &Heart;
    case MergeReward::RewardType::Exp:
        return &Exp;
    case MergeReward::RewardType::Coin:
        return &Coin;
    default:
        return nullptr;
    }
}

GameObjectPool& Pool()
{
    return App::Instance()->CurentState()->Pool();
}
}

// What all icons of one reward have in common.
struct UIResPanel::Flight {
    const CounterType* type;
    int iconCount;
    Vec3 from;
    Ref<Node> target;
    // Applies only to the way from the burst to the counter; icons that do not burst fly at 1.
    float timeScale;
    bool bursts; // all at once to places around, and only then to the counter
    bool isFromBoard;
    Action onComplete;
    // Callbacks hold copies of the flight, and the shared pointer lets all copies count arrivals
    // together.
    std::shared_ptr<int> arrived = std::make_shared<int>(0);
};

Node* UIResPanel::GetRewardObj(RewardType type) const
{
    switch (type) {
    case RewardType::Star:
        return starTrans;
    case RewardType::Diamond:
        return diamondTrans;
    case RewardType::Heart:
        return heartImg;
    case RewardType::Exp:
        return levelTrans;
    case RewardType::Coin:
        return coinTrans;
    default:
        return nullptr;
    }
}

Vec3 UIResPanel::GetRewardPos(RewardType type) const
{
    const Node* target = GetRewardObj(type);
    return target ? target->Position() : Vec3 {};
}

std::string_view UIResPanel::GetRewardSoundStr(RewardType type)
{
    const CounterType* found = FindType(type);
    return found ? found->sound : "";
}

int UIResPanel::GetIconCount(int count)
{
    // Limits the icons, not the reward: 30 gives 30 icons, 31 to 50 give 25, 51 to 120 give 30,
    // and anything above gives 50.
    return count > 120 ? 50 : count > 50 ? 30 : count > 30 ? 25 : count;
}

// Around the place where the icons come from: the more there are, the further away.
Vec2 UIResPanel::GetRandomPos(int count)
{
    const float angle = Random::Range(0.f, 2 * std::numbers::pi_v<float>);
    // The count is that of the icons. Up to 20 stay within 200 units, 30 within 300 and 50 within
    // 500. The factors below stretch the circle to an ellipse, so 50 icons reach at most 650
    // sideways and 850 up or down.
    const float distance = Random::Range(0.f, std::clamp(static_cast<float>(count) * 10, 200.f, 500.f));
    return { std::cos(angle) * distance * 1.3f, std::sin(angle) * distance * 1.7f };
}

void UIResPanel::PlayCollectEffect(
    const Node* from, RewardType type, int count, Action onComplete, bool simpleMode, int yPos, bool inGame)
{
    if (type == RewardType::Star)
        return PlayCollectStar(from, count, std::move(onComplete));
    // Nothing will fly, so the callback runs before this returns. Past this point the type is
    // known and there is at least one icon, without which OnIconArrive would never see a last one.
    if (!FindType(type) || count < 1)
        return onComplete();
    if (!simpleMode)
        GameAudioManager::PlaySound("sound_sourcespread");

    const Camera& camera = inGame ? *GlobalVars::cameraGame : *GlobalVars::cameraUI;
    // An object of the board lies in the world of the game camera, the icons in that of the UI
    // camera. Going through the screen lets them start where the player sees the object; only x
    // and y are kept.
    const Vec3 start = GlobalVars::cameraUI->ScreenToWorld(camera.WorldToScreen(from->Position()));
    // The time scale grows with the row: -1 gives 0.4375, row 0 gives 0.5 and row 8 gives 1.
    const Flight flight { FindType(type), GetIconCount(count), { start.XY() }, GetRewardObj(type),
        0.5f + 0.0625f * static_cast<float>(yPos), !simpleMode, inGame, std::move(onComplete) };
    if (flight.bursts)
        EffectManager::Instance()
            ->CreateEffect<ParticleEffect>("Effect_CollectingExplosion")
            ->SetTarget(effectParent)
            .SetPosition(flight.from)
            .SetScale(EffectScale)
            .Play();
    for (int i = 0; i < flight.iconCount; ++i)
        FlyIcon(flight, i);
}

void UIResPanel::FlyIcon(const Flight& flight, int index)
{
    Node* icon = Pool().CreatePrefab(flight.type->icon, effectParent);
    // An icon that could not be made counts as arrived, or the flight would never be complete and
    // onComplete would not run.
    if (!icon)
        return OnIconArrive(flight);
    icon->SetLocalScale(EffectScale * Random::Range(0.7f, 0.9f));
    icon->SetPosition(flight.from);

    // Copies the flight, because the original is a local of PlayCollectEffect and is gone when the
    // icons land. The counter's position is read when this is called: after the burst, or, without
    // one, before the delay.
    const auto flyToCounter = [flight, icon = Ref<Node>(icon)](Vec3 from, float delay) {
        AgileManager::Mode2("UIEffect_DiamondFlyToPanel", icon)
            .MoveFromTo(from, flight.target->Position())
            .SetTimeScale(flight.bursts ? flight.timeScale : 1)
            .Delay(delay)
            .OpenEndTrigger()
            .SetTriggers(EndTrigger, flight.target, false)
            .OnAllComplete([flight, icon] {
                if (icon)
                    Pool().BackToPool(icon);
                OnIconArrive(flight);
            })
            .Play();
    };
    if (!flight.bursts) {
        // Hidden while it waits for its turn. With 4 icons the delays are 0, 0.1, 0.2 and 0.3
        // seconds, so the last one leaves before IconsTogether is over.
        icon->SetActive(false);
        return flyToCounter(
            flight.from, IconsTogether / static_cast<float>(flight.iconCount) * static_cast<float>(index));
    }
    // The offset is added in the local space of effectParent, so its scale applies to the
    // distances from GetRandomPos.
    const Vec3 around = effectParent->LocalToWorld(
        effectParent->WorldToLocal(flight.from) + Vec3 { GetRandomPos(flight.iconCount) });
    AgileManager::Mode2("UIEffect_DiamondFlyToPanel1", icon)
        .MoveFromTo(flight.from, around)
        .SetTimeScale(Random::Range(1.f, 3.f))
        .BanOriginal()
        .OnAllComplete([flyToCounter, around] { flyToCounter(around, 0); })
        .Play();
}

void UIResPanel::OnIconArrive(const Flight& flight)
{
    Haptics::LightImpact();
    GameAudioManager::PlaySound(flight.type->sound);
    // The first icon to land, whichever it is, starts the counter; the last one completes the
    // flight. A reward of one icon does both in the same call.
    if (++*flight.arrived == 1)
        MessageCenter::SendMessage(flight.type->message);
    if (*flight.arrived < flight.iconCount)
        return;
    // Runs before the checks below, so they see the state the callback leaves, such as rewards it
    // has taken or windows it has closed.
    flight.onComplete();
    // Decorating shows new levels itself, when the furniture stands.
    if (flight.type->message != MessageName::ON_EXP_CHANGE || !LocalUser::Current().waittingShowLevelUp
        || CurrentUI().IsActive<UIBuild>())
        return;
    // A window whose rewards are still to be shown gives way: the new level shows them.
    if (!flight.isFromBoard && GameRewardManager::Instance()->HasReward())
        UILevelUp::ShowLevelUp();
    else
        UILevelUp::TryShowLevelUp();
}

void UIResPanel::PlayCollectStar(const Node* from, int count, Action onComplete)
{
    if (count < 1)
        return onComplete();
    const Vec3 start = from->Position(), end = starTrans->Position();
    // Only this star bumps the counter and calls back. It leaves without a delay; those from the
    // loop are for show and follow 0.1 seconds apart, so a count of 3 adds stars at 0.1 and 0.2.
    AgileManager::Mode1("ItemFly")
        .Image("c_build_1")
        .MoveFromTo(start, end)
        .OpenEndTrigger()
        .SetTriggers(EndTrigger, starTrans, false)
        .OnAllComplete([onComplete = std::move(onComplete)] {
            LocalUser::Current().RefreshAddStar(0);
            onComplete();
        })
        .Play();
    for (int i = 1; i < std::min(count, MostStars); ++i)
        AgileManager::Mode1("ItemFly")
            .Image("c_build_1")
            .MoveFromTo(start, end)
            .Delay(static_cast<float>(i) * StarGap)
            .Play();
}

void UIResPanel::PlayUseStar(Vec3 to, int count, Action onLastStart, Action onAllComplete)
{
    if (count < 1) {
        onLastStart();
        return onAllComplete();
    }
    for (int i = 0; i < count; ++i) {
        const int left = count - i - 1; // still to leave
        Node* star = Pool().CreatePrefab("Effect_StarFly");
        AgileManager::Mode1("UIEffect_UseCoinFly")
            .Object(star)
            .MoveFromTo(starTrans->Position(), to)
            .Delay(IconsTogether / static_cast<float>(count) * static_cast<float>(i))
            .Sound("sound_coin_use")
            .OpenStartTrigger()
            .SetTriggers("UI_ItemToButton", &buttonStar->GetNode(), false)
            .OnStart([text = starText, left, onLastStart](Node*) {
                // The stars are already spent, so those still to leave are added back for display.
                // With 7 left after paying 3, the text goes to 9, 8 and then 7 as the stars set
                // off.
                NumberEffect::DONumber(text, LocalUser::Current().star + left, 0.2f);
                if (left == 0)
                    onLastStart();
            })
            .OnAllComplete([this, window = shared_from_this(), to, i, onAllComplete] {
                // The captured window keeps the panel alive until the star lands, as effectParent
                // is read from it here.
                Haptics::LightImpact();
                EffectManager::Instance()
                    ->CreateEffect<ParticleEffect>("UIEffect_CollectTarget")
                    ->SetTarget(effectParent)
                    .SetPosition(to)
                    .SetScale(EffectScale * 0.5f)
                    .Play();
                // Star 0 leaves first, and its landing alone refreshes the stars and runs
                // onAllComplete; the others add only the vibration and the particles.
                if (i > 0)
                    return;
                LocalUser::Current().RefreshUseStar(0);
                onAllComplete();
            })
            .Play();
    }
}
