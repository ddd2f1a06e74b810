/*
 * Checks the string class and the text helpers of the GUI: how text is decoded and encoded, how
 * its memory grows and moves, and how it is edited, compared and searched. Many tests are tables
 * of inputs and expected results. Others carry one String through several steps, where each step
 * relies on the state that the one before has left, for example on whether the text has outgrown
 * the space inside the object.
 */
#include "GUI/include/String.h"

#include <gtest/gtest.h>

#include <map>
#include <stdexcept>

#include "GUI/include/TextUtils.h"

namespace GUI {
namespace {

// Changes the type of the pointer and not the bytes. The type decides whether String takes them
// one by one or decodes them.
const utf8* bytes(const char* text) {
    return reinterpret_cast<const utf8*>(text);
}

TEST(String, TakesPlainTextByteByByteAndDecodesOnlyUtf8) {
    // As UTF-8, C3 A9 is one character: 3 * 64 + 0x29 = 0xE9. A character of four bytes is left
    // out by fromUtf8(), while the wide text keeps the low 16 bits of 0x1F600. The "b" is a
    // literal of its own because it would otherwise be read as another digit of \x80.
    const struct {
        String text;
        std::vector<utf32> units;
    } cases[] = {
        {"\xC3\xA9", {0xC3, 0xA9}},
        {std::string("\xC3\xA9"), {0xC3, 0xA9}},
        {bytes("\xC3\xA9"), {0xE9}},
        {fromUtf8("\xE4\xB8\xAD"), {0x4E2D}},
        {L"\u4E2D\U0001F600", {0x4E2D, 0xF600}},
        {fromUtf8("a\xF0\x9F\x98\x80"
                  "b"),
         {'a', 'b'}},
        {fromUtf8("a\xE4\xB8"), {'a'}},  // cut inside a character
        {fromUtf8("a\xF0\x9F"), {'a'}},
    };
    for (const auto& [text, units] : cases)
        EXPECT_EQ(std::vector<utf32>(text.begin(), text.end()), units) << text;
}

TEST(String, GivesUtf8AgainWithSurrogatesOneByOne) {
    EXPECT_STREQ(fromUtf8("\xE4\xB8\xAD\xC3\xA9!").c_str(), "\xE4\xB8\xAD\xC3\xA9!");
    // Half of a surrogate pair is encoded on its own, as three bytes.
    EXPECT_STREQ(String(L"\xD800").c_str(), "\xED\xA0\x80");

    String text = "a long text, longer than the short one after it";
    // The call leaves an encoded copy behind. The shorter text must not be answered with that one.
    text.c_str();
    text = "short";
    EXPECT_STREQ(text.c_str(), "short");
}

// Encoded, a text of 23 characters fills a block of 24 bytes. A longer text must not write into the
// block behind it.
TEST(String, GrowsWithoutHarmToItsNeighbours) {
    std::vector<String> texts(50);
    // With the final zero, these lengths need 24, 25 and 26 bytes, so the step from 23 to 24 is
    // the one that must get a larger block.
    for (const size_t length : {23, 24, 25})
        for (String& text : texts) {
            text.resize(length, 'x');
            ASSERT_EQ(text.c_str(), std::string(length, 'x'));
        }
}

TEST(String, KeepsShortTextsInItself) {
    String text;
    text.assign(31, 'x');
    // The capacity counts the final zero: 31 characters and the zero fill the 32 places inside the
    // object. One more character moves the text out.
    EXPECT_EQ(text.capacity(), 32u);
    text += 'y';
    EXPECT_EQ(text.capacity(), 33u);
    text.resize(5);
    // Shortening alone does not promise the memory back; after trim(), the text is inside the
    // object again.
    text.trim();
    EXPECT_EQ(text.capacity(), 32u);
    EXPECT_EQ(text, "xxxxx");
    text.resize(7, 'y');
    EXPECT_EQ(text, "xxxxxyy");
}

TEST(String, SurvivesCopiesAndMovesOfShortAndLongTexts) {
    // The long text does not fit into the object, so moving it takes another path than moving the
    // short one.
    for (const std::string& content : {std::string("short"), std::string(100, 'l')}) {
        String first = content;
        const String copy = first;
        String moved = std::move(first);
        EXPECT_EQ(copy, content);
        EXPECT_EQ(moved, content);
        EXPECT_TRUE(first.empty());  // a String that was moved from is empty, and may be used again
        first = std::move(moved);
        EXPECT_EQ(first, content);
    }
}

TEST(String, EditsWithItsOwnText) {
    String text = "0123456789abcdefghijklmnop";
    // 26 characters still fit into the object, 52 do not.
    text.append(text);  // needs more memory than the text has, so the text moves to another place
    const std::string twice = "0123456789abcdefghijklmnop0123456789abcdefghijklmnop";
    EXPECT_EQ(text, twice);
    text.append(text);  // this time, the former memory of the text is freed
    EXPECT_EQ(text, twice + twice);
    text.assign(text, 3, 4);
    EXPECT_EQ(text, "3456");
    // The source lies in the part that the insertion shifts. "3456" has to go in as it was before:
    // "34" + "3456" + "56".
    text.insert(2, text);
    EXPECT_EQ(text, "34345656");
    text = *&text;
    EXPECT_EQ(text, "34345656");
}

TEST(String, InsertsErasesAndCuts) {
    String text = "window";
    // Since C++17, the first insertion is done before text.length() is evaluated, so the "s" goes
    // to the end of "the window", at 10 and not at 6.
    text.insert(0, "the ").insert(text.length(), "s", 0, 1).insert(3, 2, '-');
    EXPECT_EQ(text, "the-- windows");
    // A position equal to the length is valid, and nothing is erased there.
    text.erase(3, 2).erase(text.length());
    EXPECT_EQ(text.substr(4, 3), "win");
    EXPECT_EQ(text.substr(text.length()), "");
    EXPECT_EQ("[" + text + ']' + L"!" + std::string("?"), "[the windows]!?");
}

TEST(String, RefusesBadRangesAndKeepsItsText) {
    String text = "abc";
    const std::string other = "xy";
    EXPECT_THROW(text.assign(String("x"), 2), std::out_of_range);
    EXPECT_THROW(text.append(other, 3), std::out_of_range);
    EXPECT_THROW(text.insert(4, "x"), std::out_of_range);
    EXPECT_THROW(text.insert(4, 2, 'x'), std::out_of_range);
    // A count of 0 does not excuse a position behind the end.
    EXPECT_THROW(text.erase(4, 0), std::out_of_range);
    EXPECT_THROW(text.substr(4), std::out_of_range);
    EXPECT_THROW(text.compare(4, 1, "x"), std::out_of_range);
    EXPECT_THROW(text.append("x", String::npos), std::length_error);
    EXPECT_THROW(text.append(String::npos, 'x'), std::length_error);
    // The new length would not fit 32 bits.
    EXPECT_THROW(text.append(0xFFFFFFFE, 'x'), std::length_error);
    // None of the refused calls may have changed a part of the text.
    EXPECT_EQ(text, "abc");
}

TEST(String, ComparesByUnitsWhicheverSideItStandsOn) {
    EXPECT_EQ(String("abc").compare("ab"), 1);
    EXPECT_EQ(String("abc").compare("abd"), -1);
    EXPECT_EQ(String("abd").compare("abc"), 1);
    EXPECT_EQ(String("xabcx").compare(1, 3, String("--abc"), 2), 0);
    EXPECT_EQ(String("xabcx").compare(1, 3, "abcde", 3), 0);
    EXPECT_EQ(String(L"x\u00E9zx").compare(1, 2, bytes("\xC3\xA9zcd"), 2), 0);
    // The zero ends the text before the count of 4 is reached, and a character that it cuts off is
    // dropped.
    for (const char* ended : {"ab\0cd", "ab\xC3\0cd"})
        EXPECT_EQ(String("ab").compare(0, 2, bytes(ended), 4), 0);
    EXPECT_TRUE("b" > String("abc") && String("abc") < std::string("b"));
    // The same two bytes are equal when they are decoded, and different as plain text, where they
    // are two units.
    EXPECT_TRUE(bytes("\xC3\xA9") == String(L"\u00E9") && String(L"\u00E9") != "\xC3\xA9");
    EXPECT_FALSE(String("a") < "a" || "a" > String("a"));
    // The whole units count. By their low bytes, 0xFF and 0x00, the order would be the reverse.
    EXPECT_LT(String(L"\u00FF"), String(L"\u0100"));
}

TEST(String, OrdersNamesByLengthFirst) {
    std::map<String, int, String::FastLessCompare> names{{"aa", 0}, {"b", 0}, {"ab", 0}};
    String order;
    for (const auto& name : names) order += name.first;
    // "b" comes before "aa" because it is shorter; "aa" and "ab" are equally long and go by their
    // letters.
    EXPECT_EQ(order, "baaab");
}

TEST(String, Finds) {
    const String text = "Root/Panel/Root/Button";
    const auto npos = String::npos;
    // An empty text is found at the place where the search starts, but not at the very end, unlike
    // in std::string. Searching backwards, a start behind the end is taken back to the length, and
    // a start of 10 excludes the "Root" at 11.
    const struct {
        String::size_type found, expected;
    } cases[] = {
        {text.find('/'), 4},
        {text.find('/', 5), 10},
        {text.find("Root", 1), 11},
        {text.find("Rooted"), npos},
        {text.find("", 3), 3},
        {text.find("", text.length()), npos},
        {text.rfind("Root"), 11},
        {text.rfind("Root", 10), 0},
        {text.rfind('/'), 15},
        {text.rfind("", 99), text.length()},
        {String("ab").rfind("abc"), npos},
        {text.find_first_of("aP"), 5},
        {text.find_first_not_of("Rot"), 4},
        {text.find_last_of("/"), 15},
        {text.find_last_not_of("Buton"), 15},
        {String().find_last_not_of("x"), npos},
        {String("xx").find_last_not_of("x"), npos},
    };
    for (const auto& [found, expected] : cases) EXPECT_EQ(found, expected);
}

TEST(TextUtils, StepsOverWords) {
    // From the start of a word, previous is the start of the word before it. The comma counts as a
    // word: from 3 in "ab, cd", the way back ends at 2. At the end of the text, next stays there.
    const struct {
        const char* text;
        uint32_t from, next, previous;
    } cases[] = {
        {"abc  def", 0, 5, 0}, {"abc  def", 5, 8, 0}, {"abc def", 7, 7, 4}, {"a", 1, 1, 0},
        {"ab, cd", 2, 4, 0},   {"ab, cd", 3, 4, 2},   {"  ab", 0, 2, 0},    {"", 0, 0, 0},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(TextUtils::getNextWordStartIdx(c.text, c.from), c.next) << c.text << c.from;
        EXPECT_EQ(TextUtils::getWordStartIdx(c.text, c.from), c.previous) << c.text << c.from;
    }
    // The spaces in front belong to the result, and a start inside a word gives the rest of that
    // word.
    EXPECT_EQ(TextUtils::getNextWord("one  two three", 3), "  two");
    EXPECT_EQ(TextUtils::getNextWord("one", 1), "ne");
}

TEST(TextUtils, Trims) {
    String text = " \tab c\n";
    TextUtils::trimLeadingChars(text, TextUtils::DefaultWhitespace);
    TextUtils::trimTrailingChars(text, TextUtils::DefaultWhitespace);
    EXPECT_EQ(text, "ab c");
    // The argument is a set of characters and not an ending, so the whole text goes.
    TextUtils::trimTrailingChars(text, "abc ");
    EXPECT_EQ(text, "");
}

TEST(TextUtils, EscapesWhatWouldBeMarkup) {
    // The ampersands that the replacements bring in must not be escaped once more.
    EXPECT_EQ(escapeMarkup("<P t=\"a\" n='b'> & x"),
              "&lt;P t=&quot;a&quot; n=&apos;b&apos;&gt; &amp; x");
}

}  // namespace
}  // namespace GUI
