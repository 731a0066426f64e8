#include "framework/Adaptation.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Fields.h"
#include "engine/widgets/Layout.h"
#include "framework/ScreenAdaption.h"

#include <algorithm>

static const ScreenAdaption& TheScreen()
{
    return ScreenAdaption::Instance();
}

void AdaptationBase::OnCreate()
{
    DoAwake();
    ScreenAdaption::Instance().AddListener({ this, &AdaptationBase::OnScreenChange });
    OnScreenChange();
}

void AdaptationBase::OnDestroy()
{
    DoDestroy();
    ScreenAdaption::Instance().RemoveListener({ this, &AdaptationBase::OnScreenChange });
}

// --- Camera ---

// Of a board's or a room's world, in design pixels.
static float SeenHeight()
{
    const bool isWide = TheScreen().Aspect() >= TheScreen().DefaultAspect();
    return isWide ? TheScreen().GameHeight() : TheScreen().GameWidth() / TheScreen().Aspect();
}

void AdaptationCamera::DoAwake()
{
    camera = GetNode().Get<Camera>();
}
void AdaptationCamera::OnEnable()
{
    OnScreenChange();
}

void AdaptationCamera::OnScreenChange()
{
    if (!camera || TheScreen().Aspect() == 0)
        return;
    camera->SetSize(0.5f * SeenHeight());
}

// --- Canvas ---

void AdaptationCanvas::DoAwake()
{
    canvas = GetNode().Get<UIRoot>();
    if (canvas)
        canvas->SetDesignSize({ TheScreen().GameWidth(), TheScreen().GameHeight() });
}

void AdaptationCanvas::OnScreenChange()
{
    if (canvas)
        canvas->SetMatch(TheScreen().Aspect() < TheScreen().DefaultAspect() ? 0 : 1);
}

// --- Fringe ---

void AdaptationFringe::OnScreenChange()
{
    constexpr float LargestFringe = 200;
    const float fringe = TheScreen().FringeSize();
    if (fringe <= 0 || fringe >= LargestFringe)
        return;

    const float clearance = fringe > offset ? fringe - offset : fringe;
    RectLayout layout = GetNode().GetRectLayout();
    layout.anchorMin = { 0, 0 };
    layout.anchorMax = { 1, 1 };
    if (TheScreen().IsLandscapeDesign()) {
        const float share = clearance / static_cast<float>(TheScreen().GameScreen().GetWidth());
        layout.anchorMin.x = share;
        if (side == Side::Both)
            layout.anchorMax.x = 1 - share;
    } else {
        layout.anchorMax.y = 1 - clearance / static_cast<float>(TheScreen().GameScreen().GetHeight());
    }
    GetNode().SetRectLayout(layout);
    needFixedPosition = true;
}

void AdaptationFringe::OnUpdate()
{
    if (std::exchange(needFixedPosition, false))
        GetNode().SetAnchoredPosition({});
}

void AdaptationFringe::Describe(Fields& field)
{
    field("side", side, { "both", "onlyFringe" });
    field("offset", offset);
}

// --- Foot ---

void AdaptationFoot::OnScreenChange()
{
    RectLayout layout = GetNode().GetRectLayout();
    layout.anchorMin.y = std::max(0.f, Screen::SafeArea().y - offset) / static_cast<float>(Screen::Height());
    GetNode().SetRectLayout(layout);
}

void AdaptationFoot::Describe(Fields& field)
{
    field("offset", offset);
}

// --- Scale ---

void AdaptationScale::DoAwake()
{
    defaultScale = GetNode().LocalScale();
}

void AdaptationScale::SetDefaultScale(float x, float y, float z)
{
    defaultScale = { x, y, z };
    OnScreenChange();
}

void AdaptationScale::OnScreenChange()
{
    const float aspect = TheScreen().Aspect();
    float factor = 1;
    if (aspect > maxAspect)
        factor = aspect / maxAspect;
    else if (aspect < minAspect && aspect > 0)
        factor = minAspect / aspect;
    GetNode().SetLocalScale(defaultScale * factor);
}

void AdaptationScale::Describe(Fields& field)
{
    field("maxAspect", maxAspect);
    field("minAspect", minAspect);
}

// --- Scale to fill ---

void AdaptationScaleToFill::OnEnable()
{
    OnScreenChange();
}

void AdaptationScaleToFill::OnScreenChange()
{
    const Vec2 own = GetNode().LocalRect().Size();
    const Vec2 whole = canvas ? canvas->LocalRect().Size() : Vec2 {};
    if (own.x > 0 && own.y > 0 && whole.x > 0 && whole.y > 0)
        GetNode().SetLocalScale(std::max(whole.x / own.x, whole.y / own.y));
}

void AdaptationScaleToFill::Describe(Fields& field)
{
    field("canvas", canvas);
}

// --- Background ---

void AdaptationSpriteBG::DoAwake()
{
    spriteRenderer = GetNode().Get<SpriteRenderer>();
}

void AdaptationSpriteBG::OnScreenChange()
{
    if (!spriteRenderer || !spriteRenderer->GetSprite() || TheScreen().Aspect() == 0)
        return;
    if (stretches)
        return Stretch();

    const bool isSliced = spriteRenderer->GetMode() == SpriteRenderer::Mode::Sliced;
    const Vec2 size = isSliced ? spriteRenderer->Size() * 100 : spriteRenderer->GetSprite()->Size();
    const float aspect = size.x / size.y;
    const float design = TheScreen().DefaultAspect();
    const float screen = TheScreen().Aspect();

    // First it covers the design, then what the screen shows beyond it.
    float scale = aspect > design ? TheScreen().GameHeight() / size.y : TheScreen().GameWidth() / size.x;
    if (const float wider = std::max(aspect, design); wider < screen)
        scale *= screen / wider;
    else if (const float narrower = std::min(aspect, design); narrower > screen)
        scale *= narrower / screen;
    GetNode().SetLocalScale(scale * 100);
}

void AdaptationSpriteBG::Stretch() const
{
    const float width = spriteRenderer->Size().x;
    GetNode().SetLocalScale(SeenHeight() * TheScreen().Aspect() / width);
    spriteRenderer->SetSize({ width, width / TheScreen().Aspect() });
}

void AdaptationSpriteBG::Describe(Fields& field)
{
    field("stretches", stretches);
}
