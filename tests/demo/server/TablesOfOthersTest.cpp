// Empties the demo's tables one at a time. The server must still run, and log which table has no
// records.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "demo/server/World.h"
#include "protocols/Role.h"
#include "tests/demo/ServerTest.h"
#include "tests/protocols/Filled.h"
#include "tests/TemporaryFolder.h"

namespace server {
namespace {

namespace fs = std::filesystem;

const fs::path Folder = BINARY_DIR "/demo/artres/config/autoconfig";

// The demo's tables, one of them without records.
class Tables {
public:
    explicit Tables(const fs::path& emptied) {
        for (const auto& file : fs::directory_iterator(Folder))
            if (file.path().filename() != emptied)
                fs::create_symlink(file.path(), folder_.path / file.path().filename());
        std::ofstream(folder_.path / emptied) << "<root></root>";
        mounts_.ParseMountElement(L"/config", folder_.path.wstring(), L"", 0);
        XMLCONFIG::Initialize(L"/config", L"");
    }
    ~Tables() { XMLCONFIG::Uninitialize(); }

private:
    TemporaryFolder folder_;
    PFSX::CMountManager mounts_;
};

// For each of three accounts, enters the world with the account's first role, sends a request of
// every kind, and lets a day pass.
void playAll() {
    World world;
    for (const char* account : {"novice", "veteran", "master"}) {
        const std::vector<Player*> own = rolesOf(world, account);
        if (own.empty()) continue;
        Client client(world, account, [](const aio::Protocol&) {});
        CEnterWorld entry;
        entry.roleId = own.front()->role.roleId;
        client.receive(entry);
        for (const MessageKind& kind : messageKinds()) {
            if (!kind.isRequest()) continue;
            FieldValues values;
            client.receive(*kind.make(values, nullptr));
        }
        world.advanceTo(world.now() + World::Day);
    }
}

TEST(TablesOfOthersTest, TheServerGoesOnWithoutAnyOfThemAndSaysWhichOne) {
    for (const auto& file : fs::directory_iterator(Folder)) {
        const std::string table = file.path().stem();
        if (table == "dravel.gsp.message.ctishimessage") continue;  // the server does not read it
        SCOPED_TRACE(table);
        const Tables tables(file.path().filename());
        testing::internal::CaptureStderr();
        EXPECT_NO_THROW(playAll());
        std::string log = testing::internal::GetCapturedStderr();
        EXPECT_THAT(log, testing::Not(testing::HasSubstr("failed")));
        // The log names tables in mixed case, but `table` is in lower case.
        std::transform(log.begin(), log.end(), log.begin(), ::tolower);
        EXPECT_THAT(log, testing::HasSubstr("the table " + table + " has no records"));
    }
}

}  // namespace
}  // namespace server
