#include "home/RoomView.h"

#include "engine/widgets/Button.h"
#include "framework/AppExtensions.h"
#include "framework/GameBundleManager.h"
#include "framework/GameObjectPool.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr float FirstPieceDelay = 0.5f, NextPieceDelay = 0.35f;

// In the order in which the player could build them.
std::vector<FurnitureData> BuiltPieces(const RoomData& room, int roomIndex)
{
    std::vector<FurnitureData> pieces;
    std::ranges::copy_if(
        room.furnitures, std::back_inserter(pieces), [roomIndex](const FurnitureData& piece) {
            const auto* built = UserRoomManager::Instance()->GetFurniture(roomIndex, piece.id);
            return built && piece.GetStyle(built->currentObjId);
        });
    std::ranges::stable_sort(pieces, {}, &FurnitureData::unlockPriority);
    return pieces;
}

bool AreLoaded(const std::vector<std::string>& bundles)
{
    return std::ranges::all_of(bundles, GameBundleManager::HasLoaded);
}
}

void RoomView::LoadRoom(int roomIndex, Action onShown)
{
    Hide();
    playing = Play(roomIndex, std::move(onShown));
}

Routine RoomView::Play(int roomIndex, Action onShown)
{
    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    if (!room)
        co_return;
    const std::vector<std::string> bundles = RoomManager::BundlesOf(room->id);
    for (const std::string& bundle : bundles)
        if (!GameBundleManager::HasLoaded(bundle)) {
            ownBundles.push_back(bundle);
            GameBundleManager::LoadBundle(bundle, true).Start();
        }
    co_await WaitUntil { [bundles] { return AreLoaded(bundles); } };
    Show(*room);
    onShown();
    GrowIn(*room, roomIndex).StopWith(roomView);
}

void RoomView::Show(const RoomData& room)
{
    roomView
        = GameObjectPool::Instance().CreatePrefab("RoomView", nullptr, GameObjectPool::CacheLevel::NoCache);
    AppExtensions::FindComponent<Button>(roomView, "ButtonClose")->clicked.Add(Hide);
    AppExtensions::FindTransform(roomView, "ButtonClose")->SetActive(false);
    stage.emplace(AppExtensions::FindTransform(roomView, "Room"));
    stage->ShowRoom(room);
    for (const FurnitureData& piece : room.furnitures)
        if (piece.baseObj)
            stage->ShowFurniture(piece, piece.baseView, { .refreshBase = true });
}

Routine RoomView::GrowIn(RoomData room, int roomIndex)
{
    const std::vector<FurnitureData> pieces = BuiltPieces(room, roomIndex);
    const Signal isGrown;
    co_await Seconds(FirstPieceDelay);
    for (const FurnitureData& piece : pieces) {
        const int style = UserRoomManager::Instance()->GetFurniture(roomIndex, piece.id)->currentObjId;
        const bool isLast = &piece == &pieces.back();
        stage->ShowFurniture(piece, piece.GetStyle(style)->view,
            { .withAgile = true,
                .onComplete = isLast ? Action { [isGrown] { isGrown.Set(); } } : Action {} });
        co_await Seconds(NextPieceDelay);
    }
    if (!pieces.empty())
        co_await isGrown;
    stage->PlayFurnitureCompleteEffect(nullptr);
    AppExtensions::FindTransform(roomView, "ButtonClose")->SetActive(true);
}

void RoomView::Hide()
{
    playing.Stop();
    stage.reset();
    if (roomView)
        roomView->Destroy();
    for (const std::string& bundle : std::exchange(ownBundles, {}))
        GameBundleManager::UnLoad(bundle);
}
