/*
 * Checks how the manager of confirm and message boxes opens, shows, answers and closes them. The
 * fixture creates the singleton on top of the game's interface, opens boxes through it and fires
 * clicks at their buttons. The answers append words to one shared string, so a single comparison
 * at the end tells which of them ran, how often and in what order. Message boxes are told apart
 * from confirm boxes throughout, since they have another layout and only one of them is shown at a
 * time.
 */
#include "game/shell/ui/CMessageManager.h"

#include <cmath>

#include "GUI/include/elements/PushButton.h"
#include "tests/game/GameUi.h"

namespace {

// The indexes of windows in the frame of a box. Only a message box has the last two.
enum { OkButton, CancelButton, Text, HideButton, Title };

class CMessageManagerTest : public GameUi {
protected:
    CMessageManagerTest() { CMessageManager::NewInstance(); }
    // Removing the manager may still run cancel answers that write to said. That works here
    // because a destructor's body runs before the members are destroyed.
    ~CMessageManagerTest() override { CMessageManager::RemoveInstance(); }

    static CMessageManager& boxes() { return *CMessageManager::GetInstance(); }
    BoxAnswer say(const std::string& word) {
        return [this, word] { said += word + " "; };
    }
    // Returns null if the manager refuses the box. The answers carry the type, so pressing Cancel
    // on a box of type 6 adds "no6 " to said.
    CBoxInfo* ask(int type, int64_t user = 0) {
        const std::string name = std::to_string(type);
        return boxes().AddConfirmBox(type, L"Sure?", say("yes" + name), say("no" + name), {}, {},
                                     user);
    }
    // Fits confirm boxes only, whose frame is the first child of their window. The window of a
    // message box is itself the frame, so the tests index its children directly.
    static GUI::Window* buttonOf(CBoxInfo* box, size_t index) {
        return box->GetWindow()->getChildAtIdx(0)->getChildAtIdx(index);
    }
    // Fires the event at the button itself instead of tapping a point on the screen, so it doesn't
    // matter what lies above the box.
    void press(CBoxInfo& box, size_t button) {
        GUI::WindowEventArgs e(buttonOf(&box, button));
        e.window->fireEvent(GUI::PushButton::EventClicked, e);
    }

    std::string said;
};

// Three rules are covered: type 0 refuses a second box, type 3 refuses one only for the same user,
// and type 6 accepts it at the price of one cancel. A refused box runs no answer, hence the lone
// "no6 ".
TEST_F(CMessageManagerTest, TheTypeDecidesAboutASecondBox) {
    EXPECT_TRUE(ask(0));
    EXPECT_FALSE(ask(0));
    EXPECT_TRUE(ask(3, 7));
    EXPECT_TRUE(ask(3, 8));
    EXPECT_FALSE(ask(3, 7));
    EXPECT_TRUE(ask(6));
    EXPECT_TRUE(ask(6));
    EXPECT_EQ(said, "no6 ");
}

TEST_F(CMessageManagerTest, ANoticeHasOneButtonInItsMiddle) {
    const auto middle = [](const GUI::Window* window) {
        return window->getUnclippedOuterRect().getCentre().d_x;
    };
    CBoxInfo* const question = ask(CMessageManager::Question);
    EXPECT_TRUE(buttonOf(question, 1)->isVisible());
    EXPECT_GT(std::abs(middle(buttonOf(question, 0)) - middle(buttonOf(question, 1))), 100);
    CBoxInfo* const notice = ask(CMessageManager::OneButton);
    EXPECT_FALSE(buttonOf(notice, 1)->isVisible());
    // The remaining button has to move: in a question the two centres are more than 100 apart,
    // here the first is within 1 of the frame's centre.
    EXPECT_NEAR(middle(buttonOf(notice, 0)), middle(notice->GetWindow()->getChildAtIdx(0)), 1);
}

TEST_F(CMessageManagerTest, ButtonsHaveTheirOwnCaptionsOrThoseOfTheLayout) {
    const auto captions = [](CBoxInfo* box) {
        return buttonOf(box, 0)->getText() + "|" + buttonOf(box, 1)->getText();
    };
    const GUI::String usual = captions(ask(0));
    EXPECT_GT(usual.length(), 3u);
    EXPECT_EQ(captions(boxes().AddConfirmBox(2, L"Sure?", {}, {}, L"Buy", L"Later")), "Buy|Later");
    // Asked after a box with captions of its own, to show that "Buy" and "Later" don't stay behind
    // for the next one.
    EXPECT_EQ(captions(ask(4)), usual);
}

TEST_F(CMessageManagerTest, AQuestionLiesInFrontAndBlocksTheRestIfItsTypeSaysSo) {
    for (const int type : {0, 3}) {
        CBoxInfo* const box = ask(type);
        EXPECT_EQ(buttonOf(box, Text)->getText(), "Sure?");
        EXPECT_TRUE(box->GetWindow()->isAlwaysOnTop());
        // Both types lie on top, but only type 3 is modal and keeps input from the other windows.
        EXPECT_EQ(box->GetWindow()->getModalState(), type == 3);
    }
}

TEST_F(CMessageManagerTest, AMessageHasATitleAndCanBeHiddenUnlessItIsUrgent) {
    constexpr int Urgent = 9;
    for (const int type : {0, Urgent}) {
        CBoxInfo* const box = boxes().AddMessageBox(L"First", L"Read me", {}, {}, {}, {}, type);
        // Only one message is shown at a time, so each box is made the current one before its
        // window is examined.
        boxes().ChangeCurrentShowMessageBox(box);
        const GUI::Window& frame = *box->GetWindow();
        EXPECT_EQ(frame.getChildAtIdx(Text)->getText(), "Read me");
        EXPECT_EQ(frame.getChildAtIdx(Title)->getChildAtIdx(0)->getText(), "First");
        GUI::Window* const hide = frame.getChildAtIdx(HideButton);
        EXPECT_EQ(hide->isVisible(), type != Urgent);
        // An urgent message has no visible hide button, and Cancel takes over its x position. For
        // type 0 the two positions must differ.
        EXPECT_EQ(frame.getChildAtIdx(CancelButton)->getXPosition() == hide->getXPosition(),
                  type == Urgent);
        GUI::WindowEventArgs e(hide);
        hide->fireEvent(GUI::PushButton::EventClicked, e);
        EXPECT_FALSE(frame.isVisible());
    }
}

TEST_F(CMessageManagerTest, ABattleEndsWhatItMakesPointless) {
    for (const int type : {0, 2, 35, 36, 54}) ask(type);
    CBoxInfo* const here = boxes().AddMessageBox(L"Here", L"Stay", {}, {}, {}, {}, 6);
    CBoxInfo* const other = boxes().AddMessageBox(L"Other", L"Read me", {});
    boxes().ChangeCurrentShowMessageBox(other);
    boxes().OnBattleBegin();
    // The cancel answers follow the manager's own order, not the order of opening, which was 2,
    // 35, 36, 54. Type 0 survives. Of the messages, type 6 loses its window while the other is
    // merely hidden.
    EXPECT_EQ(said, "no35 no36 no2 no54 ");
    EXPECT_TRUE(boxes().HaveConfirmBox(0));
    EXPECT_FALSE(here->GetWindow());
    EXPECT_FALSE(other->GetWindow()->isVisible());
}

TEST_F(CMessageManagerTest, AnAnswerMayOpenAndCloseBoxes) {
    // The next question is of the same type as the one that was answered.
    CBoxInfo* const first = boxes().AddConfirmBox(0, L"One?", [this] { ask(0); });
    // Type 0 refuses a second box, so the answered one must have stopped counting before its
    // answer runs; otherwise ask(0) would return null and no box would be left.
    press(*first, 0);
    EXPECT_TRUE(boxes().HaveConfirmBox(0));
    EXPECT_FALSE(first->GetWindow());

    boxes().AddConfirmBox(15, L"All?", {}, [this] {
        said += "all ";
        boxes().CloseAllConfirmBox();
    });
    ask(2);
    // Boxes 0, 15 and 2 are open. Cancelling 15 calls the same function again from inside the
    // loop, and box 2 must still be cancelled just once, whether the inner or the outer call
    // reaches it.
    boxes().CloseAllConfirmBox();
    EXPECT_EQ(said, "no0 all no2 ") << "each is cancelled once";
    frame();
}

TEST_F(CMessageManagerTest, OneMessageIsShownWhileOthersWait) {
    CBoxInfo* const first = boxes().AddMessageBox(L"First", L"Read me", say("first"));
    CBoxInfo* const second = boxes().AddMessageBox(L"Second", L"And me", say("second"));
    EXPECT_TRUE(first->GetWindow()->isVisible());
    EXPECT_TRUE(first->GetWindow()->getChildAtIdx(HideButton)->isVisible());
    EXPECT_FALSE(second->GetWindow()->isVisible());
    boxes().ChangeCurrentShowMessageBox(second);
    EXPECT_FALSE(first->GetWindow()->isVisible());
    EXPECT_TRUE(second->GetWindow()->isVisible());
    press(*ask(0), 0);
    EXPECT_EQ(boxes().GetCurMessageBox(), second) << "a confirm box has gone";
    // Leaves no current message although two were open, and neither "first" nor "second" turns up
    // in said.
    boxes().CloseMessageBoxByType(0, false);
    EXPECT_FALSE(boxes().GetCurMessageBox());
    EXPECT_EQ(said, "yes0 ");
}

TEST_F(CMessageManagerTest, BoxesGoWithTheInterfaceTheyLieOn) {
    ask(0);
    boxes().AddMessageBox(L"First", L"Read me", say("first"));
    ui().OnExitGameToSelectRole();
    EXPECT_FALSE(boxes().GetCurMessageBox());
    // Type 0 allows one box at a time, so this succeeds only if the manager has forgotten the box
    // whose window went with the interface.
    EXPECT_TRUE(ask(0)) << "nothing is in its way";
    frame();
    EXPECT_EQ(said, "");
}

TEST_F(CMessageManagerTest, AnAnswerMayKeepItsBoxOpen) {
    int answers = 0;
    CBoxInfo* const box = boxes().AddConfirmBox(15, L"Go?", [&](CBoxInfo& own) {
        // The request to stay open holds for one answer: the first press sets it, the second press
        // doesn't and closes the box.
        if (++answers == 1) own.KeepOpen();
    });
    press(*box, 0);
    EXPECT_TRUE(boxes().HaveConfirmBox(15));
    press(*box, 0);
    EXPECT_FALSE(boxes().HaveConfirmBox(15));
    EXPECT_EQ(answers, 2);
}

TEST_F(CMessageManagerTest, ACancelAnswerKnowsWhoCancels) {
    const auto tell = [this](CBoxInfo& box) {
        said += (box.IsClosedByManager() ? "manager" : "player") +
                std::to_string(boxes().GetAutoCloseMessageUserID2()) + " ";
    };
    press(*boxes().AddConfirmBox(0, L"Sure?", {}, tell), 1);
    boxes().AddMessageBox(L"Here", L"Stay", {}, tell, {}, {}, 6);
    boxes().OnMapChange();  // closes the box without calling its answer
    EXPECT_FALSE(boxes().HaveMessageBox(6));
    // The last two arguments are user ids. The second, 6, is what the answer reads back while the
    // manager closes the box; when the player pressed Cancel it read -1.
    boxes().AddMessageBox(L"Team", L"Come", {}, tell, {}, {}, 8, 0, 5, 6);
    boxes().AddMessageBox(L"Offer", L"Come", {}, {}, {}, {}, 1);
    boxes().OnAbsentTeamAndBeTeamLeader();
    EXPECT_FALSE(boxes().HaveMessageBox(1));
    EXPECT_EQ(said, "player-1 manager6 ");
}

TEST_F(CMessageManagerTest, TheEndCancelsMessagesFirstAndSparesOneType) {
    ask(0);
    ask(92);
    boxes().AddMessageBox(L"First", L"Read me", {}, say("message"));
    // The message is cancelled first although box 0 was opened before it, and type 92 gets no
    // cancel at all. The fixture's destructor calls this a second time, so it must cope with a
    // manager that has gone.
    CMessageManager::RemoveInstance();
    EXPECT_EQ(said, "message no0 ");
}

TEST_F(CMessageManagerTest, ChatsAreOnlyRecorded) {
    const int chat = CMessageManager::FriendChat;
    EXPECT_FALSE(boxes().AddMessageBox(L"Ada", L"", {}, {}, {}, {}, chat, 0, 7)->GetWindow());
    EXPECT_FALSE(boxes().SetGroupChatFlash(7));
    EXPECT_TRUE(boxes().SetFriendChatFlash(7));
    EXPECT_TRUE(boxes().IsHaveSameMessageBox(chat, 7, 1));
    // Other messages get their window hidden here. A chat has none, so this also checks that the
    // manager does without it.
    boxes().OnBattleBegin();
    boxes().CloseFriendChatBox(7);
    EXPECT_FALSE(boxes().HaveMessageBox(chat));
}

TEST_F(CMessageManagerTest, ALayoutWithTooFewWindowsLeavesNothing) {
    // Each box lacks its text.
    const std::string buttons = R"(<Window Type="GameLook/Button" Name="ok"/>
        <Window Type="GameLook/Button" Name="cancel"/></Window>)";
    // The confirm box has its frame one level down, the message box below is flat. The shared text
    // closes one window, so only this layout needs another closing tag.
    write("messagebox.layout", R"(<Window Type="DefaultWindow" Name="box">
        <Window Type="DefaultWindow" Name="box/frame">)" +
                                   buttons + "</Window>");
    write("specialmessagebox.layout", R"(<Window Type="DefaultWindow" Name="box">)" + buttons);
    EXPECT_FALSE(ask(0));
    EXPECT_FALSE(boxes().AddMessageBox(L"First", L"Read me", {}));
    // A box that can't be completed must also remove the windows it has already loaded, or an
    // empty one would stay on the root.
    for (const GUI::Window* window : ui().GetRootWindow()->getChildren())
        EXPECT_NE(window->getType(), "DefaultWindow") << window->getName().c_str();
}

}  // namespace
