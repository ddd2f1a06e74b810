// Tests two players on one server. Each player has a process and settings of his own.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <future>

#include "app/GameServer.h"
#include "app/OwnResources.h"
#include "tests/platform/Command.h"

namespace app {
namespace {

// Returns the program's output and its exit code.
std::string play(int port, const std::string& account, const std::string& lines) {
    const OwnResources resources(BINARY_DIR "/demo", port);
    const std::string folder = resources.folder(), script = folder + "/player.play";
    std::ofstream(script) << "include " SOURCE_DIR "/demo/scripts/common/enter.play\n" << lines;
    return platform::outputOf("'" BINARY_DIR "/dravel' --headless --resources '" + folder +
                              "' --account " + account + " --play '" + script +
                              "' 2>&1; echo exit $?");
}

constexpr const char* Inviter = R"(
tap maininterface/face1/liaotian
tap chat/chatcase/case/fayan
show typein/edit
type Anybody there? 你好
tap typein/case/enter
expect chat/chatcase/case/msglist *Old Tam:Here I am*

tap maincontrol/home
tap maininterface/face1/haoyou
tap msglist/msglistcase/case/typeid
type 100049
tap msglist/msglistcase/case/searchid
tap teamoperation/invite
tap teamoperation/sure
until 0frienditem 60
tap 0frienditem/back/msg
show typein/edit
type 只给你 Just for you
tap typein/case/enter
tip Your message is on its way.
)";

constexpr const char* Invited = R"(
tap topcontrol/di/di1/youjian
tap email/emailcase/back
tap maininterface/face1/liaotian
expect chat/chatcase/case/msglist *Rash Wat:Anybody there? 你好*
tap chat/chatcase/case/fayan
show typein/edit
type Here I am
tap typein/case/enter

tap maincontrol/home
tap maininterface/face1/haoyou
tap msglist/msglistcase/invite
until 3msgitem 60
expect 3msgitem/text Rash Wat would like to be your friend.
tap 3msgitem/go

until topcontrol/di/di1/n 60
tap topcontrol/di/di1/youjian
expect 0msgitem/text1 Rash Wat
expect 0msgitem/text 只给你 Just for you
)";

TEST(TwoPlayers, ChatInviteAndWriteToEachOther) {
    const OwnServer server(BINARY_DIR "/gameserver");
    // The scripts use the id of the veteran's role. This role gets the id 100049 if it is the first
    // to enter, so the veteran enters once before the novice.
    ASSERT_THAT(play(server.port(), "veteran", "until topcontrol"), testing::EndsWith("exit 0\n"));
    auto inviter = std::async(std::launch::async, play, server.port(), "novice", Inviter);
    EXPECT_THAT(play(server.port(), "veteran", Invited), testing::EndsWith("exit 0\n"));
    EXPECT_THAT(inviter.get(), testing::EndsWith("exit 0\n"));
}

}  // namespace
}  // namespace app
