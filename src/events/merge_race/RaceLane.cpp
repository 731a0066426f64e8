#include "events/merge_race/RaceLane.h"

#include "engine/core/Contains.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/AnimationExtensions.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/ParticleEffect.h"
#include "shell/Timer.h"

#include <fmt/format.h>

namespace {
constexpr int Medals = 3;
constexpr float DriveSeconds = 0.3f, FinishDelay = 0.5f, FinishSeconds = 0.5f, MedalDelay = 0.8f;
constexpr Vec3 MedalScale { 100, 100, 1 };
constexpr const char* Driving = "AniUIMergeRace_Car";

// Others have written it: it gets one line on the plate, and no more of it than that holds.
std::string PlateText(std::string_view name)
{
    constexpr int Letters = 11;
    std::string text;
    int count = 0;
    for (const char byte : name) {
        const bool isInsideLetter = (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
        if (!isInsideLetter && ++count > Letters)
            return text + "…";
        text += static_cast<unsigned char>(byte) < ' ' ? ' ' : byte;
    }
    return text;
}

const MergeRaceManager& Race()
{
    return *MergeRaceManager::Instance();
}
}

RaceLane::RaceLane(Node& ofWindow, int racer)
    : lane(&ofWindow)
    , car(Part("CarRoot"))
    , carAnimation(Part("Car")->Get<ClipPlayer>())
    , index(racer)
{
    Part("TextName")->Get<Text>()->SetMarkup(false);
}

Button* RaceLane::RewardButton() const
{
    return Part("ButtonReward")->Get<Button>();
}

void RaceLane::Refresh(std::string_view face)
{
    const int rank = Race().GetPlayerRank(index);
    if (rank == 0)
        return ShowWaiting();
    if (lastRank == 0)
        lastRank = rank;
    AppExtensions::SetSprite(Part("HeadIcon")->Get<Image>(), Race().GetPlayerHead(index));
    Part("NameBG")->SetActive(true);
    Part("TextName")->Get<Text>()->SetValue(PlateText(Race().GetPlayerName(index)));
    AnimationExtensions::SyncPlayTime(carAnimation);
    if (!Race().IsPlayerFinished(index)) {
        ShowRacing(rank);
        needPlayFinish = true;
    } else if (std::exchange(needPlayFinish, false))
        PlayFinish(rank);
    else
        ShowFinished(rank);
    ShowFace(face);
    lastRank = rank;
}

// --- What is seen of him ---

void RaceLane::ShowParts(std::initializer_list<std::string_view> names) const
{
    for (const std::string_view name : { "CarRoot", "RankBG", "LevelBG", "ButtonReward", "TextWaiting" })
        Part(name)->SetActive(Contains(names, name));
}

void RaceLane::ShowWaiting()
{
    ShowParts({ "TextWaiting" });
    car->SetLocalPosition(Part("CarStart")->LocalPosition());
    Part("NameBG")->SetActive(false);
    needPlayFinish = false;
    lastRank = 0;
}

void RaceLane::ShowRacing(int rank)
{
    ShowParts({ "CarRoot", "RankBG", rank <= Medals ? "LevelBG" : "" });
    Part("TextRank")->Get<Text>()->SetValue(std::to_string(rank));
    DrawMedal("LevelBG", "TextLevel", rank);
    carAnimation->Play(Driving);
    Vec3 place = Part("CarStart")->LocalPosition();
    place.x += (Part("CarEnd")->LocalPosition().x - place.x) * Race().GetPlayerProgress(index);
    if (place.x != car->LocalPosition().x)
        DriveTo(place, DriveSeconds, 0);
}

void RaceLane::DrawMedal(std::string_view picture, std::string_view text, int rank) const
{
    if (rank > Medals)
        return;
    AppExtensions::SetSprite(Part(picture)->Get<Image>(), fmt::format("paiming_{}", rank));
    Part(text)->Get<Text>()->SetValue(std::to_string(rank));
}

void RaceLane::DrawPrize(int rank) const
{
    AppExtensions::SetSprite(Part("RewardBox")->Get<Image>(), fmt::format("mergeracebox{}_close", rank));
    DrawMedal("RewardRank", "TextRewardRank", rank);
}

void RaceLane::DriveTo(Vec3 place, float seconds, float delay)
{
    move.Complete();
    move = Tweens::MoveTo(car, place, seconds).SetEase(Ease::Flash).Delay(delay);
}

// He drives off, and his medal turns into his prize. Who comes too late for one is just gone.
void RaceLane::PlayFinish(int rank)
{
    ShowParts({ "CarRoot", rank <= Medals ? "LevelBG" : "" });
    carAnimation->Play(Driving);
    DriveTo(Part("CarHide")->LocalPosition(), FinishSeconds, FinishDelay);
    const Action onEnd = [this, node = lane, rank] {
        if (node)
            ShowFinished(rank);
    };
    if (rank > Medals) {
        move.OnComplete(onEnd);
        return;
    }
    DrawMedal("LevelBG", "TextLevel", rank);
    DrawPrize(rank);
    move.OnComplete([node = lane, onEnd] {
        if (node)
            AnimationExtensions::CustomPlay(node->Get<ClipPlayer>(), "AniUIMergeRace_Tag")
                .OnComplete(onEnd)
                .Start();
    });
    EffectManager::Instance()
        ->CreateEffect<ParticleEffect>("Effect_MergeRace_medal")
        ->SetTarget(Part("LevelBG"))
        .SetScale(MedalScale)
        .SetDelay(MedalDelay)
        .Play();
    Timer::AddDelayFunc(MedalDelay, [medal = Part("LevelBG")] {
        if (medal)
            medal->SetActive(false);
    });
    GameAudioManager::PlaySound("sound_mergerace_rush");
}

void RaceLane::ShowFinished(int rank)
{
    if (rank > Medals)
        return ShowParts({});
    ShowParts({ "ButtonReward" });
    DrawPrize(rank);
}

void RaceLane::ShowFace(std::string_view face)
{
    const Ref<Node> bubble = Part("EmojiBG");
    Part("TextScore")->Get<Text>()->SetValue(std::to_string(Race().GetPlayerScore(index)));
    Part("ScoreBG")->SetActive(face.empty());
    bubble->SetActive(!face.empty());
    if (face.empty())
        return;
    AppExtensions::SetSprite(Part("EmojiIcon")->Get<Image>(), face);
    AnimationExtensions::CustomPlay(bubble->Get<ClipPlayer>(), "AniUIMergeRace_Face")
        .OnComplete([bubble, score = Part("ScoreBG")] {
            if (!bubble)
                return;
            bubble->SetActive(false);
            score->SetActive(true);
        })
        .Start();
}
