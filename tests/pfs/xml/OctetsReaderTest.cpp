#include "pfs/xml/OctetsReader.h"

#include <gtest/gtest.h>

#include "pfs/CSyncFile.h"
#include "pfs/xml/OctetsWriter.h"
#include "tests/pfs/Sandbox.h"
#include "tests/pfs/xml/XmlDump.h"

namespace {

using XMLIO::CFileReader;

constexpr int Malformed = -2999;

// `Tag + Strings` is the beginning of a document with the strings "", "r", "abc" and "b". The tests
// add the nodes.
const std::string Tag = "\x89\xAB\xCD\xEF";
const std::string Strings(
    "\x04\x02\0\0\x04r\0\0\0\x08"
    "a\0b\0c\0\0\0\x04"
    "b\0\0\0",
    23);
const std::string None = "\xE0\xFF\xFF\xFF\xFF";  // an index that no string has

std::string Open(const std::string& nodes) {
    const std::string document = Tag + Strings + nodes;
    CFileReader reader;
    const int result = reader.OpenData(document.data(), document.size());
    return result == 0 ? Dump(reader) : std::to_string(result);
}

std::string Bytes(std::initializer_list<int> bytes) {
    return std::string(bytes.begin(), bytes.end());
}

TEST(OctetsReader, ReadsTheBinaryForm) {
    const struct {
        std::string nodes;
        const char* tree;
    } cases[] = {
        {Bytes({0, 1, 0, 0, 0}), "r"},
        // The indexes of the strings take 1, 2 or 4 bytes here. The attribute b is repeated, and
        // its first value counts.
        {Bytes({0, 1, 0, 2, 0x80, 3, 0xC0, 0, 0, 2, 3, 1, 0}), "r(b=abc)"},
        {Bytes({0, 1, 0, 0, 2, 1, 0, 2, 0, 0, 0, 1, 0, 0, 0}), "r['abc' r]"},
        {None + Bytes({1, 2, 0, 0}), "!abc"},
        // Indexes of missing strings: the node has no name, and the attribute is listed without a
        // value.
        {Bytes({0}) + None + None + Bytes({1, 2, 9, 0}), "(abc=)"},
        {Bytes({0, 1, 0, 0, 0, 7, 7, 7}), "r"},
        {Bytes({0, 1, 0, 0, 1}), "-2999"},
        {Bytes({0, 1, 0, 0xBF, 0xFF, 0, 0}), "-2999"},
    };
    for (const auto& [nodes, tree] : cases) EXPECT_EQ(Open(nodes), tree) << tree;
}

TEST(OctetsReader, AnAttributeWithoutItsValueIsMissing) {
    const std::string document = Tag + Strings + Bytes({0, 1, 0, 1, 2, 9, 0});
    CFileReader reader;
    ASSERT_EQ(reader.OpenData(document.data(), document.size()), 0);
    std::wstring value = L"before";
    EXPECT_FALSE(reader.GetRootNode().GetAttribute(L"abc", value));
    EXPECT_EQ(value, L"");
}

const wchar_t* const Sample =
    L"<r b=\"1\" a=\"\u5251 &lt;\"><!-- c --><a>x &amp; y</a><b x=\"1\" "
    L"y=\"2\"><c/><c></c></b></r>";

PFS::CDataBlock BinarySample() {
    CFileReader text;
    EXPECT_EQ(text.OpenString(Sample), 0);
    return XMLIO::OCTETSIO::WriteOctets(text.GetRootNode());
}

TEST(OctetsReader, WhatTheWriterWroteReadsBack) {
    CFileReader reader;
    ASSERT_EQ(reader.OpenData(BinarySample()), 0);
    EXPECT_EQ(Dump(reader), "r(a=\u5251 < b=1)[! c  a['x & y'] b(x=1 y=2)[c c['']]]");
    PFS::CDataBlock octets;
    EXPECT_TRUE(reader.SaveAsOctets(octets));
    EXPECT_EQ(octets, BinarySample());
    std::wstring text;
    EXPECT_TRUE(reader.SaveAsString(text));
    EXPECT_EQ(
        text,
        L"<r a=\"\u5251 &lt;\" b=\"1\">\r\n\t<!-- c -->\r\n\t<a>\r\n\t\tx &amp; y\r\n\t</a>\r\n"
        L"\t<b x=\"1\" "
        L"y=\"2\">\r\n\t\t<c/>\r\n\t\t<c>\r\n\t\t\t\r\n\t\t</c>\r\n\t</b>\r\n</r>\r\n");
}

TEST(OctetsReader, ACutDocumentIsMalformed) {
    const PFS::CDataBlock whole = BinarySample();
    for (uint32_t size = 4; size < whole.GetSize(); ++size) {
        CFileReader reader;
        EXPECT_EQ(reader.OpenData(whole.GetData(), size), Malformed) << size;
    }
}

TEST(OctetsReader, HugeNumbersAskForNothing) {
    const PFS::CDataBlock whole = BinarySample();
    for (uint32_t place = 4; place < whole.GetSize(); ++place) {
        std::string document(reinterpret_cast<const char*>(whole.GetData()), whole.GetSize());
        document.replace(place, 1, "\xE0\xFF\xFF\xFF\xF0");
        CFileReader reader;
        if (reader.OpenData(document.data(), document.size()) == 0) Dump(reader);
    }
}

TEST(OctetsReader, DeepNestingIsRefused) {
    const auto nested = [](int depth) {
        std::string nodes;
        for (int i = 1; i < depth; ++i) nodes += Bytes({0, 1, 0, 0, 1});
        return Open(nodes + Bytes({0, 1, 0, 0, 0}));
    };
    EXPECT_NE(nested(256), "-2999");
    EXPECT_EQ(nested(257), "-2999");
    EXPECT_EQ(nested(1000000), "-2999");
}

using OctetsFile = PFS::Sandbox;

TEST_F(OctetsFile, OpensByNativePathAndFromALoadedFile) {
    WriteDisk("res/a", Tag + Strings + Bytes({0, 1, 0, 0, 0}));
    XMLIO::OCTETSIO::COctetsReader reader;
    XMLIO::CINode node;
    EXPECT_EQ(reader.OpenNativeFile(Native("missing")), ENOENT);
    ASSERT_EQ(reader.OpenNativeFile(Native("res/a")), 0);
    EXPECT_TRUE(reader.GetRootNode(node) && node.GetName() == L"r");
    reader.Close();
    EXPECT_FALSE(reader.GetRootNode(node));

    ASSERT_TRUE(Mount(L"/res", Native("res")));
    PFSX::CSyncFile file;
    EXPECT_FALSE(file.Open(L"/res/missing"));
    ASSERT_TRUE(file.Open(L"/res/a"));
    EXPECT_TRUE(PFS::CEnv::Unmount(L"/res", false));
    EXPECT_EQ(reader.OpenFile(file), 0);
}

}  // namespace
