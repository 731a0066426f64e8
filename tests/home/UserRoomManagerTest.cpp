#include "home/UserRoomManager.h"
#include "home/BuildProgressRewardSetting.h"
#include "home/RoomTest.h"

namespace {

struct Offer {
    int priority = 0, group = 1, order = 0;
};

// Rooms 1 and 2 of the player have the pieces that a test asks for, each with two styles.
class UserRoomManagerTest : public RoomTest {
protected:
    UserRoomManagerTest()
    {
        MergeBaseSettingData::Instance->maxRoomCount = 2;
        BuildProgressRewardSetting::Instance = std::make_shared<BuildProgressRewardSetting>();
        settings.RoomLevelArray = { 1 };
        settings.RoomTimeArray = { 1 };
    }
    static RoomData RoomWith(int id, const std::vector<Offer>& offers)
    {
        RoomData room = Room(id);
        for (const Offer& offer : offers) {
            FurnitureData& piece = room.furnitures.emplace_back();
            piece.id = static_cast<int>(room.furnitures.size());
            piece.goldLevel = { 10 };
            piece.unlockPriority = offer.priority;
            piece.unlockGroup = offer.group;
            piece.unlockOrder = offer.order;
            piece.iconDatas = { { .id = 1, .view = {} }, { .id = 2, .view = {} } };
        }
        return room;
    }
    void UseRoom(const std::vector<Offer>& offers)
    {
        UseRooms({ RoomWith(1, offers), RoomWith(2, offers) });
        RoomOrderManager::LoadData();
        rooms.LoadUserRoomData();
    }
    // Pieces and styles as they are saved: "1:2 4:1".
    static std::string Saved(int roomIndex)
    {
        UserRoomManager::UserRoom record;
        ParseRecord(DB::GetString(fmt::format("UserRoomData{}", roomIndex)), record);
        return Text(record);
    }
    static std::string Text(const UserRoomManager::UserRoom& record)
    {
        std::string text;
        for (const auto& [piece, style] : record.furnitures)
            text += fmt::format("{}{}:{}", text.empty() ? "" : " ", piece, style);
        return text;
    }

    UserRoomManager rooms;
};

TEST_F(UserRoomManagerTest, ARoomsPictureHasTheStyleOfMostPieces)
{
    UseRoom({ {}, {}, {} });
    EXPECT_EQ(UserRoomManager::GetPicture(0), "m_room1_1");
    for (const int piece : { 1, 2, 3 })
        rooms.UnlockFurniture(0, piece);
    rooms.ChangeFurniture(0, 1, 2);
    EXPECT_EQ(UserRoomManager::GetPicture(0), "m_room1_1");
    rooms.ChangeFurniture(0, 3, 2);
    EXPECT_EQ(UserRoomManager::GetPicture(0), "m_room1_2");
}

TEST_F(UserRoomManagerTest, SavedRoomsAreMadeToFitTheCatalogue)
{
    const struct {
        const char* what;
        int newestRoom;
        std::string saved, repaired;
        bool isStored;
    } cases[] {
        { "a new player", 0, "", "", false },
        { "all is well", 0, "3:2 1:1", "3:2 1:1", false },
        { "lost pieces are made up for with those on offer", 0, "8:1 3:2 9:1", "3:2 1:1 2:1", true },
        { "so are pieces that came twice", 0, "3:2 3:1", "3:2 1:1", true },
        { "a lost style", 0, "3:7", "3:1", true },
        { "a room that has become smaller is finished", 0, "2:2 6:1 7:1 8:1 9:1", "2:2 1:1 3:1 4:1", true },
        { "a finished room that has grown stays so", 1, "4:2 2:1", "4:2 2:1 1:1 3:1", true },
        { "a finished room has lost a piece", 1, "1:1 2:1 3:2 4:1 5:1", "1:1 2:1 3:2 4:1", true },
    };
    for (const auto& [what, newestRoom, saved, repaired, isStored] : cases) {
        UserRoomManager::UserRoom record { .roomId = 1 };
        int piece = 0, style = 0;
        std::istringstream pieces(saved);
        for (char colon; pieces >> piece >> colon >> style;)
            record.furnitures.push_back({ piece, style });
        const std::string text = saved.empty() ? "" : RecordText(record);
        DB::SetString("UserRoomData0", text);
        user.availableRoomIndex = newestRoom;
        UseRoom({ {}, {}, {}, {} });
        EXPECT_EQ(Text(*rooms.GetUserRoom(0)), repaired) << what;
        EXPECT_EQ(DB::GetString("UserRoomData0") != text, isStored) << what;
        EXPECT_EQ(rooms.GetUserRoom(0)->IsFinish(), repaired.size() == 15) << what;
    }
}

// A phone may have older content for a while.
TEST_F(UserRoomManagerTest, WhatTheCatalogueLacksComesBackWithIt)
{
    const auto useRoom = [this](std::size_t pieces, std::size_t styles) {
        RoomData room = RoomWith(1, std::vector<Offer>(pieces));
        for (FurnitureData& piece : room.furnitures)
            piece.iconDatas.resize(styles);
        UseRooms({ room, RoomWith(2, { {} }) });
        RoomOrderManager::LoadData();
        rooms.LoadUserRoomData();
        return Text(*rooms.GetUserRoom(0));
    };
    useRoom(6, 2);
    for (const int piece : { 6, 1, 5 }) {
        rooms.UnlockFurniture(0, piece);
        rooms.ChangeFurniture(0, piece, 2);
    }
    EXPECT_EQ(useRoom(4, 1), "1:1 2:1 3:1") << "others stand in for what was bought";
    EXPECT_EQ(useRoom(4, 1), "1:1 2:1 3:1");
    EXPECT_TRUE(rooms.UnlockFurniture(0, 4)) << "which finishes the room";
    EXPECT_EQ(useRoom(5, 2), "2:1 3:1 4:1 1:2 5:2");
    EXPECT_TRUE(rooms.IsFinishedRoom(0));
    useRoom(6, 2);
    EXPECT_TRUE(rooms.IsFinishedRoom(0));

    DB::DeleteKey("UserRoomData0");
    useRoom(6, 2);
    for (const int piece : { 6, 1 })
        rooms.UnlockFurniture(0, piece);
    EXPECT_EQ(useRoom(4, 2), "1:1 2:1");
    rooms.UnlockFurniture(0, 3);
    EXPECT_EQ(useRoom(6, 2), "1:1 3:1 6:1") << "those that stood in are gone";
}

TEST_F(UserRoomManagerTest, UnreadableRoomsAreKeptAside)
{
    for (const char* broken :
        { "{", R"({"roomId":"one"})", R"({"roomId":1,"furnitures":[{"furnitureId":"x"}]})" }) {
        DB::SetString("UserRoomData0", broken);
        UseRoom({ {}, {} });
        ASSERT_TRUE(rooms.GetUserRoom(0)) << broken;
        EXPECT_EQ(Saved(0), "");
        EXPECT_EQ(DB::GetString("UserRoomData0_Unreadable"), broken);
        EXPECT_TRUE(rooms.UnlockFurniture(0, 2));
        EXPECT_EQ(Saved(0), "2:1");
    }
}

TEST_F(UserRoomManagerTest, Offers)
{
    const struct {
        const char* what;
        std::vector<Offer> pieces;
        std::vector<int> offers;
    } cases[] {
        { "only the lowest priority", { { 2, 1 }, { 1, 2 }, { 1, 1 } }, { 3, 2 } },
        { "the lowest order of each group", { { 0, 1, 5 }, { 0, 1, 2 }, { 0, 1, 2 }, { 0, 2, 9 } },
            { 2, 3, 4 } },
        { "four at most", { {}, {}, {}, {}, {}, {} }, { 1, 2, 3, 4 } },
        { "groups from 1 to 10", { { 0, 11 }, { 0, 10 }, { 0, 0 } }, { 2 } },
    };
    for (const auto& [what, pieces, offers] : cases) {
        UseRoom(pieces);
        EXPECT_EQ(rooms.GetCanBuildFurnituresId(0), offers) << what;
    }
}

TEST_F(UserRoomManagerTest, AnOfferStaysUntilItIsBuilt)
{
    UseRoom({ { 0, 1, 1 }, { 0, 1, 2 }, { 0, 2, 1 }, { 0, 3, 1 } });
    EXPECT_EQ(rooms.GetCanBuildFurnituresId(0), (std::vector { 1, 3, 4 }));
    EXPECT_TRUE(rooms.UnlockFurniture(0, 1));
    EXPECT_EQ(rooms.GetCanBuildFurnituresId(0), (std::vector { 3, 4, 2 }));
}

TEST_F(UserRoomManagerTest, CountsWhatTheStarsPayFor)
{
    UseRoom({ {}, {}, {} });
    MergeBaseSettingData::Instance->ftueRoomGoldConfig = { 20, 15, 8 };
    const std::pair<int, int> cases[] { { 0, 0 }, { 7, 0 }, { 14, 1 }, { 30, 2 }, { 43, 3 }, { 100, 3 } };
    for (const auto& [stars, count] : cases) {
        user.star = stars;
        EXPECT_EQ(rooms.GetCanBuildCount(0), count) << stars;
    }
}

TEST_F(UserRoomManagerTest, APieceIsBuiltOnce)
{
    UseRoom({ {}, {} });
    EXPECT_TRUE(rooms.UnlockFurniture(0, 2));
    rooms.ChangeFurniture(0, 2, 2);
    EXPECT_FALSE(rooms.UnlockFurniture(0, 2));
    rooms.ChangeFurniture(0, 1, 2); // is not built
    EXPECT_EQ(Saved(0), "2:2");
    EXPECT_EQ(rooms.GetCurrentBuildProgressStr(0), "1/2");
    EXPECT_FLOAT_EQ(rooms.GetCurrentBuildCountProgress(0), 0.5f);
    EXPECT_FALSE(rooms.IsFinishedRoom(0));
    EXPECT_FALSE(rooms.UnlockFurniture(1, 1)) << "the next room is not open";
}

TEST_F(UserRoomManagerTest, FromRoomToRoom)
{
    UseRoom({ {}, {} });
    BuildProgressRewardSetting::Instance->Datas
        = { { .targets = { .mergeRewards = { { .type = MergeReward::RewardType::Diamond, .count = 5 } } } } };
    const auto finish = [this](int roomIndex) {
        rooms.UnlockFurniture(roomIndex, 1);
        EXPECT_FALSE(rooms.CheckNewRoomUnlock());
        rooms.UnlockFurniture(roomIndex, 2);
        rooms.FinishCurrentRoom(roomIndex);
    };
    const int diamonds = user.diamond;
    finish(0);
    EXPECT_EQ(user.diamond, diamonds + 5);
    EXPECT_TRUE(rooms.CheckNewRoomUnlock());
    rooms.UnlockNewRoom();
    rooms.UnlockNewRoom(); // a second tap
    EXPECT_EQ(user.availableRoomIndex, 1);
    EXPECT_EQ(rooms.GetUserRoom(1)->roomId, 2);

    finish(1);
    EXPECT_EQ(user.diamond, diamonds + 10) << "rooms after the last entry are rewarded as the first";
    EXPECT_TRUE(user.FinishAllRoom());
    EXPECT_FALSE(rooms.CheckNewRoomUnlock());
    rooms.UnlockNewRoom();
    EXPECT_EQ(user.availableRoomIndex, 1);

    // A later version has one more.
    UseRooms({ RoomWith(1, { {}, {} }), RoomWith(2, { {}, {} }), RoomWith(3, { {} }) });
    MergeBaseSettingData::Instance->maxRoomCount = 3;
    RoomOrderManager::LoadData();
    EXPECT_TRUE(rooms.CheckNewRoomUnlock());
    EXPECT_FALSE(user.FinishAllRoom());
}

TEST_F(UserRoomManagerTest, DevelopersLeaveOnePieceToBuy)
{
    UseRoom({ {}, {}, {} });
    EXPECT_FALSE(rooms.JumpToNewRoom(2));
    EXPECT_TRUE(rooms.JumpToNewRoom(1));
    EXPECT_TRUE(rooms.IsFinishedRoom(0));
    rooms.DebugDecoRoom();
    EXPECT_EQ(Saved(1), "1:1 2:1");
}
}
