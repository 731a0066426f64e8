/*
 * Drives the story window through the running game, by its buttons and by direct calls, and
 * compares the rows in its list with the progress that DialogManager keeps for group 1. The tests
 * start the game themselves, because some need the dialogue that follows a login and others a home
 * that has been entered already. Parts are looked up by name inside the open UIDialog window, so a
 * test waits until the window is there before it asks for one. Between a tap and its check, game
 * time has to pass.
 */
#include "common_ui/UIDialog.h"

#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "engine/widgets/LoopList.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"

namespace {

class UIDialogTest : public GameTest {
protected:
    // Call this only while UIDialog exists: the window that is found is dereferenced at once, and
    // the helpers below do the same with the node.
    static Node* Part(const char* name)
    {
        return UIWindowManager::Instance()->TryGetWindow("UIDialog")->Transform()->FindDeep(name);
    }
    static bool IsSeen(const char* name) { return Part(name)->IsActiveInHierarchy(); }
    static int Lines() { return Part("ItemListView")->Get<LoopList>()->Count(); }
    void Tap(const char* name)
    {
        Part(name)->Get<Button>()->Click();
        Play(0.5);
    }
    // The tests expect -1 before anything is finished, 0 after the first dialogue of the group and
    // 1 after its end.
    static int Seen() { return DialogManager::Instance()->GetGroupFinishIndex(1); }
    static const DialogSettingData::DialogGroup& FirstRoom() { return *DialogManager::GetGroup(1); }
};

TEST_F(UIDialogTest, TheStoryBeginsWithTheFirstRoomAndIsToldOnce)
{
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    Play(0.5);
    Click("BtnLogin");
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UIDialog"); }));
    // Both taps come too early, before the four seconds below have passed, so neither may remove
    // BeginRoot or bring a first row.
    Tap("ButtonBegin");
    Tap("Viewport");
    EXPECT_TRUE(IsSeen("BeginRoot")) << "its pictures still come";
    EXPECT_EQ(Lines(), 0);
    Play(4);
    Tap("ButtonBegin");
    EXPECT_FALSE(IsSeen("BeginRoot"));
    // ButtonBegin has brought the first row, and each tap on the viewport adds one. With three
    // contents the loop checks 1 and 2 rows and taps twice, which leaves all three for the check
    // after it.
    const int count = static_cast<int>(FirstRoom().datas[0].contents.size());
    for (int line = 1; line < count; ++line) {
        EXPECT_EQ(Lines(), line);
        EXPECT_FALSE(IsSeen("ButtonExit"));
        Tap("Viewport");
    }
    EXPECT_EQ(Lines(), count);
    EXPECT_EQ(Seen(), -1) << "who quits now reads it again";
    // Leaving by the button is what moves the progress from -1 to 0; the last row alone does not.
    Tap("ButtonExit");
    EXPECT_TRUE(PlayUntil(2, HudManager::IsShowOver));
    EXPECT_EQ(Seen(), 0);
    // With index 0 finished, entering the same room again must not open the dialogue a second
    // time.
    DialogManager::Instance()->TriggerOnEnterRoom(0);
    Play(1);
    EXPECT_FALSE(IsShown("UIDialog"));
}

TEST_F(UIDialogTest, TheEndOfAFinishedRoomIsNotMissed)
{
    Start();
    EnterHome();
    auto* rooms = UserRoomManager::Instance();
    for (const FurnitureData& piece : RoomManager::GetRoomByIndex(0)->furnitures)
        rooms->UnlockFurniture(0, piece.id);
    // Saved explicitly, so that the next start finds the unlocked furniture whatever Kill leaves
    // unsaved.
    LocalUser::Current().SaveUserData();
    Kill(); // while the neighbours celebrate
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    Play(0.5);
    Click("BtnLogin");
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UIDialog"); }));
    // The progress still stands at the first dialogue, which is why the login opens the window
    // again, now for the end.
    EXPECT_EQ(Seen(), 0);
    Tap("ButtonClose");
    EXPECT_TRUE(IsSeen("FinishImageRoot"));

    const Ref<Text> words = Part("TextFinish")->Get<Text>();
    ASSERT_TRUE(PlayUntil(5, [] { return IsSeen("TextFinish"); }));
    EXPECT_EQ(words->Value(), "") << "they write themselves";
    EXPECT_FALSE(IsSeen("TextButtonContinue"));
    // Clicked without the half second that Tap adds: the full text must be there at once, not
    // after more time for writing.
    Part("ButtonContinue")->Get<Button>()->Click();
    EXPECT_EQ(words->Value(), LocalizationManager::GetLocalizationStr("Story1_Finish1"));
    EXPECT_TRUE(IsSeen("TextButtonContinue"));

    Input::PressKey(Key::Back);
    EXPECT_TRUE(PlayUntil(2, HudManager::IsShowOver));
    EXPECT_EQ(Seen(), 1);
}

// Who has left the picture before and comes back to it.
TEST_F(UIDialogTest, TheEndsFirstWordsWaitForATap)
{
    Start();
    EnterHome();
    for (const FurnitureData& piece : RoomManager::GetRoomByIndex(0)->furnitures)
        UserRoomManager::Instance()->UnlockFurniture(0, piece.id);
    // The first round leaves the picture with the Back key, the second stays in it. The eight
    // seconds afterwards therefore test a repeated showing, where the text must still be the first
    // one because nobody has tapped.
    for (int time = 0; time < 2; ++time) {
        UIDialog::ShowWholeDialog(FirstRoom(), 1);
        Play(0.6);
        Tap("ButtonExit");
        ASSERT_TRUE(IsSeen("FinishImageRoot"));
        if (time == 0)
            Input::PressKey(Key::Back);
        Play(0.6);
    }
    Play(8);
    EXPECT_EQ(
        Part("TextFinish")->Get<Text>()->Value(), LocalizationManager::GetLocalizationStr("Story1_Finish1"));
}

TEST_F(UIDialogTest, OneDialogueMayLeadToTheNext)
{
    Start();
    EnterHome();
    int ends = 0;
    const Action onEnd = [&ends] { ++ends; };
    // The end action opens another dialogue while it is being run itself. The copies of onEnd
    // still refer to the local counter, so the counter has to outlive both dialogues.
    UIDialog::ShowDialog(&FirstRoom(), 1, [onEnd] {
        onEnd();
        UIDialog::ShowDialog(DialogManager::GetGroup(2), 0, onEnd);
    });
    Play(1);
    // Dialogue 1 lists the contents of dialogue 0 and then its own first line: three earlier
    // contents would make four rows. Dialogue 0 of group 2 has none before it and starts with a
    // single row.
    EXPECT_EQ(Lines(), static_cast<int>(FirstRoom().datas[0].contents.size()) + 1) << "after the one before";
    Tap("ButtonClose");
    Play(1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Lines(), 1);
    // The second dialogue has taken over, so the HUD must not have come back between the two.
    EXPECT_FALSE(HudManager::IsAcitve());
    Tap("ButtonClose");
    EXPECT_TRUE(PlayUntil(2, HudManager::IsShowOver));
    EXPECT_EQ(ends, 2);

    // A null group and an index out of range are refused without running the action.
    // ShowFtueDialog does run it for the unknown group 99, so the count goes from 2 to exactly 3.
    EXPECT_FALSE(UIDialog::ShowDialog(nullptr, 0, onEnd));
    EXPECT_FALSE(UIDialog::ShowDialog(&FirstRoom(), 7, onEnd));
    DialogManager::Instance()->ShowFtueDialog(99, 0, onEnd);
    EXPECT_EQ(ends, 3) << "a lesson that asks for it goes on";
}

// Bubbles are as high as what is said in them.
TEST_F(UIDialogTest, AllThatWasToldCanBeReadAgain)
{
    Start();
    EnterHome();
    for (const auto& room : DialogSettingData::Instance->groups) {
        SCOPED_TRACE(room.groupId);
        UIDialog::ShowWholeDialog(room, 1);
        Play(1);
        EXPECT_TRUE(IsSeen("ButtonExit"));
        int words = 0;
        for (int row = 0; row < Lines(); ++row) {
            // Each row is scrolled to in turn, so that long dialogues are measured beyond what the
            // viewport first shows.
            Part("ItemListView")->Get<LoopList>()->ScrollTo(row);
            for (const Text* text : Part("Content")->GetAllInChildren<Text>(false)) {
                ++words;
                EXPECT_LE(text->PreferredSize().y, text->GetNode().LocalRect().height + 1) << text->Value();
                // An underscore would betray a raw key such as Story1_Finish1 in place of its
                // translation.
                EXPECT_EQ(text->Value().find('_'), std::string::npos) << text->Value();
            }
        }
        // Guards against an empty search, with which the checks inside the loop would pass without
        // having looked at a text.
        EXPECT_GT(words, Lines());
        Tap("ButtonExit");
        Play(0.5);
        EXPECT_FALSE(IsShown("UIDialog"));
    }
}

}
