// Tests the file lists and version descriptions that an updater uses.
#include <gmock/gmock.h>

#include "pfs/meta/CSetupMetaFile.h"
#include "pfs/meta/CVersionInfo.h"
#include "tests/pfs/Sandbox.h"

namespace PFSX {
namespace {

using testing::ElementsAre;

SetupMetaVector List(std::initializer_list<SetupMetaInfo> infos) {
    SetupMetaVector list;
    list.assign(infos);
    return list;
}

std::vector<std::wstring> Names(const SetupMetaVector& list) {
    std::vector<std::wstring> names;
    for (const SetupMetaInfo& info : list) names.push_back(info.name);
    return names;
}

TEST(SetupMeta, ReadsBackWhatItWrote) {
    SetupMetaVector list = List({{L"/a \"b\"", 0x0123456789ABCDEF, 7, 3}, {L"/c", 0, 0, 0}});
    list.SetOriginal(true);
    PFS::CMemFile file;
    ASSERT_TRUE(CSetupMetaFile::Save(file, list));
    SetupMetaVector read;
    file.Seek(0, PFS::FILE_SEEK_BEGIN);
    ASSERT_TRUE(CSetupMetaFile::Load(file, read));
    EXPECT_TRUE(read.IsOriginal());
    EXPECT_EQ(Names(read), Names(list));
    EXPECT_FALSE(read[0].IsChanged(list[0]) || read[1].IsChanged(list[1]));
    std::vector<std::wstring> names;
    file.Seek(0, PFS::FILE_SEEK_BEGIN);
    EXPECT_TRUE(CSetupMetaFile::Load(file, names));
    EXPECT_EQ(names, Names(list));
}

TEST(SetupMeta, RefusesOnlyAVersionThatItDoesNotKnow) {
    for (const auto& [attribute, isRead] :
         {std::pair{" v=\"1.0\"", true}, {"", true}, {" v=\"2.0\"", false}}) {
        const std::string text = std::string("<data") + attribute + "><f n=\"/a\"/></data>";
        PFS::CImageFile file{PFS::CImageData(PFS::CDataBlock(text.data(), text.size()))};
        SetupMetaVector list;
        EXPECT_EQ(CSetupMetaFile::Load(file, list), isRead) << text;
        EXPECT_EQ(list.size(), isRead ? 1u : 0u) << text;
    }
}

TEST(SetupMeta, Comparisons) {
    const SetupMetaVector a = List({{L"c", 1, 0, 0}, {L"a", 1, 0, 0}, {L"b", 1, 5, 0}});
    const SetupMetaVector b = List({{L"b", 1, 0, 0}, {L"c", 2, 0, 0}, {L"d", 1, 0, 0}});
    SetupMetaVector out;
    SubtractSetupMeta(a, b, out);
    EXPECT_THAT(Names(out), ElementsAre(L"a", L"c"));
    out = b;
    MergeSetupMeta(a, out);
    EXPECT_THAT(Names(out), ElementsAre(L"b", L"c", L"d", L"a"));
    EXPECT_EQ(out[1].hash, 1u);
    PurgeSetupMeta(out = b, List({{L"c", 9, 9, 9}}));
    EXPECT_THAT(Names(out), ElementsAre(L"b", L"d"));
    PurgeSetupMeta(out, out);
    EXPECT_TRUE(out.empty());
}

TEST(VersionNumber, BothWays) {
    EXPECT_EQ(Version2String(0x01020304), L"1.2.772");
    uint32_t version = 0;
    EXPECT_TRUE(String2Version(L"1.2.772", version));
    EXPECT_EQ(version, 0x01020304u);
    EXPECT_FALSE(String2Version(L"1.2", version));
    EXPECT_FALSE(String2Version(L"1.2.3.4", version));
}

class VersionFile : public PFS::Sandbox {};

TEST_F(VersionFile, ReadsBackWhatItWrote) {
    CVersionInfo info;
    info.version = 0x01000002;
    info.hash = L"abc";
    info.size = 12.5;
    info.isValid = false;
    info.AddUpdateInfo({2, L"http://two", L"wifi"});
    info.AddUpdateInfo({1, L"http://one", L""});
    CVersionInfo read;
    ASSERT_TRUE(WriteVersionMetaFile(Native(".version.meta"), info, CVersionInfo::AllServers));
    ASSERT_TRUE(GetNativeFileVersion(Native(), read));
    EXPECT_EQ(read, info);
    EXPECT_EQ(read.size, 12.5);
    EXPECT_FALSE(read.IsValid());
    EXPECT_EQ(read.GetFristUpdateInfo()->url, L"http://one");
    EXPECT_EQ(read.GetUpdateInfoByType(2)->network, L"wifi");

    ASSERT_TRUE(WriteVersionMetaFile(Native(".version.meta"), info, 2));
    read.Close();
    ASSERT_TRUE(Mount(L"/v", Native()));
    ASSERT_TRUE(GetLocalVersion(L"/v", read));
    EXPECT_EQ(read.GetUpdateInfoMap().size(), 1u);
    EXPECT_EQ(read.GetUpdateInfoByType(0)->url, L"http://two");
    read.hash = L"abd";
    EXPECT_FALSE(read == info);
}

}  // namespace
}  // namespace PFSX
