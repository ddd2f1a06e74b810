// Calls between the game and the platform's kit for accounts and purchases, in both directions.
#include "game/shell/ChannelPlatformInterface.h"

#include <gmock/gmock.h>

#include <cstring>

#include "game/shell/JavaText.h"
#include "platform/DesktopJava.h"
#include "tests/game/ScreenTest.h"

namespace {

constexpr const char* Proxy = "com/kestrom/orvel/dravel/JniProxy";

std::string heard;

// Each Name yields a function of its own, so the log tells which callback was called. OnResult<3>
// with code 256 and a context that points to '!' adds "3:256! ". The context is dereferenced, so
// it must point to a living char.
template <int Name> void OnResult(void* context, int32_t code) {
    heard += std::to_string(Name) + ":" + std::to_string(code) + *static_cast<char*>(context) + " ";
}

class ChannelPlatformTest : public testing::Test {
protected:
    ChannelPlatformTest() {
        heard.clear();
        // The callbacks are one object for the whole program. They are reset before
        // SetCallbackSelf, since a reset afterwards would wipe the context again. The members
        // below are initialized before this body runs, so channel and context can be used here.
        GetChannelPlatformCallbacks() = {};
        channel.SetCallbackSelf(&context);
    }

    const ChannelPlatformInterface& channel = GetChannelPlatformInterface();
    platform::DesktopJava java;
    char context = '!';
};

TEST_F(ChannelPlatformTest, TheLastLoginCallbackGetsTheResult) {
    const ChannelPlatformCallbacks& callbacks = GetChannelPlatformCallbacks();
    channel.Login(OnResult<1>);
    EXPECT_FALSE(callbacks.onLogined) << "Java has no login";

    for (const char* name : {"login", "changeAccount", "guestRegister"})
        java.add(Proxy, name, [name] { heard += std::string(name) + " "; });
    // Login and ChangeAccount share the slot onLogined, so callback 3 replaces callback 1. A
    // guest's registration has its own slot and keeps callback 2. The Java methods only log their
    // names; the results are delivered by hand below.
    channel.Login(OnResult<1>);
    channel.GuestRegister(OnResult<2>);
    channel.ChangeAccount(OnResult<3>);
    callbacks.onLogined(callbacks.context, 256);
    callbacks.onGuestRegistered(callbacks.context, 5);
    EXPECT_EQ(heard, "login guestRegister changeAccount 3:256! 2:5! ");
}

TEST_F(ChannelPlatformTest, TextsFitTheBuffer) {
    // The array is one byte longer than the size the channel knows. The 'x' in that extra byte
    // must survive, or a text was written past the end.
    char text[ChannelTextSize + 1] = "";
    text[ChannelTextSize] = 'x';
    channel.GetUserName(text);
    EXPECT_STREQ(text, "") << "Java has no such method";

    // One byte and then characters of two bytes fill the buffer exactly. When the single byte moves
    // to the end, the last character fits only in half.
    std::string name = "a";
    // In UTF-8 this makes 1 + 600 * 2 = 1201 bytes. One byte of the buffer is for the closing
    // zero, so the cut falls between two characters only while ChannelTextSize is even.
    for (int i = 0; i < 600; ++i) name += "\u00e4";
    // The lambda holds name by reference, so the change below reaches the next GetUserName without
    // another add.
    java.add(Proxy, "getUserName", [&] { return name; });
    channel.GetUserName(text);
    EXPECT_EQ(text, name.substr(0, ChannelTextSize - 1));
    name += name[0];
    name.erase(0, 1);
    channel.GetUserName(text);
    // One byte less than before: half a character is dropped, not copied.
    EXPECT_EQ(text, name.substr(0, ChannelTextSize - 2));
    EXPECT_EQ(text[ChannelTextSize], 'x');
}

TEST_F(ChannelPlatformTest, EachQuestionAndCallReachesItsOwnMethod) {
    const std::pair<const char*, void (*)(char*)> texts[] = {
        {"getSessionId", channel.GetSessionId},
        {"getUserName", channel.GetUserName},
        {"getUserID", channel.GetUserID},
        {"getPlatformID", channel.GetPlatformID},
        {"getChannelID", channel.GetChannelID},
        {"getPlatformCenterName", channel.GetPlatformCenterName},
        {"getPlatformForumName", channel.GetPlatformForumName},
        {"getPlatformFeedbackName", channel.GetPlatformFeedbackName},
    };
    // Each method answers with its own name, so two getters that were mixed up would show.
    for (const auto& text : texts)
        java.add(Proxy, text.first, [name = text.first] { return std::string(name); });
    for (const auto& [name, get] : texts) EXPECT_EQ(channelPlatformGetString(get), name);

    std::string asked;
    const std::pair<const char*, bool (*)()> questions[] = {
        {"isLogined", channel.IsLogined},
        {"isGuest", channel.IsGuest},
        {"hasPlatformCenter", channel.HasPlatformCenter},
        {"hasPlatformForum", channel.HasPlatformForum},
        {"hasFeedback", channel.HasFeedback},
    };
    for (const auto& [name, ask] : questions) EXPECT_FALSE(ask()) << "Java has no " << name;
    // A method says true only while asked holds its own name. A question that reaches another
    // method therefore gets false, and the second check with an empty asked excludes an answer
    // that is constantly true.
    for (const auto& question : questions)
        java.add(Proxy, question.first, [&, name = question.first] { return asked == name; });
    for (const auto& [name, ask] : questions) {
        asked = name;
        EXPECT_TRUE(ask()) << name;
        asked.clear();
        EXPECT_FALSE(ask()) << name;
    }

    const std::pair<const char*, void (*)()> calls[] = {
        {"enterPlatformCenter", channel.EnterPlatformCenter},
        {"enterPlatformForum", channel.EnterPlatformForum},
        {"enterPlatformFeedback", channel.EnterPlatformFeedback},
        {"logoutPlatform", channel.LogoutPlatform},
        {"loginGameCallback", channel.LoginGameCallback},
    };
    // The name replaces the log instead of being added to it. As the names differ, a call that
    // reaches nothing leaves the former name there and fails.
    for (const auto& call : calls)
        java.add(Proxy, call.first, [name = call.first] { heard = name; });
    for (const auto& [name, call] : calls) {
        call();
        EXPECT_EQ(heard, name);
    }

    const std::pair<const char*, void (*)(const char*)> reports[] = {
        {"onReceiptSended", channel.OnReceiptSended},
        {"setValues", channel.SetValues},
    };
    for (const auto& report : reports)
        java.add(Proxy, report.first,
                 [name = report.first](const std::string& text) { heard = name + text; });
    for (const auto& [name, tell] : reports) {
        tell(" 7");
        EXPECT_EQ(heard, name + std::string(" 7"));
    }
}

TEST_F(ChannelPlatformTest, APurchasePassesEveryDetail) {
    using Text = std::string;
    java.add(Proxy, "purchase",
             [](const Text& order, int item, const Text& name, int count, float price, int service,
                const Text& a, const Text& b, const Text& c, const Text& d) {
                 // The price becomes int(4.5 * 100) = 450, which is exact because a float can hold
                 // 4.5. The log is then "order", 1, "gold", 2, 450, 3, "a", "", "c", "d" without
                 // gaps.
                 heard = order + std::to_string(item) + name + std::to_string(count) +
                         std::to_string(int(price * 100)) + std::to_string(service) + a + b + c + d;
             });
    channel.Purchase(nullptr, "order", 1, "gold", 2, 4.5f, 3, "a", "", "c", "d");
    EXPECT_EQ(heard, "order1gold24503acd");
}

TEST(JavaText, StringToHexWritesUpperCasePairs) {
    // Four bytes give eight digits and a closing zero. The byte FE is negative where char is
    // signed and must still become two digits.
    char hex[9];
    stringToHex("abc\xFE", hex);
    EXPECT_STREQ(hex, "616263FE");
}

using ChannelReportsTest = ScreenTest;

TEST_F(ChannelReportsTest, AGuestsRegistrationIsReportedToTheGame) {
    char context = '!';
    // A copy, not a reference, taken before anything is changed. Putting it back at the end
    // removes the pointer to the local context from the shared callbacks.
    const ChannelPlatformCallbacks before = GetChannelPlatformCallbacks();
    heard.clear();
    GetChannelPlatformInterface().SetCallbackSelf(&context);
    GetChannelPlatformInterface().GuestRegister(OnResult<2>);
    Frames(5);
    EXPECT_THAT(heard, testing::StartsWith("2:"));
    GetChannelPlatformCallbacks() = before;
}

}  // namespace
