// After another role has entered, the screens show nothing of the role before it.
#include <cstdlib>
#include <map>
#include <set>

#include "app/GameWindows.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/WindowManager.h"
#include "tests/game/AllScreensTest.h"

namespace {

// Collects the texts of the screens for each layout and compares them between visits of the same
// role.
class SecondRoleTest : public AllScreensTest {
protected:
    using Texts = std::set<std::string>;

    SecondRoleTest() : AllScreensTest(AtTheLogin) { AllowMissing(); }

    static std::string DialogOf(const std::string& window) {
        // A name without a slash is returned whole, because substr() accepts npos as a length.
        return window.substr(0, window.find('/'));
    }

    static std::vector<std::string> Tabs() {
        std::vector<std::string> tabs;
        for (const auto& window : app::windows::visible())
            if (FindTab(window.name) && DialogOf(window.name) != "maincontrol")
                tabs.push_back(window.name);
        // The first tab is repeated at the end, so that it is also seen after the others: tabs a
        // and b are visited as a, b, a.
        if (!tabs.empty()) tabs.push_back(tabs.front());
        return tabs;
    }
    static GUI::GroupButton* FindTab(const std::string& name) {
        // Null both for a window that no longer exists and for one of another type.
        return dynamic_cast<GUI::GroupButton*>(GUI::WindowManager::getSingleton().findWindow(name));
    }

    static bool IsTime(const std::string& text) {
        // Matches texts like 12:34:56, which differ between two visits just because time has
        // passed.
        return text.size() == 8 && text[2] == ':' && text[5] == ':';
    }

    // The texts of each screen, on all of its tabs.
    std::map<std::string, Texts> LookAtAll() {
        std::map<std::string, Texts> shown;
        for (const Screen& screen : AllScreens()) {
            srand48(0);  // so that random texts are the same each time
            try {
                OpenScreen(screen);
            } catch (const NothingToShow&) {
                continue;
            }
            // This also creates the layout's entry, which the test later looks up with at().
            Look(shown[screen.layout]);
            for (const std::string& name : Tabs()) {
                // Looked up by name again, since selecting an earlier tab may have removed this
                // one.
                GUI::GroupButton* const tab = FindTab(name);
                if (!tab) continue;
                tab->setSelected(true);
                Look(shown[screen.layout]);
            }
            screen.close();
        }
        return shown;
    }

    void Look(Texts& texts) {
        Frames(3);
        for (const auto& window : app::windows::visible())
            if (DialogOf(window.name) != "MessageTips" && !IsTime(window.text))
                texts.insert(window.name + " " + window.text);
    }

    // Without answers, a screen can show only what the game already holds, so anything left from
    // another role stays visible instead of being overwritten.
    std::map<std::string, Texts> LookBeforeTheServerAnswers() {
        SetAnswers(Answers::Off);
        const auto shown = LookAtAll();
        SetAnswers(Answers::On);
        return shown;
    }
};

TEST_F(SecondRoleTest, FindsNoMoreThanTheFirst) {
    Enter("veteran");
    const auto first = LookBeforeTheServerAnswers();
    Enter("master");
    // Answers are on here, so the screens fill with the second role's data before the first role
    // returns.
    LookAtAll();
    Enter("veteran");
    for (const auto& [layout, texts] : LookBeforeTheServerAnswers())
        for (const std::string& text : texts)
            EXPECT_TRUE(first.at(layout).count(text)) << layout << ": " << text;
}

}  // namespace
