#include "home/RoomTest.h"

namespace {

class RoomManagerTest : public RoomTest { };

TEST_F(RoomManagerTest, PiecesCostWhatTheNewestRoomAsksFor)
{
    FurnitureData lamp;
    lamp.id = 3;
    lamp.goldLevel = { 4, 10 };
    settings.RoomLevelArray = { 1, 1, 2 };
    settings.RoomTimeArray = { 1, 1.25f };
    const auto price = [&lamp](int newestRoom) {
        LocalUser::Current().availableRoomIndex = newestRoom;
        return lamp.GetStar(RoomManager::GetRoomLevel(-1), RoomManager::GetRoomTime(-1));
    };
    EXPECT_EQ(price(1), 5);
    EXPECT_EQ(price(9), 13) << "rooms after the last entry are as that, and shares of a star count in full";

    // The first room has prices of its own for its first pieces.
    EXPECT_EQ(price(0), 4);
    MergeBaseSettingData::Instance->ftueRoomGoldConfig = { 1, 2, 7 };
    EXPECT_EQ(price(0), 7);
    settings.roomTestItem = { { .ftueStarConfig = { 5, 8 } } };
    EXPECT_EQ(price(0), 4);
    lamp.id = 2;
    EXPECT_EQ(price(0), 8);

    EXPECT_EQ(lamp.GetStar(8, 1), 8);
    LocalUser::Current().availableRoomIndex = 1;
    EXPECT_EQ(lamp.GetStar(8, 1), 0) << "there is no such level";
}

TEST_F(RoomManagerTest, TheCatalogueHasEachRoomOnce)
{
    UseRooms({ Room(4), Room(2) });
    EXPECT_EQ(RoomManager::GetRoomById(2)->id, 2);
    EXPECT_EQ(RoomManager::GetRoomById(3), nullptr);
    EXPECT_THROW(UseRooms({ Room(4), Room(4) }), std::runtime_error);
    EXPECT_TRUE(RoomManager::GetRoomById(2)) << "the one before stays";
}

TEST_F(RoomManagerTest, OrderOfRooms)
{
    const struct {
        const char* what;
        std::string saved;
        int maxCount;
        std::vector<int> order;
        bool isStored;
    } cases[] {
        { "a new player", "", 5, { 4, 2, 9, 3, 1 }, true },
        { "rooms that came twice or have old ids", R"({"orders":[2,2,0,9]})", 3, { 2, 9, 3 }, true },
        { "complete", R"({"orders":[9,1]})", 2, { 9, 1 }, false },
        { "a room that the content lacks is skipped", R"({"orders":[77,2,4]})", 3, { 2, 4, 3 }, true },
        { "unreadable", "{", 3, { 4, 2, 9 }, true },
    };
    UseRooms({ Room(1, 10), Room(2), Room(3, 30), Room(4), Room(5, 0), Room(9) });
    settings.roomTestItem = { { .roomIndex = { 4, 2, 9 } } };
    for (const auto& [what, saved, maxCount, order, isStored] : cases) {
        DB::SetString("UserLocalRoomOrder", saved);
        MergeBaseSettingData::Instance->maxRoomCount = maxCount;
        RoomOrderManager::LoadData();
        std::vector<int> ids;
        for (int i = 0; i < maxCount; ++i)
            ids.push_back(RoomOrderManager::GetRoomId(i));
        EXPECT_EQ(ids, order) << what;
        EXPECT_EQ(DB::GetString("UserLocalRoomOrder") != saved, isStored) << what;
        EXPECT_EQ(RoomOrderManager::GetRoomIndex(order[1]), 1) << what;
        EXPECT_EQ(RoomOrderManager::GetRoomId(maxCount), order[0]) << what;
        EXPECT_EQ(RoomOrderManager::GetRoomId(-1), order[0]) << what;
    }
    EXPECT_EQ(RoomOrderManager::GetRoomIndex(5), -1);
}

// A phone may have older content for a while.
TEST_F(RoomManagerTest, RoomsThatTheContentLacksKeepTheirPlacesInTheSave)
{
    const std::vector<RoomData> all { Room(1), Room(2), Room(3), Room(4), Room(5) };
    settings.roomIndexA = { 1, 2, 3, 4, 5 };
    const auto start = [&](std::vector<int> lacking) {
        std::vector<RoomData> rooms;
        std::ranges::copy_if(all, std::back_inserter(rooms),
            [&](const RoomData& room) { return !std::ranges::count(lacking, room.id); });
        MergeBaseSettingData::Instance->maxRoomCount = static_cast<int>(rooms.size());
        UseRooms(rooms);
        RoomOrderManager::LoadData();
        user.LoadUserDatas();
        return RoomOrderManager::GetRoomId(user.availableRoomIndex);
    };
    DB::SetInt("AvailableRoomIndex", 3);
    EXPECT_EQ(start({}), 4);
    EXPECT_EQ(start({ 2 }), 4);
    EXPECT_EQ(user.availableRoomIndex, 2);
    EXPECT_EQ(start({ 4, 5 }), 3) << "his newest room that there is";
    EXPECT_EQ(start({}), 4);

    EXPECT_EQ(start({ 2, 5 }), 4);
    user.SetAvailableRoomIndex(user.availableRoomIndex);
    user.SetFixedViewRoomIndex(1); // the third, as the second is not there
    EXPECT_EQ(start({}), 4);
    EXPECT_EQ(RoomOrderManager::GetRoomId(user.FixedViewRoomIndex()), 3);
    EXPECT_EQ(start({ 1, 2 }), 4);
    EXPECT_EQ(RoomOrderManager::GetRoomId(user.FixedViewRoomIndex()), 3);
    user.SetFixedViewRoomIndex(-1);
    start({});
    EXPECT_EQ(user.FixedViewRoomIndex(), -1);
}

// What stands in them would not fit others.
TEST_F(RoomManagerTest, ASaveWithoutAnOrderKeepsTheRoomsThatItHas)
{
    UseRooms({ Room(1), Room(2), Room(3), Room(4) });
    MergeBaseSettingData::Instance->maxRoomCount = 4;
    settings.roomIndexA = { 1, 2, 3, 4 };
    DB::SetString("UserRoomData0", R"({ "roomId": 3 })");
    DB::SetString("UserRoomData1", R"({ "roomId": 1 })");
    RoomOrderManager::LoadData();
    std::vector<int> ids;
    for (int i = 0; i < 4; ++i)
        ids.push_back(RoomOrderManager::GetRoomId(i));
    EXPECT_EQ(ids, (std::vector { 3, 1, 2, 4 }));
}

TEST_F(RoomManagerTest, NewPlayersHaveTheThirdVariant)
{
    EXPECT_EQ(settings.GetRoomTestItem(), nullptr);
    settings.roomIndexA = { 1 };
    settings.roomTestItem = { {}, {}, { .roomIndex = { 6 } } };
    EXPECT_EQ(settings.GetRoomTestItem(), &settings.roomTestItem[2]);
    EXPECT_TRUE(settings.IsInPackageRoom(1) && settings.IsInPackageRoom(6));
    EXPECT_FALSE(settings.IsInPackageRoom(2));
    DB::SetInt("RoomABCDETest", 3);
    EXPECT_EQ(settings.GetRoomTestItem(), &settings.roomTestItem[0]) << "there is no fourth one";
}
}
