#pragma once

#include "board/MergeRewards.h"
#include "engine/core/Json.h"
#include "framework/SingleInstance.h"
#include "home/room/RoomStage.h"

#include <optional>
#include <string>
#include <vector>

struct FurnitureData;
struct RoomData;
struct ViewData;

// The player's own rooms: what he has built in each, what he may build next, and the room that is on the
// screen. They open one after the other. A room index is a place in that order; every change is stored at
// once.
class UserRoomManager : public SingleInstance<UserRoomManager> {
public:
    static constexpr int FirstStyle = 1;
    // A piece that is built.
    struct FurnitureInfo {
        int furnitureId = 0;
        int currentObjId = FirstStyle;
        JSON_FIELDS(FurnitureInfo, furnitureId, currentObjId)
    };
    // A phone may have older content for a while. What it lacks of a room comes back with newer content.
    struct KeptFurniture {
        std::vector<FurnitureInfo> originals; // pieces or their styles
        std::vector<int> standIns; // pieces that are only there in place of those
        JSON_FIELDS(KeptFurniture, originals, standIns)
    };
    struct UserRoom {
        int roomId = 0;
        std::vector<FurnitureInfo> furnitures; // as they are shown, in the order in which they were built
        KeptFurniture kept; // saved beside it
        const FurnitureInfo* GetFurniture(int furnitureId) const; // null while it is not built
        bool IsFinish() const;
        JSON_FIELDS(UserRoom, roomId, furnitures)
    };
    // Stars that a room takes, and those for what is built.
    struct RoomCoinInfo {
        int total = 0, used = 0;
    };

    UserRoomManager();

    // --- What is built (user_room_manager/Saves.cpp) ---
    // Reads the rooms and repairs what no longer fits their catalogue; again after a save from the cloud.
    void LoadUserRoomData();
    static std::string SaveKey(int place); // in the saved order of rooms
    const UserRoom* GetUserRoom(int roomIndex) const; // null for one that is not open
    const FurnitureInfo* GetFurniture(int roomIndex, int furnitureId) const;
    bool IsFinishedRoom(int roomIndex) const;
    // The caller has paid for it. False, with nothing changed, when it is built already.
    bool UnlockFurniture(int roomIndex, int furnitureId);
    void ChangeFurniture(int roomIndex, int furnitureId, int objId);
    // After a room's last piece: its rewards join the reward batch.
    void FinishCurrentRoom(int roomIndex);
    static std::vector<MergeReward> GetRoomReward(int roomIndex);
    RoomCoinInfo GetRoomCoinInfo(int roomIndex) const;
    float GetCurrentBuildPercent(int roomIndex) const; // by stars, from 0 to 1
    float GetCurrentBuildCountProgress(int roomIndex) const; // by pieces
    std::string GetCurrentBuildProgressStr(int roomIndex) const; // "4/12"
    // The same before the last piece was built.
    float GetLastBuildCountProgress(int roomIndex) const;
    std::string GetLastBuildProgressStr(int roomIndex) const;
    // A small picture of the room, in the style in which the player has most of it.
    static std::string GetPicture(int roomIndex);

    // --- What may be built (user_room_manager/Offers.cpp) ---
    static int GetPrice(const FurnitureData& furniture); // stars that the player pays now
    std::vector<int> GetCanBuildFurnituresId(int roomIndex); // the pieces on offer, at most four
    int GetCanBuildCount(int roomIndex); // how many of them his stars pay for

    // --- From room to room (user_room_manager/Rooms.cpp) ---
    bool CheckNewRoomUnlock(); // the newest room is finished, and there is a next one
    void UnlockNewRoom();
    void OnRoomChange(int roomIndex); // shows another room; while its art is on its way, the player is told
    void OnSyncRoomChange(int roomIndex); // the same after a save from the cloud
    // For developers.
    bool JumpToNewRoom(int roomIndex);
    void DebugDecoRoom(); // all but one piece

    // --- The room on the screen (user_room_manager/Scene.cpp) ---
    // Shows the home again, with `refreshRoom` after it was built anew.
    void EnterAvaliableRoom(int roomIndex, bool refreshRoom);
    void ClearFurnitures();
    void RefreshFurniture(const FurnitureData& furniture, const ViewData& view, FurnitureChange change = {});
    void HideAllFurniture(int roomIndex);
    // Everything grows in again, piece by piece, and then the room is celebrated.
    void PlayNewCompleteEffect(int roomIndex, Action onFinish);

private:
    void Load(int roomIndex);
    void SaveRoom(int roomIndex) const;

    // --- What no longer fits the catalogue (user_room_manager/Repairs.cpp) ---
    bool Repair(int roomIndex); // whether it changed something
    // Builds what is missing until there are so many pieces: in the order of the catalogue, or in that in
    // which they can be bought.
    static void AddPieces(UserRoom& record, const RoomData& room, std::size_t targetCount);
    void AddOffers(int roomIndex, std::size_t targetCount);

    void ShowRoom(int roomIndex, const RoomData& room);
    RoomStage& Stage();

    std::vector<UserRoom> userRooms; // up to the newest open one
    std::vector<int> canBuildFurnituresId; // on offer, the oldest offers first
    std::optional<RoomStage> stage;
};
