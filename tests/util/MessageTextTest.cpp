/*
 * Checks how $name$ variables in texts are filled, first through a builder, then through messages
 * looked up by their id. The variables of narrow texts and the message source are global, so what
 * one test sets there stays until something replaces it.
 */
#include "util/MessageText.h"

#include <gtest/gtest.h>

namespace {

using Parameters = std::vector<std::wstring>;

TEST(MessageText, FillsVariables) {
    STRB::CStringBuilder<wchar_t> builder;
    EXPECT_TRUE(builder.Set(L"parameter1", L"4"));
    // Names ignore case, so this replaces the 4 set above. The result is false because the name
    // was known already.
    EXPECT_FALSE(builder.Set(L"Parameter1", L"5"));
    EXPECT_TRUE(builder.GetVariables().SetFormat(L"n", L"%d", 12));
    // The value looks like a variable itself, which shows that inserted text is not searched
    // again.
    builder.Set(L"money", L"$x$");
    struct {
        const wchar_t* text;
        const wchar_t* filled;
    } const cases[] = {
        {L"plain", L"plain"},
        {L"$PARAMETER1$ of $n$", L"5 of 12"},
        {L"5$$ and $money$", L"5$ and $x$"},
        {L"5$", L"bad format : 5$"},
        {L"$n$ $x$", L"lost Variable : string = \"$n$ $x$\" name=\"x\""},
    };
    for (const auto& [text, filled] : cases)
        EXPECT_EQ(std::wstring(builder.GetString(text)), filled);
}

TEST(MessageText, NarrowVariablesIgnoreCaseToo) {
    STRB::helper::GetGlobalMultiByteVariableDefinesInstance().Set("Name", "value");
    std::string value;
    EXPECT_TRUE(STRB::helper::GetGlobalMultiByteVariableDefinesInstance().Get("nAME", value));
    EXPECT_EQ(value, "value");
}

TEST(MessageText, MessagesByIdWithParameters) {
    const std::wstring text = L"$parameter1$-$parameter2$$$";
    // The source refers to the local text, so it must not be used after this test; the last
    // statement replaces it.
    StringCover::setMessageSource([&](int id) { return id == 7 ? &text : nullptr; });
    using StringCover::getMessageString;
    EXPECT_EQ(getMessageString(7, L"a", L"b"), L"a-b$");
    EXPECT_EQ(getMessageString(7, Parameters{L"a", L""}), L"a-$");
    // Without parameters the text comes back raw, with even its "$$" left as it is.
    EXPECT_EQ(getMessageString(7), text);
    EXPECT_EQ(getMessageString(8, L"a"), L"");
    EXPECT_EQ(getMessageString(8, Parameters{L"a"}), L"");
    // An empty parameter counts as an unknown variable, except in a list.
    EXPECT_EQ(getMessageString(7, L"a", L"").substr(0, 13), L"lost Variable");
    StringCover::setMessageSource([](int) { return nullptr; });
}

}  // namespace
