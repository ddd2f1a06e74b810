/*
 * Checks how injected mouse, touch, wheel and key input finds its window and which events come of
 * it. `InputTest` sets one dialog on the sheet, and the tests inject input through the system or
 * through helpers such as `press`, `slide`, `release` and `tap`. An event log, or `MouseNotes`
 * where the details count, writes down what windows hear; taking the text empties it, so each
 * check sees what has happened since the last one. Time has two sources that the tests drive by
 * hand: the clock, for clicks and pans, and time pulses, for repeated and long presses. The later
 * tests deal with capture, modal windows, keyboard focus and the cursor.
 */
#include <sstream>

#include "GUI/include/Exceptions.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/WindowFactoryManager.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

// The dialog covers x from 100 to 400 and y from 100 to 300, so the usual press at (200, 200) hits
// it. The areas of child windows count from its corner: a child at (0, 0, 100, 20) is hit by a tap
// at (110, 110).
const Rect Dialog(100, 100, 400, 300);

// The events that a press and its release can cause. Logging all of them shows unwanted events
// too, not just missing ones.
const std::vector<String> Presses{"MouseButtonDown", "MouseButtonUp", "MouseClick",
                                  "MouseDoubleClick"};

// A window that takes typed text and supports dragging.
class Box : public Window {
public:
    Box(const String& type, const String& name) : Window(type, name) {
        // These two flags let the tests type into the box and drag a window by it. Both are off
        // the usual path of a plain window, so the box sets them itself.
        d_acceptsKeyboardInput = true;
        d_dragMoveParticipant = true;
    }
    void InsertText(const String& text) override { setText(getText() + text); }
    void onCharacter(KeyEventArgs& e) override {
        // The base class goes first, so that subscribers hear of the character. The text is
        // changed afterwards, whether or not one of them handled it.
        Window::onCharacter(e);
        setText(getText() + e.codepoint);
    }
    bool onMouseDrag(Gesture::GUIGestureRecognizer* recognizer) override {
        // Keeps the states in the order of their arrival, so a test can compare the whole course
        // of a gesture.
        states.push_back(recognizer->getState());
        return true;
    }
    using Window::CheckGuideEnd;

    std::vector<int> states;
};

class InputTest : public UserInterface {
protected:
    // The members are initialised before this body runs, so `dialog` is made before the type "Box"
    // is known. It has to be of the default type; tests that need a `Box` make one themselves.
    InputTest() { WindowFactoryManager::getSingleton().addFactory<Box>("Box"); }

    Window* dialog = make("dialog", sheet, Dialog);
};

TEST_F(InputTest, ClicksAreTapsOnOneSpot) {
    log.listen(dialog, Presses);
    tap(200, 200);
    EXPECT_EQ(log.take(), "dialog:MouseButtonDown dialog:MouseButtonUp dialog:MouseClick");
    // A lone release still reaches the window under the pointer, but without a press it makes no
    // click.
    release(200, 200);
    EXPECT_EQ(log.take(), "dialog:MouseButtonUp") << "there was no press before";
}

TEST_F(InputTest, ALongTapIsNoClickIfItsTimeIsLimited) {
    log.listen(dialog, {"MouseClick"});
    const auto clicksAfter = [&](double seconds) {
        // Separates this press from the one before, so that the two do not count as a double
        // click.
        clock.advance(1);
        press(200, 200);
        clock.advance(seconds);
        release(200, 200);
        return !log.take().empty();
    };
    // As long as no limit is set, even nine seconds between press and release make a click.
    EXPECT_TRUE(clicksAfter(9));
    system().setSingleClickTimeout(0.5);
    EXPECT_TRUE(clicksAfter(0.4));
    EXPECT_FALSE(clicksAfter(0.6));
}

// Writes down mouse events with all that they say, such as
// "MouseMove 206,142 by 6,-8 button 5 keys 4 clicks 0 wheel 0".
struct MouseNotes {
    struct Listener {
        MouseNotes* notes;
        String event;
        Event::ScopedConnection connection = {};
        // The cast holds because the listeners are subscribed to mouse events alone.
        bool onEvent(const EventArgs& args) {
            const auto& e = static_cast<const MouseEventArgs&>(args);
            notes->text << event << " " << e.position.d_x << "," << e.position.d_y << " by "
                        << e.moveDelta.d_x << "," << e.moveDelta.d_y << " button " << e.button
                        << " keys " << e.sysKeys << " clicks " << e.clickCount << " wheel "
                        << e.wheelChange;
            // Reports the event as handled. This is what makes the inject functions return true in
            // the steps below.
            return true;
        }
    };
    explicit MouseNotes(Window& window) {
        for (const char* event :
             {"MouseMove", "MouseButtonDown", "MouseButtonUp", "MouseClick", "MouseDoubleClick",
              "MouseTripleClick", "MouseWheel", "MouseLeave"}) {
            // The subscription keeps the address of the listener. A `std::list` does not move its
            // elements when it grows; in a vector, the earlier addresses would become invalid. For
            // the same reason the notes must stay where they are, since each listener points back
            // to them.
            Listener& listener = listeners.emplace_back(Listener{this, event});
            listener.connection = window.subscribeEvent(event, {&Listener::onEvent, &listener});
        }
    }
    // Returns the notes and empties them. There is no separator between events, so two events from
    // one step follow each other directly, as in "wheel 0MouseClick".
    std::string take() {
        const std::string taken = text.str();
        text.str("");
        return taken;
    }

    std::list<Listener> listeners;
    std::ostringstream text;
};

TEST_F(InputTest, AMouseEventSaysAllAboutThePointer) {
    // The expected texts contain these two numbers, so the test would make no sense with other
    // values.
    static_assert(MiddleButton == 2 && NoButton == 6);
    MouseNotes notes(*dialog);
    dialog->setWantsMultiClickEvents(true);
    // The scaling applies to relative moves: (3, -4) becomes (6, -8), which takes the pointer from
    // (200, 150) to (206, 142). Absolute positions are taken as they are.
    system().setMouseMoveScaling(2);
    EXPECT_TRUE(system().injectMousePosition(200, 150));
    system().injectKeyDown(Key::LeftShift);
    // The keys of an event include the held mouse buttons. The bit of the middle button is set
    // when the press is told, and already cleared when the release is told.
    const std::string shift = std::to_string(Shift), held = std::to_string(Shift | MiddleMouse);
    // The steps build on each other, and the clock stands still between them. So the second press
    // counts as click 2, and its release gives a double click instead of a click. Clicks that are
    // injected whole carry a count of 0. The drag with 3 as its first number arrives as
    // "MouseLeave", with that number in the clicks, the next two in the movement and the last in
    // the wheel.
    const struct {
        std::function<bool()> inject;
        std::string expected;
    } steps[] = {
        {[] { return system().injectMouseMove(3, -4); },
         "MouseMove 206,142 by 6,-8 button 6 keys " + shift + " clicks 0 wheel 0"},
        {[] { return system().injectMouseButtonDown(MiddleButton); },
         "MouseButtonDown 206,142 by 0,0 button 2 keys " + held + " clicks 1 wheel 0"},
        {[] { return system().injectMouseButtonUp(MiddleButton); },
         "MouseButtonUp 206,142 by 0,0 button 2 keys " + shift + " clicks 1 wheel 0" +
             "MouseClick 206,142 by 0,0 button 2 keys " + shift + " clicks 1 wheel 0"},
        {[] { return system().injectMouseButtonDown(MiddleButton); },
         "MouseButtonDown 206,142 by 0,0 button 2 keys " + held + " clicks 2 wheel 0"},
        {[] { return system().injectMouseButtonUp(MiddleButton); },
         "MouseButtonUp 206,142 by 0,0 button 2 keys " + shift + " clicks 2 wheel 0" +
             "MouseDoubleClick 206,142 by 0,0 button 2 keys " + shift + " clicks 2 wheel 0"},
        {[] { return system().injectMouseWheelChange(-3); },
         "MouseWheel 206,142 by 0,0 button 6 keys " + shift + " clicks 0 wheel -3"},
        {[] { return system().injectMouseButtonClick(RightButton); },
         "MouseClick 206,142 by 0,0 button 1 keys " + shift + " clicks 0 wheel 0"},
        {[] { return system().injectMouseButtonDoubleClick(RightButton); },
         "MouseDoubleClick 206,142 by 0,0 button 1 keys " + shift + " clicks 0 wheel 0"},
        {[] { return system().injectMouseButtonTripleClick(RightButton); },
         "MouseTripleClick 206,142 by 0,0 button 1 keys " + shift + " clicks 0 wheel 0"},
        {[] { return system().injectMouseDrag(3, 7, 9, 5); },
         "MouseLeave 206,142 by 7,9 button 6 keys " + shift + " clicks 3 wheel 5"},
    };
    for (const auto& [inject, expected] : steps) {
        EXPECT_TRUE(inject()) << expected;
        EXPECT_EQ(notes.take(), expected);
    }
    // A window that does not want multiple clicks is not told of them, and the injection returns
    // false.
    dialog->setWantsMultiClickEvents(false);
    EXPECT_FALSE(system().injectMouseButtonDoubleClick(LeftButton));
    EXPECT_FALSE(system().injectMouseButtonTripleClick(LeftButton));
    EXPECT_FALSE(system().injectMouseMove(0, 0));
    // With 2 as the first number, a drag or a slide sets the cursor to the given point. The dialog
    // hears nothing of it, as the empty notes below show.
    EXPECT_FALSE(system().injectMouseDrag(2, 210, 160, 0));
    EXPECT_EQ(MouseCursor::getSingleton().getPosition(), Vector2(210, 160));
    EXPECT_FALSE(system().injectMouseSlide(2, 220, 170, 0));
    EXPECT_EQ(MouseCursor::getSingleton().getPosition(), Vector2(220, 170));
    EXPECT_EQ(notes.take(), "");
    // The point (5, 7) lies outside the dialog, so the dialog is told that the pointer has left,
    // with the new position.
    system().injectMousePosition(5, 7);
    EXPECT_EQ(notes.take(), "MouseLeave 5,7 by 0,0 button 6 keys " + shift + " clicks 0 wheel 0");
}

TEST_F(InputTest, HowCloseTheTapsOfADoubleClickHaveToBeCanBeSet) {
    dialog->setWantsMultiClickEvents(true);
    log.listen(system(), "system",
               {System::EventMultiClickAreaSizeChanged, System::EventMultiClickTimeoutChanged});
    // The area is centred on the first tap, so the second may be 10 away to the left or right and
    // 4 above or below.
    system().setMultiClickToleranceAreaSize({20, 8});
    system().setMultiClickTimeout(0.2);
    EXPECT_EQ(log.take(), "system:MultiClickAreaSizeChanged system:MultiClickTimeoutChanged");
    log.listen(dialog, {"MouseClick", "MouseDoubleClick"});
    // The pairs lie on both sides of each limit: 209 and 211 around 200 + 10, 203 and 205 around
    // 200 + 4, and pauses of 0.19 and 0.21 around 0.2.
    const struct {
        float x, y;
        double pause;
        bool isDouble;
    } cases[] = {{209, 200, 0.1, true},  {211, 200, 0.1, false}, {191, 200, 0.1, true},
                 {200, 203, 0.1, true},  {200, 205, 0.1, false}, {200, 197, 0.1, true},
                 {200, 200, 0.19, true}, {200, 200, 0.21, false}};
    for (const auto& c : cases) {
        clock.advance(1);
        tap(200, 200);
        // Drops the click of the first tap, so that what remains is the answer to the second.
        log.take();
        clock.advance(c.pause);
        tap(c.x, c.y);
        EXPECT_EQ(log.take(), c.isDouble ? "dialog:MouseDoubleClick" : "dialog:MouseClick")
            << c.x << " " << c.y << " " << c.pause;
    }
    system().setMultiClickTimeout(0);  // no limit
    // This tap lies 100 away from the last one above. Without a time limit, a tap on the same spot
    // could join that old series instead of beginning a new one.
    tap(300, 200);
    clock.advance(99);
    log.take();
    tap(300, 200);
    EXPECT_EQ(log.take(), "dialog:MouseDoubleClick");
}

TEST_F(InputTest, TheFingerOfATapMaySlip) {
    log.listen(dialog, {"MouseClick"});
    // Static because the handler below is a plain function pointer. The unary plus turns the
    // lambda into one, which works only if it captures nothing.
    static float offset;
    dialog->subscribeEvent(
        "MouseButtonUp", +[](const EventArgs&) {
            // Reads the offset while the release is being told, so the test knows that a handler
            // already sees the final value.
            offset = system().getDragOffsetX();
            return true;
        });
    // Inside the window, a slip of 29 still clicks and one of 31 does not. At the edge the window
    // itself sets the limit: 395 to 415 is a slip of just 20, but it ends 15 beyond the edge at
    // 400, while 409 is only 9 beyond it.
    const struct {
        float from, to;
        bool clicks;
    } slips[] = {{200, 229, true},
                 {200, 231, false},
                 {395, 409, true},  // a little beyond the dialog's edge
                 {395, 415, false}};
    for (const auto& [from, to, clicks] : slips) {
        clock.advance(1);
        press(from, 200);
        slide(to, 200);
        release(to, 200);
        EXPECT_EQ(log.take(), clicks ? "dialog:MouseClick" : "") << from << " to " << to;
        // The offset counts from the left edge of the area around the press.
        EXPECT_EQ(offset, 15 + to - from);
        EXPECT_EQ(system().getDragOffsetX(), offset);
    }
    press(200, 200);
    // 80 pixels are far outside the area. Coming back to the start does not make it a tap again,
    // so the distance at the release is not enough to decide.
    slide(280, 200);
    slide(200, 200);
    release(200, 200);
    EXPECT_EQ(log.take(), "") << "a drag that comes back";
}

TEST_F(InputTest, TapsInQuickSuccessionAreCounted) {
    log.listen(dialog, {"MouseClick", "MouseDoubleClick"});
    // Puts the clicks of each tap in brackets, so that a tap without a click shows as "[]". The
    // second that passes at the end keeps the next series apart.
    const auto taps = [&](int count, double pause) {
        std::string clicks;
        for (int i = 0; i < count; ++i) {
            tap(200, 200);
            clicks += "[" + log.take() + "]";
            clock.advance(pause);
        }
        clock.advance(1);
        return clicks;
    };
    EXPECT_EQ(taps(2, 0.5), "[dialog:MouseClick][dialog:MouseClick]");
    // The second and the third tap of a quick series fire no "MouseClick". The fourth tap begins a
    // new series.
    EXPECT_EQ(taps(4, 0.2), "[dialog:MouseClick][][][dialog:MouseClick]");
    // The same two quick taps now give a double click in place of the silence above.
    dialog->setWantsMultiClickEvents(true);
    EXPECT_EQ(taps(2, 0.2), "[dialog:MouseClick][dialog:MouseDoubleClick]");
    // Had the cancelled press counted, the tap right after it would be the second of a series and
    // give a double click.
    press(200, 200);
    system().injectTouchCancel();
    EXPECT_EQ(taps(1, 0), "[dialog:MouseClick]") << "the touch that was cancelled does not count";
}

TEST_F(InputTest, AWindowThatDiesOfItsPressIsNotClicked) {
    struct Closer {
        bool onEvent(const EventArgs&) {
            // The window dies while its own release is being handled. The click that would follow
            // has no receiver, and the system must not hold on to the window.
            WindowManager::getSingleton().destroyWindow("dialog");
            return true;
        }
    } closer;
    log.listen(dialog, {"MouseClick"});
    dialog->subscribeEvent("MouseButtonUp", {&Closer::onEvent, &closer});
    tap(200, 200);
    EXPECT_EQ(log.take(), "");
    EXPECT_EQ(Window::getCaptureWindow(), nullptr);
    // The window under the pointer is found again at once, without another movement of the mouse.
    EXPECT_EQ(system().getWindowContainingMouse(), sheet);
    // Draws a frame after the window has gone, to show that nothing in the drawing still refers to
    // it.
    system().renderGUI();
    EXPECT_THROW(system().injectMouseButtonDown(NoButton), InvalidRequestException);
}

TEST_F(InputTest, AWindowIsToldWhenThePointerLeavesTheDisplay) {
    log.listen(dialog, {"MouseEnter", "MouseLeave"});
    // The pointer is not over any window yet, so there is nobody to tell.
    EXPECT_FALSE(system().injectMouseLeaves());
    system().injectMousePosition(200, 200);
    system().injectMouseLeaves();
    EXPECT_EQ(system().getWindowContainingMouse(), nullptr);
    EXPECT_EQ(log.take(), "dialog:MouseEnter dialog:MouseLeave");
    system().injectMousePosition(200, 200);
    press(200, 200);
    log.take();
    // The release of this touch never comes. So the next touch first cancels it.
    system().injectMouseButtonDown(LeftButton);
    EXPECT_EQ(log.take(), "dialog:MouseLeave dialog:MouseEnter");
    EXPECT_EQ(system().getWindowContainingMouse(), dialog);
    EXPECT_EQ(Window::getCaptureWindow(), dialog);
    // When the pointer leaves the display, the press ends too, and the capture with it.
    system().injectMouseLeaves();
    EXPECT_EQ(Window::getCaptureWindow(), nullptr);
}

TEST_F(InputTest, APressHoldsTheFingerUntilItLeavesTheWindow) {
    Window* other = make("other", sheet, Rect(500, 100, 600, 200));
    log.listen(dialog, {"MouseEnter", "MouseLeave", "CaptureGained", "CaptureLost"});
    press(200, 200);
    EXPECT_EQ(Window::getCaptureWindow(), dialog);
    // The point lies on `other`, but as long as `dialog` holds the capture, input goes there.
    EXPECT_EQ(system().getTargetWindow({550, 150}, false), dialog);
    // Activating another window ends the capture at once, though the finger is still down. The
    // dialog learns that the pointer has left only when the release comes, at a point outside it.
    other->activate();
    EXPECT_EQ(log.take(), "dialog:MouseEnter dialog:CaptureGained dialog:CaptureLost");
    release(550, 150);
    EXPECT_EQ(log.take(), "dialog:MouseLeave");
    press(200, 200);
    log.take();
    // Unlike activating, moving a window to the front leaves the capture where it is. It changes
    // hands when `other` asks for it.
    other->moveToFront();
    EXPECT_EQ(log.take(), "");
    EXPECT_TRUE(other->captureInput());
    EXPECT_EQ(log.take(), "dialog:CaptureLost");
}

TEST_F(InputTest, ARestoringWindowGivesTheCaptureBackUnlessItsOwnerIsGone) {
    Window* list = make("list", sheet, Rect(500, 100, 600, 200));
    // With this setting, a window that takes the capture remembers who had it and gives it back
    // when it lets go.
    list->setRestoreCapture(true);
    // In the second round the remembered owner is destroyed while the list holds the capture. The
    // release must then leave no captor instead of bringing back a dead window.
    for (const bool ownerDies : {false, true}) {
        dialog->activate();
        dialog->captureInput();
        list->moveToFront();
        EXPECT_TRUE(list->captureInput());
        if (ownerDies) {
            windows().destroyWindow(dialog);
            system().renderGUI();
        }
        list->releaseInput();
        EXPECT_EQ(Window::getCaptureWindow(), ownerDies ? nullptr : dialog);
    }
    Window* other = make("other", sheet, Dialog);
    other->activate();
    other->captureInput();
    list->moveToFront();
    EXPECT_TRUE(list->captureInput());
    // Destroying the list counts as letting go: `other` gets the capture back without a call to
    // `releaseInput`.
    windows().destroyWindow(list);
    EXPECT_EQ(Window::getCaptureWindow(), other);
}

TEST_F(InputTest, ACaptureThatWouldComeBackIsLostToo) {
    Window* list = make("list", sheet, Rect(500, 100, 600, 200));
    // The bar is a child of the list. It has no restore setting of its own, yet its capture leaves
    // the dialog waiting, so the setting of the parent holds for it as well.
    Window* bar = make("bar", list, Rect(90, 0, 100, 100));
    list->setRestoreCapture(true);
    for (Window* window : {dialog, bar}) log.listen(window, {"CaptureLost"});
    for (Window* window : {dialog, bar}) {
        window->moveToFront();
        EXPECT_TRUE(window->captureInput());
    }
    // The dialog has lost nothing for good, because the capture would come back to it. So it is
    // not told yet.
    EXPECT_EQ(log.take(), "");
    Window* other = make("other", sheet, Rect(0, 0, 9, 9));
    other->moveToFront();
    EXPECT_TRUE(other->captureInput());
    // `other` does not give the capture back. Now the waiting dialog and the current captor both
    // have to hear of it, or the dialog would go on believing that it will get the capture again.
    EXPECT_EQ(log.take(), "dialog:CaptureLost bar:CaptureLost");
}

TEST_F(InputTest, AHeldButtonRepeats) {
    dialog->setMouseAutoRepeatEnabled(true);
    log.listen(dialog, {"MouseButtonDown"});
    MouseNotes notes(*dialog);
    const std::string down =
        "MouseButtonDown 200,150 by 0,0 button 0 keys " + std::to_string(LeftMouse) + " clicks ";
    press(200, 150);
    EXPECT_EQ(notes.take(), down + "1 wheel 0");
    // The log and the notes hear the same press. The log is emptied here so that `pass` reports
    // repeats alone.
    log.take();
    // Lets time pass and tells whether the button was repeated in it.
    const auto pass = [&](float seconds) {
        system().injectTimePulse(seconds);
        return !log.take().empty();
    };
    // The first repeat comes after more than 0.3 seconds. It has a click count of 0, by which a
    // handler can tell it from the real press with its 1.
    EXPECT_FALSE(pass(0.3f));
    EXPECT_TRUE(pass(0.01f));
    EXPECT_EQ(notes.take(), down + "0 wheel 0");
    // The repeats after the first follow more quickly. After this one, 0.03 seconds are enough
    // although 0.05 were too few before, so the time beyond the last repeat is carried over.
    EXPECT_FALSE(pass(0.05f));
    EXPECT_TRUE(pass(0.05f));
    EXPECT_FALSE(pass(0.01f));
    EXPECT_TRUE(pass(0.02f)) << "the time that was left over counts";
    // A release stops the repeats and also clears the time that has been counted, as the next
    // press shows.
    release(200, 200);
    EXPECT_FALSE(pass(1));
    press(200, 200);
    log.take();
    EXPECT_FALSE(pass(0.3f)) << "the second press waits as long";
    EXPECT_TRUE(pass(0.01f));
    release(200, 200);

    log.listen(dialog, {"CaptureGained", "CaptureLost"});
    // Other buttons than the left one capture the input and repeat in the same way.
    press(200, 200, RightButton);
    EXPECT_EQ(log.take(), "dialog:CaptureGained dialog:MouseButtonDown");
    EXPECT_TRUE(pass(0.31f));
    release(200, 200, RightButton);
    EXPECT_EQ(log.take(), "dialog:CaptureLost");
    EXPECT_FALSE(pass(1));
}

// --- Gestures

TEST_F(InputTest, APanBeginsAfterThirtyPixelsAndTakesTheClick) {
    Box* box = static_cast<Box*>(make("box", sheet, Dialog, "Box"));
    box->EnableDrag(true);
    log.listen(box, Presses);
    log.listen(box, {"MouseMove"});
    press(200, 200);
    // Ten pixels in 0.1 seconds are 100 a second, so here the distance decides and not the speed.
    // After 20 pixels no pan has begun; the step to 230 completes the thirty.
    for (const float x : {210, 220}) {
        clock.advance(0.1);
        slide(x, 200);
    }
    EXPECT_TRUE(box->states.empty());
    for (const float x : {230, 240, 250}) {
        clock.advance(0.1);
        slide(x, 200);
    }
    release(205, 200);
    // The step to 230 begins the pan, 240 and 250 change it, and the release ends it.
    EXPECT_EQ(box->states, (std::vector<int>{Gesture::Began, Gesture::Changed, Gesture::Changed,
                                             Gesture::Ended}));
    // Once the pan has begun, the window gets no more moves, no release and no click, although the
    // finger is lifted just 5 pixels from where it was pressed.
    EXPECT_EQ(log.take(), "box:MouseButtonDown box:MouseMove box:MouseMove");
    // A plain tap afterwards adds no state, so the recogniser is not stuck in the former pan.
    tap(200, 200);
    EXPECT_EQ(box->states.size(), 4u);
}

TEST_F(InputTest, AFingerThatTremblesTapsAllTheSame) {
    Box* box = static_cast<Box*>(make("box", sheet, Dialog, "Box"));
    box->EnableDrag(true);
    log.listen(box, Presses);
    press(200, 200);
    // The finger stays within 4 pixels sideways and 3 upwards. The jump back from 4 to 0 within 8
    // milliseconds is 500 pixels a second, so a short burst like this must not pass for a fast
    // pan.
    for (int i = 0; i < 30; ++i) {
        clock.advance(0.008);
        slide(200.0f + float(i % 3) * 2, 200.0f - float(i % 4));
    }
    release(202, 199);
    EXPECT_EQ(log.take(), "box:MouseButtonDown box:MouseButtonUp box:MouseClick");
}

// Each pan begins elsewhere, with the same recogniser. Nothing of the former pan may count.
TEST_F(InputTest, AFastPanBeginsAtOnceAndKnowsItsDirection) {
    using namespace Gesture;
    GUIPanGestureRecognizer pan;
    MouseEventArgs e(dialog);
    // Each step takes 35 milliseconds. A step of 20 is then about 571 units a second and one of 17
    // about 486, on either side of the limit of 500.
    const auto moveBy = [&](float x, float y) {
        clock.advance(0.035);
        e.position += {x, y};
        return pan.onMouseMove(e);
    };
    const struct {
        float x, y;
        bool isFast;  // more than 500 units a second along one axis
        int direction;
    } cases[] = {{20, 3, true, PanRight}, {-20, 3, true, PanLeft},  {3, 20, true, PanDown},
                 {3, -20, true, PanUp},   {17, 3, false, PanRight}, {3, 17, false, PanDown},
                 {9, 9, false, PanNone}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.x << ", " << c.y);
        // Moves on before the next press. If the start of the former pan were kept, the distance
        // from it would exceed thirty units and begin a pan at the first small step.
        e.position += {100, 100};
        EXPECT_FALSE(pan.onMouseButtonDown(e));
        EXPECT_FALSE(moveBy(2, 1));
        // The finger has moved little more than 20 units in all, less than the thirty that a slow
        // pan needs. Speed alone begins the pan here.
        EXPECT_EQ(moveBy(c.x, c.y), c.isFast);
        // The velocity is that of the last step. An average that took in the slow first step would
        // be (2 + 20) / 0.07, about 314, and so below the limit.
        EXPECT_NEAR(pan.velocityInView().d_x, c.x / 0.035f, 1);
        EXPECT_NEAR(pan.velocityInView().d_y, c.y / 0.035f, 1);
        // The direction is known even if the pan has not begun. A step of (9, 9) favours neither
        // axis and therefore has none.
        EXPECT_EQ(pan.GetPanDirection(pan.getState()), c.direction);
        EXPECT_EQ(moveBy(1, 0), c.isFast);
        EXPECT_EQ(pan.onMouseButtonUp(e), c.isFast);
        // A touch that never became a pan goes back to its initial state instead of ending.
        EXPECT_EQ(pan.getState(), c.isFast ? Ended : Possible);
        EXPECT_FALSE(moveBy(90, 90)) << "no finger is down";
        EXPECT_EQ(pan.GetEvent(0), nullptr);
    }
    pan.onMouseButtonDown(e);
    pan.cancel();
    EXPECT_FALSE(moveBy(90, 90)) << "the touch was cancelled";
}

TEST_F(InputTest, AFingerThatRestsBeforeItIsLiftedThrowsNothing) {
    Gesture::GUIPanGestureRecognizer pan;
    MouseEventArgs e(dialog);
    // Moves to a place on the x axis after the given time. The step from 2 to 42 in 35
    // milliseconds is fast enough to begin a pan.
    const auto moveTo = [&](double seconds, float x) {
        clock.advance(seconds);
        e.position.d_x = x;
        pan.onMouseMove(e);
    };
    // After a rest of 0.09 seconds the finger still throws, after 0.2 it does not. The small
    // movement at the end makes no difference: it neither stops a throw nor keeps the old speed
    // alive.
    const struct {
        double rest;
        float tremble;
        bool isThrown;
    } cases[] = {{0.05, 0, true}, {0.09, 2, true}, {0.2, 0, false}, {0.2, 2, false}};
    for (const auto& [rest, tremble, isThrown] : cases) {
        e.position = {};
        pan.onMouseButtonDown(e);
        moveTo(0.035, 2);
        moveTo(0.035, 42);
        moveTo(rest, 42 + tremble);
        pan.onMouseButtonUp(e);
        // The velocity has to be exactly zero after a long rest. A small remainder would let the
        // content drift on after the finger is lifted.
        EXPECT_EQ(pan.velocityInView() != Vector2(), isThrown) << rest << " " << tremble;
    }
}

TEST_F(InputTest, ALongPressTakesTwoSecondsOnOneSpot) {
    int steps = 0;
    struct Counter {
        int& steps;
        // The count is also the return value. It is above zero after the increment, so the event
        // is reported as handled.
        bool onEvent(const EventArgs&) { return ++steps; }
    } counter{steps};
    dialog->subscriberEventLongPress({&Counter::onEvent, &counter});
    press(200, 200);
    // Exactly two seconds are not enough; the gesture begins when the time goes beyond them.
    system().injectTimePulse(2);
    EXPECT_EQ(steps, 0);
    system().injectTimePulse(0.1f);
    EXPECT_EQ(steps, 1);
    // Holding the finger longer sends nothing more. The second step comes from lifting it.
    system().injectTimePulse(0.1f);
    EXPECT_EQ(steps, 1);
    release(200, 200);
    EXPECT_EQ(steps, 2);
    system().injectTimePulse(3);
    EXPECT_EQ(steps, 2);

    press(200, 200);
    // 11 units are one more than the finger may move, so the waiting ends and no later pulse
    // begins the gesture.
    slide(211, 200);
    system().injectTimePulse(3);
    EXPECT_EQ(steps, 2);
    // No release came before this press. The touch is then cancelled before its two seconds have
    // passed, so no gesture begins.
    press(200, 200);
    system().injectTouchCancel();
    system().injectTimePulse(3);
    EXPECT_EQ(steps, 2);

    // After a cancelled touch, the finger is lifted without ending the gesture.
    press(200, 200);
    system().injectTimePulse(2.1f);
    EXPECT_EQ(steps, 3);
    system().injectTouchCancel();
    log.listen(dialog, {"MouseButtonUp"});
    release(200, 200);
    // The window hears of the release, but the gesture was already given up, so the count stays.
    EXPECT_EQ(steps, 3);
    EXPECT_EQ(log.take(), "dialog:MouseButtonUp");

    // If another window captures the input during a long press, the release goes to that window.
    // The next press begins afresh.
    press(200, 200);
    system().injectTimePulse(2.1f);
    EXPECT_EQ(steps, 4);
    // The dialog has a running gesture and does not get the release that would end it. The press,
    // move and release after this must not be taken for the rest of that gesture.
    sheet->captureInput();
    release(200, 200);
    press(200, 200);
    slide(203, 200);
    release(203, 200);
    EXPECT_EQ(steps, 4);

    // The finger may move by 10 units. Once the gesture has begun, it may go anywhere.
    press(200, 200);
    slide(210, 200);
    system().injectTimePulse(2.1f);
    EXPECT_EQ(steps, 5);
    // A movement while the gesture runs counts as a step, and so does the release: 5, 6 and 7 are
    // its beginning, change and end.
    slide(300, 200);
    EXPECT_EQ(steps, 6);
    release(300, 200);
    EXPECT_EQ(steps, 7);
}

// --- Modal and keyboard targets

TEST_F(InputTest, AModalWindowTakesAllButWhatIsAllowed) {
    Window* box = make("box", sheet, Rect(500, 100, 600, 200));
    Window* allowed = make("allowed", sheet, Rect(600, 100, 700, 200));
    // One of two ways past a modal window: the window itself allows it. The other is the mapped
    // type set below, which also covers the child that lies inside the tip.
    allowed->setAllowModalStateClick(true);
    WindowFactoryManager::getSingleton().addWindowTypeAlias("Tip", "DefaultWindow");
    Window* tip = make("tip", sheet, Rect(700, 100, 800, 200));
    tip->setMappedType("GameLook/MessageTip");
    make("link", tip, Rect(0, 0, 100, 100));

    // Input that a window does not want goes on to its parent. For the modal window this path
    // ends, while the path of the other windows stays as it was.
    EXPECT_EQ(system().getNextTargetWindow(box), sheet);
    system().setModalTarget(box);
    EXPECT_EQ(system().getNextTargetWindow(box), nullptr);
    EXPECT_EQ(system().getNextTargetWindow(dialog), sheet);
    // The windows beside the modal one are made invisible, but they are not hidden: they are kept,
    // with an alpha of 0.
    EXPECT_EQ(dialog->getAlpha(), 0);
    EXPECT_TRUE(press(550, 150));
    release(550, 150);
    EXPECT_FALSE(press(200, 200));
    EXPECT_TRUE(press(650, 150));
    release(650, 150);
    EXPECT_TRUE(press(750, 150));
    release(750, 150);
}

TEST_F(InputTest, AClosedModalWindowBringsBackTheOneBeforeIt) {
    Window* second = make("second", sheet, Dialog);
    Window* third = make("third", sheet, Dialog);
    log.listen(system(), "system", {System::EventStartModalState});
    for (Window* window : {dialog, second, third}) window->setModalState(true);
    // One event for each window that becomes modal, including those that replace another modal
    // window.
    EXPECT_EQ(log.take(), "system:StartModalState system:StartModalState system:StartModalState");
    // Hiding and destroying both end the modal state, and each time the window that was modal
    // before takes over.
    third->hide();
    EXPECT_EQ(system().getModalTarget(), second);
    windows().destroyWindow(second);
    EXPECT_EQ(system().getModalTarget(), dialog);
    dialog->setModalState(false);
    // The new window has the name of the destroyed modal window. It must not become modal when
    // `third` is destroyed.
    make("second", sheet, Dialog);
    third->setModalState(true);
    windows().destroyWindow(third);
    EXPECT_EQ(system().getModalTarget(), dialog);
    windows().destroyWindow(dialog);
    EXPECT_EQ(system().getModalTarget(), nullptr);
}

TEST_F(InputTest, AHiddenWindowDoesNotBecomeModalAgain) {
    Window* second = make("second", sheet, Dialog);
    Window* third = make("third", sheet, Dialog);
    for (Window* window : {dialog, second, third}) window->setModalState(true);
    // The second window is not the current modal one, so hiding it changes nothing yet. It matters
    // later: when the third leaves the state, the second is passed over and the dialog is next.
    second->hide();
    EXPECT_EQ(system().getModalTarget(), third);
    third->setModalState(false);
    EXPECT_EQ(system().getModalTarget(), dialog);
    // Hiding a modal window would end its state, but here it is the sheet that goes and comes
    // back. The dialog has to remain modal through that.
    sheet->hide();
    sheet->show();
    EXPECT_EQ(system().getModalTarget(), dialog) << "the whole display was hidden";
}

TEST_F(InputTest, AWindowCanLeaveTheModalStateEachTime) {
    // The second round would fail if the first had left the dialog remembered as a window to
    // return to.
    for (int time = 1; time <= 2; ++time) {
        dialog->setModalState(true);
        dialog->setModalState(false);
        EXPECT_EQ(system().getModalTarget(), nullptr) << time;
    }
}

TEST_F(InputTest, AModalWindowIsAlwaysThereToBeSeen) {
    Window* box = make("box", sheet, Dialog);
    Window* page = make("page", sheet, Dialog);
    Window* list = make("list", page, Dialog);
    dialog->setModalState(true);
    EXPECT_EQ(box->getAlpha(), 0);
    box->setModalState(true);
    // The box had been made invisible for the dialog's sake. When it becomes modal itself it must
    // be seen, and the dialog fades in its place.
    EXPECT_EQ(box->getAlpha(), 1);
    EXPECT_EQ(dialog->getAlpha(), 0);
    list->setModalState(true);
    // The effective alpha includes the parents. The page had faded along with the others, so it
    // has to be shown again too, or the list inside it would stay invisible.
    EXPECT_EQ(list->getEffectiveAlpha(), 1);
    // Hiding the parent takes the modal window from view as well, so the state goes back to the
    // box before it.
    page->hide();
    EXPECT_EQ(system().getModalTarget(), box);
}

TEST_F(InputTest, AllButTheModalWindowCanFade) {
    Window* question = make("question", dialog, Rect(10, 10, 90, 90));
    Window* other = make("other", sheet, Dialog);
    Window* top = make("top", sheet, Dialog);
    // A topmost window is left out of the fading and keeps its alpha of 1 in all three checks.
    top->setTopMost(true);
    const auto alphas = [&](float alpha) {
        sheet->SetAllChildAlphaButModal(alpha);
        return std::vector<float>{dialog->getAlpha(), other->getAlpha(), top->getAlpha()};
    };
    question->setModalState(true);
    dialog->setAlpha(0.5f);
    // The dialog contains the modal question, so it keeps its own 0.5. Setting it to 0 would make
    // the question invisible with it.
    EXPECT_EQ(alphas(0), (std::vector<float>{0.5f, 0, 1}));
    other->setModalState(true);
    EXPECT_EQ(alphas(0), (std::vector<float>{0, 1, 1})) << "the modal one is seen again";
    EXPECT_EQ(alphas(1), (std::vector<float>{1, 1, 1}));
}

TEST_F(InputTest, TypedTextGoesToTheFrontmostBox) {
    EXPECT_FALSE(system().injectChar('a'));
    Window* box = make("box", dialog, Rect(0, 0, 100, 20), "Box");
    // A new box gets the focus without a tap, because it is the frontmost one that takes text.
    EXPECT_TRUE(box->isInputFocus());
    // The tab is accepted but not inserted, as the text below begins with "5".
    EXPECT_TRUE(system().injectChar('\t'));
    // 0xFF15 is the full-width digit 5, which is inserted as a plain "5".
    system().injectChar(0xFF15);
    system().injectChar(L"6\u4E2D7");
    EXPECT_EQ(box->getText(), L"56\u4E2D7");
    // The ends of the range of full-width digits and their neighbours: 0xFF10 and 0xFF19 become
    // "0" and "9", while 0xFF0F and 0xFF1A just outside stay as they are.
    for (const utf32 fullWidth : {0xFF10, 0xFF19, 0xFF0F, 0xFF1A}) system().injectChar(fullWidth);
    EXPECT_EQ(box->getText(), L"56\u4E2D709\uFF0F\uFF1A");
    EXPECT_EQ(sheet->getActiveChild(), box);

    log.listen(box, {"CaptureLost"});
    Window* upper = make("upper", dialog, Rect(0, 0, 100, 20), "Box");
    EXPECT_TRUE(upper->isInputFocus());
    // The old box hears that it has lost the input, although the mouse was not involved.
    EXPECT_EQ(log.take(), "box:CaptureLost");
    Window* panel = make("panel", dialog, Rect(0, 50, 100, 100));
    Window* inside = make("inside", panel, Rect(0, 0, 100, 20), "Box");
    EXPECT_TRUE(inside->isInputFocus());
    system().injectChar("ab");
    EXPECT_EQ(sheet->getActiveChild(), inside);
    // A tap brings the touched box to the front, and the focus goes with it. The second tap at y
    // 160 hits the box inside the panel, which begins 50 below the top of the dialog.
    tap(110, 110);
    EXPECT_TRUE(upper->isInputFocus());
    tap(110, 160);
    EXPECT_TRUE(inside->isInputFocus());
    // When the focused box goes, by being destroyed, disabled or hidden, the focus falls to the
    // frontmost of those that remain.
    windows().destroyWindow(panel);
    EXPECT_TRUE(upper->isInputFocus());
    upper->disable();
    EXPECT_TRUE(box->isInputFocus());
    dialog->hide();
    EXPECT_FALSE(system().injectChar('a'));

    log.take();
    log.listen(sheet, {"CharacterKey"});
    // The default target gets characters while no box can take them.
    system().setDefaultKeyboardTarget(sheet);
    EXPECT_TRUE(system().injectChar('a'));
    EXPECT_EQ(log.take(), "sheet:CharacterKey");

    Window* battle = make("battle", nullptr, Dialog);
    Window* chat = make("chat", battle, Rect(0, 0, 100, 20), "Box");
    // With another sheet, the boxes of that sheet count, and its box gets the focus at once.
    system().setGUISheet(battle);
    EXPECT_TRUE(chat->isInputFocus());
}

TEST_F(InputTest, ADestroyedWindowGetsNoMoreInput) {
    Window* box = make("box", dialog, Rect(0, 0, 100, 20), "Box");
    // Puts the box into three roles, under the pointer, as keyboard target and as chat window, so
    // that each stored pointer to it has to be cleared when it is destroyed.
    system().injectMousePosition(110, 110);
    system().setDefaultKeyboardTarget(box);
    system().setChatOutWindow(box);
    windows().destroyWindow(box);
    EXPECT_EQ(system().getWindowContainingMouse(), dialog);
    EXPECT_EQ(system().getKeyboardTargetWindow(), nullptr);
    EXPECT_EQ(system().getChatOutWindow(), nullptr);
    // Even the sheet may be destroyed. Then no window is left under the pointer.
    windows().destroyWindow(sheet);
    EXPECT_EQ(system().getGUISheet(), nullptr);
    EXPECT_EQ(system().getWindowContainingMouse(), nullptr);
}

TEST_F(InputTest, ATouchedBoxOpensTheKeyboardWithItsText) {
    static String opened;
    opened = "none";
    // The hook is a plain function pointer, so the text it receives has to go into a static
    // variable. It is reset above, as a static keeps its value when the test is repeated.
    system().d_ClickEditAreaFunc = +[](const String& text) { opened = text; };
    make("box", dialog, Rect(0, 0, 100, 20), "Box")->setText("typed");
    // A tap beside the box, on the dialog, must not open the keyboard.
    tap(200, 200);
    EXPECT_EQ(opened, "none");
    tap(110, 110);
    EXPECT_EQ(opened, "typed");
    opened = "none";
    // A long press has no position of its own here. It goes to the place of the last tap, which is
    // the box.
    system().injectLongPress(LeftButton, 0);
    EXPECT_EQ(opened, "typed");
}

TEST_F(InputTest, TypedTextGoesIntoTheModalWindow) {
    Window* box = make("box", dialog, Rect(0, 0, 100, 20), "Box");
    // This box lies on top of everything and so has the focus at first. The modal state of the
    // dialog shuts it out, and the box inside the dialog takes over.
    make("chat", sheet, Rect(0, 0, 100, 20), "Box")->setAlwaysOnTop(true);
    EXPECT_FALSE(box->isInputFocus());
    dialog->setModalState(true);
    EXPECT_TRUE(box->isInputFocus());
    dialog->setModalState(false);
    EXPECT_FALSE(box->isInputFocus());
}

TEST_F(InputTest, KeysGoUpUntilAModalWindow) {
    Window* box = make("box", dialog, Rect(0, 0, 100, 20), "Box");
    // The dialog answers to one combination: Return with Shift and no other modifier. The results
    // below show whether a key reached it and which modifiers it carried.
    dialog->subscribeEvent(
        "KeyDown", +[](const EventArgs& args) {
            const auto& e = static_cast<const KeyEventArgs&>(args);
            return e.sysKeys == Shift && e.scancode == Key::Return;
        });
    EXPECT_FALSE(system().injectKeyDown(Key::Return));
    system().injectKeyDown(Key::LeftShift);
    system().injectKeyDown(Key::RightShift);
    // The right key is still down, so Shift still counts for the Return that follows.
    system().injectKeyUp(Key::LeftShift);
    EXPECT_TRUE(system().injectKeyDown(Key::Return));
    log.listen(dialog, {"KeyUp"});
    system().injectKeyUp(Key::Return);
    EXPECT_EQ(log.take(), "dialog:KeyUp");
    system().injectKeyUp(Key::RightShift);
    EXPECT_FALSE(system().injectKeyDown(Key::Return));
    // Shift is held from here on, so the dialog would answer to Return. That makes the false
    // result below meaningful: the key did not get there.
    system().injectKeyDown(Key::LeftShift);
    log.take();
    log.listen(sheet, {"CharacterKey"});
    system().injectChar('a');
    // Neither the box nor the dialog stops a character, so it climbs up to the sheet.
    EXPECT_EQ(log.take(), "sheet:CharacterKey");
    dialog->setModalState(true);
    system().injectChar('a');
    EXPECT_EQ(log.take(), "");
    // Keys climb from the focused box, but not to the modal window itself or beyond it. The box
    // keeps the focus all the while.
    EXPECT_FALSE(system().injectKeyDown(Key::Return));
    EXPECT_FALSE(system().injectKeyUp(Key::Return));
    EXPECT_TRUE(box->isInputFocus());
}

TEST_F(InputTest, AModifierIsHeldUntilBothOfItsKeysAreUp) {
    const struct {
        Key::Scan left, right;
        uint32_t bit;
    } modifiers[] = {{Key::LeftShift, Key::RightShift, Shift},
                     {Key::LeftControl, Key::RightControl, Control},
                     {Key::LeftAlt, Key::RightAlt, Alt}};
    // The bits that should be set by now. The modifiers are added one after another, so each check
    // also shows that the earlier ones are still held.
    uint32_t held = 0;
    for (const auto& [left, right, bit] : modifiers) {
        held |= bit;
        for (const Key::Scan key : {left, right}) {
            system().injectKeyDown(key);
            EXPECT_EQ(system().getSystemKeys(), held);
        }
        // With one key of the pair up and the other down, the modifier has to stay.
        system().injectKeyUp(left);
        EXPECT_EQ(system().getSystemKeys(), held);
    }
    for (const auto& [left, right, bit] : modifiers) {
        held &= ~bit;
        system().injectKeyUp(right);
        EXPECT_EQ(system().getSystemKeys(), held);
    }
}

TEST_F(InputTest, AWheelGoesUpUntilSomebodyWantsIt) {
    struct {
        const Window* window = nullptr;
        bool onEvent(const EventArgs& e) {
            window = static_cast<const WindowEventArgs&>(e).window;
            return true;
        }
    } told;
    Window* button = make("button", dialog, Rect(0, 0, 100, 20));
    log.listen(sheet, {"MouseWheel"});
    sheet->subscribeEvent("MouseWheel", {&decltype(told)::onEvent, &told});
    system().injectMousePosition(110, 110);
    // The pointer is over the button, but neither the button nor the dialog listens to the wheel,
    // so the sheet gets it.
    EXPECT_TRUE(system().injectMouseWheelChange(1));
    EXPECT_EQ(log.take(), "sheet:MouseWheel");
    // The event names the window that handles it now, not the one where the wheel was turned.
    EXPECT_EQ(told.window, sheet);
    log.listen(button, {"MouseWheel"});
    // With a listener on the button the event stops there, and the sheet is not told.
    system().injectMouseWheelChange(1);
    EXPECT_EQ(log.take(), "button:MouseWheel");
}

TEST_F(InputTest, ARightPressClosesTheDialogAround) {
    Box* frame = static_cast<Box*>(make("frame", sheet, Dialog, "Box"));
    frame->setDragMoveEnabled(true);
    Window* text = make("text", frame, Rect(0, 0, 100, 100), "Box");
    log.listen(text, {"MouseButtonDown"});
    log.listen(frame, {"MouseButtonDown", "GuideEnd"});
    // The press hits the text, but the window around it gets the event, so that a right click on
    // its content can close it.
    press(150, 150, RightButton);
    EXPECT_EQ(log.take(), "frame:MouseButtonDown");
    // Dragging the text moves the frame around it, which has drag moving enabled: from 100 to 110.
    text->onDragMove({10, 0});
    EXPECT_EQ(frame->GetScreenPos(), Vector2(110, 100));

    // A waiting guide is ended by the left button, not by the middle one, and the end is announced
    // once.
    frame->setGuidePending(true);
    frame->CheckGuideEnd(MiddleButton);
    EXPECT_TRUE(frame->isGuidePending());
    frame->CheckGuideEnd(LeftButton);
    EXPECT_EQ(log.take(), "frame:GuideEnd");
}

TEST_F(InputTest, TheCursorStaysOnTheDisplay) {
    MouseCursor& cursor = MouseCursor::getSingleton();
    cursor.setPosition({2000, -5});
    // The display is 1024 wide, so the last column is 1023. Positions outside are moved to the
    // nearest edge.
    EXPECT_EQ(cursor.getPosition(), Vector2(1023, 0));
    system().notifyDisplaySizeChanged({2048, 1536});
    cursor.setPosition({2000, -5});
    EXPECT_EQ(cursor.getPosition(), Vector2(2000, 0));
    const Rect corner(-10, 20, 10, 40);
    cursor.setConstraintArea(&corner);
    // Setting an area moves the cursor at once. The right edge of 10 does not belong to the area,
    // so x becomes 9, and y rises from 0 to the top edge of 20.
    EXPECT_EQ(cursor.getPosition(), Vector2(9, 20));
    cursor.setConstraintArea(nullptr);
    cursor.setPosition({500, 600});
    EXPECT_EQ(cursor.getPosition(), Vector2(500, 600));
    // The position as a share of the largest one, so the divisors are 2048 - 1 and 1536 - 1.
    EXPECT_EQ(cursor.getDisplayIndependantPosition(), Vector2(500 / 2047.0f, 600 / 1535.0f));
}

// The display gets twice as wide and three times as high, and the images are scaled with it.
TEST_F(InputTest, TheCursorShowsItsImageWhereItIs) {
    Imageset& pointers =
        ImagesetManager::getSingleton().create("pointers", renderer.createTexture(Size(64, 64)));
    pointers.defineImage("arrow", Rect(0, 0, 10, 20), {});
    pointers.defineImage("hand", Rect(10, 0, 40, 15), Vector2(-4, -2));
    MouseCursor& cursor = MouseCursor::getSingleton();
    log.listen(cursor, "cursor", {MouseCursor::EventImageChanged});
    log.listen(system(), "system", {System::EventDefaultMouseCursorChanged});
    // Draws the cursor alone and lists two rectangles for each quad: where it lies and what it is
    // clipped to.
    const auto shown = [&] {
        renderer.beginRendering();
        cursor.draw();
        std::vector<Rect> areas;
        for (const RecordingRenderer::Quad& quad : renderer.getQuads()) {
            areas.push_back(quad.area);
            areas.push_back(quad.clip);
        }
        return areas;
    };
    using Areas = std::vector<Rect>;
    const Rect display(0, 0, 1024, 768);
    EXPECT_EQ(shown(), Areas{});
    system().injectMousePosition(300, 200);
    cursor.setImage("pointers", "arrow");
    // The same image again is no change, so there is one event and not two.
    cursor.setImage("pointers", "arrow");
    EXPECT_EQ(log.take(), "cursor:ImageChanged");
    EXPECT_EQ(shown(), (Areas{Rect(300, 200, 310, 220), display}));
    cursor.setImage("pointers", "hand");
    // The offset of the image puts its active point at the cursor: 300 - 4 = 296 and 200 - 2 =
    // 198, with a size of 30 by 15.
    EXPECT_EQ(shown(), (Areas{Rect(296, 198, 326, 213), display}));
    cursor.setVisible(false);
    EXPECT_EQ(shown(), Areas{});
    cursor.setVisible(true);

    pointers.setNativeResolution({1024, 768});
    pointers.setAutoScalingEnabled(true);
    system().notifyDisplaySizeChanged({2048, 2304});
    // The factors are 2 and 3 and apply to offset and size alike. The left edge is 300 - 8 = 292,
    // the top 200 - 6 = 194, and the size 60 by 45. The clip follows the new display.
    EXPECT_EQ(shown(), (Areas{Rect(292, 194, 352, 239), Rect(0, 0, 2048, 2304)}));
    pointers.setAutoScalingEnabled(false);
    EXPECT_EQ(pointers.getImage("hand").getSize(), Size(30, 15));

    // A new default image changes the cursor only if the cursor shows the former default.
    log.take();
    system().setDefaultMouseCursor("pointers", "arrow");
    EXPECT_EQ(log.take(), "system:DefaultMouseCursorChanged");
    EXPECT_EQ(cursor.getImage(), &pointers.getImage("hand"));
    // The cursor now shows the default image, so the next change of the default takes the cursor
    // along.
    cursor.setImage(&pointers.getImage("arrow"));
    system().setDefaultMouseCursor("pointers", "hand");
    EXPECT_EQ(cursor.getImage(), &pointers.getImage("hand"));
    EXPECT_EQ(system().getDefaultMouseCursor(), &pointers.getImage("hand"));
}

TEST_F(UserInterface, NothingIsTracedUntilItIsAskedFor) {
    make("button", sheet, Rect(0, 0, 10, 10));
    // The first tap falls inside the captured part, so that output written without the variable
    // would show up in the comparison.
    testing::internal::CaptureStdout();
    tap(5, 5);
    // The variable is set after input has already been handled, so it has to be looked up at the
    // press and not just once at the start.
    setenv("DRAVEL_DEBUG", "1", 1);
    press(5, 5);
    // Cleared before the check, so that later tests in the same process are not traced.
    unsetenv("DRAVEL_DEBUG");
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "clicked pos = 5.000000,5.000000\nyou click window=button\n");
}

}  // namespace
}  // namespace GUI
