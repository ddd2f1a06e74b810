// Layouts of others hold the windows that the dialogs need, and not always what ours have beyond
// them. With any such layout every screen opens, and its buttons answer.
#include <regex>

#include "app/GameWindows.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "pfs/CEnv.h"
#include "tests/game/AllScreensTest.h"
#include "tests/TemporaryFolder.h"

namespace {

// The windows that the dialogs know and can do without, as patterns.
constexpr const char* Extras[] = {
    "battlereward2/case/case3",
    "(sumaddcashitem|leijixiaohao)/mark",
    "maininterface/case/duizhang/dengji(shuzi)?.",
    "maininterface/case/zhanli",
    "militaryinfo/infoback/fang",
    "militaryinformation/fang",
    "militarystrong/case/fang",
    "roleinformation/case/headback/list/chosen",
    "setting/case/role",
    "suipian/case1/huanyipi",
    "teamoperation/fujiang./lock",
    "xuezhan/caseback/case4/fangtext",
    "xuezhan/case/image/buff/fangyu(text|tisheng)",
    "zhenying/case/former",
    "zhenying/case/image/weikaiqi/flag/bigicon",
    "zhenying/case/image/zhandou/zimage/(shuxingpanel/)?fangyu(text)?",
    "zhenyingchoose/case/image/faction./check",
    "zhenyingchoosenew/case/image/(flagback|zhenyingicons)/camp.(bonus)?",
};

class PlainLayoutsTest : public AllScreensTest {
protected:
    // An extra that is named otherwise stays in its place, with what stands in it.
    PlainLayoutsTest() : AllScreensTest(AtTheLogin) {
        PFS::CEnv::Mount(L"/plain", folder_.path.wstring(), PFS::FS_NATIVE, 0);
        std::map<std::string, std::string> layouts;
        for (const auto& file :
             std::filesystem::directory_iterator(BINARY_DIR "/demo/artres/layouts"))
            layouts[file.path().filename()] = bytesOf(file.path());
        for (const std::string extra : Extras) {
            const std::regex name(" Name=\"(" + extra + ")\"");
            bool isKnown = false;
            for (auto& [file, text] : layouts) {
                const std::string plain = std::regex_replace(text, name, " Name=\"other/$1\"");
                isKnown |= plain != text;
                text = plain;
            }
            EXPECT_TRUE(isKnown) << extra;
        }
        for (const auto& [file, text] : layouts) std::ofstream(folder_.path / file) << text;
    }
    ~PlainLayoutsTest() override {
        CDialog::m_pageNum = 0;
        PFS::CEnv::Unmount(L"/plain", false);
    }

    void OpenInTheWorld(const Screen& screen) {
        if (GetGameApplication()->GetGameState() != CGameApplication::GS_WORLD) {
            Enter("master");
            GUI::System::getSingleton().getResourceProvider()->setResourceGroupDirectory("layouts",
                                                                                         "/plain/");
        }
        OpenScreen(screen);
    }

    // Clicks it, whatever covers it. Does nothing when it has gone or nobody listens.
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
    TemporaryFolder folder_;
};

TEST_F(PlainLayoutsTest, EveryScreenOpensAndItsButtonsAnswer) {
    for (const Screen& screen : AllScreens()) {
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

}  // namespace
