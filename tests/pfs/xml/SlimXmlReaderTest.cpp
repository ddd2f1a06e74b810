#include <gtest/gtest.h>

#include "tests/pfs/xml/XmlDump.h"

namespace {

std::string Open(const std::string& document) {
    XMLIO::CFileReader reader;
    return reader.OpenData(document.data(), document.size()) == 0 ? Dump(reader) : "fails";
}

std::string Utf16(const std::wstring& text, bool bigEndian) {
    std::string bytes;
    for (const wchar_t c : L"\uFEFF" + text) {
        const char low = static_cast<char>(c), high = static_cast<char>(c >> 8);
        bytes += bigEndian ? high : low;
        bytes += bigEndian ? low : high;
    }
    return bytes;
}

TEST(SlimXmlReader, ReadsTheTextForm) {
    struct {
        const char* document;
        const char* tree;
    } const cases[] = {
        {"<r><a>x &amp; y</a><b/></r>", "r[a['x & y'] b]"},
        {"<?xml version=\"1.0\"?>\n<!-- c --><r/>", "r"},
        {"<!-- only -->", "no root"},
        {"<r> <!--<a>--> <b> </b></r>", "r[!<a> b[' ']]"},
        {"<r></r>", "r['']"},
        // Text is kept only in elements that contain nothing else. A CDATA section is read as a
        // comment.
        {"<a>t<b/>u</a>", "a[b]"},
        {"<a><!--c-->t</a>", "a[!c]"},
        {"<a><![CDATA[x]]></a>", "a[!DATA[x]"},
        // The names of closing tags are ignored, but their number must be right.
        {"<a></b>", "a['']"},
        {"</a>", "fails"},
        {"<a>", "fails"},
        {"<a><b></a>", "fails"},
        // Reading stops at an unfinished or empty tag.
        {"<a/><", "a"},
        {"<a/><><b>", "a"},
        // Attributes are separated by spaces and tabs, and their values stand in double quotes.
        {"<a b=\"1\" c = \"&lt;2&gt;\"\td=\"\" />", "a(b=1 c=<2> d=)"},
        {"<a b='1'></a>", "a['']"},
        {"<a b='1'/>", "fails"},
        {"<a b=\"1/>", "fails"},
        {"<a b=\"1/2\">t</a>", "a(b=1/2)['t']"},
        {"<a b=\"2\" a=\"1\" b=\"3\"/>", "a(b=2 a=1 b=2)"},
        {"<a\nb=\"1\"/>", "a\nb=\"1\""},
        {"<a b=\"x>y\"/>", "fails"},
        // Only the five entities of XML are resolved, only once, and not in comments.
        {"<a>&quot;&apos;&amp;lt;&#65;&x;&</a>", "a['\"'&lt;&#65;&x;&']"},
        {"<a><!--&lt;--></a>", "a[!&lt;]"},
        {"<!x><a/>", "fails"},
        {"<!\u7B49a><a/>", "fails"},
        {"<a><!\u00E9abc></a>", "a[!]"},
    };
    for (const auto& [document, tree] : cases) EXPECT_EQ(Open(document), tree) << document;
}

TEST(SlimXmlReader, TellsApartWhatDiffersOnlyAtTheEnd) {
    std::string document = "<r>", tree = "r[";
    for (int i = 1000; i < 4000; ++i) {
        document += "<picture" + std::to_string(i) + "/>";
        tree += "picture" + std::to_string(i) + (i < 3999 ? " " : "]");
    }
    EXPECT_EQ(Open(document + "</r>"), tree);
}

TEST(SlimXmlReader, EveryEncodingGivesTheSameTree) {
    const std::wstring text = L"<r a=\"\u00E9 \u5251 sixteen characters and more\">\u5251</r>";
    const std::string tree = "r(a=\u00E9 \u5251 sixteen characters and more)['\u5251']";
    EXPECT_EQ(Open(ws2s(text)), tree);
    EXPECT_EQ(Open("\xEF\xBB\xBF" + ws2s(text)), tree);
    EXPECT_EQ(Open(Utf16(text, false)), tree);
    EXPECT_EQ(Open(Utf16(text, true)), tree);

    XMLIO::CFileReader reader;
    EXPECT_EQ(reader.OpenString(text), 0);
    EXPECT_EQ(Dump(reader), tree);
    EXPECT_EQ(reader.OpenString(L"<r>"), -1);
    EXPECT_EQ(Dump(reader), "no root");
}

TEST(SlimXmlReader, CharactersBeyondSixteenBitsAndOtherCodePages) {
    EXPECT_EQ(Open("<r a=\"\U0001F600\">x\U0001F600y</r>"), "r(a=\U0001F600)['x\U0001F600y']");
    EXPECT_EQ(Open("<r a=\"\xBD\xA3\"/>"), "fails");
    EXPECT_EQ(Open("<r/>\xE5\x89"), "fails");
    // After a byte order mark, the text ends at a byte that cannot begin a character.
    EXPECT_EQ(Open("\xEF\xBB\xBF<r/>\xBD<a"), "r");
}

TEST(SlimXmlReader, ACutDocumentHasNoRoot) {
    const std::string whole = "<?xml?><!-- c --><r a=\"1\"><b/>\u5251<c>text &amp;</c></r>";
    for (size_t size = 4; size < whole.size(); ++size) {
        const std::string tree = Open(whole.substr(0, size));
        EXPECT_TRUE(tree == "fails" || tree == "no root") << size;
    }
}

TEST(SlimXmlReader, DeepNestingIsRefused) {
    const auto nested = [](int depth) {
        std::string document;
        for (int i = 0; i < depth; ++i) document += "<a>";
        for (int i = 0; i < depth; ++i) document += "</a>";
        return document;
    };
    EXPECT_NE(Open(nested(256)), "fails");
    EXPECT_EQ(Open(nested(257)), "fails");
    EXPECT_EQ(Open(nested(1000000)), "fails");
}

}  // namespace
