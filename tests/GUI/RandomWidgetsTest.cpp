// Tests that act on widgets of all types, often at random. Some actions run inside event handlers,
// and can destroy the widget that fires the event. The sanitizers report the use of a deleted
// object.
#include <filesystem>
#include <fstream>
#include <random>
#include <regex>

#include "GUI/include/elements/Combobox.h"
#include "GUI/include/elements/GroupBtnTree.h"
#include "GUI/include/elements/ItemListBase.h"
#include "GUI/include/elements/ItemTable.h"
#include "GUI/include/elements/Listbox.h"
#include "GUI/include/elements/MultiColumnList.h"
#include "GUI/include/elements/Panelbox.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/SpecialTree.h"
#include "GUI/include/elements/Tree.h"
#include "GUI/include/Exceptions.h"
#include "tests/GUI/AllWidgets.h"

namespace GUI {
namespace {

// Finds the names of the widgets' events in the sources.
std::vector<String> findEvents() {
    namespace fs = std::filesystem;
    // SOURCE_DIR must be a macro for a string literal, because it is joined with the literal that
    // follows it.
    std::vector<fs::path> sources{SOURCE_DIR "/GUI/src/Window.cpp"};
    for (const auto& header : fs::directory_iterator(SOURCE_DIR "/GUI/include/elements"))
        sources.push_back(header);
    // Matches a word that starts with Event, followed by a quoted name in round brackets or
    // braces. For example, EventMoved("Moved") yields Moved.
    const std::regex event(R"re(\bEvent\w+[({]"(\w+)"[)}])re");
    // The set drops duplicates and sorts the names. The order in which a directory is listed is
    // unspecified, and without sorting, the same seed could subscribe to different events on
    // another machine.
    std::set<std::string> names;
    for (const fs::path& source : sources) {
        std::ifstream file(source);
        for (std::string line; std::getline(file, line);)
            for (std::smatch found; std::regex_search(line, found, event); line = found.suffix())
                names.insert(found[1]);
    }
    return {names.begin(), names.end()};
}

// Holds the random source, the widget under test and the handlers. A step runs changeSomething,
// which acts on a window; the action fires events, and onEvent may call changeSomething again
// inside that action. All choices come from `random`, so a seed repeats a whole run as long as the
// order of the draws stays the same. Adding or removing a draw changes all the steps after it.
class RandomWidgetsTest : public AllWidgets {
protected:
    RandomWidgetsTest() {
        Imageset& pictures = ImagesetManager::getSingleton().create(
            "MainControl15", renderer.createTexture(Size(8, 64)));
        for (const char* name : {"AchievementNormalSmall", "AchievementDisableSmall",
                                 "AchievementNormalBig", "AchievementDisableBig"})
            pictures.defineImage(name, Rect(0, 0, 8, 20), {});
        system().setDefaultTooltip("GameLook/Tooltip");
        // Subscribed before the tests make their widgets, so that listen sees each of them, as
        // well as the parts that widgets create for themselves.
        listening = windows().subscribeEvent(WindowManager::EventWindowCreated,
                                             {&RandomWidgetsTest::listen, this});
    }
    ~RandomWidgetsTest() override {
        // The windows must be destroyed in this body, while `random` and the other members still
        // exist, because onEvent draws a number even when it changes nothing.
        depth = MaxDepth;  // handlers do nothing from now on
        windows().destroyAllWindows();
    }

    // Touches are relative to the display, not to the widget of the class Skins.
    using Writing::press, Writing::release, Writing::slide;

    // Returns 0 to `limit`, both included: upTo(1) is a coin toss, and upTo(3) == 0 holds in about
    // one call of four. The limit must not be negative, since -1 would make the divisor 0. The
    // plain remainder is used with mt19937, whose numbers are the same in all standard libraries,
    // unlike those of the standard distributions.
    int upTo(int limit) { return static_cast<int>(random() % (limit + 1u)); }
    // The range must not be empty, because its size less one becomes the limit of upTo.
    template <class Range> auto& any(Range& range) {
        return *std::next(std::begin(range), upTo(int(std::size(range)) - 1));
    }
    // Returns `subject` in about half of the calls, otherwise a random window.
    Window& anyWindow() {
        return subject && upTo(1) ? *subject.get() : *any(windows().getIterator()).second;
    }

    // Subscribes to about one in nine of a new window's events. Handlers for all events
    // would make the test slow.
    bool listen(const EventArgs& e) {
        Window* const window = static_cast<const WindowEventArgs&>(e).window;
        for (const String& event : events)
            if (upTo(8) == 0) window->subscribeEvent(event, {&RandomWidgetsTest::onEvent, this});
        return true;
    }
    bool onEvent(const EventArgs&) {
        // Without this limit, a change that fires an event whose handler makes another change
        // could go on without end.
        if (depth < MaxDepth) changeSomething();
        // The random answer lets the code that fired the event meet both results of a handler.
        return upTo(1);
    }

    Window* makeWidget(const char* type = nullptr) {
        // Without a type, any kind is taken. The position is 0 to 300 pixels and the size 100 to
        // 300 pixels in each direction.
        Window* const widget =
            windows().createWindow(std::string("GameLook/") + (type ? type : any(Kinds).name));
        widget->setArea({{0, float(upTo(300))}, {0, float(upTo(300))}},
                        {{0, float(100 + upTo(200))}, {0, float(100 + upTo(200))}});
        return widget;
    }

    // Tells whether the window is of the given type, not whether the action worked, so a chain of
    // calls joined by || stops at the first type that fits. The action may destroy the widget;
    // afterwards the pointer is only compared with null.
    template <class Widget, class Action> static bool with(Window& window, const Action& action) {
        auto* const widget = dynamic_cast<Widget*>(&window);
        if (widget) action(*widget);
        return widget;
    }

    // Adds one entry in the way the window's type takes it. The order of the chain matters:
    // with<Window> fits everything and must stay last, where it gives any other window a child.
    // Texts run from 0 to 99 and IDs from 0 to 9, so duplicates soon occur.
    void fill(Window& window) {
        const String text = std::to_string(upTo(99));
        const uint32_t id = upTo(9);
        with<Listbox>(window,
                      [&](Listbox& list) { list.addItem(new ListboxTextItem(text, id)); }) ||
            with<Combobox>(window,
                           [&](Combobox& box) {
                               ComboDropList* const list = box.getDropList();
                               list->addItem(new ListboxTextItem(text, id));
                           }) ||
            with<Tree>(window,
                       [&](Tree& tree) {
                           auto* const branch = new TreeItem(text, id);
                           // The branch gets a child of its own, so that the tree has a nested
                           // level.
                           branch->addItem(new TreeItem(text));
                           tree.addItem(branch);
                       }) ||
            with<GroupBtnTree>(window,
                               [&](GroupBtnTree& tree) {
                                   auto* const branch = new GroupBtnItem(text, id);
                                   branch->seNormalImage("paper", "picture");
                                   branch->addItem(new GroupBtnItem(text));
                                   tree.addItem(branch);
                               }) ||
            with<SpecialTree>(window,
                              [&](SpecialTree& tree) {
                                  auto* const entry = new SpecialTreeItem(text, id);
                                  entry->ParseChildrenCompentText("<T t=\"a\"/>");
                                  tree.addItem(entry);
                              }) ||
            with<Panelbox>(window,
                           [&](Panelbox& box) {
                               // `panels` owns the item and the box gets a raw pointer. Clearing
                               // `panels` in empty() therefore deletes the items of all boxes, not
                               // just those of one.
                               panels.push_back(std::make_unique<PanelChengJiuItem>(
                                   text, "", "", "", true, upTo(1), id));
                               box.addItem(panels.back().get());
                               if (!box.getOpenedItem()) touch(box);
                           }) ||
            with<MultiColumnList>(window,
                                  [&](MultiColumnList& list) {
                                      // Adds a column until there are two, using the present count
                                      // as its ID: first 0, then 1. The row below needs a first
                                      // column to go into.
                                      if (list.getColumnCount() < 2)
                                          list.addColumn(text, list.getColumnCount(), {0, 50});
                                      // A handler may have destroyed the list.
                                      if (list.isDestructionStarted()) return;
                                      list.addRow(new ListboxTextItem(text, id),
                                                  list.getColumnID(0));
                                  }) ||
            with<RichEditbox>(window,
                              [&](RichEditbox& box) {
                                  box.AppendText(text);
                                  box.AppendBreak();
                                  box.Refresh();
                              }) ||
            with<ItemTable>(window,
                            [&](ItemTable& table) {
                                // Each count is 0 to 3, so the table shrinks as well as grows and
                                // can lose all its cells.
                                table.SetColCount(upTo(3));
                                table.SetRowCount(upTo(3));
                            }) ||
            with<ItemListBase>(window,
                               [&](ItemListBase& list) {
                                   // The cast relies on both types creating an ItemEntry or a
                                   // class derived from it.
                                   list.addItem(static_cast<ItemEntry*>(
                                       makeWidget(upTo(1) ? "ItemEntry" : "MenuItem")));
                               }) ||
            with<Window>(window, [&](Window&) { window.addChildWindow(makeWidget()); });
    }

    void empty(Window& window) {
        with<Listbox>(window, [](Listbox& list) { list.resetList(); }) ||
            with<Combobox>(window, [](Combobox& box) { box.resetList(); }) ||
            with<Tree>(window, [](Tree& tree) { tree.resetList(); }) ||
            with<GroupBtnTree>(window, [](GroupBtnTree& tree) { tree.resetList(); }) ||
            with<SpecialTree>(window, [](SpecialTree& tree) { tree.resetList(); }) ||
            with<Panelbox>(window, [this](Panelbox&) { panels.clear(); }) ||
            with<MultiColumnList>(window, [](MultiColumnList& list) { list.resetList(); }) ||
            with<RichEditbox>(window, [](RichEditbox& box) { box.Clear(); }) ||
            with<ItemListBase>(window, [](ItemListBase& list) { list.resetList(); });
        // Runs for all types, so a plain window, which the chain passes over, loses its children
        // too. The parts that belong to a widget are auto windows and stay.
        window.cleanupNonAutoChildren();
    }

    void changeSomething() try {
        // Lowers the depth again on each way out: the early returns, the end of the switch and an
        // exception. If one way were missed, the depth would stay too high and the handlers would
        // fall silent.
        struct Depth {
            explicit Depth(int& level) : depth(++level) {}
            ~Depth() { --depth; }
            int& depth;
        } deeper(depth);
        // The first call, and any later one that finds the subject destroyed, makes a new subject
        // and does nothing else.
        if (!subject) {
            subject = makeWidget(subjectKind);
            sheet->addChildWindow(subject.get());
            // The subject is fetched and tested anew in each round, since a handler that fill sets
            // off may have destroyed it.
            for (int i = 0; i < 5 && dynamic_cast<RowView*>(subject.get()); ++i)
                fill(*subject.get());
            return;
        }
        Window& window = anyWindow();
        const size_t count = windows().getIterator().size();
        // The sheet never reaches the switch, so it is not destroyed or moved there. While there
        // are fewer than 20 windows, a new widget is added instead, so that the actions have
        // something to work on.
        if (&window == sheet || count < 20) return sheet->addChildWindow(makeWidget());
        // Draws 0 to 12. The values 10 to 12 fall to the default, so about three actions in
        // thirteen are touches.
        switch (upTo(12)) {
            case 0:
                return windows().destroyWindow(&window);
            case 1:
                return empty(window);
            case 2:
            case 3:
                // From 200 windows on, filling turns into emptying, which keeps the tree from
                // growing without bound.
                if (count < 200) return fill(window);
                return empty(window);
            case 4:
                // An auto window is part of its widget and stays there. The new parent may turn
                // out to be the window itself or one of its descendants.
                if (!window.isAutoWindow()) anyWindow().addChildWindow(&window);
                return;
            case 5:
                return window.setVisible(upTo(1));
            case 6:
                return window.setEnabled(upTo(1));
            case 7:
                return window.setSize({{0, float(upTo(300))}, {0, float(upTo(300))}});
            case 8:
                return window.setText(std::to_string(upTo(99)));
            case 9:
                return setSomeProperty(window);
            default:
                return touch(window);
        }
    } catch (const Exception&) {  // the action makes no sense for this window
    }

    void setSomeProperty(Window& window) {
        // The texts are tried on any property, whatever its type. If one is refused with an
        // exception, changeSomething catches it.
        static const char* const Values[] = {"True", "False", "0", "1", "3"};
        Property* const property = any(window.getPropertyIterator());
        window.setProperty(property->getName(), any(Values));
    }

    void touch(Window& window) {
        // A hidden, disabled or covered window would not get the touch, so these states are lifted
        // first.
        window.show();
        window.enable();
        window.moveToFront();
        const Rect& area = window.getUnclippedOuterRect();
        const float x = area.d_left + upTo(int(area.getWidth())),
                    y = area.d_top + upTo(int(area.getHeight()));
        // From here on only the coordinates are used, not `window` or `area`, because a handler of
        // the press may destroy the window.
        press(x, y);
        if (upTo(1)) slide(x + upTo(20), y + upTo(20));
        // In about one call of four the finger stays down, so the following steps run in the
        // middle of a touch.
        if (upTo(3)) release(x, y);
        if (upTo(3) == 0) system().injectMouseWheelChange(upTo(1) ? 1 : -1);
        if (upTo(3) == 0) key(Key::ArrowDown);
        if (upTo(3) == 0) type("a");
    }

    void frame() {
        // The test clock and the time pulse must advance by the same 0.05 seconds, or code that
        // reads one would disagree with code that gets the other.
        clock.advance(0.05);
        system().injectTimePulse(0.05f);
        system().renderGUI();
    }

    // A change made by the test runs at depth 1, and a handler may make another inside it at depth
    // 2. Handlers called from there change nothing.
    static constexpr int MaxDepth = 2;

    const std::vector<String> events = findEvents();
    std::vector<std::unique_ptr<PanelItem>> panels;
    Event::ScopedConnection listening;
    std::mt19937 random;
    int depth = 0;
    WindowRef<> subject;
    const char* subjectKind = "";
};

TEST_F(RandomWidgetsTest, AHandlerMayChangeAnything) {
    // Guards the search in the sources: if it found nothing, no handler would be subscribed and
    // the test would pass without testing much.
    ASSERT_GT(events.size(), 150u);
    // The seed is also the index of the kind, so each kind is the subject of one run, and the
    // traced number is enough to repeat it.
    for (unsigned seed = 0; seed < std::size(Kinds); ++seed) {
        SCOPED_TRACE(seed);
        random.seed(seed);
        subjectKind = Kinds[seed].name;
        for (int step = 0; step < 100; ++step) {
            changeSomething();
            if (upTo(3) == 0) frame();
        }
        // With the handlers silent, none of them can add a child while the loop empties the sheet,
        // so the loop ends. The depth goes back to 0 after the frame, and the next seed starts
        // with a new subject.
        depth = MaxDepth;
        while (sheet->getChildCount() > 0) windows().destroyWindow(sheet->getChildAtIdx(0));
        frame();
        depth = 0;
    }
}

// A drag over a widget scrolls the widget's content, or the list that contains the widget.
TEST_F(RandomWidgetsTest, EachWidgetInAListFollowsTheFinger) {
    // Random handlers could move the bars themselves; here just the drag may do so.
    listening.disconnect();
    int checked = 0;
    for (const WidgetKind& kind : Kinds) {
        auto* const list = static_cast<ScrollablePane*>(
            make("list", sheet, Rect(0, 0, 400, 400), "GameLook/ScrollablePane"));
        Window* const widget = makeWidget(kind.name);
        // The widget is 800 pixels high in a list of 400, so the list has something to scroll.
        widget->setArea({{0, 0}, {0, 0}}, {{0, 400}, {0, 800}});
        list->addChildWindow(widget);
        // Sixty rounds give the widget plenty of content of its own. A ScrollablePane is left
        // unfilled.
        for (int i = 0; i < 60 && !dynamic_cast<ScrollablePane*>(widget); ++i) fill(*widget);
        frame();
        // Adds up the list's bar and the bars directly inside the widget, so the check need not
        // know which of them follows the finger.
        const auto placesOfBars = [&] {
            float sum = list->getVertScrollbar()->getScrollPosition();
            for (Window* child : widget->getChildren())
                with<Scrollbar>(*child, [&](Scrollbar& bar) { sum += bar.getScrollPosition(); });
            return sum;
        };
        const float before = placesOfBars();
        press(200, 250);
        // If a part of the widget has captured the touch, the scrolling is not checked.
        const bool isHeld = Window::getCaptureWindow() == widget;
        // The finger moves up from 250 to 210, so the sum must grow by exactly 40. It would be 0
        // if nothing scrolled and 80 if both the list and the widget did.
        slide(200, 210);
        if (isHeld) {
            EXPECT_EQ(placesOfBars() - before, 40) << kind.name;
            ++checked;
        }
        release(200, 210);
        // The next round makes a list of the same name, so this one has to go first.
        windows().destroyWindow(list);
        frame();
    }
    // Without this, the test would pass even if the condition above skipped all the kinds.
    EXPECT_GT(checked, 5);
}

// Tries many actions on each type of widget. The widget lies on a page, which the handler
// of an event can close while the action is still running.
class ClosedPagesTest : public RandomWidgetsTest {
protected:
    using Action = std::function<void(Window&)>;

    // The random handlers of the base class are not wanted here; listenTo subscribes chosen ones
    // instead.
    ClosedPagesTest() { listening.disconnect(); }

    struct Listener {
        std::function<void()> call;
        Event::ScopedConnection connection = {};
        bool onEvent(const EventArgs&) { return call(), true; }
    };
    void listenTo(Window& window, const String& event, const std::function<void()>& call) {
        // The subscription keeps the listener's address. A std::list never moves its elements,
        // whereas a growing vector would leave earlier subscriptions pointing to freed memory.
        Listener& listener = listeners.emplace_back();
        listener.call = call;
        listener.connection = window.subscribeEvent(event, {&Listener::onEvent, &listener});
        // Covers the windows that exist now. A child that the action adds later has no listener.
        for (Window* child : window.getChildren()) listenTo(*child, event, call);
    }

    Window& open(const WidgetKind& kind) {
        // The listeners are cleared after the old page has been destroyed and a frame drawn, so
        // events fired on the way still find their listener alive.
        windows().destroyWindow(page.get());
        frame();
        listeners.clear();
        // The fixed seed gives each page of a kind the same area and the same content. The tests
        // compare runs on separate pages, which would mean nothing if the pages differed.
        random.seed(1);
        page = make("page", sheet, Rect(0, 0, 600, 600));
        Window* const widget = makeWidget(kind.name);
        page->addChildWindow(widget);
        widget->setText("12");
        for (int i = 0; i < 3; ++i) fill(*widget);
        frame();
        return *widget;
    }

    // Reads the properties of `widget` but does not keep it: each action gets its window as an
    // argument and can run on a freshly opened page.
    std::vector<Action> actionsOn(const Window& widget) {
        std::vector<Action> actions{[this](Window& window) { fill(window); },
                                    [this](Window& window) { empty(window); },
                                    [](Window& window) { window.setText("3"); }};
        for (unsigned seed = 0; seed < 6; ++seed)
            actions.push_back([this, seed](Window& window) {
                // Seeding inside the action makes the place of the touch, the slide and the keys
                // the same whenever this action runs, whatever was drawn before it.
                random.seed(seed);
                touch(window);
            });
        for (const Property* property : widget.getPropertyIterator())
            if (!sheet->isPropertyPresent(property->getName()))
                for (const char* value : {"0", "30", "True"})
                    actions.push_back([name = property->getName(), value](Window& window) {
                        // The name was copied into the action, because the widget it was read from
                        // is gone by the time the action runs.
                        window.setProperty(name, value);
                    });
        return actions;
    }

    // Returns the message of the exception that the action throws, or an empty text.
    static std::string attempt(const Action& action, Window& window) try {
        action(window);
        return "";
    } catch (const Exception& e) {
        return e.getMessage().c_str();
    }

    WindowRef<> page;
    std::list<Listener> listeners;
    std::set<String> fired;
};

TEST_F(ClosedPagesTest, WhatAnActionChangesIsDrawnAtOnce) {
    // Joins the result of drawn() with the corner colours and clip areas of the recorded quads, so
    // that a change of colour or clipping alone also makes two looks differ.
    const auto look = [this] {
        std::ostringstream all;
        all << drawn() << std::hex;
        for (const RecordingRenderer::Quad& quad : renderer.getQuads())
            all << " " << quad.topLeftARGB << " " << quad.bottomRightARGB << " " << quad.clip.d_left
                << " " << quad.clip.d_top << " " << quad.clip.d_right << " " << quad.clip.d_bottom;
        return all.str();
    };
    const auto pointAt = [](Window& window) {
        const Vector2 middle = window.getUnclippedOuterRect().getCentre();
        slide(middle.d_x, middle.d_y);
    };
    const auto pointAndLeave = [&](Window& window) {
        pointAt(window);
        // The frame drawn here shows the widget with the pointer over it. The point (700, 700)
        // then lies outside the 600 by 600 page, so the widget has to return to its usual look.
        drawn();
        slide(700, 700);
    };
    const Action ofAnyWindow[] = {pointAt,
                                  pointAndLeave,
                                  [](Window& window) { window.disable(); },
                                  [](Window& window) { window.getParent()->disable(); },
                                  [](Window& window) { window.setAlpha(0.5f); },
                                  [](Window& window) { window.getParent()->setAlpha(0.5f); },
                                  [](Window& window) { window.setFont("hkhb-14"); },
                                  [](Window& window) { window.SetClickAniScale(0.8f); },
                                  [](Window& window) { window.activate(); },
                                  [](Window& window) { window.setHeight(UDim(0, 77)); },
                                  [](Window& window) { window.setXPosition(UDim(0, 77)); },
                                  [](Window& window) { window.setClippedByParent(false); }};
    for (const WidgetKind& kind : Kinds) {
        std::vector<Action> actions = actionsOn(open(kind));
        actions.insert(actions.end(), std::begin(ofAnyWindow), std::end(ofAnyWindow));
        int number = 0;
        for (const Action& action : actions) {
            attempt(action, open(kind));
            // The first look shows what the action itself caused to be redrawn. After
            // invalidate(true) everything is drawn anew, so a difference means that the action
            // changed something without asking for a redraw.
            const std::string seen = look();
            sheet->invalidate(true);
            EXPECT_EQ(seen, look()) << kind.name << ", action " << number;
            ++number;
        }
    }
}

TEST_F(ClosedPagesTest, AnyEventMayCloseThePageOfItsWidget) {
    for (const WidgetKind& kind : Kinds) {
        int number = 0;
        for (const Action& action : actionsOn(open(kind))) {
            Window& widget = open(kind);
            // Cleared after open(), because destroying the previous page there can still reach its
            // listeners, which insert into `fired`.
            fired.clear();
            for (const String& event : events)
                listenTo(*page.get(), event, [&] { fired.insert(event); });
            // The first run closes nothing. It records which events the action fires and with what
            // message, if any, it is refused.
            const std::string refusal = attempt(action, widget);
            // Loops over a copy, since open() destroys the recording page and its listeners may
            // add names to `fired` meanwhile.
            for (const String& event : std::set(fired)) {
                Window& closing = open(kind);
                listenTo(*page.get(), event, [&] { windows().destroyWindow(page.get()); });
                // Closing the page in the middle must not change the outcome: an action that
                // succeeded before must not throw now, and a refused one must give the same
                // message.
                EXPECT_EQ(attempt(action, closing), refusal)
                    << kind.name << ", action " << number << ", closed by " << event;
            }
            ++number;
        }
    }
}

}  // namespace
}  // namespace GUI
