// Tests that typed text reaches the attached delegate, without characters that the game cannot
// store.
#include "platform/InputMethod.h"

#include <gtest/gtest.h>

#include <string>

namespace platform {
namespace {

// Collects what is typed. With letsGo false it refuses to be detached. deleteBackward needs some
// text, since pop_back on an empty string is undefined.
struct Edit : InputMethodDelegate {
    bool canAttachWithIME() override { return true; }
    bool canDetachWithIME() override { return letsGo; }
    void insertText(const char* text, int length) override { typed.append(text, length); }
    void deleteBackward() override { typed.pop_back(); }

    bool letsGo = true;
    std::string typed;
};

TEST(InputMethod, TextGoesToTheAttachedDelegate) {
    InputMethod& input = InputMethod::instance();
    Edit first;
    // Nothing is attached yet, so this text is dropped. The last expectation checks that the first
    // edit did not get it later.
    input.insertText("lost");
    {
        Edit second;
        EXPECT_TRUE(first.attachWithIME());
        EXPECT_TRUE(second.attachWithIME());
        EXPECT_FALSE(first.detachWithIME()) << "it is not attached any more";
        input.insertText("ab\n");
        input.deleteBackward();
        EXPECT_EQ(second.typed, "ab");

        // An attached delegate that refuses to let go also keeps others from attaching. It is
        // destroyed at the end of this block while still attached, and that must free the place
        // even though it refuses.
        second.letsGo = false;
        EXPECT_FALSE(first.attachWithIME());
    }
    input.insertText("to nobody");
    EXPECT_TRUE(first.attachWithIME());
    EXPECT_TRUE(first.detachWithIME());
    EXPECT_EQ(first.typed, "");
}

// U+1F600 needs more than 16 bits and is left out whole, also when it comes as two surrogates of
// three bytes each. The last case has a stray continuation byte, a lead byte without its
// continuation and a character cut off at the end, and only the letters stay. Some literals are
// split before "b" because a hex escape would take it as another digit.
TEST(InputMethod, KeepsWhatFitsInto16Bits) {
    const struct {
        std::string typed, kept;
    } cases[] = {
        {"a\u00e4\u4e2d", "a\u00e4\u4e2d"},
        {"a\U0001F600b", "ab"},
        // The same emoji, as Java encodes it.
        {"\xED\xA0\xBD\xED\xB8\x80"
         "b",
         "b"},
        {"a\x80\xC3"
         "b\xE4\xB8",
         "ab"},
    };
    Edit edit;
    edit.attachWithIME();
    for (const auto& test : cases) {
        edit.typed.clear();
        InputMethod::instance().insertText(test.typed);
        EXPECT_EQ(edit.typed, test.kept);
    }
}

}  // namespace
}  // namespace platform
