#include "home/hud_manager/HudGroups.h"

#include "engine/scene/Node.h"
#include "ui/UIAgileObject.h"

namespace {
bool IsAway(const UIAgileObject& object)
{
    return object.GetNode().LocalScale() == Vec3 {};
}
}

HudGroups::HudGroups(const Node& hud)
{
    const auto add = [&](std::string_view part, std::string_view show, std::string_view hide) {
        groups.push_back({ hud.FindDeep(part)->GetOrAdd<UIAgileObject>(), show, hide });
    };
    add("Left", "HUD_Left_Show", "HUD_Left_Hide");
    add("Right", "HUD_Right_Show", "HUD_Right_Hide");
    add("Mid", "HUD_BottomLeft_Show", "HUD_BottomLeft_Hide");
    add("BottomGroup", "HUD_BottomLeft_Show", "HUD_BottomLeft_Hide");
}

void HudGroups::Show()
{
    EndMovement();
    for (const Group& group : groups)
        if (IsAway(*group.object))
            Play(group, true);
}

void HudGroups::Hide()
{
    EndMovement();
    for (const Group& group : groups)
        if (!IsAway(*group.object))
            Play(group, false);
}

void HudGroups::EndMovement() const
{
    for (const Group& group : groups)
        group.object->Stop();
}

// The end is told even when there is no such animation, and then it is as if there had been one.
void HudGroups::Play(const Group& group, bool isShown)
{
    ++moving;
    Node& node = group.object->GetNode();
    node.SetLocalScale(1);
    group.object
        ->OnAllComplete([this, &node, isShown] {
            node.SetLocalScale(isShown ? 1.f : 0.f);
            --moving;
        })
        .Play(isShown ? group.show : group.hide);
}
