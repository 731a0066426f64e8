/*
 * Presses buttons of the one shared message box and records the order in which their actions run.
 * The setters gather buttons and actions until ShowMessage, and a press takes effect only when the
 * box closes or when a new message is shown before that. Setup enters the home first, so the box
 * can be tested together with other windows.
 */
#include "common_ui/UIMessageBox.h"

#include "economy_windows/UIExtraStar.h"
#include "shell/GameTest.h"
#include "ui/StateUI.h"

namespace {
class UIMessageBoxTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterHome();
    }
    static bool HasButton(const char* name) { return Part(name)->IsActive(); }
    static void Press(const char* name) { Part(name)->Get<Button>()->Click(); }
    static Node* Part(const char* name) { return UIMessageBox::Get().Transform()->FindDeep(name); }

    // Words are added as the actions run, so the text shows order and repetition alike. The
    // actions hold a pointer to the fixture and must not run after it is gone.
    std::string log;
    Action Note(const char* word)
    {
        return [this, word] { log += word; };
    }
};

TEST_F(UIMessageBoxTest, RunsTheActionOfThePressedButtonOnceTheBoxHasClosed)
{
    UIMessageBox& box = UIMessageBox::Get();
    // The side buttons set afterwards replace the centre one, which must then be hidden.
    box.SetCenterButton(Note("centre ")).AddCallback("key", Note("extra "));
    box.SetLeftButton(Note("left ")).SetRightButton(Note("right ")).ShowMessage();
    EXPECT_FALSE(HasButton("ButtonCenter"));
    Play(1);
    Press("ButtonLeft");
    EXPECT_EQ(log, "");
    Play(1);
    EXPECT_EQ(log, "left ");

    // The extra action was not run by the left button and is still kept under its key. Adding
    // another under the same key does not replace it, so the centre button runs "extra " and not
    // "second ".
    box.SetCenterButton(Note("centre ")).AddCallback("key", Note("second ")).ShowMessage();
    EXPECT_FALSE(HasButton("ButtonLeft") || HasButton("ButtonRight"));
    Play(1);
    Press("ButtonCenter");
    Play(1);
    EXPECT_EQ(log, "left centre extra ");
}

TEST_F(UIMessageBoxTest, ANewQuestionIsNotAnsweredByTheButtonBefore)
{
    UIMessageBox& box = UIMessageBox::Get();
    box.SetCenterButton(Note("first ")).ShowMessage();
    Play(1);
    Press("ButtonCenter");
    // Showing the next question runs the pending first action at once, before any time passes. The
    // old press must not count for the second action as well.
    box.SetCenterButton(Note("second ")).ShowMessage(); // while it closes
    EXPECT_EQ(log, "first ");
    Play(1);
    EXPECT_EQ(log, "first ");
    Press("ButtonCenter");
    Play(1);
    EXPECT_EQ(log, "first second ");
}

TEST_F(UIMessageBoxTest, WhatOpensBehindItWaitsForTheAnswer)
{
    UIMessageBox& box = UIMessageBox::Get();
    box.SetCenterButton(Note("read ")).ShowMessage();
    Play(1);
    CurrentUI().Pop<UIExtraStar>(); // such as the goods that the store was waiting for
    Play(1);
    // The box has to remain the last child of its parent although the other window was opened
    // later.
    EXPECT_EQ(box.Transform()->Parent()->Children().back().get(), box.Transform());
}

TEST_F(UIMessageBoxTest, AnActionMayAskTheSameAgain)
{
    int tries = 0;
    Action retry;
    // The lambda takes retry by reference, so it can be written before retry has a value and reads
    // the current one at each call.
    const auto ask = [&] { UIMessageBox::Get().SetCenterButton(retry).ShowMessage(); };
    retry = [&] {
        ++tries;
        ask();
    };
    ask();
    for (int i = 0; i < 3; ++i) {
        Play(1);
        Press("ButtonCenter");
    }
    Play(1);
    EXPECT_EQ(tries, 3);
}
}
