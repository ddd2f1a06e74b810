#include "net/Engine.h"

#include <gtest/gtest.h>

#include <future>
#include <stdexcept>

namespace {

TEST(Engine, ATaskThatFailsLeavesTheOthers) {
    aio::Engine engine;
    std::promise<void> done;
    engine.run([] { throw std::runtime_error("on purpose"); });
    engine.run([&] { done.set_value(); });
    engine.startup();  // finds both at once
    EXPECT_EQ(done.get_future().wait_for(std::chrono::seconds(10)), std::future_status::ready);
}

}  // namespace
