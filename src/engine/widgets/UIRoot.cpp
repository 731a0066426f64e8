#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Fields.h"
#include "engine/widgets/Layout.h"

namespace {
const Camera* CameraOf(const Node& node)
{
    for (const Camera* camera : Camera::All())
        if (camera->Sees(node.GetLayer()))
            return camera;
    return nullptr;
}
}

Vec2 UIRoot::Size() const
{
    const Vec2 screen { static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height()) };
    // Between width and height it goes by the ratio, so that twice as wide and half as wide weigh the same.
    const float byWidth = std::log2(screen.x / designSize.x), byHeight = std::log2(screen.y / designSize.y);
    return screen / std::exp2(Lerp(byWidth, byHeight, match));
}

void UIRoot::SetDesignSize(Vec2 size)
{
    designSize = size;
    OnLateUpdate();
}

void UIRoot::SetMatch(float widthOrHeight)
{
    match = Clamp01(widthOrHeight);
    OnLateUpdate();
}

void UIRoot::OnEnable()
{
    OnLateUpdate();
}

// Follows the screen and the camera; in a steady frame nothing differs and nothing is set.
void UIRoot::OnLateUpdate()
{
    const Camera* camera = CameraOf(GetNode());
    if (!camera)
        return;
    Node& node = GetNode();
    const Vec2 size = Size();
    const float scale = camera->Size() * 2 / size.y;
    const Vec3 center { camera->GetNode().Position().XY(), node.Position().z };

    if (node.LocalRect().Size() != size)
        node.SetSize(size);
    if (node.LocalScale().x != scale)
        node.SetLocalScale(scale);
    if (node.Position() != center)
        node.SetPosition(center);
}

void UIRoot::Describe(Fields& field)
{
    field("designSize", designSize);
    field("match", match);
}
