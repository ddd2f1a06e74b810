/*
 * Checks how the engine runs tasks in its network thread and waiting work beside it. Such work
 * returns a function, its rest, which the engine runs in the network thread. Promises and futures
 * show what ran and where.
 */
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
    engine.startup();  // both tasks are in the queue already
    EXPECT_EQ(done.get_future().wait_for(std::chrono::seconds(10)), std::future_status::ready);
}

TEST(Engine, WorkThatWaitsHoldsUpNoOtherTask) {
    aio::Engine engine;
    engine.startup();
    std::promise<void> answer;
    std::promise<std::thread::id> other, rest;
    // Blocks until the test gives the answer below, so the task queued after it can only finish if
    // this work runs in another thread.
    engine.runAside([&rest, answered = answer.get_future().share()] {
        answered.wait();
        return [&rest] { rest.set_value(std::this_thread::get_id()); };
    });
    engine.run([&] { other.set_value(std::this_thread::get_id()); });
    auto networkThread = other.get_future();
    EXPECT_EQ(networkThread.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    answer.set_value();
    EXPECT_EQ(rest.get_future().get(), networkThread.get());
}

TEST(Engine, EndsWithoutTheWorkThatWaitsAndDropsItsRest) {
    std::promise<void> answer;
    // The promise belongs to the work and its rest alone. When both are dropped unrun, the promise
    // is broken and get() throws.
    auto ran = std::make_shared<std::promise<void>>();
    auto outcome = ran->get_future();
    {
        aio::Engine engine;
        engine.startup();
        engine.runAside([ran = std::move(ran), answered = answer.get_future().share()] {
            answered.wait_for(std::chrono::seconds(10));
            return [ran] { ran->set_value(); };
        });
    }
    // The engine is gone by now although the answer was not given.
    EXPECT_EQ(outcome.wait_for(std::chrono::seconds(0)), std::future_status::timeout);
    answer.set_value();
    EXPECT_THROW(outcome.get(), std::future_error);  // the returned function never ran
}

}  // namespace
