#include "engine/text/Text.h"
#include "home/UserRoomManager.h"
#include "home/hud/menu/RoomList.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shell/MergeProjectSetting.h"

#include <gmock/gmock.h>

namespace {

class HudMenuBoardTest : public GameTest {
protected:
    void Open(const char* tab)
    {
        HudManager::PageTo(HudManager::MenuPage);
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return HudManager::IsShowOver(); }));
        Play(0.5);
        Tap(tab);
    }
    void Tap(const char* button)
    {
        Node* node = Scene::Find(button);
        ASSERT_TRUE(node && node->IsActiveInHierarchy()) << button;
        node->Get<Button>()->Click();
        Play(0.1);
    }
    // "" while the dot is away.
    static std::string Dot(const std::string& name)
    {
        const Node* dot = Scene::Find(name);
        return dot->IsActive() ? dot->FindDeep("Text" + name)->Get<Text>()->Value() : "";
    }
    static const Node* Room(std::string_view number)
    {
        for (const auto& row : Scene::Find("RoomScroll/Content")->Children())
            if (row->IsActive() && row->FindDeep("RoomId")->Get<Text>()->Value() == number)
                return row.get();
        return nullptr;
    }
};

TEST_F(HudMenuBoardTest, ABoxOfTheBookHasOneDiamond)
{
    Start();
    EnterHome();
    const int total = std::stoi(Dot("BookDot"));
    MergeLogic::Instance()->SetUserMergedInfo(4, 2, 2);
    EXPECT_EQ(Dot("BookDot"), std::to_string(total + 1)) << "also while another page is open";

    const int diamonds = LocalUser::Current().diamond;
    Open("ButtonItem");
    const std::string waiting = Dot("ItemDot");
    Tap("Item402/ButtonReward");
    Play(0.2);
    Click("Item402/ButtonReward");
    EXPECT_EQ(LocalUser::Current().diamond, diamonds + 1);
    EXPECT_EQ(Dot("BookDot"), std::to_string(total));
    EXPECT_NE(Dot("ItemDot"), waiting);
    Play(1);
    EXPECT_FALSE(Scene::Find("Item402/ButtonReward")->IsActive());
    EXPECT_TRUE(Scene::Find("Item402/ImageIcon")->IsActive());
}

TEST_F(HudMenuBoardTest, OpenRoomsCanBeVisited)
{
    Start();
    EnterHome();
    ASSERT_TRUE(UserRoomManager::Instance()->JumpToNewRoom(1));
    DialogManager::Instance()->SetFinishGroup(1, 1);
    Open("ButtonContainer"); // the list is there anew when it is opened again
    Tap("ButtonRoom");
    const auto isShown = [](const char* room, const char* part) {
        const Node* row = Room(room);
        return row && row->FindDeep(part)->IsActive();
    };
    EXPECT_TRUE(isShown("II", "Selected") && isShown("II", "ProgressBg"));
    EXPECT_TRUE(isShown("I", "ViewBtn") && isShown("I", "CompleteTrans"));
    Tap("ViewBtn");
    Tap("ViewBtn"); // of the other room, which now has that button
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILoading"); }));
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return !IsShown("UILoading") && HudManager::IsShowOver(); }));
    EXPECT_EQ(LocalUser::Current().currentViewRoomIndex, 0);
    Open("ButtonItem");
    Tap("ButtonRoom");
    EXPECT_TRUE(isShown("I", "Selected") && isShown("II", "ViewBtn"));
}

TEST_F(HudMenuBoardTest, EditionsNumberTheRoomsInTheirWay)
{
    Start();
    EnterHome();
    Open("ButtonItem");
    const std::pair<int, const char*> editions[] { { 1, "II" }, { 305, "II" }, { 318, "2" }, { 3182, "2" },
        { 319, "No.2" }, { 3192, "No.2" } };
    for (const auto& [edition, second] : editions) {
        MergeProjectSetting::GetCurrent()->code = edition;
        Tap("ButtonRoom");
        EXPECT_TRUE(Room(second)) << edition;
        Tap("ButtonItem");
    }
}

TEST(RoomListTest, RoomsHaveRomanNumbers)
{
    const std::pair<int, const char*> numbers[] { { 1, "I" }, { 14, "XIV" }, { 40, "XL" },
        { 1999, "MCMXCIX" }, { 0, "" }, { -3, "" } };
    for (const auto& [number, text] : numbers)
        EXPECT_EQ(RoomList::IntToRomanNum(number), text);
}
}
