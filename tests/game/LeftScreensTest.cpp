// After a tap, the player may go to another screen or lose the connection before the server
// answers. No answer takes him back. The tests tap the buttons of all screens that come after the
// login.
#include <map>
#include <set>

#include "app/GameWindows.h"
#include "game/events/shop/CExchangeDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/CSettingDlg.h"
#include "game/home/shared/Screens.h"
#include "game/social/CNewEmailDlg.h"
#include "game/stages/modes/CTiantiDlg.h"
#include "GUI/include/elements/Checkbox.h"
#include "GUI/include/elements/Editbox.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/WindowManager.h"
#include "tests/game/AllScreensTest.h"

namespace {

// The screens are split into this many parts, whose tests can run at the same time.
constexpr int Parts = 8;
constexpr int RowsOfAList = 8;

// Screens that an answer may open anywhere: rewards, purchases and notices. The last one is the
// home screen, which opens when the server sends the role again after the purchase of a card.
const std::set<std::string> News = {"itemreward",      "heronine",    "militaryinformation",
                                    "stagerewarditem", "messagetips", "maininterfaceone"};

// Screens that may be open after the connection is back: those of the home screen, and
// "militarystrong", which stays open and refreshes itself.
const std::set<std::string> Kept = {"maincontrol", "topcontrol", "messagetips", "maininterfaceone",
                                    "militarystrong"};

template <class Goal, class Otherwise> void GoTo() {
    if (Goal::m_sSingletonDlg)
        Show<Otherwise>();
    else
        Show<Goal>();
}

struct Departure {
    const char* name;
    void (*leave)();  // null: the connection is lost
};

void PrintTo(const Departure& departure, std::ostream* output) {
    *output << departure.name;
}

constexpr Departure Departures[] = {
    {"Home", GoTo<CMainInterfaceNewDlg, CNewEmailDlg>},
    {"ToAScreenThatAsksToo", GoTo<CTiantiDlg, CExchangeDlg>},
    {"ToTheSettings", GoTo<CSettingDlg, CNewEmailDlg>},
    {"WithTheConnection", nullptr},
};

class LeftScreensTest : public AllScreensTest,
                        public testing::WithParamInterface<std::tuple<Departure, int>> {
protected:
    using Taps = std::vector<std::string>;
    using Names = std::set<std::string>;

    LeftScreensTest() { AllowMissing(); }

    static Names OpenScreens() {
        Names open;
        for (const Screen& screen : AllScreens())
            if (screen.isOpen()) open.insert(screen.layout);
        return open;
    }

    // Opens the screen and taps these buttons. Returns false when they open or close a screen.
    bool Open(const Screen& screen, const Taps& taps) {
        if (GetGameApplication()->GetGameState() != CGameApplication::StateWorld) Enter("master");
        // Departures may lead to these two screens, so they must not be open before.
        CSettingDlg::CloseDialog();
        CNewEmailDlg::CloseDialog();
        OpenScreen(screen);
        Frames(3);
        const Names open = OpenScreens();
        for (const std::string& button : taps) Press(button);
        return OpenScreens() == open;
    }

    static const GUI::String* TapEvent(const GUI::Window& window) {
        for (const GUI::String* event :
             {&GUI::PushButton::EventClicked, &GUI::GroupButton::EventSelectStateChanged,
              &GUI::Checkbox::EventCheckStateChanged, &GUI::Window::EventMouseClick})
            if (window.isEventPresent(*event)) return event;
        return nullptr;
    }

    // Some buttons send no request while a text box is empty.
    static void FillTextBoxes() {
        for (const auto& window : app::windows::visible())
            if (auto* const box = dynamic_cast<GUI::Editbox*>(
                    GUI::WindowManager::getSingleton().findWindow(window.name)))
                box->setText("123");
    }

    void Press(const std::string& name) {
        GUI::Window* const window = GUI::WindowManager::getSingleton().findWindow(name);
        if (!window || window->isDisabled() || !TapEvent(*window)) return;
        GUI::MouseEventArgs args(window);
        window->fireEvent(*TapEvent(*window), args);
        Frames(2);
    }

    // Returns the buttons that a finger can tap and that are not yet in `known`, and adds them
    // there. Leaves out the later rows of long lists, and the buttons of maincontrol and topcontrol
    // unless `screen` is that bar.
    static Taps NewButtons(const Screen& screen, std::map<std::string, int>& known) {
        Taps buttons;
        for (const auto& window : app::windows::visible()) {
            const std::string dialog = window.name.substr(0, window.name.find('/'));
            if (dialog != screen.layout && (dialog == "maincontrol" || dialog == "topcontrol"))
                continue;
            const auto* const button = GUI::WindowManager::getSingleton().findWindow(window.name);
            if (window.depth < 2 || !button || button->isDisabled() || !TapEvent(*button)) continue;
            const std::string obstacle = app::windows::obstacle(window.name);
            if (!obstacle.empty() && obstacle != "is out of view") continue;
            if (known[window.name + " " + WithoutDigits(window.text)]++ > 0) continue;
            if (known[WithoutDigits(window.name)]++ < RowsOfAList) buttons.push_back(window.name);
        }
        return buttons;
    }

    void TapAndLeave(const std::string& button) {
        FillTextBoxes();
        SetAnswers(Answers::Held);
        Press(button);
        const Names before = OpenScreens();
        if (const auto leave = std::get<Departure>(GetParam()).leave) {
            leave();
            Frames();
        } else {
            SetAnswers(Answers::On);
            Reconnect();
            for (const std::string& layout : OpenScreens())
                EXPECT_TRUE(Kept.count(layout)) << layout << " has stayed";
        }
        const Names left = OpenScreens();
        SetAnswers(Answers::On);
        Frames(3);
        const Names now = OpenScreens();
        bool isNews = false;  // news may open as a page, which closes others
        for (const std::string& layout : now) {
            if (left.count(layout)) continue;
            EXPECT_TRUE(News.count(layout)) << layout << " has opened";
            isNews = true;
        }
        for (const std::string& layout : left)
            EXPECT_TRUE(isNews || now.count(layout) || before.count(layout))
                << layout << " has closed";
    }

    // Taps the buttons of the screen, also those that appear after one or two other taps. Leaves
    // the screen after each button.
    void TapAll(const Screen& screen) {
        std::map<std::string, int> known;
        std::vector<Taps> ways{{}};
        for (size_t i = 0; i < ways.size(); ++i) {
            const Taps way = ways[i];
            if (!Open(screen, way)) continue;
            Taps buttons = NewButtons(screen, known);
            if (way.empty()) buttons.insert(buttons.begin(), "nothing");
            for (const std::string& button : buttons) {
                SCOPED_TRACE(testing::PrintToString(way) + ", " + button);
                Open(screen, way);
                TapAndLeave(button);
                if (way.size() == 2) continue;
                ways.push_back(way);
                ways.back().push_back(button);
            }
        }
    }
};

TEST_P(LeftScreensTest, StayClosed) {
    for (size_t i = std::get<int>(GetParam()); i < AllScreens().size(); i += Parts) {
        SCOPED_TRACE(AllScreens()[i].layout);
        TapAll(AllScreens()[i]);
    }
}

INSTANTIATE_TEST_SUITE_P(All, LeftScreensTest,
                         testing::Combine(testing::ValuesIn(Departures), testing::Range(0, Parts)),
                         [](const auto& test) {
                             return std::get<Departure>(test.param).name +
                                    std::to_string(std::get<int>(test.param));
                         });

}  // namespace
