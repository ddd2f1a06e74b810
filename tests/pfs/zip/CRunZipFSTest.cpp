/*
 * Checks the read-only package file system through the public CEnv and CFile calls. Each test puts
 * the bytes of a package on the disk, mounts it at /p and reads entries back; Read gives the
 * content, or the error number as text. Besides well-formed packages, the tests mount cut and
 * altered ones, which must end in an error code or in correct content, and nested ones read by
 * several threads.
 */
#include "pfs/zip/CRunZipFS.h"

#include <atomic>
#include <cstring>
#include <thread>

#include "pfs/meta/CMetaFile.h"
#include "tests/pfs/Package.h"
#include "tests/pfs/Sandbox.h"

namespace PFS {
namespace {

using namespace std::string_literals;

class Package : public Sandbox {
protected:
    bool MountPackage(const std::string& bytes, unsigned flags = 0) {
        WriteDisk("a.pfs", bytes);
        return Mount(L"/p", Native("a.pfs"), flags, FS_RUN_ZIP);
    }
};

TEST_F(Package, ReadsThoseOfCommonTools) {
    // The s suffix matters, because the records contain zero bytes at which a plain C string would
    // end.
    const std::string headers =
        "PK\3\4\x14\0\0\0\0\0\x83\x18\x22P\0\0\0\0\0\0\0\0\0\0\0\0\3\0\0\0ui/"
        "PK\3\4\x14\0\0\0\0\0\x83\x18\x22P\x0b\xf9\x43V\6\0\0\0\6\0\0\0\x08\0\0\0ui/a.txtstored"
        "PK\3\4\x14\0\0\0\x08\0\x83\x18\x22P\6\x1b\xfa\xea\x0e\0\0\0$\0\0\0\5\0\0\0b.txt"
        "KIM\xcbI,IMQH\xc1\xcd\0\0"s;
    const std::string directory =
        "PK\1\2\x14\3\x14\0\0\0\0\0\x83\x18\x22P\0\0\0\0\0\0\0\0\0\0\0\0\3\0\0\0\0\0\0\0\0\0\0\0"
        "\x80\1\0\0\0\0ui/"
        "PK\1\2\x14\3\x14\0\0\0\0\0\x83\x18\x22P\x0b\xf9\x43V\6\0\0\0\6\0\0\0\x08\0\0\0\0\0\0\0\0\0"
        "\0\0\x80\1!\0\0\0ui/a.txt"
        "PK\1\2\x14\3\x14\0\0\0\x08\0\x83\x18\x22P\6\x1b\xfa\xea\x0e\0\0\0$\0\0\0\5\0\0\0\0\0\0\0\0"
        "\0\0\0\x80\1M\0\0\0b.txt"s;
    // The end record must agree with the bytes above: the local entries take 33 + 44 + 49 = 126
    // bytes, which is ~ as the directory's offset, and the directory takes 49 + 54 + 51 = 154,
    // which is 0x9a. The entries' own offsets are 0, 33 (!) and 77 (M).
    const std::string end = "PK\5\6\0\0\0\0\3\0\3\0\x9a\0\0\0~\0\0\0\x0f\0by another tool"s;
    ASSERT_TRUE(MountPackage(headers + directory + end));
    // The entry is stored as ui/a.txt, so names are found regardless of case.
    EXPECT_EQ(Read(L"/p/UI/a.txt"), "stored");
    EXPECT_EQ(Read(L"/p/b.txt"), "deflated deflated deflated deflated ");
    EXPECT_EQ(Read(L"/p/c.txt"), "-991");
    EXPECT_TRUE(CEnv::IsFileExisting(L"/p/ui/a.txt"));
}

TEST_F(Package, ReadsBothMethodsAndSignatures) {
    const std::string large(300000, 'x');
    for (const uint16_t method : {ZIPFILE::METHOD_STORED, ZIPFILE::METHOD_DEFLATED})
        for (const auto& signatures : {ZIPFILE::ZipSignatures, ZIPFILE::OwnSignatures}) {
            const std::string bytes =
                MakePackage({{L"d/large", large}, {L"empty", ""}}, method, signatures);
            ASSERT_TRUE(MountPackage(bytes));
            EXPECT_EQ(Read(L"/p/d/large"), large);
            EXPECT_EQ(Read(L"/p/empty"), "");
            // The next round mounts at /p again, so this one has to leave it free.
            EXPECT_TRUE(CEnv::Unmount(L"/p", true));
        }
}

TEST_F(Package, IsOnlyRead) {
    ASSERT_TRUE(MountPackage(MakePackage({{L"a", "a"}})));
    EXPECT_FALSE(Write(L"/p/a", "b"));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_READ_ONLY_PACKAGE);
    EXPECT_FALSE(CEnv::RemoveFile(L"/p/a"));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_READ_ONLY);
    EXPECT_FALSE(CEnv::Mount(L"/q", Native("a.pfs"), FS_RUN_ZIP, MOUNT_WRITABLE));
    // Two read-only mounts can share one package, while the writable one above is refused.
    EXPECT_TRUE(Mount(L"/q", Native("a.pfs"), 0, FS_RUN_ZIP));
    EXPECT_EQ(Read(L"/q/a"), "a");
}

TEST_F(Package, FilesOutliveTheMount) {
    ASSERT_TRUE(MountPackage(MakePackage({{L"a", "content"}}, ZIPFILE::METHOD_STORED)));
    CFile file;
    ASSERT_TRUE(file.Open(L"/p/a", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    EXPECT_TRUE(CEnv::Unmount(L"/p", false));
    // The open file keeps its content readable although /p is gone.
    EXPECT_EQ(Text(file.GetImage()), "content");
}

TEST_F(Package, ServesItsMetaInformation) {
    CMetaInfo info;
    info.fileSize = 7;
    CDataBlock meta;
    // The paths in the meta information start at the root of the mount, hence /a for the entry a.
    ASSERT_TRUE(CMetaDataWrite::DoWrite(meta, {{L"/a", info}}));
    const std::string text(reinterpret_cast<const char*>(meta.GetData()), meta.GetSize());
    ASSERT_TRUE(MountPackage(MakePackage({{L"a", "content"}, {L".files.meta", text}})));
    CMetaInfo read;
    EXPECT_TRUE(CEnv::GetFileMetaInfo(L"/p/a", read));
    EXPECT_EQ(read, info);
}

TEST_F(Package, CutPackagesAreRefused) {
    const std::string bytes = MakePackage({{L"a", "content"}, {L"b", "more"}});
    // Starts at 1 because an empty file counts as an empty package, as the mount after the loop
    // shows.
    for (size_t size = 1; size < bytes.size(); ++size) {
        EXPECT_FALSE(MountPackage(bytes.substr(0, size))) << size;
        EXPECT_EQ(CEnv::GetLastError(), ERROR_PACKAGE) << size;
    }
    EXPECT_TRUE(MountPackage(""));
    EXPECT_EQ(Read(L"/p/a"), "-991");
}

TEST_F(Package, HugeNumbersGiveErrors) {
    const std::string content(5000, 'x');
    for (const uint16_t method : {ZIPFILE::METHOD_STORED, ZIPFILE::METHOD_DEFLATED}) {
        const std::string bytes = MakePackage({{L"a", content}}, method);
        for (size_t offset = bytes.rfind("PK\1\2"); offset + 4 <= bytes.size(); ++offset) {
            std::string damaged = bytes;
            // Sliding four bytes over the directory and the end record sets each 32-bit field to
            // its largest value at some offset. The mount may fail; if it succeeds, reading must
            // give the true content or one of two errors, not wrong bytes.
            damaged.replace(offset, 4, "\xFF\xFF\xFF\xFF");
            if (!MountPackage(damaged)) continue;
            const std::string read = Read(L"/p/a");
            EXPECT_TRUE(read == content || read == "-985" || read == "-991") << offset << read;
            EXPECT_TRUE(CEnv::Unmount(L"/p", false));
        }
    }
}

TEST_F(Package, OpensFromSeveralThreads) {
    std::map<std::wstring, std::string> files;
    for (int i = 0; i < 20; ++i) files[L"f" + std::to_wstring(i)] = std::string(3000 + i, char(i));
    WriteDisk("res/disk/f7", files[L"f7"]);
    WriteDisk("res/outer.pfs", MakePackage({{L"in.pfs", MakePackage(files)}}));
    ASSERT_TRUE(Mount(L"/res", Native("res")));
    ASSERT_TRUE(Mount(L"/disk", L"/res/disk"));
    ASSERT_TRUE(Mount(L"/outer", L"/res/outer.pfs", 0, FS_RUN_ZIP));
    ASSERT_TRUE(Mount(L"/inner", L"/outer/in.pfs", MOUNT_IMAGE_CACHE, FS_RUN_ZIP));
    // /inner lives in a file of /outer, so /outer cannot be unmounted before it.
    EXPECT_FALSE(CEnv::Unmount(L"/outer", false));

    std::atomic<int> wrong{0};
    std::vector<std::thread> threads;
    for (int thread = 0; thread < 4; ++thread)
        threads.emplace_back([&, thread] {
            for (int i = 0; i < 300; ++i) {
                // The threads are out of step: at i = 0 they ask for f0, f1, f2 and f3, so
                // different entries are read at once. They only count mismatches, and the check
                // waits until all have joined.
                const std::wstring name = L"f" + std::to_wstring((i + thread) % 20);
                wrong += Read(L"/inner/" + name) != files.at(name);
                wrong += Read(L"/disk/f7") != files.at(L"f7");
                wrong += CEnv::IsFileExisting(L"/inner/missing");
            }
        });
    for (auto& thread : threads) thread.join();
    EXPECT_EQ(wrong, 0);
}

TEST_F(Package, LocalHeaderSaysWhereTheDataBegins) {
    std::string bytes = MakePackage({{L"a", "content"}}, ZIPFILE::METHOD_STORED);
    // The fixed part of a local header has 30 bytes and the name a has one, so the extra field
    // begins at 31. Byte 28 holds its length. The directory moves by 4, and its offset stands 6
    // bytes before the end of the package. A reader relying on the directory's lengths would start
    // 4 bytes early.
    bytes.insert(31, "more");  // an extra field that is missing in the central directory
    bytes[28] = 4;
    bytes[bytes.size() - 6] += 4;
    ASSERT_TRUE(MountPackage(bytes));
    EXPECT_EQ(Read(L"/p/a"), "content");
}

TEST(ZipRecords, LocalHeaderIsReadAsItWasWritten) {
    ZIPFILE::CFileHeader written, read;
    written.name = L"name";
    written.crc32 = 7;
    written.originalSize = 9;
    written.flags = 0x8;
    CMemFile file;
    CFileStream stream(file);
    written.WriteHeader(stream, ZIPFILE::ZipSignatures);
    // ReadHeader expects the stream to stand behind the four bytes of the signature.
    stream.Seek(4, FILE_SEEK_BEGIN);
    read.ReadHeader(stream);
    EXPECT_TRUE(read == written && read.name == written.name && read.IsHasDataDescriptor());
    read.flags = 0x4;  // a compression level, and no data descriptor
    EXPECT_FALSE(read == written || read.IsHasDataDescriptor());
    // The order is checksum, compressed size, original size; the compressed size was left at 0.
    EXPECT_TRUE(read.CheckDataDescriptor({7, 0, 9}));
    EXPECT_FALSE(read.CheckDataDescriptor({7, 1, 9}));
}

}  // namespace
}  // namespace PFS
