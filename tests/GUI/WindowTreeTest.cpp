#include "GUI/include/Exceptions.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

const Rect Somewhere(10, 10, 110, 60);

class WindowTreeTest : public UserInterface {
protected:
    static std::string order(const Window* parent) {
        std::string names;
        for (const Window* child : parent->getDrawList()) names += child->getName().c_str();
        return names;
    }
};

TEST_F(WindowTreeTest, DrawsInBands) {
    for (const char* name : {"a", "b", "c", "d", "e"}) make(name, sheet, Somewhere);
    Window *a = windows().getWindow("a"), *b = windows().getWindow("b"),
           *c = windows().getWindow("c"), *d = windows().getWindow("d");
    b->setAlwaysOnTop(true);
    c->setTopMost(true);
    d->setAlwaysOnBottom(true);
    EXPECT_EQ(order(sheet), "daebc");
    a->moveToFront();
    EXPECT_EQ(order(sheet), "deabc");
    make("f", sheet, Somewhere);
    EXPECT_EQ(order(sheet), "deafbc");
    a->moveToBack();
    EXPECT_EQ(order(sheet), "daefbc");
    b->moveToBack();
    EXPECT_EQ(order(sheet), "daefbc");
}

TEST_F(WindowTreeTest, AChildHasOneParentAndNoCircle) {
    Window* a = make("a", sheet, Somewhere);
    Window* b = make("b", sheet, Somewhere);
    log.listen(sheet, {"RemovedChild"});
    log.listen(a, {"AddedChild"});
    a->addChildWindow(b);
    EXPECT_EQ(log.take(), "sheet:RemovedChild a:AddedChild");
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
    kept->setDestroyedByParent(false);
    const WindowRef<> remembered(dialog);
    windows().destroyWindow(dialog);
    EXPECT_FALSE(remembered);
    EXPECT_FALSE(windows().isWindowPresent("button"));
    EXPECT_EQ(kept->getParent(), nullptr);
    EXPECT_EQ(dialog->getName(), "dialog");
    EXPECT_NE(make("dialog", sheet, Somewhere), dialog);
    EXPECT_FALSE(windows().isDeadPoolEmpty());
    system().renderGUI();
    EXPECT_TRUE(windows().isDeadPoolEmpty());
}

// A handler that destroys windows, which may include the one that has fired the event.
struct Wrecker {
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
        Wrecker wrecker{{"c", "a", "b"}};
        windows().getWindow("a")->subscribeEvent(event, {&Wrecker::onEvent, &wrecker});
        system().injectTimePulse(0.1f);
        system().renderGUI();
        dialog->disable();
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
    struct Mover {
        Window *to, *moving;
        bool onEvent(const EventArgs&) {
            moving->addChildWindow(to);
            return true;
        }
    } mover{to, moving};
    auto connection = from->subscribeEvent("RemovedChild", {&Mover::onEvent, &mover});
    to->addChildWindow(moving);
    EXPECT_EQ(to->getParent(), moving);
    EXPECT_EQ(moving->getParent(), nullptr);
    connection->disconnect();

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
    dialog->setModalState(true);
    EXPECT_EQ(system().getModalTarget(), nullptr);
}

TEST_F(WindowTreeTest, AHandlerThatFailsStopsNobodyElse) {
    Window* dialog = make("dialog", sheet, Somewhere);
    make("button", dialog, Somewhere);
    log.listen(make("next", sheet, Somewhere), {"WindowUpdate"});
    for (const String event : {"WindowUpdate", "DestructStart", "RemovedChild"})
        dialog->subscribeEvent(
            event, +[](const EventArgs&) -> bool { throw std::runtime_error("a faulty dialog"); });
    system().injectTimePulse(0.1f);
    EXPECT_EQ(log.take(), "next:WindowUpdate");
    dialog->cleanupNonAutoChildren();
    EXPECT_FALSE(windows().isWindowPresent("button"));
    make("button", dialog, Somewhere);
    windows().destroyWindow(dialog);
    EXPECT_EQ(sheet->getChildCount(), 1u);
    EXPECT_FALSE(windows().isWindowPresent("button"));
}

TEST_F(WindowTreeTest, FindsByNameAndNumber) {
    Window* dialog = make("dialog", sheet, Somewhere);
    Window* button = make("button", dialog, Somewhere);
    button->setID(7);
    EXPECT_EQ(sheet->getChildRecursive(7), button);
    EXPECT_EQ(sheet->getChildRecursive("button"), button);
    EXPECT_FALSE(sheet->isChild(7));
    EXPECT_THROW(sheet->getChild("button"), UnknownObjectException);
    try {
        sheet->getChild(255);
        FAIL();
    } catch (const UnknownObjectException& missing) {
        EXPECT_NE(missing.getMessage().find("'FF'"), String::npos);
    }
}

TEST_F(WindowTreeTest, RenamingTakesAutoWindowsAlong) {
    Window* dialog = make("dialog", sheet, Somewhere);
    Window* title = make("dialog__auto_title__", dialog, Somewhere);
    Window* other = make("other", dialog, Somewhere);
    EXPECT_TRUE(title->isAutoWindow());
    dialog->rename("box");
    EXPECT_EQ(windows().getWindow("box"), dialog);
    EXPECT_EQ(windows().getWindow("box__auto_title__"), title);
    EXPECT_FALSE(windows().isWindowPresent("dialog"));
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
    EXPECT_FALSE(button->isDisabled(true));
    button->disable();
    button->enable();
    dialog->enable();
    EXPECT_EQ(log.take(), "button:Disabled button:Disabled button:Enabled");
    dialog->hide();
    EXPECT_FALSE(button->isVisible());
    EXPECT_TRUE(button->isVisible(true));
}

TEST_F(WindowTreeTest, TopMostBelongsToTheDialog) {
    Window* dialog = make("dialog", sheet, Somewhere);
    Window* button = make("button", dialog, Somewhere);
    log.listen(button, {"TopMostChanged"});
    button->setTopMost(true);
    EXPECT_EQ(log.take(), "button:TopMostChanged");
    EXPECT_TRUE(dialog->isTopMost());
    EXPECT_TRUE(dialog->isAllowModalState());
    EXPECT_FALSE(button->isTopMost());
}

}  // namespace
}  // namespace GUI
