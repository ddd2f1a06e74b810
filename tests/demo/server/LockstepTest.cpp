/*
 * Checks that Lockstep answers each input line with one output line, and that an error logged
 * during a step appears in the answer to that step only.
 */
#include "demo/server/Lockstep.h"

#include <gtest/gtest.h>

#include <sstream>

#include "platform/Log.h"

namespace server {
namespace {

TEST(LockstepTest, EachAnswerHasTheErrorsThatCameSinceTheLast) {
    std::istringstream input("100 0 -1 0\n200 0 -1 0\n300 0 -1 0\n");
    std::ostringstream output;
    Lockstep().run(input, output, [](int64_t time) {
        if (time == 200) platform::log(platform::LogPriority::Error, "server", "the well is dry");
    });
    EXPECT_EQ(output.str(), "-1 \n-1 the well is dry\n-1 \n");
}

}  // namespace
}  // namespace server
