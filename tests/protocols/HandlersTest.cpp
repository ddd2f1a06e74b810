/*
 * Tests which handlers a processed message reaches, and in which order. A handler stays bound
 * until its MessageBinding is reset. Where several handlers take part, they append letters to
 * called_, and arrive() returns the letters of one message.
 */
#include "protocols/Handlers.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "protocols/Role.h"

namespace dravel::gsp {
namespace {

class Handlers : public testing::Test {
protected:
    auto note(char name) {
        return [this, name](const SGameTime&) { called_ += name; };
    }
    std::string arrive() {
        called_.clear();
        SGameTime().Process(nullptr, 0);
        return called_;
    }

    std::string called_;
};

TEST_F(Handlers, AreCalledWithTheirMessageWhileTheyAreBound) {
    SGameTime message;
    message.time = 5;
    int64_t seen = 0;
    auto binding = onMessage<SGameTime>([&](const SGameTime& m) { seen = m.time; });
    message.Process(nullptr, 0);
    EXPECT_EQ(seen, 5);

    // The check at the end covers both cases: a message of another class, and one that comes after
    // reset().
    CGameTime().Process(nullptr, 0);
    binding.reset();
    message.time = 6;
    message.Process(nullptr, 0);
    EXPECT_EQ(seen, 5);
}

TEST_F(Handlers, MayUnbindThemselvesAndOthersWhileTheyAreCalled) {
    MessageBinding self, other;
    auto first = onMessage<SGameTime>(note('a'));
    // A string of 100 characters keeps them outside the string object, so destroying the handler
    // in reset() would free what it reads afterwards.
    self = onMessage<SGameTime>([&, text = std::string(100, 'x')](const SGameTime&) {
        self.reset();
        other.reset();
        called_ += text[99];  // the handler's own data lives until it returns
    });
    other = onMessage<SGameTime>(note('b'));
    auto last = onMessage<SGameTime>(note('c'));
    EXPECT_EQ(arrive(), "axc");
    EXPECT_EQ(arrive(), "ac");
}

TEST_F(Handlers, ThatFailKeepNothingFromTheOthers) {
    auto first = onMessage<SGameTime>(
        [](const SGameTime&) { throw std::runtime_error("expected by the test"); });
    auto second = onMessage<SGameTime>(note('b'));
    EXPECT_EQ(arrive(), "b");
}

TEST_F(Handlers, BoundDuringACallHearTheNextMessage) {
    MessageBinding inner;
    auto outer = onMessage<SGameTime>([&](const SGameTime&) {
        called_ += 'o';
        // Without this condition the second message would bind the inner handler anew.
        if (!inner) inner = onMessage<SGameTime>(note('i'));
    });
    auto last = onMessage<SGameTime>(note('l'));
    EXPECT_EQ(arrive(), "ol");
    EXPECT_EQ(arrive(), "oli");
}

}  // namespace
}  // namespace dravel::gsp
