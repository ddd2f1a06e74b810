/*
 * Checks how windows behave as a tree under one root: the order in which they are drawn and hit,
 * and how they are moved, found, renamed, shown, activated and destroyed. The tests build small
 * windows with make, change them and compare the result, often through order, which spells out the
 * draw list of a parent. The log gathers the events of the windows it listens to; take returns
 * them as one string and empties the log, so each call covers only what has happened since the
 * last one. Several tests subscribe handlers that throw or change the tree while an operation is
 * still running.
 */
#include <functional>

#include "GUI/include/Exceptions.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

// The edges are left, top, right and bottom. Siblings made with this area cover each other
// exactly, so their order alone decides which of them a pointer at (20, 20) meets.
const Rect Somewhere(10, 10, 110, 60);

class WindowTreeTest : public UserInterface {
protected:
    // Joins the names without a separator, from the window drawn first, at the back, to the one
    // drawn last, in front. "ba" thus means that a covers b.
    static std::string order(const Window* parent) {
        std::string names;
        for (const Window* child : parent->getDrawList()) names += child->getName().c_str();
        return names;
    }
};

// The draw list has four bands from back to front: always on bottom, ordinary, always on top,
// topmost. moveToFront and moveToBack shift a window only within its own band.
TEST_F(WindowTreeTest, DrawsInBands) {
    for (const char* name : {"a", "b", "c", "d", "e"}) make(name, sheet, Somewhere);
    Window *a = windows().getWindow("a"), *b = windows().getWindow("b"),
           *c = windows().getWindow("c"), *d = windows().getWindow("d");
    log.listen(sheet, {"AddedChild", "RemovedChild"});
    b->setAlwaysOnTop(true);
    c->setTopMost(true);
    d->setAlwaysOnBottom(true);
    EXPECT_EQ(order(sheet), "daebc");
    // A change of band reorders the draw list without taking the child out and adding it again, so
    // the sheet fires neither event.
    EXPECT_EQ(log.take(), "");
    // a passes e, the other ordinary window, but stays behind b and c.
    a->moveToFront();
    EXPECT_EQ(order(sheet), "deabc");
    // A new window enters at the front of the ordinary band, so f comes after a and before b.
    make("f", sheet, Somewhere);
    EXPECT_EQ(order(sheet), "deafbc");
    a->moveToBack();
    EXPECT_EQ(order(sheet), "daefbc");
    // b is alone in its band, so it has nowhere to go.
    b->moveToBack();
    EXPECT_EQ(order(sheet), "daefbc");
    std::string tops;
    for (const Window* child : sheet->getDrawList())
        if (child->isTopOfZOrder()) tops += child->getName().c_str();
    EXPECT_EQ(tops, "fc") << "the frontmost ordinary window, and the frontmost of all";
}

// The pointer rests where two windows lie one upon the other.
TEST_F(WindowTreeTest, TheWindowUnderThePointerIsTheOneInFront) {
    Window* a = make("a", sheet, Somewhere);
    Window* b = make("b", sheet, Somewhere);
    // On the screen this part begins at x = 10 + 50 = 60, so the pointer at x = 20 never touches
    // it. It matters only as a child whose moves carry b along.
    Window* part = make("part", b, Rect(50, 0, 60, 10));
    system().injectMousePosition(20, 20);
    // The cases build on each other: each act starts from the tree that the last one has left, so
    // their order matters. When a is no longer always on top, for instance, it still lies before
    // b, because it joins the ordinary band at its front. The pointer is not injected again, so
    // the answer has to follow the changes of the tree by itself.
    const struct {
        const char* what;
        std::function<void()> act;
        const Window* under;
    } cases[] = {
        {"nothing", [] {}, b},
        {"b goes to the back", [&] { b->moveToBack(); }, a},
        {"b comes to the front", [&] { b->moveToFront(); }, b},
        {"a part of b takes it to the back", [&] { part->moveToBack(); }, a},
        {"the part brings it to the front again", [&] { part->moveToFront(); }, b},
        {"b is hidden", [&] { b->hide(); }, a},
        {"b is shown", [&] { b->show(); }, b},
        {"a stays in front", [&] { a->setAlwaysOnTop(true); }, a},
        {"a does so no longer", [&] { a->setAlwaysOnTop(false); }, a},
        {"a stays behind", [&] { a->setAlwaysOnBottom(true); }, b},
        {"a is above all", [&] { a->setTopMost(true); }, a},
        {"a is taken out", [&] { sheet->removeChildWindow(a); }, b},
        {"a comes back", [&] { sheet->addChildWindow(a); }, a},
        {"a moves away", [&] { a->CenterInParent(); }, b},
        {"b is destroyed", [&] { windows().destroyWindow(b); }, sheet},
    };
    for (const auto& [what, act, under] : cases) {
        act();
        EXPECT_EQ(system().getWindowContainingMouse(), under) << what;
    }
}

TEST_F(WindowTreeTest, AMessageInFrontStaysThereUntilAnOrdinaryWindowComes) {
    Window* a = make("a", sheet, Somewhere);
    Window* b = make("b", sheet, Somewhere);
    make("m", sheet, Somewhere)->setMappedType("GameLook/MessageTip");
    // m keeps its place in front although a and b now enter higher bands. The ordinary window c,
    // made later, lands in front of m and therefore in front of a and b too.
    a->setAlwaysOnTop(true);
    b->setTopMost(true);
    EXPECT_EQ(order(sheet), "abm");
    make("c", sheet, Somewhere);
    EXPECT_EQ(order(sheet), "abmc");
}

TEST_F(WindowTreeTest, AWindowMayKeepItsPlaceWhenItIsTouchedOrAlways) {
    Window* a = make("a", sheet, Rect(0, 0, 100, 100));
    make("b", sheet, Rect(100, 0, 200, 100));
    // This stops only the rise caused by a tap; an explicit moveToFront still works.
    a->setRiseOnClickEnabled(false);
    tap(50, 50);
    EXPECT_EQ(order(sheet), "ab");
    a->moveToFront();
    EXPECT_EQ(order(sheet), "ba");
    // Without z-ordering explicit moves are ignored as well. The same setting keeps b, which
    // covers x from 100 to 200, from rising when it is tapped.
    a->setZOrderingEnabled(false);
    a->moveToBack();
    EXPECT_EQ(order(sheet), "ba");
    windows().getWindow("b")->setZOrderingEnabled(false);
    tap(150, 50);
    EXPECT_EQ(order(sheet), "ba");
}

TEST_F(WindowTreeTest, AllSubscribersOfATreeCanBeRemoved) {
    Window* dialog = make("dialog", sheet, Somewhere);
    Window* button = make("button", dialog, Somewhere);
    for (Window* window : {dialog, button}) log.listen(window, {"AlphaChanged"});
    // The call reaches the whole subtree: the dialog and the button both had a listener, and
    // neither logs anything afterwards.
    dialog->cleanupAllEvent();
    dialog->setAlpha(0.5f);
    EXPECT_EQ(log.take(), "");
}

TEST_F(WindowTreeTest, AnotherRootReplacesTheFormerOne) {
    // Right and bottom are the full size of the parent plus 0 pixels, so as a root this window
    // fills the display.
    Window* battle = make("battle", nullptr, {{0, 0}, {0, 0}, {1, 0}, {1, 0}});
    log.listen(system(), "system", {System::EventGUISheetChanged});
    // The display changes before battle is the root. The size checked below shows that a new root
    // fits the display as it is by then.
    system().notifyDisplaySizeChanged({2048, 1536});
    // The call returns the former root, hides it and shows the new one.
    EXPECT_EQ(system().setGUISheet(battle), sheet);
    EXPECT_EQ(battle->getPixelSize(), Size(2048, 1536));
    EXPECT_FALSE(sheet->isVisible());
    system().injectMousePosition(20, 20);
    EXPECT_EQ(system().getWindowContainingMouse(), battle);
    EXPECT_EQ(system().setGUISheet(sheet), battle);
    EXPECT_TRUE(sheet->isVisible());
    EXPECT_FALSE(battle->isVisible());
    EXPECT_EQ(log.take(), "system:GUISheetChanged system:GUISheetChanged");
    log.listen(sheet, {"WindowUpdate"});
    // With a visible root the pulse returns true and updates the windows. With a hidden one, as
    // below, it returns false and no update is fired.
    EXPECT_TRUE(system().injectTimePulse(0.1f));
    EXPECT_EQ(log.take(), "sheet:WindowUpdate");
    sheet->hide();
    EXPECT_FALSE(system().injectTimePulse(0.1f));
    EXPECT_EQ(log.take(), "");
}

TEST_F(WindowTreeTest, AChildHasOneParentAndNoCircle) {
    Window* a = make("a", sheet, Somewhere);
    Window* b = make("b", sheet, Somewhere);
    log.listen(sheet, {"RemovedChild"});
    log.listen(a, {"AddedChild"});
    // The old parent lets b go before the new one takes it, hence the order of the two events.
    a->addChildWindow(b);
    EXPECT_EQ(log.take(), "sheet:RemovedChild a:AddedChild");
    // Adding a window to itself is silently ignored, whereas adding it to its own descendant
    // throws. The failed call leaves the tree as it was: b in a, and a in the sheet.
    a->addChildWindow(a);
    EXPECT_EQ(log.take(), "");
    EXPECT_THROW(b->addChildWindow(a), InvalidRequestException);
    EXPECT_EQ(b->getParent(), a);
    EXPECT_TRUE(b->isAncestor(sheet));
}

TEST_F(WindowTreeTest, ADestroyedWindowLivesUntilTheFrameIsDrawnAndItsNameIsFree) {
    Window* dialog = make("dialog", sheet, Somewhere);
    make("button", dialog, Somewhere);
    Window* kept = make("kept", dialog, Somewhere);
    // Such a child survives its parent and is left without one, while the button goes down with
    // the dialog.
    kept->setDestroyedByParent(false);
    // The reference turns false as soon as the window is destroyed. The plain pointer stays
    // readable until renderGUI empties the dead pool, and must not be followed after that.
    const WindowRef<> remembered(dialog);
    windows().destroyWindow(dialog);
    EXPECT_FALSE(remembered);
    EXPECT_FALSE(windows().isWindowPresent("button"));
    EXPECT_EQ(kept->getParent(), nullptr);
    EXPECT_EQ(dialog->getName(), "dialog");
    // The old object still occupies its memory, so the new window of the same name has to have
    // another address.
    EXPECT_NE(make("dialog", sheet, Somewhere), dialog);
    EXPECT_FALSE(windows().isDeadPoolEmpty());
    system().renderGUI();
    EXPECT_TRUE(windows().isDeadPoolEmpty());
}

// A handler that destroys windows, which may include the one that has fired the event.
struct Wrecker {
    // Names are looked up when the event fires, and the windows are destroyed in the order given
    // here. Subscriptions hold the address of the Wrecker, so it has to outlive every event that
    // may still reach it.
    std::vector<String> victims;

    bool onEvent(const EventArgs&) {
        for (const String& name : victims) WindowManager::getSingleton().destroyWindow(name);
        return true;
    }
};

TEST_F(WindowTreeTest, HandlersMayDestroySiblingsParentsAndThemselves) {
    for (const String event : {"WindowUpdate", "Hidden", "ZChanged", "EndRender", "Disabled"}) {
        Window* dialog = make("dialog", sheet, Somewhere);
        for (const char* name : {"a", "b", "c"}) make(name, dialog, Somewhere);
        // The window that fires the event is second in the list, so the handler goes on destroying
        // a sibling after its own window is gone.
        Wrecker wrecker{{"c", "a", "b"}};
        windows().getWindow("a")->subscribeEvent(event, {&Wrecker::onEvent, &wrecker});
        // The steps are the same for each event, but different ones fire it: the pulse fires
        // WindowUpdate, drawing fires EndRender, and disabling the dialog fires Disabled in its
        // children.
        system().injectTimePulse(0.1f);
        system().renderGUI();
        dialog->disable();
        // Frees the name "dialog" for the next round, and drawing once more empties the dead pool.
        windows().destroyWindow("dialog");
        system().renderGUI();
        EXPECT_FALSE(windows().isWindowPresent("a")) << event;
    }
}

// When a window gets a new parent, its old parent first fires RemovedChild. A handler of this event
// may destroy the new parent, or put it into the moving window. That window then stays without a
// parent.
TEST_F(WindowTreeTest, HandlersMayRebuildTheTreeWhileAWindowMoves) {
    Window* from = make("from", sheet, Somewhere);
    Window* to = make("to", sheet, Somewhere);
    Window* moving = make("moving", from, Somewhere);
    // Its handler runs inside to->addChildWindow(moving). Once "to" lies in "moving", completing
    // the outer call would close a circle.
    struct Mover {
        Window *to, *moving;
        bool onEvent(const EventArgs&) {
            moving->addChildWindow(to);
            return true;
        }
    } mover{to, moving};
    // The connection is kept so that it can be cut before the second half. Otherwise this handler
    // would run there as well, next to the Wrecker.
    auto connection = from->subscribeEvent("RemovedChild", {&Mover::onEvent, &mover});
    to->addChildWindow(moving);
    EXPECT_EQ(to->getParent(), moving);
    EXPECT_EQ(moving->getParent(), nullptr);
    connection->disconnect();

    // The window needs an old parent again, or the next move would have nobody to fire
    // RemovedChild.
    from->addChildWindow(moving);
    Window* last = make("last", sheet, Somewhere);
    Wrecker wrecker{{"last"}};
    from->subscribeEvent("RemovedChild", {&Wrecker::onEvent, &wrecker});
    last->addChildWindow(moving);
    EXPECT_EQ(moving->getParent(), nullptr);
}

TEST_F(WindowTreeTest, AWindowThatDiesAsItIsActivatedIsNotModal) {
    Window* dialog = make("dialog", sheet, Somewhere);
    Wrecker wrecker{{"dialog"}};
    dialog->subscribeEvent("Activated", {&Wrecker::onEvent, &wrecker});
    // The dialog is activated in the course of this call, and its handler destroys it there. The
    // call must notice this and not keep the dead window as the modal target.
    dialog->setModalState(true);
    EXPECT_EQ(system().getModalTarget(), nullptr);
}

TEST_F(WindowTreeTest, AHandlerThatFailsStopsNobodyElse) {
    Window* dialog = make("dialog", sheet, Somewhere);
    make("button", dialog, Somewhere);
    log.listen(make("next", sheet, Somewhere), {"WindowUpdate"});
    // The pulse, the destruction of the dialog and the removal of its button each meet one of
    // these handlers. The plus sign turns the lambda into a plain function pointer.
    for (const String event : {"WindowUpdate", "DestructStart", "RemovedChild"})
        dialog->subscribeEvent(
            event, +[](const EventArgs&) -> bool { throw std::runtime_error("a faulty dialog"); });
    system().injectTimePulse(0.1f);
    EXPECT_EQ(log.take(), "next:WindowUpdate");
    // The button has to go although the dialog throws when it is told of the removal.
    dialog->cleanupNonAutoChildren();
    EXPECT_FALSE(windows().isWindowPresent("button"));
    make("button", dialog, Somewhere);
    windows().destroyWindow(dialog);
    // Only "next" is left: neither exception has kept the dialog or its second button alive.
    EXPECT_EQ(sheet->getChildCount(), 1u);
    EXPECT_FALSE(windows().isWindowPresent("button"));
}

TEST_F(WindowTreeTest, FindsByNameAndNumber) {
    Window* dialog = make("dialog", sheet, Somewhere);
    Window* button = make("button", dialog, Somewhere);
    button->setID(7);
    // The recursive search reaches the button two levels down, while isChild and getChild look
    // only at direct children.
    EXPECT_EQ(sheet->getChildRecursive(7), button);
    EXPECT_EQ(sheet->getChildRecursive("button"), button);
    EXPECT_FALSE(sheet->isChild(7));
    EXPECT_THROW(sheet->getChild("button"), UnknownObjectException);
    try {
        sheet->getChild(255);
        // Reached only if getChild returns instead of throwing.
        FAIL();
    } catch (const UnknownObjectException& missing) {
        // The message gives the number in hexadecimal: 255 = 15 * 16 + 15, which is FF.
        EXPECT_NE(missing.getMessage().find("'FF'"), String::npos);
    }
}

TEST_F(WindowTreeTest, RenamingTakesAutoWindowsAlong) {
    Window* dialog = make("dialog", sheet, Somewhere);
    // The name alone makes this an auto window; make is told nothing else that sets it apart from
    // "other".
    Window* title = make("dialog__auto_title__", dialog, Somewhere);
    Window* other = make("other", dialog, Somewhere);
    EXPECT_TRUE(title->isAutoWindow());
    // The name of the title begins with that of its parent, and this part is replaced too:
    // "dialog__auto_title__" becomes "box__auto_title__".
    dialog->rename("box");
    EXPECT_EQ(windows().getWindow("box"), dialog);
    EXPECT_EQ(windows().getWindow("box__auto_title__"), title);
    EXPECT_FALSE(windows().isWindowPresent("dialog"));
    // A name in use is refused, and the dialog can still be found under the one it had.
    EXPECT_THROW(dialog->rename("other"), AlreadyExistsException);
    EXPECT_EQ(windows().getWindow("box"), dialog);

    dialog->cleanupNonAutoChildren();
    EXPECT_EQ(dialog->getChildren(), std::vector<Window*>{title});
    EXPECT_FALSE(windows().isAlive(other));
}

TEST_F(WindowTreeTest, DisabledAndHiddenComeFromAbove) {
    Window* dialog = make("dialog", sheet, Somewhere);
    Window* button = make("button", dialog, Somewhere);
    log.listen(button, {"Enabled", "Disabled", "Shown"});
    dialog->disable();
    EXPECT_TRUE(button->isDisabled());
    // With true as its argument, isDisabled tells only the window's own setting, and so does
    // isVisible below. Without it the ancestors count as well.
    EXPECT_FALSE(button->isDisabled(true));
    button->disable();
    button->enable();
    dialog->enable();
    // The button hears of being disabled twice, once through the dialog and once by itself. Of the
    // two calls that enable, only one leads to an event, as the button stays disabled until both
    // settings are lifted.
    EXPECT_EQ(log.take(), "button:Disabled button:Disabled button:Enabled");
    dialog->hide();
    EXPECT_FALSE(button->isVisible());
    EXPECT_TRUE(button->isVisible(true));
}

TEST_F(WindowTreeTest, TopMostBelongsToTheDialog) {
    Window* dialog = make("dialog", sheet, Somewhere);
    Window* button = make("button", dialog, Somewhere);
    log.listen(button, {"TopMostChanged"});
    // The request is passed up to the dialog, the child of the root. The button fires the event,
    // but the dialog gets the state and with it the right to be modal.
    button->setTopMost(true);
    EXPECT_EQ(log.take(), "button:TopMostChanged");
    EXPECT_TRUE(dialog->isTopMost());
    EXPECT_TRUE(dialog->isAllowModalState());
    EXPECT_FALSE(button->isTopMost());
}

TEST_F(WindowTreeTest, ChildrenAreTakenOutByNameAndNumber) {
    // The number of each window is the code of its letter, such as 98 for 'b', so that every child
    // can be addressed both ways.
    for (const char* name : {"a", "b", "c", "d"})
        make(name, sheet, Somewhere)->setID(uint32_t(name[0]));
    log.listen(sheet, {"RemovedChild"});
    sheet->removeChildWindow(uint32_t('b'));
    EXPECT_EQ(order(sheet), "acd");
    sheet->removeChildWindow("c");
    EXPECT_EQ(order(sheet), "ad");
    EXPECT_EQ(log.take(), "sheet:RemovedChild sheet:RemovedChild");
    // Removing a child that is no longer there is no error: the order stays and no event is fired.
    sheet->removeChildWindow(uint32_t('b'));
    sheet->removeChildWindow("c");
    EXPECT_EQ(order(sheet), "ad");
    EXPECT_EQ(log.take(), "");
    // A window taken out of its parent is not destroyed; it stays known by its name.
    EXPECT_EQ(windows().getWindow("b")->getParent(), nullptr);
    windows().getWindow("a")->removeChildWindow(windows().getWindow("d"));
    EXPECT_EQ(windows().getWindow("d")->getParent(), sheet) << "it is no child of a";
    // All three forms of isChild, by name, number and pointer, have to agree.
    for (const char* name : {"a", "b", "c", "d"}) {
        const bool isIn = *name == 'a' || *name == 'd';
        EXPECT_EQ(sheet->isChild(name), isIn) << name;
        EXPECT_EQ(sheet->isChild(uint32_t(*name)), isIn) << name;
        EXPECT_EQ(sheet->isChild(windows().getWindow(name)), isIn) << name;
    }
}

TEST_F(WindowTreeTest, EscapeClosesTheFrontmostWindowThatItMayAndThatIsSeen) {
    EXPECT_EQ(sheet->getEscCloseWindow(), nullptr);
    Window* a = make("a", sheet, Somewhere);
    Window* b = make("b", sheet, Somewhere);
    // The frontmost window is not marked for closing, so the search passes over it.
    make("c", sheet, Somewhere);
    a->setEscClose(true);
    b->setEscClose(true);
    EXPECT_EQ(sheet->getEscCloseWindow(), b);
    b->hide();
    EXPECT_EQ(sheet->getEscCloseWindow(), a);
    // b is shown again before a rises, so both qualify and their order alone decides.
    b->show();
    a->moveToFront();
    EXPECT_EQ(sheet->getEscCloseWindow(), a);
}

TEST_F(WindowTreeTest, AWindowThatIsBeingDestroyedTakesNoChild) {
    Window* dialog = make("dialog", sheet, Somewhere);
    Window* late = make("late", nullptr, Somewhere);
    struct Adder {
        Window *dialog, *late;
        bool onEvent(const EventArgs&) {
            dialog->addChildWindow(late);
            return true;
        }
    } adder{dialog, late};
    // The handler runs when the destruction has already begun. If the dialog still took the window
    // in, it would be destroyed as a child. The refusal shows in the missing AddedChild.
    dialog->subscribeEvent("DestructStart", {&Adder::onEvent, &adder});
    log.listen(dialog, {"AddedChild", "DestructStart"});
    windows().destroyWindow(dialog);
    EXPECT_EQ(log.take(), "dialog:DestructStart");
    EXPECT_EQ(late->getParent(), nullptr);
    EXPECT_TRUE(windows().isAlive(late));
}

TEST_F(WindowTreeTest, AllChildrenAreShownHiddenAndShieldedTogether) {
    Window* a = make("a", sheet, Somewhere);
    Window* b = make("b", sheet, Somewhere);
    log.listen(a, {"Shown", "Hidden"});
    // The two totals are not opposites: with one child shown and the other hidden, both are false.
    const auto expect = [&](bool aShown, bool bShown) {
        EXPECT_EQ(a->isVisible(), aShown);
        EXPECT_EQ(b->isVisible(), bShown);
        EXPECT_EQ(sheet->isAllChildrenShow(), aShown && bShown);
        EXPECT_EQ(sheet->isAllChildrenHide(), !aShown && !bShown);
    };
    b->hide();
    expect(true, false);
    // Shielding covers the children's own settings without changing them. ShowAll therefore brings
    // back a but leaves b hidden, as it was before.
    sheet->ShieAll();
    expect(false, false);
    sheet->ShowAll();
    expect(true, false);
    EXPECT_EQ(log.take(), "") << "shielding is no hiding";
    // Unlike shielding, this changes the setting of each child. Events are fired, and the next
    // call shows even b, which was hidden on its own.
    sheet->SetAllChildrenVis(false);
    expect(false, false);
    sheet->SetAllChildrenVis(true);
    expect(true, true);
    EXPECT_EQ(log.take(), "a:Hidden a:Shown");
}

// Activation goes from the root down to the window. Its former sibling loses it.
TEST_F(WindowTreeTest, OneBranchIsActive) {
    Window* dialog = make("dialog", sheet, Somewhere);
    Window* button = make("button", dialog, Somewhere);
    Window* other = make("other", sheet, Somewhere);
    for (Window* window : {sheet, dialog, button, other})
        log.listen(window, {"Activated", "Deactivated"});
    button->activate();
    EXPECT_EQ(log.take(), "sheet:Activated dialog:Activated button:Activated");
    // The innermost active window is returned, hence the button and not the dialog.
    EXPECT_EQ(sheet->getActiveChild(), button);
    EXPECT_EQ(other->getActiveSibling(), dialog);
    // Activating the button has also brought its dialog to the front of the sheet.
    EXPECT_EQ(order(sheet), "otherdialog");
    other->activate();
    // The new window is activated first; then the former branch is deactivated from the innermost
    // window upwards. The sheet belongs to both branches and fires nothing.
    EXPECT_EQ(log.take(), "other:Activated button:Deactivated dialog:Deactivated");
    EXPECT_EQ(sheet->getActiveChild(), other);
    EXPECT_EQ(order(sheet), "dialogother");
    EXPECT_EQ(dialog->getActiveChild(), nullptr);
    EXPECT_EQ(button->getRootWindow(), sheet);
    other->hide();
    EXPECT_EQ(log.take(), "other:Deactivated");
    // An active window without an active child returns itself, whereas the inactive dialog above
    // returned null.
    EXPECT_EQ(sheet->getActiveChild(), sheet);
    other->activate();
    EXPECT_EQ(log.take(), "") << "a hidden window cannot be active";
    dialog->activate();
    // Drops the events of the activation, so that the next check sees only those of moveToBack.
    log.take();
    dialog->moveToBack();
    EXPECT_EQ(log.take(), "dialog:Deactivated sheet:Deactivated");
}

}  // namespace
}  // namespace GUI
