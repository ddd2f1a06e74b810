/*
 * Reads a server list with good and bad ports and checks that the bad ones lose no entry but are
 * named in the log, one line for each.
 */
#include "game/shell/login/ServerList.h"

#include <gmock/gmock.h>

#include "tests/pfs/Sandbox.h"

namespace {

using ServerListTest = PFS::Sandbox;

TEST_F(ServerListTest, APortThatIsNoneIsNamedInTheLog) {
    std::string list;
    for (const char* port : {"1", "65535", "65536", "0", "-5", "93l0", "game", ""})
        list +=
            "<server servername=\"Ada\" ip=\"a\" ip2=\"b\" port=\"" + std::string(port) + "\"/>";
    WriteDisk("serverconfig.xml", "<servers>" + list + "</servers>");
    ASSERT_TRUE(Mount(L"/cfg", Native()));
    testing::internal::CaptureStderr();
    const std::vector<ServerUnit> servers = ReadServerList();
    const std::string log = testing::internal::GetCapturedStderr();
    ASSERT_EQ(servers.size(), 8u);
    EXPECT_EQ(servers[0].host, "a");
    EXPECT_EQ(servers[0].secondHost, "b");
    // Without the quotes "0" would be found in "93l0" and the empty port in any log.
    for (const char* port : {"65536", "0", "-5", "93l0", "game", ""})
        EXPECT_THAT(log, testing::HasSubstr("\"" + std::string(port) + "\""));
    // Ports 1 and 65535 add no line.
    EXPECT_EQ(std::count(log.begin(), log.end(), '\n'), 6);
}

}  // namespace
