/*
 * Checks that a server's name with square brackets appears unchanged in the login and server
 * dialogs, whether or not the layouts turn on the parsing of markup. A temporary folder takes the
 * place of /cfg and supplies a list with a single server.
 */
#include "game/shell/login/CSelectServers.h"

#include <gmock/gmock.h>

#include <regex>

#include "game/shell/login/CLoginDialog.h"
#include "tests/game/OtherLayouts.h"
#include "tests/game/ScreenTest.h"

namespace {

using CSelectServersTest = ScreenTest;

TEST_F(CSelectServersTest, TheNameOfAServerIsNoMarkupWithAnyLayout) {
    const TemporaryFolder settings;
    // The stream is a temporary, so the file is written and closed before the folder is mounted.
    std::ofstream(settings.path / "serverconfig.xml")
        << "<servers><server servername=\"[S1] Ada\" ip=\"127.0.0.1\" port=\"1\"/></servers>";
    PFS::CEnv::Unmount(L"/cfg", false);
    PFS::CEnv::Mount(L"/cfg", settings.path.wstring(), PFS::FS_NATIVE, 0);

    for (const char* parses : {"True", "False"}) {
        const OtherLayouts layouts([parses](OtherLayouts::Texts& texts) {
            // Matches the opening tag of each window, so the property can be inserted right behind
            // it.
            const std::regex window("(<Window Type=\"[^\"]*\" Name=\"[^\"]*\">)");
            const std::string property =
                std::string("<Property Name=\"TextParsingEnabled\" Value=\"") + parses + "\"/>";
            for (const char* file :
                 {"logindialog.layout", "selectserver.layout", "selectserveritem.layout"})
                texts[file] = std::regex_replace(texts[file], window, "$1" + property);
        });
        layouts.use();
        // Closed first so that the dialog is built from the altered layouts.
        CLoginDialog::CloseDialog();
        Open<CLoginDialog>();
        EXPECT_EQ(TextOf("logindialog/servername/Text"), "[S1] Ada") << parses;
        Open<CSelectServers>().SetLastSelectServer(L"[S1] Ada");
        EXPECT_EQ(TextOf("selectserver/imageback/new"), "[S1] Ada") << parses;
        EXPECT_TRUE(IsShown("logindialog")) << "it lies below";
        EXPECT_EQ(TextOf("0selectserveritem/num1"), "[S1] Ada") << parses;
        EXPECT_FALSE(IsShown("0selectserveritem/num2")) << "there is only one server";
        Tap("selectserver/imageback/new");
        EXPECT_FALSE(IsShown("selectserver")) << "the last server can be chosen again";
        OtherLayouts::useOurs();
    }
}

}  // namespace
