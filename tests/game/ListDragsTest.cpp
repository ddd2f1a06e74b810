// A finger drags the lists of all screens that come after the login.
#include <map>

#include "app/GameWindows.h"
#include "game/home/shared/Screens.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "tests/game/AllScreensTest.h"

namespace {

using GUI::Vector2;
using platform::Finger;

constexpr float Slop = 40;  // pixels after which every drag has begun

// Records all clicks, also those that no dialog handles.
class Clicks {
public:
    Clicks() {
        for (const char* event :
             {"PushButton/Clicked", "Window/MouseClick", "Checkbox/CheckStateChanged",
              "RadioButton/SelectStateChanged", "GroupButton/SelectStateChanged"})
            connections_.emplace_back(GUI::GlobalEventSet::getSingleton().subscribeEvent(
                event, {&Clicks::OnClick, this}));
    }
    std::string Take() { return std::exchange(clicked_, ""); }

private:
    bool OnClick(const GUI::EventArgs& e) {
        clicked_ += static_cast<const GUI::WindowEventArgs&>(e).window->getName().c_str();
        clicked_ += " ";
        return false;
    }

    std::string clicked_;
    std::list<GUI::Event::ScopedConnection> connections_;
};

struct List {
    GUI::WindowRef<> window;
    GUI::Scrollbar* bar;

    float Room() const { return bar->getDocumentSize() - bar->getPageSize(); }
    Vector2 Along(float way) const { return bar->isVertical() ? Vector2(0, way) : Vector2(way, 0); }

    // The topmost point on each kind of window in the list. From there, a finger that drags the
    // list up soon leaves the window.
    std::map<std::string, Vector2> Parts() const {
        constexpr float Step = 6;
        std::map<std::string, Vector2> parts;
        const GUI::Rect view = window->getInnerRectClipper();
        for (float y = view.d_top + 1; y < view.d_bottom; y += Step)
            for (float x = view.d_left + 1; x < view.d_right; x += Step) {
                const GUI::Window* const touched =
                    GUI::System::getSingleton().getTargetWindow({x, y}, false);
                if (touched && (touched == window.get() || touched->isAncestor(window.get())))
                    parts.emplace(WithoutDigits(touched->getName().c_str()), Vector2(x, y));
            }
        return parts;
    }
};

class ListDragsTest : public AllScreensTest {
protected:
    // All visible lists, each with the scrollbar of the direction in which a finger drags it.
    static std::vector<List> Lists() {
        std::vector<List> lists;
        for (const auto& visible : app::windows::visible()) {
            GUI::Window* const window = GUI::WindowManager::getSingleton().findWindow(visible.name);
            GUI::Scrollbar* bar = nullptr;
            if (const auto* pane = dynamic_cast<const GUI::ScrollablePane*>(window))
                bar = pane->getActiveScrollbar();
            else if (const auto* text = dynamic_cast<const GUI::RichEditbox*>(window))
                bar = text->getVertScrollbar();
            if (bar) lists.push_back({window, bar});
        }
        return lists;
    }

    static std::vector<std::string> Tabs(bool chosen) {
        std::vector<std::string> tabs;
        for (const auto& visible : app::windows::visible()) {
            const GUI::Window* const window =
                GUI::WindowManager::getSingleton().findWindow(visible.name);
            const auto* const tab = dynamic_cast<const GUI::GroupButton*>(window);
            if (!tab && window->getType() != "GameLook/PageButton") continue;
            // These tabs open other pages.
            if (visible.name.rfind("maincontrol/", 0) == 0) continue;
            if ((tab ? tab->isSelected() : window->isDisabled()) == chosen)
                tabs.push_back(visible.name);
        }
        return tabs;
    }
    static std::map<std::string, float> Places() {
        std::map<std::string, float> places;
        for (const List& list : Lists())
            places[list.window->getName().c_str()] = list.bar->getScrollPosition();
        return places;
    }
    void TapAtOnce(const std::string& name) {
        const GUI::Rect area = WindowOf(name).getUnclippedOuterRect();
        const auto [x, y] = area.getCentre();
        Touch(Finger::Down, x, y);
        Frames();
        Touch(Finger::Up, x, y);
        Frames();
    }

    // Sends touches as a phone does: two moves in each frame of the swipe, then one in each frame
    // in which the finger rests. The release comes a frame after the last move.
    void Swipe(const Vector2& from, const Vector2& way, int frames, int framesAtRest = 0) {
        Touch(Finger::Down, from.d_x, from.d_y);
        for (int move = 1; move <= 2 * frames; ++move) {
            const Vector2 at = from + way * (float(move) / float(2 * frames));
            Touch(Finger::Moved, at.d_x, at.d_y);
            if (move % 2 == 0) Frames();
        }
        const Vector2 end = from + way;
        for (int frame = 0; frame < framesAtRest; ++frame) {
            Touch(Finger::Moved, end.d_x + float(frame % 2), end.d_y + float(frame % 3));
            Frames();
        }
        Touch(Finger::Up, end.d_x, end.d_y);
        Frames();
    }

    void ExpectToFollow(const List& list, const Vector2& from, float way, int frames) {
        list.bar->Stop();
        list.bar->setScrollPosition(0);
        Swipe(from, list.Along(-way), frames, 10);
        const float moved = list.bar->getScrollPosition();
        EXPECT_GE(moved, std::min(way - Slop, list.Room())) << "of " << way;
        EXPECT_LE(moved, way + 2);
        Frames(3);
        EXPECT_EQ(list.bar->getScrollPosition(), moved) << "it does not rest";
    }

    // Swipes the list, which must glide on or reach its end. While it glides, a touch must stop it.
    // The swipe begins beside `from`, because a second touch at the same place could make a double
    // click.
    void ExpectToFly(const List& list, const Vector2& from) {
        list.bar->setScrollPosition(0);
        Swipe(from + list.Along(Slop), list.Along(-100), 4);
        const float released = list.bar->getScrollPosition();
        Frames(3);
        const float flying = list.bar->getScrollPosition();
        EXPECT_GT(flying, std::min(released, list.Room() - 1));
        if (!list.bar->isSliding()) return;
        Touch(Finger::Down, from.d_x, from.d_y);
        Frames(3);
        Touch(Finger::Up, from.d_x, from.d_y);
        EXPECT_EQ(list.bar->getScrollPosition(), flying) << "a touch does not stop it";
    }

    // Whether something was clicked, which also fails the test. The click may have deleted the
    // list.
    bool HasClicked() {
        Wait(MillisecondsToClick);
        const std::string clicked = clicks_.Take();
        EXPECT_EQ(clicked, "");
        return !clicked.empty();
    }

    // Calls `trial` for each list that can scroll by `leastRoom` pixels, with a point on each kind
    // of window in it. When a trial returns false, the rest of this list is left out.
    void TryLists(float leastRoom, const std::function<bool(const List&, const Vector2&)>& trial) {
        for (const Screen& screen : AllScreens()) {
            ForgetSent();
            OpenScreen(screen);
            Wait(MillisecondsToSlideIn);
            clicks_.Take();
            for (const List& list : Lists()) {
                if (!list.window || list.Room() < leastRoom) continue;
                const std::string name = list.window->getName().c_str();
                if (!tried_.insert(name).second) continue;
                for (const auto& [part, from] : list.Parts()) {
                    SCOPED_TRACE(screen.layout + ": " + name + ", from " + part);
                    if (!trial(list, from) || !list.window) break;
                }
            }
            screen.close();
        }
        EXPECT_GT(tried_.size(), 40u);
    }

    Clicks clicks_;
    std::set<std::string> tried_;
};

TEST_F(ListDragsTest, EachListFollowsAFingerOnAnyPartOfIt) {
    TryLists(1, [&](const List& list, const Vector2& from) {
        for (const auto& [way, frames] : {std::pair(150.0F, 12), {50.0F, 5}, {90.0F, 3}}) {
            ExpectToFollow(list, from, way, frames);
            if (HasClicked()) return false;
        }
        ExpectToFly(list, from);
        return !HasClicked();
    });
}

TEST_F(ListDragsTest, EachListThatWasThrownToItsEndTakesTheNextTap) {
    TryLists(0, [&](const List& list, const Vector2& from) {
        list.bar->setScrollPosition(list.Room());
        Swipe(from + list.Along(60), list.Along(-100), 4);
        Frames();
        const GUI::Window* const touched = GUI::System::getSingleton().getTargetWindow(from, false);
        Touch(Finger::Down, from.d_x, from.d_y);
        EXPECT_EQ(GUI::Window::getCaptureWindow(), touched);
        Touch(Finger::Cancelled, from.d_x, from.d_y);
        return !HasClicked();
    });
}

TEST_F(ListDragsTest, EachListThatIsFilledAnewGoesOnWithTheFinger) {
    int filledAnew = 0;
    TryLists(1, [&](const List& list, const Vector2& from) {
        const auto moveTo = [&](float way) {
            const Vector2 at = from + list.Along(-way);
            Touch(Finger::Moved, at.d_x, at.d_y);
            Frames();
        };
        list.bar->setScrollPosition(0);
        Touch(Finger::Down, from.d_x, from.d_y);
        moveTo(40);
        const GUI::WindowRef<> held(GUI::Window::getCaptureWindow());
        MainRole().m_eventItemChange.Bingo();
        MainRole().m_eventStageChange.Bingo();
        SendAgain();
        Frames(3);
        if (list.window) {  // null if the answer has opened the dialog anew
            if (!held) ++filledAnew;
            const float position = list.bar->getScrollPosition();
            moveTo(70);
            EXPECT_NEAR(list.bar->getScrollPosition(), std::min(position + 30, list.Room()), 0.01F);
        }
        Touch(Finger::Up, from.d_x, from.d_y);
        return !HasClicked();
    });
    EXPECT_GT(filledAnew, 30);
}

// A tab shows its list at the same scroll position each time, even if the former tab's list was
// still gliding.
TEST_F(ListDragsTest, AnotherTabBeginsWhereItAlwaysDoesAndRests) {
    int thrown = 0;
    for (const Screen& screen : AllScreens()) {
        OpenScreen(screen);
        Wait(MillisecondsToSlideIn);
        const std::vector<std::string> chosen = Tabs(true);
        const auto choose = [&](const std::string& tab) {
            TapAtOnce(tab);
            Wait(MillisecondsToSlideIn);
            return Places();
        };
        for (const std::string& tab : chosen.empty() ? chosen : Tabs(false)) {
            SCOPED_TRACE(screen.layout + ": " + tab);
            const auto places = choose(tab);
            choose(chosen.front());
            for (const List& list : Lists()) {
                if (!list.window || list.Room() < 1) continue;
                const auto parts = list.Parts();
                if (parts.empty()) continue;
                list.bar->setScrollPosition(0);
                Swipe(parts.begin()->second + list.Along(60), list.Along(-100), 4);
                if (!list.bar->isSliding()) continue;
                ++thrown;
                EXPECT_EQ(choose(tab), places) << "after " << list.window->getName();
                choose(chosen.front());
            }
        }
        screen.close();
    }
    EXPECT_GT(thrown, 10);
}

}  // namespace
