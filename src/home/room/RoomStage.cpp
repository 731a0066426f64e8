#include "home/room/RoomStage.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/GameDebug.h"
#include "framework/ParticleEffect.h"
#include "framework/State.h"
#include "home/AdaptationRoom.h"
#include "home/RoomData.h"
#include "home/room/BuildEffectMaker.h"
#include "home/room/GrowAnimMaker.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr float AudioFade = 0.5f;
constexpr int CustomOrder = 31, EffectOrder = 100; // the layers have 1 to 30

Node* MakeLayer(Node* room, const std::string& name, int order)
{
    Node* layer = Node::Create(name, room);
    layer->Add<SortingGroup>()->SetSortingOrder(order);
    return layer;
}

void Place(Node* object, const ViewData& view)
{
    object->SetLocalScale(view.scale);
    object->SetLocalPosition(view.pos);
}

Node* MakeObject(const ViewData& view, Node* layer, std::string_view name)
{
    Node* object = CurrentPool().CreatePrefab(view.resName, layer, GameObjectPool::CacheLevel::NoCache);
    if (!object)
        return nullptr;
    object->SetName(name);
    AppExtensions::SetLayer(object, layer->GetLayer());
    Place(object, view);
    return object;
}

// A part without its picture leaves a hole in the room. A save tells of each template once.
void ReportMissingSprite(const Node* object, const std::string& resName)
{
    const SpriteRenderer* empty = nullptr;
    if (object)
        object->VisitTree(true, [&empty](const Node& node) {
            const auto part = node.Get<SpriteRenderer>();
            empty = part && !part->GetSprite() ? part : nullptr;
            return !empty;
        });
    const std::string key = "FurnitureError" + resName;
    if (!empty || DB::GetInt(key) != 0)
        return;
    DB::SetInt(key, 1);
    GameDebug::LogError("FurnitureError", resName);
    GameDebug::LogError("FurnitureError", empty->GetNode().Name());
}

void LowerSortingOrder(const Node* object)
{
    for (SpriteRenderer* sprite : object->GetAllInChildren<SpriteRenderer>())
        sprite->SetSortingOrder(sprite->SortingOrder() - 1);
}

void Destroy(Node* object)
{
    if (object)
        object->Destroy();
}
}

RoomStage::RoomStage(Node* newRoom)
    : room(newRoom)
    , background(MakeLayer(newRoom, "DepthBg", 0))
    , customLayer(Node::Create("DepthCustom", newRoom))
    , effectLayer(MakeLayer(newRoom, "DepthEffect", EffectOrder))
{
    for (int i = 0; i < LayerCount; ++i)
        layers[static_cast<std::size_t>(i)] = MakeLayer(newRoom, fmt::format("Depth{}", i + 1), i + 1);
}

void RoomStage::ShowRoom(const RoomData& data)
{
    Clear();
    if (const auto adaptation = room->Get<AdaptationRoom>())
        adaptation->SetRoomAdaptation(data.adaptation);
    if (!data.room_bg.resName.empty())
        ReportMissingSprite(MakeObject(data.room_bg, background, "ObjBg"), data.room_bg.resName);
    for (const ViewData& effect : data.room_effect)
        if (!effect.resName.empty())
            MakeCustomObject(effect, effect.resName);
}

void RoomStage::Clear()
{
    for (Slot& slot : slots)
        slot.Clear();
    background->DestroyChildren();
    customLayer->DestroyChildren();
}

// --- Furniture ---

void RoomStage::Slot::Clear()
{
    Destroy(object);
    Destroy(oldObject);
}

RoomStage::Slot* RoomStage::FindSlot(int furnitureId)
{
    if (furnitureId >= 1 && furnitureId <= LayerCount)
        return &slots[static_cast<std::size_t>(furnitureId - 1)];
    GameDebug::LogError("RoomStage", "No piece of furniture has the id {}", furnitureId);
    return nullptr;
}

// In front of the furniture, unless it says otherwise itself.
Node* RoomStage::MakeCustomObject(const ViewData& view, std::string_view name) const
{
    Node* object = MakeObject(view, customLayer, name);
    if (object && !object->Get<SortingGroup>())
        object->Add<SortingGroup>()->SetSortingOrder(CustomOrder);
    return object;
}

Node* RoomStage::MakeFurniture(
    const FurnitureData& furniture, const ViewData& view, std::string_view name) const
{
    if (view.useCustomDepth)
        return MakeCustomObject(view, name);
    const int place = std::clamp(furniture.depth, 1, LayerCount) - 1;
    return MakeObject(view, layers[static_cast<std::size_t>(place)], name);
}

void RoomStage::ShowFurniture(const FurnitureData& furniture, const ViewData& view, FurnitureChange change)
{
    Slot* slot = FindSlot(furniture.id);
    if (!slot)
        return change.onComplete();
    const std::string name = fmt::format("Obj{}_{}", furniture.id, view.resName);
    if (slot->object && slot->object->Name() == name)
        Place(slot->object, view);
    else {
        Destroy(slot->oldObject);
        slot->oldObject = slot->object;
        slot->object = MakeFurniture(furniture, view, name);
        ReportMissingSprite(slot->object, view.resName);
        if (slot->object && change.refreshBase)
            LowerSortingOrder(slot->object);
    }
    if (change.withAgile)
        return Grow(slot->object, slot->oldObject, change);
    Destroy(slot->oldObject);
    if (slot->object)
        slot->object->SetActive(true);
}

void RoomStage::Grow(Node* object, Node* oldObject, const FurnitureChange& change) const
{
    const auto finish = [old = Ref<Node>(oldObject), onComplete = change.onComplete] {
        Destroy(old);
        onComplete();
    };
    if (!object)
        return finish();
    if (change.withParticle) {
        GameAudioManager::PlaySound("sound_furaudiowithpartical");
        BuildEffectMaker::PlayAt(object, effectLayer);
    }
    const float delay = change.delay + (change.withParticle ? BuildEffectMaker::DustTime : 0);
    const auto show = [shown = Ref<Node>(object)] {
        GameAudioManager::PlaySound("sound_changefurniture");
        shown->SetActive(true);
    };
    object->SetActive(false);
    if (const auto growing = object->Get<GrowAnimMaker>())
        return growing->PlayGrowAgile(delay, show, finish, change.withParticle);
    show();
    finish();
}

void RoomStage::HideFurniture(int furnitureId)
{
    Slot* slot = FindSlot(furnitureId);
    if (slot && slot->object)
        slot->object->SetActive(false);
}

// The sounds of the room are still while it is celebrated.
void RoomStage::PlayFurnitureCompleteEffect(Action onFinish)
{
    EffectManager::Instance()
        ->CreateEffect<ParticleEffect>("Effect_RoomCom")
        ->SetTarget(effectLayer)
        .SetScale({ 100, 100, 1 })
        .OnStart([] {
            GameAudioManager::Pause(AudioFade);
            GameAudioManager::PlaySound("sound_buildfinish");
        })
        .OnComplete([onFinish] {
            GameAudioManager::UnPause(AudioFade);
            onFinish();
        })
        .Play();
}
