/*
 * Plays animation clips by turning time into values for node properties. Play finds a clip by
 * name, Bind looks up once what each track changes, and Pose evaluates the curves and hands the
 * values to the setters. Enabled players stand in one shared list, which RunFrame walks to advance
 * them. Setters can run game code that disables players or starts other clips, so the list and the
 * bound tracks are built to survive changes in the middle of a pass.
 */
#include "engine/animation/Clip.h"

#include "engine/animation/ClipTrack.h"
#include "engine/core/Log.h"
#include "engine/scene/Fields.h"

#include <algorithm>
#include <cmath>
#include <strings.h>

namespace {
// Never freed: players may end after everything else.
std::vector<ClipPlayer*>& players = *new std::vector<ClipPlayer*>;

bool IsSameName(std::string_view a, std::string_view b)
{
    return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}
}

AnimationClip::AnimationClip(std::string_view name, Content authored)
    : Asset(name)
    , content(std::move(authored))
{
    // Tracks that end at 0.5 and 1.2 give a length of 1.2; without tracks it stays 0.
    if (content.length <= 0)
        for (const Track& track : content.tracks)
            content.length = std::max(content.length, track.curve.Duration());
}

void ClipPlayer::AddClip(AnimationClip* newClip, std::string_view name)
{
    auto same = std::find_if(
        added.begin(), added.end(), [name](const NamedClip& own) { return IsSameName(own.name, name); });
    if (same != added.end())
        same->clip = newClip;
    else
        added.push_back({ std::string(name), newClip });
}

AnimationClip* ClipPlayer::FindClip(std::string_view name) const
{
    // Clips added by code come first and hide authored ones of the same name.
    for (const NamedClip& own : added)
        if (IsSameName(own.name, name))
            return own.clip;
    for (const Ref<AnimationClip>& own : clips)
        if (own && IsSameName(own->Name(), name))
            return own;
    return clip && IsSameName(clip->Name(), name) ? clip.Get() : nullptr;
}

const std::string& ClipPlayer::DefaultClip() const
{
    return defaultClip.empty() && clip ? clip->Name() : defaultClip;
}

bool ClipPlayer::Play(std::string_view name)
{
    // A copy, since the name may point into `playing`, which is assigned below.
    const std::string wanted(name.empty() ? DefaultClip() : name);
    AnimationClip* found = FindClip(wanted);
    if (!found)
        return false;
    // The clip is compared too, because AddClip may have put another one under the same name.
    if (found->Loops() && IsPlaying(wanted) && bound == found)
        return true;
    playing = wanted;
    time = speed < 0 ? found->Length() : 0;
    // Tells OnEnable to go on with this clip instead of starting the default one over it.
    playedWhileDisabled = !IsActiveAndEnabled();
    Bind(*found);
    Pose(time);
    return true;
}

void ClipPlayer::Stop()
{
    playing.clear();
}

bool ClipPlayer::IsPlaying(std::string_view name) const
{
    return !playing.empty() && (name.empty() || IsSameName(playing, name));
}

void ClipPlayer::Sample(std::string_view name, float atTime)
{
    AnimationClip* found = FindClip(name);
    if (!found)
        return;
    Stop();
    Bind(*found);
    time = atTime;
    Pose(atTime);
}

void ClipPlayer::SetTime(float seconds)
{
    time = seconds;
    if (IsPlaying())
        Pose(time);
}

void ClipPlayer::OnEnable()
{
    players.push_back(this);
    if (!std::exchange(playedWhileDisabled, false) && playsOnEnable)
        Play();
}

// Its place is given up at the end of the next pass, so that a pass may disable players.
void ClipPlayer::OnDisable()
{
    std::replace(players.begin(), players.end(), this, static_cast<ClipPlayer*>(nullptr));
}

void ClipPlayer::Describe(Fields& field)
{
    field("clips", clips);
    field("clip", clip);
    field("playsOnEnable", playsOnEnable);
    field("speed", speed);
}

void ClipPlayer::RunFrame(float seconds)
{
    // By index and with the size read anew, because a setter may enable a player and so grow the
    // list.
    for (std::size_t i = 0; i < players.size(); ++i)
        if (players[i])
            players[i]->Advance(seconds);
    std::erase(players, nullptr);
}

bool ClipPlayer::IsAnyEnding(Layer layer)
{
    return std::ranges::any_of(players, [layer](const ClipPlayer* player) {
        return player && player->IsPlaying() && player->bound && !player->bound->Loops()
            && player->GetNode().GetLayer() == layer;
    });
}

void ClipPlayer::Bind(AnimationClip& newClip)
{
    const auto& content = newClip.GetContent().tracks;
    // A track whose target was not found makes the sizes differ, so the next Bind searches again.
    if (bound == &newClip && tracks->size() == content.size()
        && std::all_of(tracks->begin(), tracks->end(), [](const BoundTrack& track) { return track.target; }))
        return;
    auto found = std::make_shared<std::vector<BoundTrack>>();
    for (const AnimationClip::Track& track : content) {
        Node* node = GetNode().FindPath(track.node);
        ClipTarget target = node ? FindClipTarget(*node, track.property) : ClipTarget {};
        if (target.object)
            found->push_back({ &track.curve, target.object, std::move(target.set) });
        else
            Log::ErrorOnce(fmt::format("Clip {} moves \"{}\" of \"{}\", which {} does not have",
                newClip.Name(), track.property, track.node, GetNode().Path()));
    }
    bound = &newClip;
    tracks = std::move(found);
}

void ClipPlayer::Advance(float seconds)
{
    if (playing.empty())
        return;
    if (!bound)
        return Stop(); // its bundle is gone
    time += seconds * speed;
    // Backwards, a clip ends at 0: with speed -1, a time of 0.3 and a step of 0.5 it reaches -0.2
    // and is put back to 0.
    const float end = speed < 0 ? 0 : bound->Length();
    const bool isOver = !bound->Loops() && (speed < 0 ? time <= end : time >= end);
    if (isOver) {
        time = end;
        // Before the last pose, so that a clip which that pose starts is not stopped here.
        Stop();
    }
    Pose(time);
}

void ClipPlayer::Pose(float atTime)
{
    const float length = bound->Length();
    // Rounding down also wraps negative times: with length 2, 5 becomes 1 and -0.5 becomes 1.5.
    if (bound->Loops() && length > 0)
        atTime -= std::floor(atTime / length) * length;
    // Held locally because a setter may bind another clip. The curves belong to the clip, so it is
    // checked again before each track.
    const Ref<AnimationClip> posed = bound;
    const auto posedTracks = tracks;
    for (const BoundTrack& track : *posedTracks)
        if (posed && track.target)
            track.set(track.curve->At(atTime));
}
