/*
 * Creates and destroys windows by type and name and checks that the names, the type lookup and the
 * tooltips stay right when something fails or goes. A type may lead through aliases and skin
 * mappings to the class that is made, and a failure on that way must leave no window behind. A
 * tooltip made from a type name belongs to the window or System that made it, while one handed
 * over as a pointer stays alive when it is replaced.
 */
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowRenderer.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

class WindowManagerTest : public UserInterface {
protected:
    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
};

TEST_F(WindowManagerTest, GivesNamesThatAreFree) {
    Window* first = windows().createWindow("DefaultWindow");
    EXPECT_EQ(first->getName(), "__win_uid_0");
    windows().createWindow("DefaultWindow", "__win_uid_1");
    // The name with 1 was taken by hand, so the generator has to step over it.
    EXPECT_EQ(windows().createWindow("DefaultWindow")->getName(), "__win_uid_2");
    EXPECT_THROW(windows().createWindow("DefaultWindow", "__win_uid_1"), AlreadyExistsException);
    EXPECT_THROW(windows().getWindow("missing"), UnknownObjectException);
    windows().destroyWindow("missing");
    // An unlock() without a lock() must leave no credit, or the lock() after it would have no
    // effect.
    windows().unlock();
    windows().lock();
    EXPECT_THROW(windows().createWindow("DefaultWindow"), InvalidRequestException);
}

TEST_F(WindowManagerTest, TellsOfWindowsThatComeAndGo) {
    log.listen(windows(), "windows", {"WindowCreated", "WindowDestroyed"});
    make("dialog", sheet, Rect(0, 0, 9, 9));
    EXPECT_EQ(log.take(), "windows:WindowCreated");
    // The second call finds no window and must report nothing.
    for (int time = 0; time < 2; ++time) windows().destroyWindow("dialog");
    EXPECT_EQ(log.take(), "windows:WindowDestroyed");
}

TEST_F(WindowManagerTest, TypesLeadToAClassThroughAliasesAndMappings) {
    EXPECT_EQ(windows().createWindow("DefaultGUISheet")->getType(), "DefaultWindow");
    factories.addSkinWindowMapping("GameLook/Box", "Box", "GameLook/Box", "Missing");
    factories.addWindowTypeAlias("Box", "Nothing");
    // The newest target of an alias counts, so "Box" leads to a class although "Nothing" is none.
    // Removing that target brings "Nothing" back, and the mapping built on "Box" then fails.
    factories.addWindowTypeAlias("Box", "DefaultWindow");
    EXPECT_TRUE(factories.isSkinMappedType("GameLook/Box"));
    EXPECT_TRUE(factories.isFactoryPresent("Box"));
    factories.removeWindowTypeAlias("Box", "DefaultWindow");
    EXPECT_FALSE(factories.isFactoryPresent("Box"));
    EXPECT_THROW(windows().createWindow("GameLook/Box"), UnknownObjectException);
}

TEST_F(WindowManagerTest, CirclesOfTypesEnd) {
    factories.addWindowTypeAlias("A", "B");
    factories.addWindowTypeAlias("B", "A");
    factories.addSkinWindowMapping("Self", "Self", "Look", "Renderer");
    EXPECT_THROW(windows().createWindow("A"), InvalidRequestException);
    EXPECT_THROW(windows().createWindow("Self"), InvalidRequestException);
}

// The look and the renderer of the type "Broken" do not exist. So no window is created, and the
// name "dialog" stays free.
TEST_F(WindowManagerTest, AWindowThatCannotBeFinishedIsNotThere) {
    factories.addSkinWindowMapping("Broken", "DefaultWindow", "Look", "Missing");
    // A name left behind by the first attempt would make the second fail with
    // AlreadyExistsException instead.
    for (int i = 0; i < 2; ++i) {
        EXPECT_THROW(windows().createWindow("Broken", "dialog"), UnknownObjectException);
        EXPECT_FALSE(windows().isWindowPresent("dialog"));
    }
}

TEST_F(WindowManagerTest, TheSystemForgetsTooltipsThatAreDestroyed) {
    // There are three ways here to get no tooltip: an unknown type, a window that is not a
    // Tooltip, and a Tooltip that cannot be finished. Each must leave a null pointer and not a
    // half-made window.
    system().setDefaultTooltip("No/Such/Type");
    EXPECT_EQ(system().getDefaultTooltip(), nullptr);
    system().setDefaultTooltip("DefaultWindow");
    EXPECT_EQ(system().getDefaultTooltip(), nullptr);
    factories.addSkinWindowMapping("Broken", Tooltip::WidgetTypeName, "Look", "Missing");
    system().setDefaultTooltip("Broken");
    EXPECT_EQ(system().getDefaultTooltip(), nullptr);
    system().setDefaultTooltip(Tooltip::WidgetTypeName);
    Window* button = make("button", sheet, Rect(0, 0, 100, 100));
    button->setTooltipText("Press");
    button->setTooltipType(Tooltip::WidgetTypeName);
    system().injectMousePosition(10, 10);
    ASSERT_EQ(button->getTooltip()->getTargetWindow(), button);
    EXPECT_EQ(button->getTooltip()->getText(), "Press");
    Window* other = make("other", sheet, Rect(200, 0, 300, 100));
    other->setTooltipType(Tooltip::WidgetTypeName);
    EXPECT_NE(other->getTooltip(), button->getTooltip());
    EXPECT_NE(other->getTooltip(), system().getDefaultTooltip());

    windows().destroyWindow(button->getTooltip());
    // With its own tooltip gone, the button falls back on the default one, and on null once that
    // is destroyed too.
    EXPECT_EQ(button->getTooltip(), system().getDefaultTooltip());
    windows().destroyWindow(system().getDefaultTooltip());
    system().renderGUI();
    EXPECT_EQ(button->getTooltip(), nullptr);
    system().injectMousePosition(500, 500);
    system().setDefaultTooltip("");
}

TEST_F(WindowManagerTest, ATooltipGoesWithWhatHasMadeIt) {
    for (int time = 1; time <= 2; ++time) {
        system().setDefaultTooltip(Tooltip::WidgetTypeName);
        EXPECT_NE(system().getDefaultTooltip(), nullptr) << time;
    }
    auto* const own =
        static_cast<Tooltip*>(make("own", sheet, Rect(0, 0, 9, 9), Tooltip::WidgetTypeName));
    system().setDefaultTooltip(own);
    system().setDefaultTooltip("");
    EXPECT_EQ(system().getDefaultTooltip(), nullptr);
    EXPECT_TRUE(windows().isAlive(own)) << "the System destroys only what it has made";

    Window* button = make("button", sheet, Rect(0, 0, 100, 100));
    button->setTooltip(own);
    EXPECT_EQ(button->getTooltip(), own);
    button->setTooltipType(Tooltip::WidgetTypeName);
    // The name is copied, since the tooltip is destroyed together with the button that made it.
    const String tip = button->getTooltip()->getName();
    windows().destroyWindow(button);
    EXPECT_FALSE(windows().isWindowPresent(tip)) << "the tooltip's name is free again";
    EXPECT_TRUE(windows().isAlive(own));
}

}  // namespace
}  // namespace GUI
