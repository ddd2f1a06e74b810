/*
 * Checks the writable package file system: changes are held by the mount until a commit writes
 * them into the package. The fixture mounts a small package at /p; tests change it through CEnv
 * and CFile, commit, and then look both through the mount and at the bytes on the disk. Remount
 * drops uncommitted changes and reads the disk again, so what is found after it was really saved.
 * Other tests let commits fail or be interrupted, and check that the previous package stays whole.
 */
#include "pfs/zip/CZipFS.h"

#include <gmock/gmock.h>

#include <random>

#include "pfs/CPacketFileSystem.h"
#include "pfs/meta/CFileMetaInfo.h"
#include "pfs/meta/CMetaFile.h"
#include "pfs/zip/CArrangeZip.h"
#include "pfs/zip/Packer.h"
#include "tests/pfs/Package.h"
#include "tests/pfs/Sandbox.h"
#include "tests/util/Interruption.h"

namespace PFS {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Returns random bytes, which cannot be compressed.
std::string Noise(size_t size) {
    // The size is the seed, so equal sizes give equal bytes and a test can call Noise(9000) again
    // to compare.
    std::mt19937 random(static_cast<unsigned>(size));
    std::string noise(size, 0);
    for (char& byte : noise) byte = static_cast<char>(random());
    return noise;
}

class WritablePackage : public Sandbox {
protected:
    WritablePackage() {
        WriteDisk("a.pfs", MakePackage({{L"a", "old a"}, {L"b", "old b"}, {L"c/d", "old d"}}));
        EXPECT_TRUE(Remount());
    }

    bool Remount(unsigned flags = 0) {
        // The result is ignored, because at the first call nothing is mounted yet. The false
        // discards uncommitted changes.
        CEnv::Unmount(L"/p", false);
        return Mount(L"/p", Native("a.pfs"), MOUNT_WRITABLE | flags, FS_ZIP);
    }

    // Reads the disk rather than the mount, so it shows only what has been committed.
    CImageData Package() const {
        const std::string bytes = ReadDisk("a.pfs");
        return CImageData(CDataBlock(bytes.data(), bytes.size()));
    }
    // The names of all entries, in the order of their data in the package.
    std::vector<std::wstring> Names() const {
        // The map sorts by the offset of the local header, whatever the order in the directory.
        std::map<uint32_t, std::wstring> names;
        ZIPFILE::ParseFileCentral(Package(), [&](const ZIPFILE::CFileCentral& central) {
            names[central.headerOffset] = central.name;
        });
        std::vector<std::wstring> result;
        for (const auto& [offset, name] : names) result.push_back(name);
        return result;
    }
};

TEST_F(WritablePackage, CommitKeepsEveryChange) {
    EXPECT_TRUE(Write(L"/p/a", "new a"));
    EXPECT_TRUE(Write(L"/p/new/e", "e"));
    EXPECT_TRUE(CEnv::RemoveFile(L"/p/b"));
    EXPECT_EQ(Read(L"/p/b"), "-991");
    EXPECT_EQ(Read(L"/p/a"), "new a");
    EXPECT_TRUE(CEnv::Commit(L"/p"));
    // Unchanged entries come first, the changed a moves behind them although it was first before,
    // and the meta information is last.
    EXPECT_THAT(Names(), ElementsAre(L"c/", L"c/d", L"a", L"new/", L"new/e", L".files.meta"));
    EXPECT_THAT(CheckPackage(Package()), IsEmpty());
    // The first round reads through the mount that made the commit, the second through a new one.
    for (int round = 0; round < 2; ++round) {
        EXPECT_EQ(Read(L"/p/a"), "new a");
        EXPECT_EQ(Read(L"/p/b"), "-991");
        EXPECT_EQ(Read(L"/p/c/d"), "old d");
        EXPECT_EQ(Read(L"/p/new/e"), "e");
        EXPECT_TRUE(Remount());
    }
}

TEST_F(WritablePackage, UnmountWithoutCommitForgets) {
    EXPECT_TRUE(Write(L"/p/a", "new a"));
    EXPECT_TRUE(Remount());
    EXPECT_EQ(Read(L"/p/a"), "old a");
}

TEST_F(WritablePackage, OpenModes) {
    CFile file;
    EXPECT_FALSE(file.Open(L"/p/missing", FILE_OPEN_EXISTING, FILE_ACCESS_READ_WRITE));
    ASSERT_TRUE(file.Open(L"/p/a", FILE_OPEN_EXISTING, FILE_ACCESS_READ_WRITE));
    EXPECT_EQ(file.Seek(0, FILE_SEEK_END), 5u);
    EXPECT_EQ(file.Write("+", 1), 1u);
    // While a handle can write, the file can be neither read nor removed through another, and the
    // package cannot be committed.
    EXPECT_EQ(Read(L"/p/a"), "-989");
    EXPECT_FALSE(CEnv::RemoveFile(L"/p/a"));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_FILE_OPEN);
    EXPECT_FALSE(CEnv::Commit(L"/p"));
    file.Close();
    EXPECT_EQ(Read(L"/p/a"), "old a+");

    ASSERT_TRUE(file.Open(L"/p/a", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    EXPECT_EQ(file.Write("x", 1), FileIOError);
    // The file now has 6 bytes, so 7 lies beyond its end.
    EXPECT_EQ(file.Seek(7, FILE_SEEK_BEGIN), FilePositionError);
    EXPECT_EQ(Read(L"/p/a"), "old a+");
    file.Close();
    EXPECT_TRUE(CEnv::RemoveFile(L"/p/a"));
    // The removed entry still exists in the package on the disk, but its old content must not come
    // back: the file starts with size 0.
    ASSERT_TRUE(file.Open(L"/p/a", FILE_OPEN_ALWAYS, FILE_ACCESS_WRITE));
    EXPECT_EQ(file.GetSize(), 0u);
}

TEST_F(WritablePackage, HandlesDoNotDisturbEachOther) {
    CFile one, other;
    ASSERT_TRUE(one.Open(L"/p/x", FILE_CREATE_ALWAYS, FILE_ACCESS_WRITE));
    ASSERT_TRUE(other.Open(L"/p/y", FILE_CREATE_ALWAYS, FILE_ACCESS_WRITE));
    // The writes alternate, so data put simply one after another would mix the two files into
    // aAbBcC.
    for (const char letter : {'a', 'b', 'c'}) {
        const char capital = letter - 'a' + 'A';
        one.Write(&letter, 1);
        other.Write(&capital, 1);
    }
    one.Close();
    other.Close();
    EXPECT_TRUE(Write(L"/p/z", "z"));

    ASSERT_TRUE(one.Open(L"/p/x", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    ASSERT_TRUE(other.Open(L"/p/x", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    char text[2] = {};
    one.Read(text, 2);
    other.Read(text, 1);
    other.Read(text, 1);
    // Each handle has its own position. If they shared one, the two bytes read by the first would
    // make the second begin at c.
    EXPECT_EQ(text[0], 'b');
    EXPECT_EQ(Read(L"/p/x"), "abc");
    EXPECT_EQ(Read(L"/p/y"), "ABC");
}

TEST_F(WritablePackage, Directories) {
    // Uses the mount object directly, so the exact error codes are returned and not only true or
    // false.
    CZipFS mount;
    WriteDisk("d.pfs", MakePackage({{L"a/x", ""}, {L"a/b/y", ""}, {L"ab/z", "z"}}));
    ASSERT_EQ(mount.Initialize(Native("d.pfs"), MOUNT_WRITABLE), 0);
    CImageFile content(ImageOf("lost"));
    for (const wchar_t* path : {L"/ab/", L"/new/", L"/../new", L"/"})
        EXPECT_EQ(mount.ReplaceFile(path, content), ERROR_FILE_NAME) << path;
    // With true only an empty directory is removed; with false its content goes too. /ab begins
    // with the same letter but must stay.
    EXPECT_EQ(mount.RemoveDirectory(L"/a", true), ERROR_DIRECTORY_NOT_EMPTY);
    EXPECT_EQ(mount.RemoveDirectory(L"/a", false), 0);
    EXPECT_FALSE(mount.IsFileExisting(L"/a/b/y"));
    EXPECT_TRUE(mount.IsFileExisting(L"/ab/z"));
    EXPECT_EQ(mount.RemoveDirectory(L"/a", false), ERROR_NOTHING_TO_REMOVE);
    EXPECT_EQ(mount.CreateDirectory(L"/a", true), 0);
    EXPECT_EQ(mount.CreateDirectory(L"/a", true), ERROR_DIRECTORY_EXISTS);
    EXPECT_EQ(mount.RemoveDirectory(L"/a", true), 0);
    // A directory that was created and removed again leaves nothing behind in the commit.
    EXPECT_TRUE(mount.Commit());
    EXPECT_FALSE(mount.IsDirectoryExisting(L"/a"));
    EXPECT_TRUE(mount.IsDirectoryExisting(L"/ab"));
}

TEST_F(WritablePackage, FlagsOfOtherToolsAreNoState) {
    std::string bytes = ReadDisk("a.pfs");
    for (size_t at = 0; (at = bytes.find("PK\1\2", at)) != std::string::npos; ++at)
        bytes[at + 9] = 0x0F;
    WriteDisk("a.pfs", bytes);
    ASSERT_TRUE(Remount());
    EXPECT_EQ(Read(L"/p/b"), "old b");
    EXPECT_TRUE(Write(L"/p/a", "new a"));
    EXPECT_TRUE(CEnv::Commit(L"/p"));
    ZIPFILE::ParseFileCentral(Package(), [](const ZIPFILE::CFileCentral& central) {
        // The untouched b, c/ and c/d keep their flags; the entries written by the commit have
        // none.
        EXPECT_EQ(central.flags, central.name[0] == L'b' || central.name[0] == L'c' ? 0x0F00 : 0);
    });
}

TEST_F(WritablePackage, FullDiskKeepsPackageAndChanges) {
    const std::string large(200000, 'x');
    EXPECT_TRUE(Write(L"/p/a", large));
    const std::string before = ReadDisk("a.pfs");
    {
        // The block ends the shortage before the second commit, which must succeed with the
        // changes the mount has kept.
        const FullDisk disk(100);
        EXPECT_FALSE(CEnv::Commit(L"/p"));
    }
    EXPECT_EQ(ReadDisk("a.pfs"), before);
    EXPECT_EQ(Read(L"/p/a"), large);
    EXPECT_TRUE(CEnv::Commit(L"/p"));
    EXPECT_TRUE(Remount());
    EXPECT_EQ(Read(L"/p/a"), large);
}

TEST_F(WritablePackage, InADirectoryOfOthersFilesAreWrittenInPlaceButNoPackage) {
    namespace fs = std::filesystem;
    // The files belong to this user but their directory does not: he can write into them and
    // cannot create others beside them. That is enough for plain files, while the commit of the
    // package fails.
    constexpr uid_t Player = 65534;
    for (const char* name : {"opened", "copied"}) WriteDisk(name, "old");
    for (const char* name : {"opened", "copied", "a.pfs"})
        if (chown((root / name).c_str(), Player, Player) != 0)
            GTEST_SKIP() << "only root gives files away";
    // The user must be able to pass through the temporary directory to reach the files.
    fs::permissions(temporaryDirectory.path, fs::perms::all);
    fs::permissions(root, fs::perms(0755));
    ASSERT_TRUE(Mount(L"/w", Native(), MOUNT_WRITABLE | MOUNT_NO_META));
    const std::string before = ReadDisk("a.pfs");
    const pid_t child = fork();
    // The user is changed only in the child, so the parent keeps its rights. _exit leaves without
    // running the test framework's cleanup a second time.
    if (child == 0)
        _exit(setuid(Player) == 0 && Write(L"/w/opened", "new") &&
                      CEnv::FileCopy(L"/w/opened", L"/w/copied", false) && Write(L"/p/a", "new") &&
                      !CEnv::Commit(L"/p")
                  ? 0
                  : 1);
    // Starts as a failure, so a wait that sets nothing is not taken for success.
    int result = 1;
    waitpid(child, &result, 0);
    EXPECT_EQ(result, 0);
    EXPECT_EQ(ReadDisk("opened") + ReadDisk("copied"), "newnew");
    EXPECT_EQ(ReadDisk("a.pfs"), before);
}

TEST_F(WritablePackage, KilledProcessLeavesAWholePackage) {
    for (int time = 0; time < 10; ++time) {
        // The first argument grows from 2000 to 15500 to stop the commits at different moments.
        // Which content a has afterwards is open, so only the structure of the package and the
        // unchanged b are checked.
        RunAndKill(2000 + 1500 * time, [&](int round) {
            Write(L"/p/a", std::string(100000, char('a' + round % 26)));
            CEnv::Commit(L"/p");
        });
        EXPECT_THAT(CheckPackage(Package()), IsEmpty());
        EXPECT_TRUE(Remount());
        EXPECT_EQ(Read(L"/p/b"), "old b");
    }
}

TEST_F(WritablePackage, OwnFormatTakesDeflatedContentAsItIs) {
    ASSERT_TRUE(Remount(MOUNT_OWN_SIGNATURES));
    const std::string text(1000, 'x');
    ZIPFILE::helper::CZipStreamDeflate deflate(9);
    CDataBlock packed, end;
    deflate.Deflate(text.data(), uint32_t(text.size()), packed);
    deflate.End(end);
    // The deflated stream is complete only with what End adds.
    packed.Append(end);
    const std::string coded(reinterpret_cast<const char*>(packed.GetData()), packed.GetSize());
    CMetaInfo info;
    info.tsid = MakeTSID("ZPD ");
    info.fileSize = text.size();
    EXPECT_TRUE(Write(L"/p/coded", coded));
    // The meta information tells the commit that the content is already deflated and how long it
    // is unpacked, so reading gives the text afterwards. For wrong, the stated 7 does not match
    // the 1000 characters, and the bytes are kept as an ordinary file.
    EXPECT_TRUE(CEnv::SetFileMetaInfo(L"/p/coded", info));
    EXPECT_TRUE(Write(L"/p/plain", text));
    info.fileSize = 7;
    EXPECT_TRUE(Write(L"/p/wrong", coded));
    EXPECT_TRUE(CEnv::SetFileMetaInfo(L"/p/wrong", info));

    EXPECT_TRUE(CEnv::Commit(L"/p"));
    EXPECT_EQ(ReadDisk("a.pfs").substr(0, 4), "PFSH");
    EXPECT_THAT(CheckPackage(Package()), IsEmpty());
    EXPECT_EQ(Read(L"/p/coded"), text);
    EXPECT_EQ(Read(L"/p/plain"), text);
    EXPECT_EQ(Read(L"/p/wrong"), coded);
}

TEST_F(WritablePackage, InsideAnotherPackage) {
    ASSERT_TRUE(Mount(L"/inner", L"/p/in.pfs", MOUNT_WRITABLE, FS_ZIP));
    EXPECT_TRUE(Write(L"/inner/a", "inner a"));
    // The inner package goes first: its commit writes into /p, and only the commit of /p brings it
    // to the disk.
    EXPECT_TRUE(CEnv::Unmount(L"/inner", true));
    EXPECT_TRUE(CEnv::Unmount(L"/p", true));
    ASSERT_TRUE(Remount());
    ASSERT_TRUE(Mount(L"/inner", L"/p/in.pfs", 0, FS_RUN_ZIP));
    EXPECT_EQ(Read(L"/inner/a"), "inner a");
}

TEST_F(WritablePackage, PackageThatCannotBeRemovedIsNotRecreated) {
    ASSERT_TRUE(Write(L"/p/inner.pfs", MakePackage({{L"x", "old x"}})));
    CFile held;
    ASSERT_TRUE(held.Open(L"/p/inner.pfs", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    // Recreating needs the old file out of the way, which the open handle prevents.
    EXPECT_FALSE(Mount(L"/q", L"/p/inner.pfs", MOUNT_WRITABLE | MOUNT_RECREATE, FS_ZIP));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_OPEN_CONFLICT);
}

TEST_F(WritablePackage, RecreatedPackageIsEmpty) {
    ASSERT_TRUE(Remount(MOUNT_RECREATE));
    EXPECT_EQ(Read(L"/p/a"), "-991");
    EXPECT_TRUE(Write(L"/p/a", "first"));
    EXPECT_TRUE(CEnv::Commit(L"/p"));
    EXPECT_THAT(Names(), ElementsAre(L"a", L".files.meta"));
    // A writable mount has the package for itself, so even a read-only one is refused.
    EXPECT_FALSE(CEnv::Mount(L"/q", Native("a.pfs"), FS_RUN_ZIP, 0));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_BUSY);
}

TEST_F(WritablePackage, MetaInformationIsMadeFromTheFiles) {
    EXPECT_TRUE(Write(L"/p/a", "changed"));
    EXPECT_TRUE(CEnv::CheckMetaInfo(L"/p"));
    EXPECT_TRUE(CEnv::Unmount(L"/p", true));
    ASSERT_TRUE(Remount());
    CMetaInfo info;
    EXPECT_TRUE(CEnv::GetFileMetaInfo(L"/p/a", info));
    EXPECT_EQ(info.fileSize, 7u);
    // This file was not written in the test, so its size, the 5 characters of "old d", comes from
    // the stored content.
    EXPECT_TRUE(CEnv::GetFileMetaInfo(L"/p/c/d", info));
    EXPECT_EQ(info.fileSize, 5u);
}

TEST_F(WritablePackage, CommitBringsBackAPackageThatWasRemoved) {
    EXPECT_TRUE(Write(L"/p/a", "new a"));
    std::filesystem::remove(root / "a.pfs");
    EXPECT_TRUE(CEnv::Commit(L"/p"));
    EXPECT_TRUE(Remount());
    // The unchanged b has to come from the package that the mount still holds, since the file was
    // gone.
    EXPECT_EQ(Read(L"/p/a") + Read(L"/p/b"), "new aold b");
}

TEST_F(WritablePackage, CommitDoesNotDropWhatAnotherProcessCommitted) {
    EXPECT_TRUE(Write(L"/p/a", "mine"));
    const pid_t child = fork();
    if (child == 0) _exit(Write(L"/p/b", "his") && CEnv::Commit(L"/p") ? 0 : 1);
    int result = 1;
    waitpid(child, &result, 0);
    EXPECT_EQ(result, 0);
    // The child has put another package in place of the one this mount knows. Committing over it
    // would lose b, so the commit fails and the change stays in the mount only.
    EXPECT_FALSE(CEnv::Commit(L"/p"));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_COMMIT);
    EXPECT_EQ(Read(L"/p/a"), "mine");
    EXPECT_TRUE(Remount());
    EXPECT_EQ(Read(L"/p/b"), "his");
}

TEST_F(WritablePackage, InnerPackageIsNotMountedTwiceAndNotWrittenOver) {
    ASSERT_TRUE(Write(L"/p/in.pfs", MakePackage({{L"x", "old x"}})));
    ASSERT_TRUE(Mount(L"/inner", L"/p/in.pfs", MOUNT_WRITABLE, FS_ZIP));
    EXPECT_FALSE(CEnv::Mount(L"/again", L"/p/in.pfs", FS_ZIP, MOUNT_WRITABLE));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_BUSY);
    EXPECT_TRUE(Write(L"/inner/x", "new x"));
    EXPECT_TRUE(Write(L"/p/in.pfs", "another"));
    // The file under the inner mount has been replaced through /p, and the commit must not write
    // over it.
    EXPECT_FALSE(CEnv::Commit(L"/inner"));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_COMMIT);
    EXPECT_EQ(Read(L"/p/in.pfs"), "another");
}

TEST_F(WritablePackage, LinkToAPackageStaysOne) {
    namespace fs = std::filesystem;
    fs::permissions(root / "a.pfs", fs::perms(0666));
    fs::create_symlink("a.pfs", root / "link.pfs");
    EXPECT_FALSE(CEnv::Mount(L"/link", Native("link.pfs"), FS_RUN_ZIP, 0));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_BUSY);
    EXPECT_TRUE(CEnv::Unmount(L"/p", false));
    // The cast gives both elements the type int, as the braced list needs a single type.
    for (const unsigned flags : {0, int(MOUNT_RECREATE)}) {
        ASSERT_TRUE(Mount(L"/link", Native("link.pfs"), MOUNT_WRITABLE | flags, FS_ZIP));
        EXPECT_TRUE(Write(L"/link/new", "new"));
        EXPECT_TRUE(CEnv::Unmount(L"/link", true));
        EXPECT_TRUE(fs::is_symlink(root / "link.pfs"));
        EXPECT_EQ(fs::status(root / "a.pfs").permissions(), fs::perms(0666));
        ASSERT_TRUE(Remount());
        // After a recreation only the new file is left, so a gives the error -991.
        EXPECT_EQ(Read(L"/p/new") + Read(L"/p/a"), flags ? "new-991" : "newold a");
        EXPECT_TRUE(CEnv::Unmount(L"/p", false));
    }
}

// The entry is encrypted and has a data descriptor. A zip tool then checks the password against the
// entry's time, so the time must not change.
TEST_F(WritablePackage, UnchangedEntriesKeepWhatAnotherToolGaveThem) {
    CDataFile file;
    ZIPFILE::CFileWriter writer(file, ZIPFILE::ZipSignatures);
    ZIPFILE::CFileCentral secret;
    secret.name = L"secret";
    // Bit 0 marks encryption and bit 3 a data descriptor.
    secret.flags = 0x9;
    secret.time = 0x1234;
    secret.date = 0x2345;
    secret.externalAttributes = 0xA1FF0000;  // a symbolic link
    secret.crc32 = 7;
    // Traditional zip encryption puts 12 bytes before the data: 12 + 3 = 15, the length of the
    // text written below.
    secret.compressedSize = 15;
    secret.originalSize = 3;
    writer.WriteStored(secret, ImageOf("twelve bytes+++"));
    writer.CloseFile();
    WriteDisk("a.pfs", Text(file.GetImage()));
    ASSERT_TRUE(Remount());
    EXPECT_TRUE(Write(L"/p/a", "a"));
    EXPECT_TRUE(CEnv::Commit(L"/p"));
    ZIPFILE::ParseFileCentral(Package(), [&](const ZIPFILE::CFileCentral& central) {
        if (central.name != secret.name) return;
        EXPECT_TRUE(central == secret);
        EXPECT_EQ(central.time, secret.time);
        EXPECT_EQ(central.date, secret.date);
        EXPECT_EQ(central.externalAttributes, secret.externalAttributes);
    });
    // Time and date stand low byte first, so 0x1234 and 0x2345 become 34 12 45 23.
    EXPECT_THAT(ReadDisk("a.pfs"), testing::HasSubstr("\x34\x12\x45\x23"));
    // Behind the data come the descriptor's signature, the checksum 7 and the sizes 15 (octal 17)
    // and 3, then the next record. The length 21 is given because of the zero bytes.
    EXPECT_THAT(ReadDisk("a.pfs"),
                testing::HasSubstr(std::string("+++PK\7\10\7\0\0\0\17\0\0\0\3\0\0\0PK", 21)));
}

TEST_F(WritablePackage, FailedCommitOfAnInnerPackageLeavesItWhole) {
    EXPECT_TRUE(Write(L"/p/in.pfs", MakePackage({{L"a", Noise(9000)}})));
    EXPECT_TRUE(CEnv::Commit(L"/p"));
    ASSERT_TRUE(Mount(L"/inner", L"/p/in.pfs", MOUNT_WRITABLE | MOUNT_NO_META, FS_ZIP));
    EXPECT_TRUE(CEnv::Commit(L"/p"));
    EXPECT_TRUE(Write(L"/inner/b", "b"));
    // The temporary FullDisk lives to the end of the whole expression, so the commit after the
    // comma runs under it.
    EXPECT_FALSE((FullDisk(4000), CEnv::Commit(L"/inner")));
    EXPECT_TRUE(CEnv::Unmount(L"/inner", false));
    EXPECT_TRUE(CEnv::Commit(L"/p"));
    ASSERT_TRUE(Mount(L"/inner", L"/p/in.pfs", 0, FS_RUN_ZIP));
    EXPECT_EQ(Read(L"/inner/a"), Noise(9000));
}

TEST_F(WritablePackage, EntriesAreDecodedAsFarAsTheyAreRead) {
    const std::string content = Noise(200000);
    std::string bytes = MakePackage({{L"damaged", content}, {L"whole", content}});
    // Noise does not shrink, so these bytes lie well inside the first entry, leaving its beginning
    // and the second entry intact.
    bytes.replace(60000, 100000, 100000, '\xFF');
    WriteDisk("a.pfs", bytes);
    ASSERT_TRUE(Remount());
    CFile file;
    const auto next = [&](uint32_t count) {
        std::string text(count, 0);
        count = file.Read(text.data(), count);
        return count == FileIOError ? std::to_string(CEnv::GetLastError()) : text.substr(0, count);
    };
    ASSERT_TRUE(file.Open(L"/p/damaged", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    EXPECT_EQ(next(10), content.substr(0, 10));
    // The damage is reported only when reading reaches it, not when the file is opened.
    EXPECT_EQ(next(200000), "-985");

    ASSERT_TRUE(file.Open(L"/p/whole", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    EXPECT_EQ(next(50000), content.substr(0, 50000));
    // Goes back a little, back almost to the start, then far ahead, where only 10 of the 30000
    // bytes are left.
    for (const uint32_t place : {49990, 3, 199990}) {
        EXPECT_EQ(file.Seek(place, FILE_SEEK_BEGIN), place);
        EXPECT_EQ(next(30000), content.substr(place, 30000));
    }
}

TEST_F(WritablePackage, CommitInPlaceFillsGapsAndMovesNothing) {
    WriteDisk("a.pfs",
              MakePackage({{L"a", Noise(1000)}, {L"b", "b"}, {L"c", Noise(300)}, {L"d", "d"}}));
    ASSERT_TRUE(Remount(MOUNT_NO_META));
    EXPECT_TRUE(CEnv::RemoveFile(L"/p/a") && CEnv::RemoveFile(L"/p/c"));
    const std::map<std::wstring, std::string> added{
        {L"/p/e", Noise(200)}, {L"/p/f/g", Noise(700)}, {L"/p/h", Noise(900)}};
    for (const auto& [path, content] : added) EXPECT_TRUE(Write(path, content));
    auto& mount = static_cast<CZipFS&>(*CPacketFileSystem::GetInstance().FindMount(L"/p"));
    helper::CArrangeZipUnCompact inPlace(mount);
    ASSERT_TRUE(mount.Commit(inPlace));
    // The entry e with 200 bytes takes the gap of 300 left by c and not the larger one of a, which
    // f/g with 700 then fills. Nothing is left that holds the 900 bytes of h, so it goes to the
    // end, while b and d keep their places.
    EXPECT_THAT(Names(), ElementsAre(L"f/g", L"b", L"e", L"f/", L"d", L"h"));
    EXPECT_THAT(CheckPackage(Package()), IsEmpty());
    for (const auto& [path, content] : added) EXPECT_EQ(Read(path), content);
}

}  // namespace
}  // namespace PFS
