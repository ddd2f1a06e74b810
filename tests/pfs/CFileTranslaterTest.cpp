/*
 * Encodes and decodes files, in memory and through a writable mount, and checks that a failure
 * changes nothing. `Store` prepares an encoded file together with meta information that names its
 * coder, and the decoding functions find the coder there. `DecodeFileEn` also compares the content
 * with the recorded values, while `DecodeFile` relies on the decoder to notice damage.
 * `CFileTranslater` lets the caller choose coder, base and target, and takes its coders from the
 * one `CTranslateManager` of the process.
 */
#include "pfs/CFileTranslater.h"

#include "pfs/meta/CFileMetaInfo.h"
#include "pfs/meta/CMetaFile.h"
#include "pfs/meta/CSetupMetaFile.h"
#include "tests/pfs/Sandbox.h"
#include "tests/util/Interruption.h"

namespace PFS {
namespace {

// Longer than one piece of 4096 bytes, so the encoder needs a second piece of 904. Equal bytes
// pack to far below the limit of 200 that a test sets.
const std::string Plain(5000, 'x');

class Translation : public Sandbox {
protected:
    Translation() { EXPECT_TRUE(Mount(L"/w", Native("w"), MOUNT_WRITABLE)); }

    // Encodes `Plain` with the method `tsid`, and stores the result. Its meta information describes
    // the plain and the encoded content.
    static void Store(const std::wstring& path, uint32_t tsid) {
        CMemFile plain, coded;
        plain.Write(Plain.data(), uint32_t(Plain.size()));
        // Writing leaves the position behind the last byte, and the encoder is to start with the
        // first.
        plain.Seek(0, FILE_SEEK_BEGIN);
        ASSERT_TRUE(PFSX::EncodeFile(plain, coded, tsid));
        CMetaInfo info;
        info.tsid = tsid;
        CFileMetaInfo::MakeFileMetaInfo(plain, info);
        CFileMetaInfo::MakeFileMetaInfo2(coded, info);
        ASSERT_TRUE(Write(path, Text(coded.GetImage())));
        ASSERT_TRUE(CEnv::SetFileMetaInfo(path, info));
    }
};

TEST_F(Translation, GivesTheContentBack) {
    for (const uint32_t tsid : {MakeTSID("ZIP "), MakeTSID("DDS "), MakeTSID("BZF ")}) {
        Store(L"/w/coded", tsid);
        // An ordinary read gives the encoded bytes. Decoding happens only on request.
        EXPECT_LT(Read(L"/w/coded").size(), 200u);
        EXPECT_TRUE(PFSX::CheckFileEx(L"/w/coded"));
        EXPECT_TRUE(PFSX::DecodeFile(L"/w/coded", L"/w/plain"));
        EXPECT_EQ(Read(L"/w/plain"), Plain);
        EXPECT_TRUE(PFSX::CheckFile(L"/w/plain"));
        EXPECT_TRUE(PFSX::DecodeFileEn(L"/w/coded", L"/w/checked"));
        EXPECT_EQ(Read(L"/w/checked"), Plain);

        PFSX::CDecodeFile file;
        ASSERT_TRUE(file.Open(L"/w/coded", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
        EXPECT_EQ(Text(file.GetImage()), Plain);
        // The file shows decoded content, which has no way back into the encoded file, so it
        // cannot be opened for writing.
        EXPECT_FALSE(file.Open(L"/w/coded", FILE_OPEN_EXISTING, FILE_ACCESS_WRITE));
        EXPECT_EQ(CEnv::GetLastError(), ERROR_READ_ONLY_PACKAGE);
    }
}

// The size of the pieces must not change: the packed bytes depend on it, and stored meta
// information contains a hash of these bytes.
TEST_F(Translation, DeflatesInFlushedPiecesOf4096Bytes) {
    Store(L"/w/coded", MakeTSID("ZIP "));
    // A flush ends the packed piece with an empty stored block, whose length fields are these four
    // bytes. The explicit length is needed because the text begins with zeros.
    const std::string coded = Read(L"/w/coded"), flush("\0\0\xFF\xFF", 4);
    const size_t first = coded.find(flush);
    ASSERT_NE(first, std::string::npos);
    EXPECT_NE(coded.find(flush, first + 1), std::string::npos) << Plain.size() << " bytes";
}

TEST_F(Translation, DamagedContentIsRefused) {
    Store(L"/w/coded", MakeTSID("ZIP "));
    CMetaInfo info;
    ASSERT_TRUE(CEnv::GetFileMetaInfo(L"/w/coded", info));
    // New content leaves the recorded meta information as it was, so the size no longer matches.
    ASSERT_TRUE(Write(L"/w/coded", Read(L"/w/coded").substr(0, 10)));
    EXPECT_FALSE(PFSX::CheckFileEx(L"/w/coded"));
    EXPECT_FALSE(PFSX::DecodeFileEn(L"/w/coded", L"/w/plain"));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_COPY_SIZE);
    EXPECT_FALSE(PFSX::DecodeFile(L"/w/coded", L"/w/plain"));
    // Without the comparison of sizes the damage shows only when the deflate stream breaks off.
    EXPECT_EQ(CEnv::GetLastError(), ERROR_INFLATE);
}

TEST_F(Translation, UnknownFormsAreRefused) {
    CMemFile source, target;
    EXPECT_FALSE(PFSX::DecodeFile(source, target, MakeTSID("BDF ")));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_NO_DECODER);
    EXPECT_FALSE(PFSX::EncodeFile(source, target, MakeTSID("BDF ")));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_NO_ENCODER);
}

TEST_F(Translation, SourceThatEndsEarlyIsNoSuccess) {
    // Claims 100 bytes but delivers 4. The encoder has to compare what it read with the size, or a
    // cut source would pass for a complete one.
    class CShortFile : public CMemFile {
        uint64_t GetSize() override { return 100; }
    } source;
    CMemFile target;
    source.Write("text", 4);
    source.Seek(0, FILE_SEEK_BEGIN);
    EXPECT_FALSE(PFSX::EncodeFile(source, target, MakeTSID("ZIP ")));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_COPY_SIZE);
}

TEST_F(Translation, EmptySourceGivesADeflateStream) {
    CMemFile source, coded;
    ASSERT_TRUE(PFSX::EncodeFile(source, coded, MakeTSID("ZIP ")));
    // Even no content needs an end mark: these two bytes are a final deflate block with nothing in
    // it.
    EXPECT_EQ(Text(coded.GetImage()), std::string("\3\0", 2));
}

TEST_F(Translation, FailureLeavesTheTargetAsItWas) {
    Store(L"/w/coded", MakeTSID("ZIP "));
    ASSERT_TRUE(Write(L"/w/plain", Plain) && Write(L"/w/patch", "patch") &&
                Write(L"/w/target", "old"));
    CMetaInfo patch;
    // No encoder is registered for this method, so the fourth writer fails for that reason and not
    // by the full disk alone.
    patch.tsid = MakeTSID("BDF ");
    ASSERT_TRUE(CEnv::SetFileMetaInfo(L"/w/patch", patch));
    const std::function<bool()> writers[] = {
        [] { return CEnv::FileCopy(L"/w/plain", L"/w/target", false); },
        [] { return PFSX::DecodeFile(L"/w/coded", L"/w/target"); },
        [] { return PFSX::DecodeFileEn(L"/w/coded", L"/w/target"); },
        [] { return PFSX::EncodeFile(L"/w/patch", L"/w/target"); },
        [] { return PFSX::CSetupMetaFile::DoWrite(L"/w/target", {}); },
    };
    for (const auto& write : writers) {
        // The temporary `FullDisk` lives until the end of the full expression, so it is in force
        // while `write` runs and gone before the target is read.
        EXPECT_FALSE((FullDisk(10), write())) << &write - writers;
        EXPECT_EQ(Read(L"/w/target"), "old") << &write - writers;
    }
}

TEST_F(Translation, CallerChoosesCodersBaseAndTarget) {
    const uint32_t zip = MakeTSID("ZIP "), join = MakeTSID("JOIN");
    // The manager is shared by the process, so the new coder stays registered after this test. It
    // puts the base before the source and answers 0 for success.
    PFSX::CTranslateManager::GetInstance().RegisterEncoder(
        join, [](CBaseFile& source, CBaseFile& target, CBaseFile* base) {
            return base && CopyFileData(*base, target) && CopyFileData(source, target) ? 0 : 1;
        });
    ASSERT_TRUE(Write(L"/w/a", "text") && Write(L"/w/base", "base "));
    // Source and target are the same file, so the source must be read completely before it is
    // replaced. /w/a then holds "base text", which the next line packs into /w/coded.
    EXPECT_EQ(PFSX::CFileTranslater(L"/w/a", L"/w/base", L"/w/a", join, 0).DoTranslate(), 0);
    EXPECT_EQ(PFSX::CFileTranslater(L"/w/a", L"/w/coded", zip, 0).DoTranslate(), 0);
    EXPECT_EQ(PFSX::CFileTranslater(L"/w/a", 0, 0).DoTranslate(), ERROR_NO_DECODER);

    PFSX::CFileTranslater translater(L"/w/coded", 0, zip);
    // There is no result before `DoTranslate`. Afterwards the caller takes the file over and has
    // to delete it, here through the unique_ptr.
    EXPECT_EQ(translater.DetachResultFile(), nullptr);
    ASSERT_EQ(translater.DoTranslate(), 0);
    const std::unique_ptr<CBaseFile> result(translater.DetachResultFile());
    char text[16] = {};
    result->Read(text, sizeof text);
    EXPECT_STREQ(text, "base text");
}

}  // namespace
}  // namespace PFS
