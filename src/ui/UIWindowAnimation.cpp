/*
 * Plays the show, hide and idle animations of a window on several parts at once and reports one
 * common end. BindWindow gathers the parts, the first Play looks up in the schema what each of
 * them plays, and OnPartOver counts them down until OnWindowPlayOver runs. Each play has a number,
 * so that ends which belong to an earlier play are ignored.
 */
#include "ui/UIWindowAnimation.h"

#include "engine/core/Log.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "framework/AppExtensions.h"
#include "ui/AgileDB.h"

#include <algorithm>
#include <stdexcept>

void UIWindowAnimation::Describe(Fields& field)
{
    UIAgileObject::Describe(field);
    field("layerType", layerType, { "Normal", "PopUp" });
    field("IsTestMode", testMode);
    field("UseDefaultAnimation", useDefaultAnimation);
}

void UIWindowAnimation::BindWindow()
{
    if (!parts.empty())
        return;
    // Comes before the gathering, because the id decides whether the root itself is one of the
    // parts; FindAgiles later looks up the schema by it.
    if (useDefaultAnimation)
        SetId(DefaultAnimation);
    StartFromOriginal(); // hiding leaves it where it is out of sight
    GetNode().GetOrAdd<AlphaGroup>(); // it fades as a whole
    for (UIAgileObject* part : GetNode().GetAllInChildren<UIAgileObject>()) {
        if (AppExtensions::IsNullOrWhiteSpace(part->Id()))
            continue;
        if (std::ranges::any_of(parts, [part](const auto& other) { return other->Id() == part->Id(); }))
            throw std::runtime_error("Two animated parts of a window have the id " + part->Id());
        parts.push_back(part);
    }
}

void UIWindowAnimation::FindAgiles()
{
    const UIWindowSchema* schema = AgileDB::Instance() ? AgileDB::Instance()->GetWindowSchema(Id()) : nullptr;
    // The lists stay empty then, so each play is over at once and the window still shows and
    // hides.
    if (!schema)
        return Log::ErrorOnce(GetNode().Name() + " has no animations: there is no schema \"" + Id() + "\"");

    const auto find = [this](const std::string& root, const std::vector<UIWindowSchema::SubSchema>& subs) {
        std::vector<PartAgile> found;
        if (!AppExtensions::IsNullOrWhiteSpace(root))
            found.push_back({ this, root });
        for (const auto& [objectId, agile] : subs) {
            const auto part = std::ranges::find(parts, objectId, [](const auto& p) { return p->Id(); });
            if (part != parts.end())
                found.push_back({ *part, agile });
            else
                Log::ErrorOnce(GetNode().Name() + " lose agile " + agile + " objectId:" + objectId);
        }
        return found;
    };
    agiles[0] = find(schema->Show, schema->ShowSubs);
    agiles[1] = find(schema->Hide, schema->HideSubs);
    agiles[2] = find(schema->Idle, schema->IdleSubs);
}

void UIWindowAnimation::Play(UIWindowAnimationType type)
{
    if (!std::exchange(hasAgiles, true))
        FindAgiles();
    const int play = ++playNumber;
    // With two parts that are over at once the count goes 1, 2, 1, 2, 1 and reaches 0 only in the
    // last call below; from 0 the first part would already end the play.
    playingCount = 1; // until all have started
    // Click and Customer have no list; they play nothing and are over at once.
    if (type <= UIWindowAnimationType::Idle)
        for (const auto& [part, agile] : agiles[static_cast<int>(type)])
            if (part && part->GetNode().IsActiveInHierarchy() && play == playNumber)
                StartPart(*part, agile);
    OnPartOver(play);
}

void UIWindowAnimation::SkipToEnd()
{
    // Stopping the last part can end the play, and the window then starts its idle animation from
    // the callback. The changed number keeps the loop from stopping that too.
    const int play = playNumber;
    for (const Ref<UIAgileObject>& part : parts)
        if (part && play == playNumber)
            part->Stop();
    if (play == playNumber)
        Stop(); // it may have no id
}

// An animation that is missing or has no end counts as over at once.
void UIWindowAnimation::StartPart(UIAgileObject& part, const std::string& agile)
{
    if (part.State() == AnimState::Playing)
        part.Stop();
    ++playingCount;
    part.OnAllComplete([this, play = playNumber] { OnPartOver(play); }).Play(agile);
}

void UIWindowAnimation::OnPartOver(int play)
{
    if (play == playNumber && --playingCount == 0)
        OnWindowPlayOver();
}
