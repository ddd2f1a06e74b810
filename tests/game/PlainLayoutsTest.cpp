// Every screen that comes after the login opens, and no press of a button there causes an error,
// even if the layouts lack the windows that dialogs can do without, and use other window types than
// the demo's.
#include <regex>

#include "app/GameWindows.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/PushButton.h"
#include "tests/game/AllScreensTest.h"
#include "tests/game/OtherLayouts.h"

namespace {

// Patterns for windows that a layout may lack, since no dialog needs them.
constexpr const char* Extras[] = {
    "battlereward2/case/case3",
    "battlereward2?/growing",
    "(sumaddcashitem|leijixiaohao)/mark",
    "maininterface/case/duizhang/dengji(shuzi)?.",
    "maininterface/case/zhanli",
    "militaryinfo/infoback/fang",
    "militaryinformation/fang",
    "militarystrong/case/fang",
    "roleinformation/case/headback/list/chosen",
    "setting/case/role",
    "suipian/case1/huanyipi",
    "(tanxian|zhanmo)/huoli",
    "teamoperation/fujiang./lock",
    "xuezhan/caseback/case4/fangtext",
    "xuezhan/case/image/buff/fangyu(text|tisheng)",
    "zhenying/case/former",
    "zhenying/case/image/weikaiqi/flag/bigicon",
    "zhenying/case/image/zhandou/zimage/(shuxingpanel/)?fangyu(text)?",
    "zhenyingchoose/case/image/faction./check",
    "zhenyingchoosenew/case/image/(flagback|zhenyingicons)/camp.(bonus)?",
};

// Window types of the demo's layouts, as patterns, and the type that other layouts may use instead.
constexpr struct {
    const char* ours;
    const char* others;
} Kinds[] = {
    {"Heading", "Pane"},
    {"Button|SmallButton|SecondaryButton|SmallSecondaryButton", "CardButton"},
};

std::string OfOtherKind(const std::string& type) {
    for (const auto& kind : Kinds)
        if (std::regex_match(type, std::regex("GameLook/(" + std::string(kind.ours) + ")")))
            return std::string("GameLook/") + kind.others;
    return type;
}

// Replaces the window types, and drops the properties that the new type lacks.
std::string WithOtherKinds(const std::string& layout) {
    static const std::regex Part("<Window Type=\"([^\"]*)\"|<Property Name=\"([^\"]*)\"[^>]*/>");
    std::string changed, type;
    auto rest = layout.cbegin();
    for (std::sregex_iterator it(layout.begin(), layout.end(), Part), end; it != end; ++it) {
        changed.append(rest, (*it)[0].first);
        rest = (*it)[0].second;
        if ((*it)[1].matched) {
            type = OfOtherKind((*it)[1]);
            changed += "<Window Type=\"" + type + "\"";
        } else if (HasProperty(type, (*it)[2])) {
            changed += (*it)[0];
        }
    }
    return changed.append(rest, layout.cend());
}

// Gives the extras other names, so that dialogs do not find them. They stay in their places, with
// the windows inside them.
void HideExtras(OtherLayouts::Texts& texts) {
    for (const std::string extra : Extras) {
        const std::regex name(" Name=\"(" + extra + ")\"");
        bool isKnown = false;
        for (auto& [file, text] : texts) {
            const std::string plain = std::regex_replace(text, name, " Name=\"other/$1\"");
            isKnown |= plain != text;
            text = plain;
        }
        EXPECT_TRUE(isKnown) << extra;
    }
}

class PlainLayoutsTest : public AllScreensTest, public testing::WithParamInterface<size_t> {
protected:
    static constexpr size_t Shares = 4;

    PlainLayoutsTest() : AllScreensTest(AtTheLogin) {}
    ~PlainLayoutsTest() override { CDialog::m_pageNum = 0; }

    void OpenInTheWorld(const Screen& screen) {
        if (GetGameApplication()->GetGameState() != CGameApplication::StateWorld) {
            Enter("master");
            layouts_.use();
        }
        OpenScreen(screen);
    }

    // Clicks the window, even if another one covers it. Does nothing if it is gone, disabled or
    // without listeners.
    void Press(const std::string& name) {
        GUI::Window* const window = GUI::WindowManager::getSingleton().findWindow(name);
        if (!window || window->isDisabled()) return;
        GUI::MouseEventArgs args(window);
        for (const GUI::String& event :
             {GUI::PushButton::EventClicked, GUI::GroupButton::EventSelectStateChanged,
              GUI::Window::EventMouseClick}) {
            if (!window->isEventPresent(event)) continue;
            window->fireEvent(event, args);
            return Frames(3);
        }
    }

private:
    const OtherLayouts layouts_{[](OtherLayouts::Texts& texts) {
        HideExtras(texts);
        for (auto& [file, text] : texts) text = WithOtherKinds(text);
    }};
};

// This test runs four times, each time with another quarter of the screens.
TEST_P(PlainLayoutsTest, EveryScreenOpensAndItsButtonsAnswer) {
    for (size_t place = GetParam(); place < AllScreens().size(); place += Shares) {
        const Screen& screen = AllScreens()[place];
        SCOPED_TRACE(screen.layout);
        EXPECT_NO_THROW(OpenInTheWorld(screen));
        for (const auto& window : app::windows::visible()) {
            SCOPED_TRACE(window.name);
            EXPECT_NO_THROW({
                if (!screen.isOpen() || IsInBattle()) OpenInTheWorld(screen);
                Press(window.name);
            });
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Each, PlainLayoutsTest, testing::Range<size_t>(0, 4));

}  // namespace
