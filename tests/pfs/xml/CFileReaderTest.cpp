#include "pfs/xml/CFileReader.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>

#include "pfs/CEnv.h"
#include "pfs/xml/OctetsWriter.h"
#include "tests/pfs/xml/XmlDump.h"

namespace {

using XMLIO::CFileReader;
using XMLIO::CINode;

TEST(CFileReader, NumbersOfAttributes) {
    CFileReader reader;
    ASSERT_EQ(
        reader.OpenString(L"<r a=\"12abc\" b=\" 7\" c=\"abc\" d=\"\" f=\"0.1\" u=\"4000000000\" "
                          L"l=\"-9000000000\"/>"),
        0);
    const CINode root = reader.GetRootNode();
    EXPECT_EQ(root.GetAttributeInteger(L"a", 5), 12);
    EXPECT_EQ(root.GetAttributeInteger(L"b", 5), 7);
    EXPECT_EQ(root.GetAttributeInteger(L"c", 5), 0);
    EXPECT_EQ(root.GetAttributeInteger(L"d", 5), 5);
    EXPECT_EQ(root.GetAttributeInteger(L"missing", 5), 5);
    EXPECT_EQ(root.GetAttributeFloat(L"f"), double{0.1f});
    EXPECT_EQ(root.GetAttributeFloat(L"missing", 0.1), 0.1);
    EXPECT_EQ(root.GetAttributeUnsignedInteger(L"u"), 4000000000u);
    EXPECT_EQ(root.GetAttributeInt64(L"l"), -9000000000);
}

TEST(CFileReader, AnEmptyHandleAnswersLikeANodeWithoutAnything) {
    const CINode node;
    std::wstring value = L"kept";
    CINode out = node;
    EXPECT_EQ(node.GetType(), XMLIO::NODE_OTHER);
    EXPECT_EQ(node.GetChildrenCount(), 0u);
    EXPECT_FALSE(node.GetChildAt(0, out));
    EXPECT_TRUE(node.GetChildren().empty());
    EXPECT_EQ(node.GetName() + node.GetText() + node.GetSubText(), L"");
    EXPECT_FALSE(node.GetAttribute(L"a", value));
    EXPECT_EQ(node.GetAttributeInteger(L"a", 3), 3);
}

TEST(CFileReader, ChildrenByIndex) {
    CFileReader reader;
    ASSERT_EQ(reader.OpenString(L"<r><!--c--><a>text</a></r>"), 0);
    CINode root, child;
    ASSERT_TRUE(reader.GetRootNode(root));
    EXPECT_EQ(root.GetElements().size(), 1u);
    EXPECT_TRUE(root.GetChildAt(1, child));
    EXPECT_EQ(child.GetSubText(), L"text");
    EXPECT_EQ(child.GetText(), L"");
    EXPECT_FALSE(root.GetChildAt(2, child));
    EXPECT_FALSE(child);
}

// GetAttributeNames(): the text form appends the names in the document's order, and the binary form
// replaces the list by the sorted names. GetAttribute() of a missing attribute: the text form keeps
// the old value, and the binary form empties it.
TEST(CFileReader, FormsDifferInOrderAndInWhatTheyLeave) {
    CFileReader text, binary;
    ASSERT_EQ(text.OpenString(L"<r b=\"1\" a=\"2\"/>"), 0);
    ASSERT_EQ(binary.OpenData(XMLIO::OCTETSIO::WriteOctets(text.GetRootNode())), 0);
    struct {
        const CFileReader& reader;
        std::vector<std::wstring> names;
        std::wstring missing;
    } const cases[] = {{text, {L"before", L"b", L"a"}, L"before"}, {binary, {L"a", L"b"}, L""}};
    for (const auto& [reader, expected, missing] : cases) {
        std::vector<std::wstring> names{L"before"};
        reader.GetRootNode().GetAttributeNames(names);
        EXPECT_EQ(names, expected);
        std::wstring value = L"before";
        EXPECT_FALSE(reader.GetRootNode().GetAttribute(L"c", value));
        EXPECT_EQ(value, missing);
    }
}

TEST(CFileReader, AFailedOpeningLeavesNoDocument) {
    CFileReader reader;
    ASSERT_EQ(reader.OpenString(L"<a/>"), 0);
    EXPECT_NE(reader.OpenFile(L"/nowhere/b.xml"), 0);
    EXPECT_FALSE(reader.GetRootNode());
    ASSERT_EQ(reader.OpenString(L"<a/>"), 0);
    EXPECT_NE(reader.OpenData("<b", 2), 0);
    EXPECT_FALSE(reader.GetRootNode());
}

TEST(CFileReader, OpensFilesAndReportsWhyNot) {
    const std::string path = ::testing::TempDir() + "\u5251.xml";
    std::ofstream(path) << "<r/>";
    CFileReader reader;
    EXPECT_EQ(reader.OpenNativeFile(s2ws(path)), 0);
    EXPECT_EQ(Dump(reader), "r");
    std::ofstream(path) << "<r>";
    EXPECT_EQ(reader.OpenNativeFile(s2ws(path)), -2995);
    EXPECT_EQ(Dump(reader), "no root");
    std::remove(path.c_str());
    EXPECT_EQ(reader.OpenNativeFile(s2ws(path)), -2995);
    EXPECT_EQ(reader.OpenNativeFile(s2ws(::testing::TempDir())), -2995);

    EXPECT_EQ(reader.OpenFile(L"/nowhere/x.xml"), PFS::ERROR_NO_MOUNT_SERVES);
    PFS::CImageFile file(PFS::CImageData(PFS::CDataBlock("<r/>", 4)));
    EXPECT_EQ(reader.OpenFile(file), 0);
    EXPECT_EQ(Dump(reader), "r");
    EXPECT_EQ(reader.OpenData("<r>", 3), -2998);
    EXPECT_EQ(reader.OpenData("", 0), -2998);
    EXPECT_EQ(reader.OpenData("\x89\xAB\xCD\xEF", 4), -2999);
    EXPECT_EQ(reader.OpenData("<r>x", 4), 1);
}

}  // namespace
