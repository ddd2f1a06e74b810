/*
 * Checks who hears a notification when subscriptions begin and end around it. The callbacks append
 * words to one string, whose address also serves as the object that is posted.
 */
#include "platform/NotificationCenter.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

TEST(NotificationCenter, CallsWhoIsSubscribedAtThatMoment) {
    NotificationCenter center;
    std::string heard;
    NotificationCenter::Subscription late;
    auto second = center.subscribe("foreground", [&](void*) { heard += "never "; });
    const auto first = center.subscribe("foreground", [&](void* object) {
        heard += object == &heard ? "first " : "other ";
        // This subscribes while the notification is being delivered. The new callback must not be
        // called in that round, only from the next post on. The check keeps the second post from
        // subscribing again.
        if (!late) late = center.subscribe("foreground", [&](void*) { heard += "late "; });
    });
    const auto third = center.subscribe("foreground", [&](void*) { heard += "third "; });
    // Letting go of the subscription ends it, so "never" is not heard.
    second.reset();

    center.post("foreground", &heard);
    center.post("unknown");
    EXPECT_EQ(heard, "first third ");
    center.post("foreground");
    EXPECT_EQ(heard, "first third other third late ");
}

}  // namespace
}  // namespace platform
