// The demo's layouts: their pictures exist, and taps reach the right windows.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

#include "GUI/include/PropertyHelper.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "tests/game/DemoUi.h"

namespace {

class DemoLayouts : public testing::Test, protected DemoUi {
protected:
    static GUI::Window& sheet() { return *GUI::System::getSingleton().getGUISheet(); }

    // Puts the layout on the sheet, since tapped() searches from there. The window stays until it
    // is destroyed, so a later layout opens over an earlier one.
    static GUI::Window* open(const std::string& layout) {
        GUI::Window* const root = GUI::WindowManager::getSingleton().loadWindowLayout(layout);
        sheet().addChildWindow(root);
        return root;
    }

    // Gives an empty name when no child of the sheet takes the tap.
    static GUI::String tapped(float x, float y) {
        const GUI::Window* const window = sheet().getTargetChildAtPosition({x, y});
        return window ? window->getName() : GUI::String();
    }
};

TEST_F(DemoLayouts, AllLoadAndNamePicturesThatExist) {
    const std::regex picture("set:\\w+ image:\\w+");
    for (const auto& file :
         std::filesystem::directory_iterator(BINARY_DIR "/demo/artres/layouts")) {
        // This layout has the same windows as gallery.layout, which is checked.
        if (file.path().stem() == "gallerydisabled") continue;
        SCOPED_TRACE(file.path());
        // Destroys each layout at once, so its windows are gone before the next file is loaded.
        EXPECT_NO_THROW(
            GUI::WindowManager::getSingleton().destroyWindow(open(file.path().filename())));
        std::ifstream layout(file.path());
        std::smatch found;
        for (std::string line; std::getline(layout, line);) {
            // Looks at the first picture of a line; lines without one are skipped.
            if (!std::regex_search(line, found, picture)) continue;
            EXPECT_TRUE(GUI::PropertyHelper::stringToImage(found.str())) << found.str();
        }
    }
}

TEST_F(DemoLayouts, APageLeavesTheBarsFreeAndAPopupDoesNot) {
    open("modelpage.layout");
    // The empty names show that the page lets taps at the top and bottom through.
    EXPECT_EQ(tapped(320, 127), "");
    EXPECT_EQ(tapped(320, 861), "");
    EXPECT_EQ(tapped(420, 160), "modelpage") << "through a text";
    EXPECT_EQ(tapped(300, 148), "modelpage/souls") << "through a mark";

    // The page is still open below. The point (300, 148), which hit modelpage/souls before, now
    // has to reach the popup.
    open("modelpopup.layout");
    EXPECT_EQ(tapped(320, 127), "modelpopup");
    EXPECT_EQ(tapped(300, 148), "modelpopup");
}

}  // namespace
