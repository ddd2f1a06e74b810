// Changes windows at random, also inside event handlers. After each step, the tree of windows must
// be consistent, and the areas that the windows store must be right.
#include <random>

#include "GUI/include/Exceptions.h"
#include "GUI/include/WindowFactoryManager.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

// Accepts keyboard input, so that the random windows include candidates for the keyboard target
// that check() examines.
class Writable : public Window {
public:
    Writable(const String& type, const String& name) : Window(type, name) {
        d_acceptsKeyboardInput = true;
    }
};

// Each step makes one random change, sometimes draws a frame, and then calls check(). Handlers may
// make a further change inside the first. As all choices come from `random`, a seed repeats its
// run.
class RandomWindowsTest : public UserInterface {
protected:
    // The factory must be known before addWindow asks for the type.
    RandomWindowsTest() { WindowFactoryManager::getSingleton().addFactory<Writable>("Writable"); }
    ~RandomWindowsTest() override {
        depth = 2;  // handlers do nothing from now on
        windows().destroyAllWindows();
    }

    int upTo(int limit) { return static_cast<int>(random() % (limit + 1u)); }
    // The relative part is 0, 0.5 or 1, and the offset 0 to 200 pixels. Draws of 1 and 30 give
    // {0.5,30}: half of the parent's length plus 30 pixels.
    UDim length() { return {upTo(2) / 2.0f, static_cast<float>(upTo(200))}; }
    UVector2 lengths() { return {length(), length()}; }
    Vector2 point() { return Vector2(upTo(1023), upTo(767)); }

    Window* anyWindow() {
        const auto& all = windows().getIterator();
        return std::next(all.begin(), upTo(static_cast<int>(all.size()) - 1))->second;
    }

    bool onEvent(const EventArgs&) {
        // The depth is tested first, so at depth 2 no number is drawn here. Otherwise about one
        // event in six leads to a change.
        if (depth < 2 && upTo(5) == 0) changeSomething();
        return upTo(1);
    }

    void addWindow() {
        static const char* const Events[] = {"Moved",         "Sized",        "Hidden",
                                             "ZChanged",      "RemovedChild", "MouseClick",
                                             "StartRender",   "CaptureLost",  "Activated",
                                             "DestructStart", "WindowUpdate", "EndRender"};
        Window* const window = windows().createWindow(upTo(2) ? "DefaultWindow" : "Writable");
        window->setArea(lengths(), lengths());
        // Both rounds may pick the same event, which then has two handlers.
        for (int i = 0; i < 2; ++i)
            window->subscribeEvent(Events[upTo(11)], {&RandomWindowsTest::onEvent, this});
        anyWindow()->addChildWindow(window);
    }

    void changeSomething() {
        // Counts this change for onEvent. A request refused inside change() is caught there, so
        // the depth is still lowered below.
        ++depth;
        Window* const window = anyWindow();
        // Keeps the sheet away from change(), which could destroy it, and adds windows while there
        // are fewer than six.
        if (window == sheet || windows().getIterator().size() < 6)
            addWindow();
        else
            change(*window);
        --depth;
    }

    void change(Window& window) try {
        // Draws 0 to 15, and 13 to 15 fall to the default, so about three changes in sixteen are
        // touches.
        switch (upTo(15)) {
            case 0:
                return windows().destroyWindow(&window);
            case 1:
                return anyWindow()->addChildWindow(&window);
            case 2:
                return window.setVisible(upTo(1));
            case 3:
                return window.setEnabled(upTo(1));
            case 4:
                return window.setPosition(lengths());
            case 5:
                return window.setSize(lengths());
            case 6:
                return window.setHorizontalAlignment(HorizontalAlignment(upTo(2)));
            case 7:
                return window.setAlwaysOnTop(upTo(1));
            case 8:
                return window.setTopMost(upTo(1));
            case 9:
                return window.moveToBack();
            case 10:
                return window.setModalState(upTo(1));
            case 11:
                return window.setUsingAutoRenderingSurface(upTo(1));
            case 12:
                return window.setClippedByParent(upTo(1));
            default:
                // The touch goes to a point on the display and may hit another window than
                // `window`. In about one case of four it is not released, so a capture can last
                // over later steps.
                const Vector2 touch = point();
                press(touch.d_x, touch.d_y);
                if (upTo(3)) release(touch.d_x, touch.d_y);
        }
    } catch (const InvalidRequestException&) {  // a window cannot contain itself
    }

    void frame() {
        system().injectTimePulse(0.05f);
        system().renderGUI();
    }

    using Places = std::vector<Rect>;
    static void addPlaces(const Window& window, Places& places) {
        // Adds four areas per window, parents before children, so two lists taken from an
        // unchanged tree can be compared entry by entry.
        places.insert(places.end(), {window.getUnclippedOuterRect(), window.getUnclippedInnerRect(),
                                     window.getOuterRectClipper(), window.getHitTestRect()});
        for (const Window* child : window.getChildren()) addPlaces(*child, places);
    }
    Places places() const {
        Places all;
        addPlaces(*sheet, all);
        return all;
    }

    void check() {
        depth = 2;  // handlers do nothing meanwhile
        // Each pointer may be null but must not outlast its window. A failed ASSERT leaves check()
        // at once with the depth still 2, and the loops of the test then end through
        // HasFatalFailure.
        for (const Window* pointed : {system().getModalTarget(), Window::getCaptureWindow(),
                                      system().getKeyboardTargetWindow()})
            ASSERT_TRUE(!pointed || windows().isAlive(pointed));
        for (const auto& [name, window] : windows().getIterator()) {
            ASSERT_EQ(window->getDrawList().size(), window->getChildCount());
            for (const Window* child : window->getChildren())
                ASSERT_TRUE(windows().isAlive(child) && child->getParent() == window);
        }
        // Takes the areas as they are stored, then has them worked out anew and compares. A
        // difference means that some earlier change left an old area behind.
        const Places kept = places();
        sheet->notifyScreenAreaChanged(true);
        ASSERT_EQ(places(), kept);
        depth = 0;
    }

    std::mt19937 random;
    int depth = 0;
};

TEST_F(RandomWindowsTest, TheTreeHoldsWhateverHandlersDo) {
    for (unsigned seed = 0; seed < 60 && !HasFatalFailure(); ++seed) {
        SCOPED_TRACE(seed);
        random.seed(seed);
        for (int step = 0; step < 150 && !HasFatalFailure(); ++step) {
            changeSomething();
            // About one step in eight draws a frame, so several changes often pile up before the
            // next one.
            if (upTo(7) == 0) frame();
            check();
        }
        // Silent handlers cannot add children while the sheet is emptied, so the loop ends and the
        // next seed starts from a bare sheet.
        depth = 2;
        while (sheet->getChildCount() > 0) windows().destroyWindow(sheet->getChildAtIdx(0));
        depth = 0;
    }
}

}  // namespace
}  // namespace GUI
