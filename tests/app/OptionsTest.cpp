/*
 * Checks how readOptions builds an Options from a list of arguments, a default resource folder and
 * the environment, and how screenWithin sizes the screen for the room it gets. The fixture makes a
 * temporary folder that holds the mount file, so a test can pass a good resource folder or make a
 * bad one inside it. Bad input has to end in an OptionError whose message contains a given text.
 */
#include "app/Options.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "tests/TemporaryFolder.h"

namespace app {
namespace {

namespace fs = std::filesystem;

class OptionsTest : public testing::Test {
protected:
    OptionsTest() {
        fs::create_directories(folder / "artres/cfg");
        std::ofstream(folder / "artres/cfg/mount_ios.xml") << "<mount/>";
    }

    // Has to stand before folder: members are initialised in this order, and folder is taken from
    // it.
    const TemporaryFolder temporary;
    const fs::path folder = temporary.path;
};

TEST_F(OptionsTest, ReadsEachOption) {
    Options options = readOptions({}, folder);
    EXPECT_EQ(options.resources, folder);
    EXPECT_FALSE(options.screen);
    EXPECT_EQ(options.account, "");
    EXPECT_FALSE(options.headless);

    // The session comes from the environment, not from an argument. The variable is unset after
    // the call so that later tests in this process do not see it.
    setenv("DRAVEL_SESSION", "secret", 1);
    options = readOptions({"--screen", "1080x1920", "--headless", "--account", "Ann", "--play",
                           "demo.play", "--resources", folder, "--delay", "500"},
                          "/elsewhere");
    unsetenv("DRAVEL_SESSION");
    EXPECT_EQ(options.resources, folder);
    EXPECT_EQ(options.screen.value().width, 1080);
    EXPECT_EQ(options.screen.value().height, 1920);
    EXPECT_EQ(options.account, "Ann");
    EXPECT_EQ(options.session, "secret");
    EXPECT_EQ(options.playScript, "demo.play");
    EXPECT_TRUE(options.headless);
    EXPECT_EQ(options.delay.count(), 500);
}

TEST_F(OptionsTest, MakesTheResourceFolderAbsolute) {
    EXPECT_EQ(readOptions({"--resources", "." / fs::relative(folder)}, "").resources, folder);
}

TEST(ScreenSize, FitsTheDisplayAndKeepsItsShape) {
    const struct {
        // In 1366x688 the height decides: 688 * 2 / 3 gives the width 458, and 458 * 3 / 2 the
        // height 687. The first room could hold 720x1080, but the screen stays at 640x960.
        ScreenSize room, screen;
    } cases[] = {{{1920, 1080}, {640, 960}}, {{1366, 688}, {458, 687}}, {{500, 2000}, {500, 750}}};
    for (const auto& [room, screen] : cases) {
        EXPECT_EQ(screenWithin(room.width, room.height).width, screen.width);
        EXPECT_EQ(screenWithin(room.width, room.height).height, screen.height);
    }
}

TEST_F(OptionsTest, SaysWhatIsWrong) {
    fs::create_directories(folder / "empty");
    const struct {
        std::vector<std::string> arguments;
        // What the message must contain. For the size "640" that is "640x960", which is not among
        // the arguments.
        std::string named;
    } cases[] = {
        {{"--windowed"}, "--windowed"},
        {{"demo"}, "demo"},
        {{"--play"}, "--play"},
        {{"--screen", "640"}, "640x960"},
        {{"--screen", "0x960"}, "0x960"},
        {{"--screen", "640x960x2"}, "640x960x2"},
        {{"--screen", "99999999999x1"}, "99999999999x1"},
        {{"--delay", "-1"}, "-1"},
        {{"--delay", "0.5"}, "0.5"},
        {{"--resources", folder / "missing"}, "missing"},
        {{"--resources", folder / "empty"}, "mount_ios.xml"},
    };
    for (const auto& test : cases) {
        try {
            readOptions(test.arguments, folder);
            ADD_FAILURE() << "accepted " << test.arguments.back();
        } catch (const OptionError& error) {
            EXPECT_NE(std::string(error.what()).find(test.named), std::string::npos)
                << error.what();
        }
    }
}

}  // namespace
}  // namespace app
