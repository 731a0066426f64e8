#include "framework/AnimationExtensions.h"

#include "engine/core/Clock.h"
#include "engine/scene/Node.h"
#include "framework/GameDebug.h"

#include <deque>
#include <map>
#include <stdexcept>
#include <vector>

namespace AnimationExtensions {
namespace {
constexpr float FramesPerSecond = 60;

std::map<int, AnimationItem> followed; // by the animated node's id
std::deque<Action> due; // completions of what ended in the last frame
std::vector<int> changing; // ids of those that start or end in this frame
}

AnimationItem::AnimationItem(ClipPlayer* clipPlayer, std::string_view clipName, float clipLength)
    : player(clipPlayer)
    , clip(clipName)
    , duration(clipLength)
{
    if (!clipPlayer)
        throw std::invalid_argument(fmt::format("anim is null! {} has no player", clipName));
}

AnimationItem& AnimationItem::SetDelay(float seconds)
{
    delay = seconds;
    return *this;
}

AnimationItem& AnimationItem::OnStart(Action callback)
{
    onStart = std::move(callback);
    return *this;
}

AnimationItem& AnimationItem::OnComplete(Action callback)
{
    onComplete = std::move(callback);
    return *this;
}

void AnimationItem::Start()
{
    startTime = Clock::GameTime() + delay;
    if (!player)
        return;
    AnimationItem& item = followed.insert_or_assign(player->GetNode().InstanceId(), *this).first->second;
    if (delay > 0)
        player->SetEnabled(false);
    else
        item.PlayClip();
}

void AnimationItem::PlayClip()
{
    isPlaying = true;
    const Ref<ClipPlayer> playing = player;
    const std::string name = clip;
    onStart(); // it may start another play in this one's place
    if (playing) {
        playing->SetEnabled(true);
        playing->Play(name);
    }
}

bool AnimationItem::IsOver() const
{
    return !player || (isPlaying && Clock::GameTime() >= startTime + duration);
}

bool AnimationItem::IsDueToStart() const
{
    return !isPlaying && Clock::GameTime() >= startTime;
}

AnimationItem CustomPlay(ClipPlayer* player, std::string_view clipName)
{
    AnimationClip* clip = player ? player->FindClip(clipName) : nullptr;
    if (!clip && player) {
        clip = AssetSource::Current().FindClip(clipName);
        if (clip)
            player->AddClip(clip, clipName);
        else
            GameDebug::Log("Animation", "not found {}", clipName);
    }
    return { player, clipName, clip ? clip->Length() : 0 };
}

void ClearPlayCallback(const ClipPlayer* player)
{
    if (player)
        followed.erase(player->GetNode().InstanceId());
}

void Clear()
{
    followed.clear();
    due.clear();
}

void Update()
{
    while (!due.empty()) {
        const Action complete = std::move(due.front());
        due.pop_front();
        complete();
    }

    changing.clear();
    for (const auto& [id, item] : followed)
        if (item.IsOver() || item.IsDueToStart())
            changing.push_back(id);
    for (int id : changing) {
        const auto found = followed.find(id);
        if (found == followed.end())
            continue;
        if (!found->second.IsOver()) {
            found->second.PlayClip();
            continue;
        }
        due.push_back(std::move(found->second.onComplete));
        followed.erase(found);
    }
}

// --- Poses ---

static bool HasClip(const ClipPlayer* player, std::string_view clipName)
{
    return player && !clipName.empty() && player->FindClip(clipName);
}

void ResetAnimation(ClipPlayer* player, std::string_view clipName)
{
    SetToTime(player, clipName, 0);
}

float GetTime(const ClipPlayer* player, std::string_view clipName)
{
    return HasClip(player, clipName) && player->Playing() == clipName ? player->Time() : 0;
}

void SetToTime(ClipPlayer* player, std::string_view clipName, float time)
{
    if (!HasClip(player, clipName))
        return;
    player->Stop();
    player->Sample(clipName, time);
}

void SetToFrame(ClipPlayer* player, std::string_view clipName, int frame)
{
    const float time = static_cast<float>(frame) / FramesPerSecond;
    if (HasClip(player, clipName) && time > player->FindClip(clipName)->Length())
        GameDebug::Log("Animation", "Current Clip's length is shorter than frame time!");
    SetToTime(player, clipName, time);
}

void SetToEnd(ClipPlayer* player, std::string_view clipName)
{
    if (HasClip(player, clipName))
        SetToTime(player, clipName, player->FindClip(clipName)->Length());
}

void SyncPlayTime(ClipPlayer* player)
{
    if (player)
        player->SetTime(Clock::GameTime());
}
}
