/*
 * Flies a picture or an object across the screen on a holder borrowed from AgileManager. While it
 * is set up, world positions are converted from the camera that shows them to the animation
 * camera, so both ends of a flight may lie in different worlds. When BaseMode starts it, OnPlay
 * sets the drawing order, loads the cargo, places the holder and then starts the merged flights as
 * children of holders already placed. At the end OnRelease disposes of the object and gives the
 * holder back.
 */
#include "ui/Mode1Agile.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/GameObjectPool.h"
#include "framework/State.h"
#include "ui/AgileManager.h"

#include <algorithm>
#include <stdexcept>

namespace {
constexpr float NaturalSize = 100;

float Distance(const Rect& area, Vec2 point)
{
    const Vec2 nearest { std::clamp(point.x, area.Min().x, area.Max().x),
        std::clamp(point.y, area.Min().y, area.Max().y) };
    // Zero inside the area; for an area from (0,0) to (10,10) the point (13,14) is nearest to
    // (10,10), at a distance of 5.
    return (point - nearest).Length();
}

// The working camera that sees the point, or else the one that comes nearest to it.
const Camera* CameraFor(Vec3 world)
{
    const Camera* best = nullptr;
    float bestDistance = 0;
    for (const Camera* camera : Camera::All()) {
        if (!camera->GetNode().Get<AgileWorkingCamera>())
            continue;
        const float distance = Distance(camera->SeenArea(), world.XY());
        // Strictly less, so when several cameras see the point, the first in Camera::All is
        // chosen.
        if (!best || distance < bestDistance) {
            best = camera;
            bestDistance = distance;
        }
    }
    return best;
}

Vec3 ScreenToAgile(Vec2 screen)
{
    const Camera* camera = AgileManager::AgileCamera();
    // Drops the depth, so that flights lie in one plane. Without an animation camera the screen
    // coordinates are passed on as they are.
    return camera ? Vec3 { camera->ScreenToWorld(screen).XY() } : Vec3 { screen };
}

// Where the animation camera shows what another camera shows at a point of its world.
Vec3 ToAgile(Vec3 world)
{
    const Camera* camera = CameraFor(world);
    // Goes by way of the screen: world of one camera, screen point, world of the animation camera.
    // With no working camera the point is left unchanged.
    return camera ? ScreenToAgile(camera->WorldToScreen(world).XY()) : world;
}
}

void Mode1Agile::Prepare(std::string_view newAgileName)
{
    // Has to be read before BaseMode::Prepare, which resets it. When going on, the cargo, the
    // parent and the carrier stay; order, start values and riders are forgotten in either case.
    const bool goesOn = IsHangOn(); // with what it carries
    BaseMode::Prepare(newAgileName);
    order = AgileOrder::Low;
    startPos = startScale = startRotate = std::nullopt;
    startOffset = {};
    riders.clear();
    if (goesOn)
        return;
    cargo = Cargo::None;
    image.clear();
    size = {};
    object = parent = carrier = nullptr;
}

// --- Setting up ---

Mode1Agile& Mode1Agile::Image(std::string_view spriteName, Vec2 newSize)
{
    // The cargo survives GoOn, so a flight that carries an object can't change to a picture there
    // either.
    if (cargo == Cargo::Object)
        throw std::logic_error("调用错误!Object和Image为互斥方法!");
    cargo = Cargo::Image;
    image = spriteName;
    size = newSize;
    return *this;
}

Mode1Agile& Mode1Agile::Object(Node* newObject)
{
    if (cargo == Cargo::Image)
        throw std::logic_error("调用错误!Object和Image为互斥方法!");
    cargo = Cargo::Object;
    object = newObject;
    return *this;
}

Mode1Agile& Mode1Agile::MoveFromTo(Vec3 from, Vec3 to)
{
    // Converted now and not at the start of the flight: a camera that moves during the delay no
    // longer changes the path.
    BaseMode::MoveFromTo(ToAgile(from), ToAgile(to));
    return *this;
}

Mode1Agile& Mode1Agile::ThenMoveTo(Vec3 to)
{
    BaseMode::ThenMoveTo(ToAgile(to));
    return *this;
}

Mode1Agile& Mode1Agile::MoveTo(Vec2 to)
{
    BaseMode::MoveTo(ToAgile(to).XY());
    return *this;
}

Mode1Agile& Mode1Agile::RotateToPosition(Vec3 targetPos, Vec3 startRotateOffset)
{
    BaseMode::RotateToPosition(ToAgile(targetPos), startRotateOffset);
    return *this;
}

Mode1Agile& Mode1Agile::Delay(float seconds)
{
    BaseMode::Delay(seconds);
    // Hides the object while it waits, if Object was called before Delay; TakeObject shows it
    // again.
    if (seconds > 0 && object)
        object->SetActive(false);
    return *this;
}

Mode1Agile& Mode1Agile::MoveFromToByScreen(Vec2 from, Vec2 to)
{
    // Calls the base directly, since the override would take these points for world positions and
    // convert them a second time.
    BaseMode::MoveFromTo(ScreenToAgile(from), ScreenToAgile(to));
    return *this;
}

Mode1Agile& Mode1Agile::ThenMoveToByScreen(Vec2 to)
{
    BaseMode::ThenMoveTo(ScreenToAgile(to));
    return *this;
}

Mode1Agile& Mode1Agile::ChangeAgile(std::string_view agile)
{
    // Changes the name alone and keeps all settings, unlike GoOn. It counts until PlayAgile reads
    // it.
    agileName = agile;
    return *this;
}

Mode1Agile& Mode1Agile::Order(AgileOrder newOrder)
{
    order = newOrder;
    return *this;
}

Mode1Agile& Mode1Agile::Depth(Node* newParent, int depth)
{
    parent = newParent;
    BaseMode::Depth(depth);
    return *this;
}

Mode1Agile& Mode1Agile::SetStartPos(Vec3 world)
{
    startPos = ToAgile(world);
    return *this;
}

Mode1Agile& Mode1Agile::SetStartLocalPos(Vec3 offset)
{
    startOffset = offset;
    return *this;
}

Mode1Agile& Mode1Agile::SetStartScale(Vec3 scale)
{
    startScale = scale;
    return *this;
}

Mode1Agile& Mode1Agile::SetStartRotate(Vec3 eulerAngles)
{
    startRotate = eulerAngles;
    return *this;
}

Mode1Agile& Mode1Agile::Merge(Mode1Agile& flight)
{
    // Opens a new group. After Merge(a), MergeBrother(b) and Merge(c), a and b ride on this flight
    // and c rides on a. Only the pointer is kept; PlayRiders starts the flight.
    riders.push_back({ &flight });
    return *this;
}

Mode1Agile& Mode1Agile::MergeBrother(Mode1Agile& flight)
{
    // Without a group yet, the brother becomes the first of a new one, so no group is ever empty.
    if (riders.empty())
        riders.emplace_back();
    riders.back().push_back(&flight);
    return *this;
}

static Mode1Agile& Rider(std::string_view agile, std::string_view spriteName, Vec2 size)
{
    Mode1Agile& flight = AgileManager::Mode1(agile);
    // With no sprite name the rider has an empty holder, which moves and can carry others but
    // shows nothing.
    return spriteName.empty() ? flight.Object() : flight.Image(spriteName, size);
}

Mode1Agile& Mode1Agile::Merge(std::string_view agile, std::string_view spriteName, Vec2 riderSize)
{
    return Merge(Rider(agile, spriteName, riderSize));
}

Mode1Agile& Mode1Agile::MergeBrother(std::string_view agile, std::string_view spriteName, Vec2 riderSize)
{
    return MergeBrother(Rider(agile, spriteName, riderSize));
}

// --- Flying ---

UIAgileObject* Mode1Agile::GetAgile()
{
    // A flight with no cargo set counts as a picture.
    return AgileManager::TakeHolder(cargo == Cargo::Object ? "AgileObject" : "AgileSprite");
}

void Mode1Agile::OnPlay(UIAgileObject& holder)
{
    Node& node = holder.GetNode();
    holder.SetEnabled(true);
    SetOrder(holder);
    // Loading sets the holder's scale, so it comes before Place, where a start scale may override
    // it.
    if (cargo == Cargo::Object)
        TakeObject(node);
    else
        ShowImage(node);
    Place(node);
    if (settings.original == OriginalType::None)
        holder.ResetOriginal();
    PlayRiders(node);
}

void Mode1Agile::SetOrder(UIAgileObject& holder)
{
    // 1 is the default and means that no depth was chosen. The result is stored and set on the
    // holder again, because SetUp has already passed on the old value.
    if (settings.depth <= 1)
        settings.depth = AgileManager::GetDefaultAgileOrder(order);
    holder.PlayingDepth(settings.depth);
    holder.GetNode().GetOrAdd<SortingGroup>()->SetSortingOrder(settings.depth);
}

void Mode1Agile::ShowImage(Node& holder) const
{
    // The size is used as the scale: (60,40) becomes (60,40,1), and no size becomes 100 by 100.
    holder.SetLocalScale(size == Vec2 {} ? Vec3 { NaturalSize, NaturalSize, 1 } : Vec3 { size, 1 });
    const auto renderer = holder.GetInChildren<SpriteRenderer>();
    if (!renderer)
        return;
    renderer->GetNode().SetActive(true);
    AppExtensions::SetSprite(renderer, image);
    // Holders are used again, so the colour left by an earlier flight has to go.
    renderer->SetColor({});
}

void Mode1Agile::TakeObject(Node& holder) const
{
    holder.SetLocalScale(1);
    if (!object)
        return;
    // The object gives up its own place, scale and rotation and sits exactly on the holder, which
    // does the moving from now on.
    object->SetParentKeepingLocal(&holder);
    AppExtensions::SetLayer(object, holder.GetLayer());
    object->SetLocalScale(1);
    object->SetLocalPosition({});
    object->SetLocalEulerAngles({});
    object->SetActive(true);
}

void Mode1Agile::Place(Node& holder) const
{
    // A rider starts at the very place of its carrier, and a parent set through Depth is ignored.
    // Otherwise the holder keeps its world position under the new parent.
    if (carrier) {
        holder.SetParentKeepingLocal(carrier);
        holder.SetLocalScale(1);
        holder.SetLocalPosition({});
        holder.SetLocalEulerAngles({});
    } else if (parent)
        holder.SetParentKeepingWorld(parent);
    // Comes after SetUp, so it overrides the start given to MoveFromTo. The offset is added
    // afterwards and therefore shifts either start.
    if (startPos)
        holder.SetPosition(*startPos);
    holder.SetLocalPosition(holder.LocalPosition() + startOffset);
    if (startRotate)
        holder.SetLocalEulerAngles(*startRotate);
    if (startScale)
        holder.SetLocalScale(*startScale);
}

void Mode1Agile::PlayRiders(Node& holder) const
{
    Node* ridden = &holder;
    for (const std::vector<Mode1Agile*>& group : riders) {
        for (Mode1Agile* rider : group) {
            rider->carrier = ridden;
            // Starts at once without Play, so a delay set on the rider isn't waited for.
            rider->PlayAgile();
        }
        // The next group rides on the first of this one; if that one has no object, it rides where
        // this group did.
        if (group[0]->agileObj)
            ridden = &group[0]->agileObj->GetNode();
    }
}

void Mode1Agile::OnRelease()
{
    // The flight owns its object: it returns to the pool of the current state if that pool knows
    // it, and is destroyed otherwise. A caller who wants to keep it must call HangOn in
    // OnAllComplete, as End then skips this release.
    if (object) {
        GameObjectPool* pool = App::Instance() && App::Instance()->CurentState()
            ? &App::Instance()->CurentState()->Pool()
            : nullptr;
        if (pool && pool->IsCacheObject(object))
            pool->BackToPool(object, GameObjectPool::BackPoolMode::HideReset);
        else
            AgileManager::DestroyLater(object);
    }
    if (agileObj)
        AgileManager::GiveBackHolder(*agileObj);
}
