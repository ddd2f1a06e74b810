/*
 * Checks that XML trees survive being built, changed, written and read back. Nodes are saved and
 * read again with CFileReader, a slim::XmlDocument is edited in memory and compared with the text
 * it writes, and the binary and text forms are turned into each other. Where two readers are
 * compared, Dump turns both trees into strings first.
 */
#include "pfs/xml/SlimXml.h"

#include <gtest/gtest.h>

#include "pfs/xml/OctetsWriter.h"
#include "pfs/xml/StringHelper.h"
#include "pfs/xml/XmlText.h"
#include "tests/pfs/xml/XmlDump.h"

namespace {

using XMLIO::CFileReader;
using XMLIO::SLIM_XML::CSlimXmlNode;

TEST(SlimXml, WritesWhatTheReaderReads) {
    XMLIO::SLIM_XML::CSlimXmlWriter writer;
    CSlimXmlNode root, child;
    EXPECT_TRUE(writer.ConstructRootNode(L"data", root));
    EXPECT_TRUE(root.SetAttribute(L"v", L"1.0"));
    // Setting v again replaces 1.0, so the saved element has one v, with its five special
    // characters written as entities.
    EXPECT_TRUE(root.SetAttribute(L"v", L"\u5251 <\"&'>"));
    EXPECT_TRUE(root.CreateSubElement(L"f", child));
    EXPECT_FALSE(CSlimXmlNode().SetAttribute(L"a", L"b"));

    PFS::CMemFile file;
    EXPECT_EQ(writer.Save(file), 0);
    const std::string expected = StringCover::WStringToOctets(
        L"\uFEFF<data v=\"\u5251 &lt;&quot;&amp;&apos;&gt;\">\r\n"
        L"\t<f/>\r\n</data>\r\n");
    EXPECT_EQ(file.GetBlock(), PFS::CDataBlock(expected.data(), expected.size()));
    CFileReader reader;
    EXPECT_EQ(reader.OpenData(file.GetBlock()), 0);
    EXPECT_EQ(Dump(reader), "data(v=\u5251 <\"&'>)[f]");

    PFS::CImageFile full;  // a read-only file, so saving must fail
    EXPECT_NE(writer.Save(full), 0);
}

TEST(SlimXml, ADocumentCanBeChanged) {
    slim::XmlDocument document;
    ASSERT_TRUE(document.OpenString(L"<r a=\"1f\"><!--c--><x/><x>1<!-- --></x></r>"));
    slim::XmlNode* root = document.findChild(L"r");
    ASSERT_NE(root, nullptr);
    EXPECT_EQ(root->getChildCount(L"x"), 2u);
    // 1f is 1 * 16 + 15 = 31. The next line asks for a missing attribute and gets its default, 5.
    EXPECT_EQ(root->readAttributeAsHex(L"a", 0), 31u);
    EXPECT_EQ(root->readAttributeAsInt(L"b", 5), 5);
    // With the first x gone, findChild returns the second, whose old text and comment are cleared
    // before it gets new text.
    root->removeChild(root->findChild(L"x"));
    root->findChild(L"x")->clearChild();
    root->findChild(L"x")->setString(L"1<2");
    root->addAttribute(L"f", 0.5f);
    EXPECT_EQ(root->readAttributeAsFloat(L"f", 0), 0.5f);
    root->addAttribute(L"t", true);
    std::wstring text;
    document.writeChildNodes(text, 0);
    EXPECT_EQ(text,
              L"<r a=\"1f\" f=\"0.5\" t=\"true\">\r\n\t<!--c-->\r\n\t<x>1&lt;2</x>\r\n</r>\r\n");
    // A failed OpenString leaves the document empty, without the tree it held before.
    EXPECT_FALSE(document.OpenString(L"<r>"));
    EXPECT_TRUE(document.isEmpty());
}

TEST(SlimXml, FormsTurnIntoEachOther) {
    CFileReader text, binary, again;
    ASSERT_EQ(text.OpenString(L"<r a=\"&quot;\" b=\"\"><!--c--><a> x &amp; y\n</a><b/><b></b></r>"),
              0);
    // OpenData takes octets as well as text, so the tree goes from text to octets and back to
    // text.
    ASSERT_EQ(binary.OpenData(XMLIO::OCTETSIO::WriteOctets(text.GetRootNode())), 0);
    const std::string written = XMLIO::WriteXmlText(binary.GetRootNode());
    ASSERT_EQ(again.OpenData(written.data(), written.size()), 0);
    EXPECT_EQ(Dump(again), Dump(text));
    EXPECT_EQ(Dump(binary), Dump(text));
}

TEST(SlimXml, FindsWhatIsReadAsSomethingElse) {
    struct {
        const char* source;
        const char* misread;
    } const cases[] = {
        {"\xEF\xBB\xBF<?xml version='1.0'?>\n<r a=\"it's &gt;\" >\n <b></b> <!-- c -->\n</r>", ""},
        {"<!-- whose > file -->\n<r><b>t</b></r>\n<!-- end -->", ""},
        {"<r><!-- of\n two lines --><b/></r>", ""},
        {"<r><b>t<!-- c --></b></r>", "t</b></r>"},
        {"<r a='1'></r>", "a='1'></r>"},
        {"<r a=\"1\"\n b=\"2\"/>", "b=\"2\"/>"},
        {"<r a=\"1\"\nb=\"2\"/>", "\nb"},
        {"<r>\n<x\n  a=\"1\"/></r>", "x\n"},
        {"<r>text<b/></r>", "text<b/></r>"},
        {"<r><![CDATA[x]]></r>", "![CDATA[x]]></r>"},
        {"<r a=\"&#65;\"/>", "#65;\"/>"},
    };
    for (const auto& [source, misread] : cases) {
        CFileReader reader;
        ASSERT_EQ(reader.OpenData(source, std::strlen(source)), 0) << source;
        // The reader accepts all these sources, so only this search reveals a difference. It
        // returns the source from the misread place on, or just the name if a line break became
        // part of it, as in "x\n".
        EXPECT_EQ(XMLIO::FindMisreadXml(reader.GetRootNode(), source), misread) << source;
    }
}

TEST(StringHelper, Entities) {
    std::wstring text = L"a&b";
    EXPECT_EQ(StringHelper::EscapeXml(text), 1);
    EXPECT_EQ(text, L"a&amp;b");
    text = L"&lt;&gt;&amp;x";
    EXPECT_EQ(StringHelper::UnescapeXml(text), 3);
    EXPECT_EQ(text, L"<>&x");
    // The second argument is a set of characters, so both < and > go.
    StringHelper::TrimLeft(text, L"<>");
    EXPECT_EQ(text, L"&x");
}

TEST(SlimXml, AttributesKeepTheirValues) {
    slim::XmlDocument document;
    ASSERT_TRUE(document.OpenString(L"<a x=\"1\" x=\"2\"/>"));
    slim::XmlNode* node = document.findChild(L"a");
    // C++ converts a wide literal to bool more readily than to std::wstring, so the text hello
    // below proves that it was not stored as true.
    node->addAttribute(L"text", L"hello");
    node->addAttribute(L"flag", false);
    std::wstring text;
    node->writeNode(text, 0);
    EXPECT_EQ(text, L"<a x=\"1\" x=\"2\" text=\"hello\" flag=\"false\"/>\r\n");
    PFS::CDataBlock saved;
    EXPECT_FALSE(document.save(saved, slim::ENCODE_UTF8));
}

TEST(SlimXml, ChildrenAreWalkedByName) {
    slim::XmlNode root(slim::TYPE_ELEMENT);
    std::vector<slim::XmlNode*> children;
    for (const wchar_t* name : {L"b", L"a", L"b", L"a", L"c"})
        children.push_back(root.addChild(name));
    // The calls share this place: from the a at index 1 the search goes on to 3, getNextChild
    // takes index 4 whatever its name, and findFirstChild starts over.
    slim::ChildIterator place;
    EXPECT_EQ(root.findFirstChild(L"a", place), children[1]);
    EXPECT_EQ(root.findNextChild(L"a", place), children[3]);
    EXPECT_EQ(root.getNextChild(place), children[4]);
    EXPECT_EQ(root.findNextChild(L"a", place), nullptr);
    EXPECT_EQ(root.findFirstChild(L"b", place), children[0]);
}

}  // namespace
