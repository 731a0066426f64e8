#pragma once

#include "board/BoardTest.h"
#include "engine/Engine.h"
#include "framework/GameBundleManager.h"
#include "framework/Resources.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/RoomProjectSettingData.h"
#include "support/ContentSet.h"

// A home with a catalogue of the test's own.
class RoomTest : public BoardTest {
protected:
    ~RoomTest() override { GameBundleManager::Shutdown(); }

    static RoomData Room(int id, int score = 1)
    {
        RoomData room;
        room.id = id;
        room.roomScore = score;
        return room;
    }
    void UseRooms(const std::vector<RoomData>& rooms)
    {
        GameBundleManager::Shutdown();
        ContentSet({ { "RoomSetting", RecordText(RoomSetting { rooms }) } }).WriteTo(content / "content");
        Files::Write(content / "content/start", BundleWriter("start").Bytes());
        Resources::Clear();
        BundleStructure::Reload();
        Application::SetFolders(content / "data", content / "content");
        GameBundleManager::OpenPackedBundles();
        RoomManager::LoadRoomSettingData();
    }

    RoomProjectSettingData& settings = *RoomProjectSettingData::Instance;
    TestFolder content;
};
