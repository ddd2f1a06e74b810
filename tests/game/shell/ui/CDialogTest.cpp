/*
 * Opens and closes small dialogs and checks which remain, above all when a handler closes the
 * dialog it belongs to or one dialog takes others with it. A test sets the static style and
 * handler of a dialog type, shows it with GetSingletonDialogAndShowIt and fires events at its
 * button, which is found by window name. The result is read from open(), which lists the open
 * dialogs by number. The statics outlive a test, so the fixture resets them each time.
 */
#include "game/shell/ui/CDialog.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <functional>

#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "GUI/include/elements/PushButton.h"
#include "platform/Audio.h"
#include "tests/game/GameUi.h"

namespace {

// A dialog for each number, with a button whose handler the test gives.
template <int Number> class Dialog : public CSingletonDialog<Dialog<Number>> {
public:
    // The style is read when the dialog is created, so a test sets it before showing the dialog.
    // Later changes have to go to m_iStyle.
    Dialog() { this->m_iStyle = style; }
    GUI::String GetLayoutFileName() const override { return name() + ".layout"; }
    // The base class comes first, since the button can't be found before the window exists. Both
    // handlers listen to the same event, OnButton first, so a test can see whether OnAgain is
    // still called after the first has closed the dialog.
    void OnCreate() override {
        CDialog::OnCreate();
        this->On(this->Child(name() + "/button"), GUI::PushButton::EventClicked, &Dialog::OnButton);
        this->On(this->Child(name() + "/button"), GUI::PushButton::EventClicked, &Dialog::OnAgain);
    }
    bool OnButton(const GUI::EventArgs&) {
        if (pressed) pressed(*this);
        return true;
    }
    // Returns true, as the counter is no longer 0 after it was raised.
    bool OnAgain(const GUI::EventArgs&) { return ++heardAgain; }

    static std::string name() { return "dialog" + std::to_string(Number); }
    // Asks for both the dialog and its window, so one without the other doesn't count as open.
    static bool isOpen() { return Dialog::m_sSingletonDlg && find(name()); }
    // The button must exist, because the event is fired at whatever window the name finds.
    static void press() {
        GUI::WindowEventArgs e(find(name() + "/button"));
        e.window->fireEvent(GUI::PushButton::EventClicked, e);
    }
    static GUI::Window* find(const std::string& window) {
        return GUI::WindowManager::getSingleton().findWindow(window);
    }

    // Handlers read this after their dialog was closed, which works only while the object still
    // exists.
    std::string note = "kept until the end of the frame";
    // Every number makes a class of its own, so One, Two and Three share none of these statics.
    static inline uint32_t style = StyleCloseOthers;
    static inline std::function<void(Dialog&)> pressed;
    static inline int heardAgain = 0;
};

using One = Dialog<1>;
using Two = Dialog<2>;
using Three = Dialog<3>;

class CDialogTest : public GameUi {
protected:
    CDialogTest() {
        for (const std::string& name : {One::name(), Two::name(), Three::name()})
            write(name + ".layout", R"(<Window Type="DefaultWindow" Name=")" + name +
                                        R"("><Window Type="GameLook/Button" Name=")" + name +
                                        R"(/button"/></Window>)");
        reset<One>();
        reset<Two>();
        reset<Three>();
    }
    template <class T> static void reset() {
        T::style = StyleCloseOthers;
        T::pressed = {};
        T::heardAgain = 0;
    }
    // Dialogs 1 and 3 give "13", none give an empty string.
    static std::string open() {
        return std::string(One::isOpen() ? "1" : "") + (Two::isOpen() ? "2" : "") +
               (Three::isOpen() ? "3" : "");
    }
};

TEST_F(CDialogTest, AHandlerMayCloseItsOwnDialog) {
    One::GetSingletonDialogAndShowIt();
    std::string note;
    One::pressed = [&](One& dialog) {
        // The dialog is closed while its window is still firing the event. The object has to
        // outlive the handler, which reads note from it on the next lines.
        dialog.OnClose();
        EXPECT_EQ(open(), "");
        note = dialog.note;
    };
    One::press();
    EXPECT_EQ(note, "kept until the end of the frame");
    EXPECT_EQ(One::heardAgain, 0) << "its other handler of the same event";
    // The closed dialog must not stand in the way of a new one after the frame.
    frame();
    EXPECT_TRUE(One::GetSingletonDialogAndShowIt());
}

TEST_F(CDialogTest, AHandlerMayOpenADialogThatClosesItsOwn) {
    One::GetSingletonDialogAndShowIt();
    // Two closes One when it opens. StylePermanent then keeps Two open when One comes back, whose
    // own style closes others, and so the result is "12".
    Two::style = StyleCloseOthers | StylePermanent;
    One::pressed = [&](One& dialog) {
        Two::GetSingletonDialogAndShowIt();
        EXPECT_EQ(open(), "2");
        EXPECT_EQ(dialog.note, "kept until the end of the frame");
        One::GetSingletonDialogAndShowIt();  // creates a new dialog
        EXPECT_EQ(open(), "12");
        // The old dialog still exists here, so the new one can't have got its address by chance.
        EXPECT_NE(One::m_sSingletonDlg, &dialog);
    };
    One::press();
    frame();
    EXPECT_EQ(open(), "12");
}

TEST_F(CDialogTest, ClosingOneDialogMayCloseOthers) {
    One::style = Two::style = Three::style = 0;
    One::GetSingletonDialogAndShowIt();
    Two::GetSingletonDialogAndShowIt();
    Three::GetSingletonDialogAndShowIt();
    // Runs as soon as a window begins to be destroyed and so calls RemoveAllUIDialog again from
    // within the outer call. The dialogs that the outer call has yet to visit may be gone when it
    // goes on.
    const auto closeAll = [](const GUI::EventArgs&) {
        CGameUImanager::GetInstance()->RemoveAllUIDialog(true);
        return true;
    };
    for (const std::string& name : {One::name(), Two::name(), Three::name()})
        find(name)->subscribeEvent(GUI::Window::EventDestructionStarted,
                                   GUI::SubscriberSlot(+closeAll));
    ui().RemoveAllUIDialog(true);
    EXPECT_EQ(open(), "");
    frame();
}

// One opens before Two. In the first case Two closes One; in the second Two has no style that
// closes others; in the third One is permanent and withstands it.
TEST_F(CDialogTest, OpenDialogsStayOrGoByTheirStyle) {
    const struct {
        uint32_t first, second;
        std::string open;
    } cases[] = {{StyleCloseOthers, StyleCloseOthers, "2"},
                 {StyleCloseOthers, 0, "12"},
                 {StylePermanent, StyleCloseOthers, "12"}};
    for (const auto& styles : cases) {
        One::style = styles.first;
        Two::style = styles.second;
        One::GetSingletonDialogAndShowIt();
        Two::GetSingletonDialogAndShowIt();
        EXPECT_EQ(open(), styles.open);
        // This removes the permanent dialog of the third case too, so each case starts with none
        // open.
        ui().RemoveAllUIDialog(true);
        EXPECT_EQ(open(), "");
    }
}

TEST_F(CDialogTest, GoesWithTheWindowItLiesOn) {
    One::style = Two::style = 0;
    One::GetSingletonDialogAndShowIt();
    Two::GetSingletonDialogAndShowIt();
    // Destroying a window destroys its children, so closing One takes the window of Two away
    // without any call to Two. Its dialog has to end all the same and leave the manager's list.
    find(One::name())->addChildWindow(find(Two::name()));
    One::m_sSingletonDlg->OnClose();
    EXPECT_EQ(open(), "");
    EXPECT_TRUE(ui().GetCurShowDlgs().empty());
}

TEST_F(CDialogTest, TwoWhoseLayoutsShareANameEachHearTheirOwnWindow) {
    // The first dialog already owns a window called "dialog2/button", the name that the button in
    // Two's layout asks for.
    write("dialog1.layout", R"(<Window Type="DefaultWindow" Name="dialog1">
        <Window Type="GameLook/Button" Name="dialog1/button"/>
        <Window Type="GameLook/Button" Name="dialog2/button"/></Window>)");
    // With its usual style Two would close One, and the names would no longer clash.
    Two::style = 0;
    One::GetSingletonDialogAndShowIt();
    ASSERT_TRUE(Two::GetSingletonDialogAndShowIt());

    Two::press();  // presses "dialog2/button" in the first dialog
    EXPECT_EQ(Two::heardAgain, 0);
    // The second button of that name was given a plus in front. Two must have subscribed to this
    // one, although its code asks for the plain name.
    GUI::WindowEventArgs e(Two::find("+dialog2/button"));
    ASSERT_TRUE(e.window);
    e.window->fireEvent(GUI::PushButton::EventClicked, e);
    EXPECT_EQ(Two::heardAgain, 1);
}

TEST_F(CDialogTest, OneThatFailsIsTriedAgain) {
    const std::string whole = ReadDisk("dialog1.layout");
    std::filesystem::remove(root / "dialog1.layout");
    // The failed attempt must not leave a singleton behind, or the next call would take it for a
    // finished dialog.
    EXPECT_FALSE(One::GetSingletonDialogAndShowIt()) << "without a layout";

    WriteDisk("dialog1.layout", whole);
    EXPECT_TRUE(One::GetSingletonDialogAndShowIt());
}

TEST_F(CDialogTest, OneThatFailsHalfBuiltLeavesNothing) {
    // The window can be created but OnCreate finds no button in it. Whatever was made up to then
    // has to be undone: the window and the entry in the manager's list.
    write("dialog1.layout", R"(<Window Type="DefaultWindow" Name="dialog1"/>)");
    EXPECT_FALSE(One::GetSingletonDialogAndShowIt()) << "without its button";
    EXPECT_FALSE(find("dialog1"));
    EXPECT_TRUE(ui().GetCurShowDlgs().empty());
}

TEST_F(CDialogTest, HiddenOnCloseItKeepsItsWindow) {
    One* const dialog = One::GetSingletonDialogAndShowIt();
    dialog->m_bHideOnClose = true;
    GUI::Window* const window = dialog->GetWindow();
    // Here OnClose merely hides, so the pointers to the dialog and its window stay valid and
    // showing it again creates nothing.
    dialog->OnClose();
    EXPECT_FALSE(dialog->IsVisible());
    One::GetSingletonDialogAndShowIt();
    EXPECT_TRUE(dialog->IsVisible());
    EXPECT_EQ(dialog->GetWindow(), window);
}

TEST_F(CDialogTest, SlidesInEachTimeAndStaysBehindPopups) {
    // As wide as the screen and from 100 to 400 in height, so at rest its left edge is at 0.
    write("dialog1.layout", R"(<Window Type="DefaultWindow" Name="dialog1">
        <Property Name="UnifiedAreaRect" Value="{{0,0},{0,100},{1,0},{0,400}}"/>
        <Window Type="GameLook/Button" Name="dialog1/button"/></Window>)");
    One* const dialog = One::GetSingletonDialogAndShowIt();
    const auto expectToSlideIn = [&] {
        // Before the first frame even the right edge lies left of the screen.
        EXPECT_LT(dialog->GetWindow()->getUnclippedOuterRect().d_right, 0);
        for (int i = 0; i < 30; ++i) frame();
        EXPECT_EQ(dialog->GetWindow()->getUnclippedOuterRect().d_left, 0);
    };
    expectToSlideIn();
    const auto* const popup = add("DefaultWindow", "popup", {0, 0, 640, 960});
    const auto* const bar = add("DefaultWindow", "bar", {0, 0, 640, 200});
    // The draw list runs from back to front, so what comes earlier in it is covered by what comes
    // later.
    const auto isBehind = [&](const GUI::Window* other) {
        const auto& drawn = ui().GetRootWindow()->getDrawList();
        return std::find(drawn.begin(), drawn.end(), dialog->GetWindow()) <
               std::find(drawn.begin(), drawn.end(), other);
    };

    // Shown again, the dialog moves in front of the bar but not of the popup. The two differ in
    // height: the popup fills the 640 by 960 area, the bar its upper 200.
    dialog->SetVisible(false);
    dialog->SetVisible(true);
    EXPECT_TRUE(isBehind(popup));
    EXPECT_FALSE(isBehind(bar));
    expectToSlideIn();

    // A second call on a visible dialog must not start the slide again.
    dialog->SetVisible(true);
    EXPECT_EQ(dialog->GetWindow()->getUnclippedOuterRect().d_left, 0) << "it was there already";
}

TEST_F(CDialogTest, IsHeardAndBlocksTheRestEachTimeItIsShown) {
    write("dialog1.layout", R"(<Window Type="DefaultWindow" Name="dialog1">
        <Property Name="ModalState" Value="True"/>
        <Property Name="EnableSound" Value="True"/>
        <Property Name="SoundResource" Value="opens"/>
        <Window Type="GameLook/Button" Name="dialog1/button"/></Window>)");
    platform::Audio::instance().openDevice();
    CSoundManager::NewInstance();
    // There are no such sounds, so the log names each of them.
    const auto expectSound = [](const char* name, const std::function<void()>& act) {
        testing::internal::CaptureStderr();
        act();
        EXPECT_THAT(testing::internal::GetCapturedStderr(),
                    testing::HasSubstr(std::string("sound/ui/") + name));
    };
    One* dialog = nullptr;
    expectSound("opens", [&] { dialog = One::GetSingletonDialogAndShowIt(); });
    EXPECT_TRUE(dialog->GetWindow()->getModalState());
    // A new name before each step tells the sounds apart in the log; with a single name a wrong
    // sound would pass.
    dialog->GetWindow()->setSoundResource("comes back");
    dialog->GetWindow()->setCloseSoundResource("hides");
    expectSound("hides", [&] { dialog->SetVisible(false); });
    // A hidden window that stayed modal would keep taking the touches meant for others.
    EXPECT_FALSE(dialog->GetWindow()->getModalState());
    expectSound("comes back", [&] { dialog->SetVisible(true); });
    EXPECT_TRUE(dialog->GetWindow()->getModalState());
    dialog->GetWindow()->setCloseSoundResource("closes");
    expectSound("closes", [&] { dialog->OnClose(); });
    CSoundManager::RemoveInstance();
    platform::Audio::instance().end();
}

TEST_F(CDialogTest, EndsWhenItsWindowHasLeftTheScreen) {
    write("dialog1.layout", R"(<Window Type="DefaultWindow" Name="dialog1">
        <Property Name="CloseEffectType" Value="Up"/>
        <Window Type="GameLook/Button" Name="dialog1/button"/></Window>)");
    One::GetSingletonDialogAndShowIt()->GetWindow()->BeginCloseEffect();
    // The window is still on its way out after 0.2 seconds and has left after 0.4, and the dialog
    // must stay until then.
    frame(0.2);
    EXPECT_EQ(open(), "1");
    frame(0.2);
    EXPECT_EQ(open(), "");
}

TEST_F(CDialogTest, ClosesItselfAfterItsTime) {
    One::style = StyleAutoClose;
    // Counted in milliseconds, while frame() takes seconds: after 0.1 the 100 are reached but not
    // exceeded, and one more millisecond closes the dialog.
    One::GetSingletonDialogAndShowIt()->m_iAutoCloseTime = 100;
    frame(0.1);
    EXPECT_EQ(open(), "1");
    frame(0.001);
    EXPECT_EQ(open(), "");
}

TEST_F(CDialogTest, ATapOutsideClosesItWhenAsked) {
    One::style = 0;
    One* const dialog = One::GetSingletonDialogAndShowIt();
    // Covers 0 to 100 both ways, so the tap at 50 is inside and the one at 300 outside.
    dialog->GetWindow()->setArea({0, 0}, {0, 0}, {0, 100}, {0, 100});
    CGameUImanager::CheckToolTips(50, 50, dialog);
    EXPECT_EQ(open(), "1");
    CGameUImanager::CheckToolTips(300, 300, dialog);
    EXPECT_EQ(open(), "");
}

TEST_F(CDialogTest, EndsWithItsWindowThoughItsEventsWereRemoved) {
    One* const dialog = One::GetSingletonDialogAndShowIt();
    // The button is silent from here on, but the dialog must still notice the end of its window,
    // or the singleton pointer would outlive it.
    dialog->RemoveWindowEvent();
    One::press();
    EXPECT_EQ(One::heardAgain, 0);
    dialog->OnClose();
    EXPECT_FALSE(One::m_sSingletonDlg);
}

TEST_F(CDialogTest, AReconnectRefreshesOrCloses) {
    One::style = Two::style = Three::style = 0;
    One::GetSingletonDialogAndShowIt()->m_bRefreshWhenReconnect = true;
    Two::GetSingletonDialogAndShowIt();
    // Set on the finished dialog, as the static style was read when it was created. One stays
    // because it wants to be refreshed, Three because it is permanent, and Two has neither reason.
    Three::GetSingletonDialogAndShowIt()->m_iStyle = StylePermanent;
    ui().CloseDlgsWhenReconnect();
    EXPECT_EQ(open(), "13");
    EXPECT_TRUE(ui().RefreshDlgsWhenReconnect());
}

}  // namespace
