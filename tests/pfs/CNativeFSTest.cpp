/*
 * Checks the directory mount and the file classes below it against a real file system. Much of it
 * concerns replacing: new content is first written to a temporary file beside the old one and
 * takes its place in one step, so a full disk, a killed process or a second writer leaves whole
 * content. Other tests cover removal near links, large and mapped files, and the `.files.meta`
 * file, which is merged with changes made while the directory was mounted. Tests that need a
 * limit, another user or a sudden death fork a child, because such changes could not be undone in
 * the test process.
 */
#include "pfs/CNativeFS.h"

#include <sys/stat.h>

#include <thread>

#include "pfs/CNativeFile.h"
#include "pfs/meta/CMetaFile.h"
#include "pfs/xml/CFileReader.h"
#include "tests/pfs/Sandbox.h"
#include "tests/util/Interruption.h"

namespace PFS {
namespace {

using NativeDirectory = Sandbox;

TEST_F(NativeDirectory, ReadOnlyMountRefusesChanges) {
    WriteDisk("res/a", "a");
    CNativeFS mount;
    ASSERT_EQ(mount.Initialize(Native("res"), 0), 0);
    CBaseFile* file = nullptr;
    // Either condition is enough for a refusal: creating a file although it is opened for reading,
    // or asking for write access to an existing one.
    EXPECT_EQ(mount.OpenFile(L"/a", FILE_CREATE_ALWAYS, FILE_ACCESS_READ, file), ERROR_READ_ONLY);
    EXPECT_EQ(mount.OpenFile(L"/a", FILE_OPEN_EXISTING, FILE_ACCESS_WRITE, file), ERROR_READ_ONLY);
    EXPECT_EQ(mount.RemoveFile(L"/a"), ERROR_READ_ONLY);
    EXPECT_EQ(mount.CreateDirectory(L"/d", false), ERROR_READ_ONLY);
    EXPECT_EQ(mount.RemoveDirectory(L"", false), ERROR_READ_ONLY);
    EXPECT_EQ(ReadDisk("res/a"), "a");
}

TEST_F(NativeDirectory, RemovesWhatItIsToldAndNothingElse) {
    WriteDisk("w/d/e/f", "f");
    WriteDisk("outside/kept", "kept");
    // One link lies inside the tree that is removed, the other is removed by its own name. In both
    // cases the link has to go and its target has to stay.
    std::filesystem::create_directory_symlink(root / "outside", root / "w/d/link");
    std::filesystem::create_directory_symlink(root / "outside", root / "w/link");
    CNativeFS mount;
    ASSERT_EQ(mount.Initialize(Native("w"), MOUNT_WRITABLE), 0);
    EXPECT_EQ(mount.RemoveDirectory(L"/../outside", false), ERROR_FILE_NAME);
    // After `.` and `..` are resolved, each of these names is the directory of the mount itself,
    // which must not be removed.
    for (const wchar_t* itself : {L"", L"/", L"//", L".", L"/./", L"\\", L"/d/.."})
        EXPECT_EQ(mount.RemoveDirectory(itself, false), ERROR_FILE_NAME) << itself;
    // The second argument limits removal to empty directories. With false the whole tree goes.
    EXPECT_NE(mount.RemoveDirectory(L"/d", true), 0);
    EXPECT_EQ(mount.RemoveDirectory(L"/d/e/f", false), ENOTDIR);
    EXPECT_EQ(mount.RemoveDirectory(L"/d", false), 0);
    EXPECT_FALSE(mount.IsDirectoryExisting(L"/d"));
    // Given to the system as it stands, "link/./" would mean the directory behind the link. The
    // path has to be reduced to "link" first.
    EXPECT_EQ(mount.RemoveDirectory(L"/link/./", false), 0);
    EXPECT_FALSE(std::filesystem::is_symlink(root / "w/link"));
    EXPECT_EQ(ReadDisk("outside/kept"), "kept");
    EXPECT_EQ(mount.RemoveFile(L"/missing"), ENOENT);
}

TEST_F(NativeDirectory, RecreatedMountIsEmptyUnlessOthersStandInIt) {
    WriteDisk("w/d/f", "f");
    constexpr unsigned Recreate = MOUNT_WRITABLE | MOUNT_RECREATE;
    // /used stands on a directory inside the one to be recreated. Both are named by disk paths, so
    // the overlap has to be found from the places on the disk and not from the mount points.
    ASSERT_TRUE(Mount(L"/used", Native("w/d")));
    EXPECT_FALSE(CEnv::Mount(L"/w", Native("w"), FS_NATIVE, Recreate));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_BUSY);
    EXPECT_EQ(Read(L"/used/f"), "f");
    ASSERT_TRUE(CEnv::Unmount(L"/used", false));
    EXPECT_TRUE(Mount(L"/w", Native("w"), Recreate));
    EXPECT_TRUE(std::filesystem::is_empty(root / "w"));
}

TEST_F(NativeDirectory, RecreatedMountTakesThePlaceOfALink) {
    WriteDisk("outside/kept", "kept");
    std::filesystem::create_directory_symlink("outside", root / "link");
    // The slash at the end would make the system follow the link. The link itself is replaced by a
    // new directory, so the later write does not land in `outside`.
    EXPECT_TRUE(Mount(L"/w", Native("link/"), MOUNT_WRITABLE | MOUNT_RECREATE));
    EXPECT_TRUE(Write(L"/w/a", "a"));
    EXPECT_EQ(ReadDisk("outside/kept") + ReadDisk("link/a"), "kepta");
    EXPECT_FALSE(std::filesystem::exists(root / "outside/a"));
}

TEST_F(NativeDirectory, NewContentKeepsOwnerRightsAndLinks) {
    namespace fs = std::filesystem;
    ASSERT_TRUE(Mount(L"/w", Native("w"), MOUNT_WRITABLE));
    ASSERT_TRUE(Write(L"/w/new", "new"));
    // One link leads to an existing file and one to a name that does not exist yet. Writing
    // through either must change the target and leave the link in place.
    for (const char* target : {"real", "missing"})
        fs::create_symlink(root / "outside" / target, root / "w" / target);
    const std::pair<const char*, bool (*)(const std::wstring&)> writers[] = {
        {"opened", [](const std::wstring& path) { return Write(path, "new"); }},
        {"copied", [](const std::wstring& path) { return CEnv::FileCopy(L"/w/new", path, false); }},
    };
    for (const auto& [how, write] : writers) {
        SCOPED_TRACE(how);
        WriteDisk("outside/real", "old");
        // The first writer has created this target. It is removed so that the second one meets a
        // link without a target again.
        fs::remove(root / "outside/missing");
        // Rights set this way do not pass through the umask, but those of a newly created file do.
        // Comparing the modes therefore shows whether they were carried over to the new content.
        fs::permissions(root / "outside/real", fs::perms(0666));
        std::ignore = chown((root / "outside/real").c_str(), 65534, 65534);  // works only for root
        struct stat before, after;
        stat((root / "outside/real").c_str(), &before);
        EXPECT_TRUE(write(L"/w/real") && write(L"/w/missing"));
        EXPECT_EQ(ReadDisk("outside/real") + ReadDisk("outside/missing"), "newnew");
        stat((root / "outside/real").c_str(), &after);
        EXPECT_EQ(after.st_mode, before.st_mode);
        EXPECT_EQ(after.st_uid, before.st_uid);
        EXPECT_EQ(after.st_gid, before.st_gid);
    }
}

TEST_F(NativeDirectory, FilesBeyondTwoGigabytes) {
    PFSX::CNativeFile file;
    ASSERT_TRUE(file.Open(Native("large"), FILE_CREATE_ALWAYS, FILE_ACCESS_READ_WRITE));
    // 5 GB does not fit into 32 bits, so a position or size cut to that width would show. The gap
    // before the three bytes is not stored on common file systems.
    constexpr int64_t Far = 5LL << 30;
    EXPECT_EQ(file.Seek(Far, FILE_SEEK_BEGIN), uint64_t(Far));
    EXPECT_EQ(file.Write("end", 3), 3u);
    EXPECT_EQ(file.GetSize(), uint64_t(Far) + 3);
    char text[4] = {};
    // The claimed room is unlimited but the buffer has 4 bytes, so the size must be refused before
    // the first byte is copied.
    EXPECT_FALSE(file.ReadAll(text, UINT64_MAX));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_FILE_TOO_LARGE);
    EXPECT_EQ(file.Seek(-3, FILE_SEEK_END), uint64_t(Far));
    // Nine bytes are asked for and three remain, so the buffer is not overrun and its last byte
    // still ends the string.
    EXPECT_EQ(file.Read(text, 9), 3u);
    EXPECT_STREQ(text, "end");
    file.Seek(2, FILE_SEEK_BEGIN);
    EXPECT_TRUE(file.SetEnd());
    EXPECT_EQ(file.GetSize(), 2u);
}

TEST_F(NativeDirectory, EmptyFilesAndDirectories) {
    WriteDisk("empty", "");
    PFSX::CNativeFile file;
    ASSERT_TRUE(file.Open(Native("empty"), FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    char byte;
    EXPECT_FALSE(file.ReadAll(&byte, 1));
    // The system refuses to map zero bytes, so an empty file needs a path of its own to give an
    // empty image.
    EXPECT_EQ(file.GetImage().GetSize(), 0u);
    // Linux lets a directory be opened for reading, so the file class has to check for it. The
    // failure also gives up the file that was open before, as the next read shows.
    EXPECT_FALSE(file.Open(Native(), FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    EXPECT_EQ(CEnv::GetLastError(), EISDIR);
    EXPECT_EQ(file.Read(&byte, 1), FileIOError);
}

TEST_F(NativeDirectory, MappedContentOutlivesTheFile) {
    WriteDisk("a", "content");
    PFSX::CNativeFile file;
    ASSERT_TRUE(file.Open(Native("a"), FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    const CImageData image = file.GetImage();
    // Cutting a mapped file short takes the pages from its mappings, and touching them then ends
    // the process with SIGBUS. The image must keep the old content while the name already leads to
    // the new one.
    ASSERT_TRUE(file.Open(Native("a"), FILE_CREATE_ALWAYS, FILE_ACCESS_WRITE));
    EXPECT_EQ(file.Write("new", 3), 3u);
    EXPECT_EQ(Text(image), "content");
    EXPECT_EQ(ReadDisk("a"), "new");
}

TEST_F(NativeDirectory, FullDiskLeavesTheOldFileWhole) {
    WriteDisk("a", "old");
    CImageFile large(ImageOf(std::string(100000, 'x')));
    {
        // Writing fails about halfway through the 100000 bytes, while the old file is still in
        // place.
        const FullDisk disk(50000);
        EXPECT_NE(PFSX::ReplaceFile(Native("a"), large), 0);
    }
    EXPECT_EQ(ReadDisk("a"), "old");
    // One entry is left, so the unfinished temporary file was removed.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(root), {}), 1);
}

TEST_F(NativeDirectory, KilledProcessLeavesAWholeFile) {
    // The lengths differ, so a mixture or a cut file equals neither text.
    const std::string contents[] = {std::string(300000, 'x'), std::string(400000, 'y')};
    WriteDisk("a", contents[0]);
    for (int time = 0; time < 10; ++time) {
        // The first argument grows from 3000 to 18300 over the ten runs, so that the kill meets
        // different stages of the replacement. The two contents alternate by round.
        RunAndKill(3000 + 1700 * time, [&](int round) {
            CImageFile content(ImageOf(contents[round % 2]));
            PFSX::ReplaceFile(Native("a"), content);
        });
        const std::string left = ReadDisk("a");
        EXPECT_TRUE(left == contents[0] || left == contents[1]) << left.size();
    }
    CImageFile content(ImageOf("new"));
    EXPECT_EQ(PFSX::ReplaceFile(Native("a"), content), 0);
    // Killed writers may have left temporary files. The successful replacement has cleared them
    // away, and one file remains.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(root), {}), 1);
}

TEST_F(NativeDirectory, NextWriterRemovesWhatAKilledOneLeft) {
    namespace fs = std::filesystem;
    WriteDisk("a.1", "unrelated");
    const pid_t child = fork();
    if (child == 0) {
        PFSX::CReplacingFile file;
        file.Open(Native("a"));
        // SIGKILL lets no destructor run, so the temporary file stays. Together with a.1 that
        // makes two entries, and `a` does not exist yet.
        raise(SIGKILL);
    }
    waitpid(child, nullptr, 0);
    ASSERT_EQ(std::distance(fs::directory_iterator(root), {}), 2);

    CImageFile content(ImageOf("new"));
    EXPECT_EQ(PFSX::ReplaceFile(Native("a"), content), 0);
    // The count is again 2, but now it is `a` and a.1. The leftover is gone, and the unrelated
    // file with a similar name was spared.
    EXPECT_EQ(std::distance(fs::directory_iterator(root), {}), 2);
    EXPECT_EQ(ReadDisk("a") + ReadDisk("a.1"), "newunrelated");
    // There was no old file whose rights could be carried over, so the new one is for its owner
    // alone.
    EXPECT_EQ(fs::status(root / "a").permissions(), fs::perms(0600));
}

// All threads share the last error, so another thread may clear it at any time. A file that does
// not open must be reported nevertheless.
TEST_F(NativeDirectory, MissingFileDoesNotOpenWhileAnotherThreadSucceeds) {
    ASSERT_TRUE(Mount(L"/res", Native()));
    std::atomic<bool> isDone{false};
    std::thread other([&] {
        while (!isDone) CEnv::SetLastError(0);
    });
    int opened = 0;
    for (int time = 0; time < 5000; ++time) {
        opened += CFile().Open(L"/res/missing", FILE_OPEN_EXISTING, FILE_ACCESS_READ);
        opened += XMLIO::CFileReader().OpenFile(L"/res/missing") == 0;
    }
    // The other thread loops until it sees this, so it must come before `join`.
    isDone = true;
    other.join();
    EXPECT_EQ(opened, 0);
}

TEST_F(NativeDirectory, WritersOfOneFileDoNotMeet) {
    WriteDisk("a.new", "unrelated");
    // Both are open at once on one target, so each needs a temporary file of its own. The later
    // `Replace` wins with its full text, although the name got other content in between.
    PFSX::CReplacingFile one, other;
    ASSERT_TRUE(one.Open(Native("a")) && other.Open(Native("a")));
    one.Write("first", 5);
    other.Write("sec", 3);
    EXPECT_TRUE(one.Replace());
    EXPECT_EQ(ReadDisk("a"), "first");
    other.Write("ond", 3);
    EXPECT_TRUE(other.Replace());
    EXPECT_EQ(ReadDisk("a"), "second");
    EXPECT_EQ(ReadDisk("a.new"), "unrelated");
}

TEST_F(NativeDirectory, FailedOpeningLeavesTheFile) {
    namespace fs = std::filesystem;
    // Each case pairs a step that the child takes before opening with the error it has to report.
    const std::pair<void (*)(), int> cases[] = {
        {[] {
             const rlimit none{0, 0};
             setrlimit(RLIMIT_NOFILE, &none);
         },
         EMFILE},
        {[] { std::ignore = setuid(65534); }, EACCES},  // root could write the file in any case
    };
    const auto open = [this](const char* name) {
        PFSX::CNativeFile file;
        PFSX::CReplacingFile replacing;
        // The second class is tried when the first has failed, so the child reports success if
        // either of them opens the file.
        return file.Open(Native(name), FILE_CREATE_ALWAYS, FILE_ACCESS_WRITE) ||
               replacing.Open(Native(name));
    };
    // A sanitizer opens a pipe when it sees a type for the first time. So all types are used once
    // before the number of files is limited.
    fs::create_directory(root / "directory");
    open("directory");
    for (const auto& [hinder, error] : cases) {
        WriteDisk("a", "old");
        // The child changes to another user, who has to be able to pass through these directories.
        // Since they are writable too, a replacement by renaming would succeed, and the rights of
        // the file itself have to prevent it.
        for (const fs::path& directory : {temporaryDirectory.path, root})
            fs::permissions(directory, fs::perms::all);
        if (error == EACCES) fs::permissions(root / "a", fs::perms(0444));
        const pid_t child = fork();
        if (child == 0) {
            hinder();
            // `_exit` runs no destructors or exit handlers, so the child does not clean up the
            // directory that the parent still uses. The error codes fit into the 8 bits of an exit
            // status.
            _exit(open("a") ? 0 : CEnv::GetLastError());
        }
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_EQ(WEXITSTATUS(status), error);
        EXPECT_EQ(ReadDisk("a"), "old");
    }
}

TEST_F(NativeDirectory, WindowsAndWritableMappings) {
    // Mappings start at page boundaries, and 70001 is not one, so the image has to skip the bytes
    // before its window. The file has 70008 bytes: a window of 6 fits, and one of 8 would end one
    // byte behind the file.
    WriteDisk("a", std::string(70001, '-') + "window-");
    const CFileIO file(Native("a"), FILE_OPEN_EXISTING, FILE_ACCESS_READ_WRITE);
    EXPECT_EQ(Text(CImageData(std::make_shared<CPieceFileImage>(file, 70001, 6))), "window");
    EXPECT_THROW(CPieceFileImage(file, 70001, 8), CFileIOException);
    // The temporary image ends with this statement, and the change has to be visible in the file
    // afterwards.
    CFileWritableImage(file).GetData()[1] = '+';
    EXPECT_EQ(ReadDisk("a").substr(0, 3), "-+-");
}

TEST_F(NativeDirectory, TemporaryFileKeepsItsNameUntilItIsClosed) {
    PFSX::CTempFile file;
    ASSERT_TRUE(file.Open());
    // The name is copied while the file is open, since closing removes the file from the disk.
    const std::wstring name = file.GetFileName();
    EXPECT_TRUE(CFileIO::IsFileExisting(name));
    file.Close();
    EXPECT_FALSE(CFileIO::IsFileExisting(name));
}

TEST_F(NativeDirectory, MountWithoutMetaStillTellsTheCodersThatAreRecorded) {
    CMetaInfo coded;
    coded.tsid = MakeTSID("ZIP ");
    CDataBlock meta;
    ASSERT_TRUE(CMetaDataWrite::DoWrite(meta, {{L"/a", coded}}));
    WriteDisk("res/.files.meta", Text(CImageData(meta)));
    WriteDisk("res/a", "a");
    WriteDisk("res/b", "bb");
    // The flag does not hide the coder recorded for /a, without which the file could not be
    // decoded. The size of /b is not recorded and comes from the disk.
    ASSERT_TRUE(Mount(L"/res", Native("res"), MOUNT_NO_META));
    CMetaInfoMap infos;
    ASSERT_TRUE(CEnv::GetMetaInfos(L"/res", infos));
    EXPECT_EQ(infos[L"/a"].tsid, coded.tsid);
    EXPECT_EQ(infos[L"/b"].fileSize, 2u);
}

TEST_F(NativeDirectory, MountKeepsWhatItHasNotReadOfTheMetaFile) {
    CMetaInfo coded;
    coded.tsid = MakeTSID("ZIP ");
    CDataBlock meta;
    ASSERT_TRUE(CMetaDataWrite::DoWrite(meta, {{L"/a", coded}, {L"/removed", coded}}));
    ASSERT_TRUE(Mount(L"/res", Native("res"), MOUNT_WRITABLE));
    const std::pair<std::wstring, unsigned> cases[] = {
        {Native("res/in"), MOUNT_NO_META}, {L"/res/in", 0}, {Native("res/in"), 0}};
    // In each case the mount has not seen the meta file: it is deleted before mounting and written
    // back afterwards, and in the first case the flag is set as well. Unmounting must therefore
    // merge the changes into what is on the disk by then.
    for (const auto& [device, flags] : cases) {
        WriteDisk("res/in/removed", "");
        std::filesystem::remove(root / "res/in/.files.meta");
        ASSERT_TRUE(CEnv::Mount(L"/in", device, FS_NATIVE, MOUNT_WRITABLE | flags));
        WriteDisk("res/in/.files.meta", Text(CImageData(meta)));
        EXPECT_TRUE(CEnv::RemoveFile(L"/in/removed"));
        EXPECT_TRUE(CEnv::AddFileMetaInfo(L"/in/b", CMetaInfo()));
        EXPECT_TRUE(CEnv::Unmount(L"/in", true));

        ASSERT_TRUE(CEnv::Mount(L"/in", Native("res/in"), FS_NATIVE, 0));
        CMetaInfoMap infos;
        EXPECT_TRUE(CEnv::GetMetaInfos(L"/in", infos));
        // /removed is gone, /b was added, and /a is kept although the mount did not know of it.
        // Writing just the mount's own table would have lost /a.
        EXPECT_EQ(infos, (CMetaInfoMap{{L"/a", coded}, {L"/b", {}}}));
        EXPECT_TRUE(CEnv::Unmount(L"/in", false));
    }
}

TEST_F(NativeDirectory, MetaInformationMadeAnewForgetsWhatIsGone) {
    CDataBlock meta;
    ASSERT_TRUE(CMetaDataWrite::DoWrite(meta, {{L"/gone", {}}}));
    WriteDisk("res/.files.meta", Text(CImageData(meta)));
    WriteDisk("res/a", "a");
    ASSERT_TRUE(CEnv::Mount(L"/res", Native("res"), FS_NATIVE, MOUNT_WRITABLE | MOUNT_NO_META));
    // Here the information is made from the files that exist. An entry without a file is therefore
    // dropped, unlike in a merge.
    EXPECT_TRUE(CEnv::CheckMetaInfo(L"/res"));
    EXPECT_TRUE(CEnv::Unmount(L"/res", true));
    ASSERT_TRUE(Mount(L"/res", Native("res")));
    CMetaInfo info;
    EXPECT_TRUE(CEnv::GetFileMetaInfo(L"/res/a", info));
    EXPECT_FALSE(CEnv::GetFileMetaInfo(L"/res/gone", info));
}

TEST_F(NativeDirectory, TheLastMetaInformationStaysRemoved) {
    CDataBlock meta;
    ASSERT_TRUE(CMetaDataWrite::DoWrite(meta, {{L"/a", {}}}));
    WriteDisk("res/.files.meta", Text(CImageData(meta)));
    WriteDisk("res/a", "a");
    ASSERT_TRUE(Mount(L"/res", Native("res"), MOUNT_WRITABLE));
    EXPECT_TRUE(CEnv::RemoveFile(L"/res/a"));
    CMetaInfoMap infos;
    ASSERT_TRUE(CEnv::GetMetaInfos(L"/res", infos));
    // The table is empty because its last entry was removed. It must not be taken for one that was
    // not read yet, or /a would return from the meta file.
    EXPECT_TRUE(infos.empty());
}

TEST_F(NativeDirectory, DevicesMayBeWrittenWithBackslashes) {
    // Without its first slash the path is relative, so the working directory has to be the root
    // while it is used. It mixes both kinds of separators.
    const std::wstring device = Native().substr(1) + L"\\new\\";
    const std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::current_path("/");
    for (const FS_TYPE type : {FS_NATIVE, FS_ZIP}) {
        const std::wstring name = device + (type == FS_ZIP ? L"a.pfs" : L"a");
        // The first round creates the device and the second opens it again and overwrites the
        // file. Each round unmounts before reading, so the content comes from what was stored.
        for (const char* content : {"first", "second"}) {
            ASSERT_TRUE(CEnv::Mount(L"/w", name, type, MOUNT_WRITABLE));
            EXPECT_TRUE(Write(L"/w/f", content));
            EXPECT_TRUE(CEnv::Unmount(L"/w", true));
            ASSERT_TRUE(CEnv::Mount(L"/w", name, type, 0));
            EXPECT_EQ(Read(L"/w/f"), content);
            EXPECT_TRUE(CEnv::Unmount(L"/w", false));
        }
    }
    // The working directory belongs to the process and has to be put back for the tests that
    // follow.
    std::filesystem::current_path(before);
    EXPECT_EQ(ReadDisk("new/a/f"), "second");
}

}  // namespace
}  // namespace PFS
