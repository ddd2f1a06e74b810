/*
 * Exercises the mount table that `CEnv` keeps for the whole process: how a path finds its mount,
 * which mounts and options are refused, and how names and meta information cross from one mount to
 * another. The fixtures put real files on the disk and mount them, and the tests then reach these
 * files through mounted paths. `Read` gives the content or a negative number as text, so one
 * comparison covers success and failure. Failed calls leave their reason in the last error, which
 * the next failing call replaces. The filter switch and the log are shared as well, so tests that
 * set them put them back.
 */
#include "pfs/CEnv.h"

#include <gmock/gmock.h>

#include <clocale>

#include "tests/pfs/Package.h"
#include "tests/pfs/Sandbox.h"
#include "util/StringCover.h"

namespace PFS {
namespace {

using testing::ElementsAre;
using testing::Key;

// Starts with `res` mounted at /knrp. `patch` is not mounted yet, and `secret` lies directly
// beside `res`, where a path that climbs one directory too far would find it.
class MountTable : public Sandbox {
protected:
    MountTable() {
        WriteDisk("res/cfg/a.xml", "a");
        WriteDisk("res/ui/login.layout", "old login");
        WriteDisk("res/ui/shop.layout", "old shop");
        WriteDisk("patch/ui/login.layout", "new login");
        WriteDisk("secret", "secret");
        EXPECT_TRUE(Mount(L"/knrp", Native("res")));
    }
};

TEST_F(MountTable, LongestMountPointServes) {
    EXPECT_TRUE(Mount(L"/knrp/cfg", Native("patch")));
    EXPECT_EQ(Read(L"/knrp/cfg/ui/login.layout"), "new login");
    // "/knrp/cfgs" begins with the letters of the mount point "/knrp/cfg" but is another
    // directory. Mount points must be compared by whole path components.
    WriteDisk("res/cfgs/b", "b");
    EXPECT_EQ(Read(L"/knrp/cfgs/b"), "b");
    EXPECT_EQ(Read(L"/knr/cfgs/b"), "-992");
}

TEST_F(MountTable, PathsReachTheFileInEverySpelling) {
    for (const wchar_t* path : {L"/knrp/cfg/a.xml", L"/KNRP/CFG/A.XML", L"/knrp//cfg/./a.xml",
                                L"/knrp/ui/../cfg/a.xml", L"/knrp\\cfg\\a.xml"})
        EXPECT_EQ(Read(path), "a") << path;
    EXPECT_EQ(Read(L"cfg/a.xml"), "-981");
}

TEST_F(MountTable, LettersBeyondAToZAreNotFolded) {
    WriteDisk("res/\u00C9t\u00E9.txt", "summer");
    // The text that `setlocale` returns may be overwritten by the next call, so it is copied into
    // a string.
    const std::string before = std::setlocale(LC_CTYPE, nullptr);
    ASSERT_TRUE(std::setlocale(LC_CTYPE, "C.UTF-8"));
    // T and TXT are folded to lower case, but the first letter must stay as it is. Folding by the
    // locale would turn it into the small letter, and no such file exists.
    EXPECT_EQ(Read(L"/knrp/\u00C9T\u00E9.TXT"), "summer");
    std::setlocale(LC_CTYPE, before.c_str());
}

TEST_F(MountTable, NothingLeavesAMount) {
    EXPECT_TRUE(Mount(L"/patch", Native("patch")));
    // With the filter switched on, a path below /knrp is also looked up in /patch. Both ways have
    // to refuse paths that climb out.
    ASSERT_TRUE(CEnv::SetBaseFilter(L"/knrp", L"/patch"));
    for (const bool filter : {false, true}) {
        CEnv::EnableBaseFilter(filter);
        for (const wchar_t* path : {L"/knrp/../secret", L"/knrp/cfg/../../secret",
                                    L"/knrp/..\\secret", L"/knrp/../../../../../etc/passwd"})
            EXPECT_EQ(Read(path), "-992") << path;
    }
    CEnv::EnableBaseFilter(false);
}

TEST_F(MountTable, RefusesBadMounts) {
    const struct {
        std::wstring mountPoint, device;
        int type, error;
    } cases[] = {
        {L"/knrp", Native("res"), 0, ERROR_ALREADY_MOUNTED},
        {L"/", Native("res"), 0, ERROR_DIRECTORY_NAME},
        {L"/Upper", Native("res"), 0, ERROR_DIRECTORY_NAME},
        {L"/slash/", Native("res"), 0, ERROR_DIRECTORY_NAME},
        {L"/new", L"./res", 0, ERROR_DEVICE_NAME},
        {L"/new", Native("res"), 2, ERROR_NO_IMPLEMENTATION},
        {L"/new", Native("missing"), 0, ERROR_NO_DIRECTORY},
        {L"/new", L"/knrp/missing", 0, ERROR_NO_DIRECTORY},
    };
    // The first four cases name a device that exists, so the mount point alone causes the failure.
    // The others use a free mount point and fail by their device or type.
    for (const auto& [mountPoint, device, type, error] : cases) {
        EXPECT_FALSE(CEnv::Mount(mountPoint, device, FS_TYPE(type), 0)) << mountPoint;
        EXPECT_EQ(CEnv::GetLastError(), error) << mountPoint;
    }
    EXPECT_EQ(Read(L"/knrp/cfg/a.xml"), "a");
}

TEST_F(MountTable, MountsStayWhileTheyAreUsed) {
    // The device of /ui is a directory inside /knrp, so /knrp is in use as long as /ui is mounted.
    ASSERT_TRUE(Mount(L"/ui", L"/knrp/ui"));
    EXPECT_EQ(Read(L"/ui/shop.layout"), "old shop");
    EXPECT_FALSE(CEnv::Unmount(L"/knrp", false));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_BUSY);

    CFile file;
    ASSERT_TRUE(file.Open(L"/ui/shop.layout", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    EXPECT_FALSE(CEnv::Unmount(L"/ui", false));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_BUSY);
    file.Close();
    // A second mount on /knrp shows that its users are counted: after /ui is gone, /again still
    // keeps it busy.
    ASSERT_TRUE(Mount(L"/again", L"/knrp/ui"));
    EXPECT_TRUE(CEnv::Unmount(L"/ui", false));
    EXPECT_FALSE(CEnv::Unmount(L"/knrp", false));
    EXPECT_TRUE(CEnv::Unmount(L"/again", false));
    EXPECT_TRUE(CEnv::Unmount(L"/knrp", false));
    EXPECT_EQ(Read(L"/knrp/cfg/a.xml"), "-992");
}

TEST_F(MountTable, FilterTakesPrecedence) {
    ASSERT_TRUE(Mount(L"/ui", L"/knrp/ui"));
    ASSERT_TRUE(Mount(L"/patch", Native("patch")));
    // Group 10 takes a mount point and the path that is to be preferred to it. The filter is
    // recorded here but has no effect until "base-filter" is switched on.
    EXPECT_TRUE(CEnv::SetOption(10, L"/ui", L"/patch/ui"));
    EXPECT_EQ(Read(L"/ui/login.layout"), "old login");
    EXPECT_TRUE(CEnv::SetOption(0, L"base-filter", L"true"));
    EXPECT_EQ(Read(L"/ui/login.layout"), "new login");
    // The patch has no shop.layout, so the lookup falls back to the mount itself.
    EXPECT_EQ(Read(L"/ui/shop.layout"), "old shop");
    EXPECT_TRUE(CEnv::SetOption(0, L"base-filter", L"0"));
}

TEST_F(MountTable, Options) {
    const struct {
        int group;
        std::wstring name, value;
        int error;
    } cases[] = {
        {0, L"base-filter", L"TRUE", ERROR_OPTION_VALUE},
        {0, L"other", L"1", ERROR_OPTION_NAME},
        {1, L"base-filter", L"1", ERROR_OPTION_NAME},
        {5, L"base-filter", L"1", ERROR_OPTION_GROUP},
        {-1, L"base-filter", L"1", ERROR_OPTION_GROUP},
        {10, L"/missing", L"/knrp", ERROR_FILTER_MOUNT_POINT},
        {10, L"/knrp", L"/knrp", ERROR_FILTER_NAME},
        {11, L"/knrp", L"1.1", 0},
        {11, L"/knrp", L"1.2", ERROR_OPTION_VALUE},
        {11, L"/knrp", L"2.0", ERROR_OPTION_VALUE},
        {11, L"/knrp", L"1", ERROR_OPTION_VALUE},
        {11, L"/missing", L"1.0", ERROR_OPTION_NAME},
    };
    // The cases run in order on one table. Version 1.1 is accepted in the middle, and the versions
    // refused after it must leave it in place, which the last lines check.
    for (const auto& [group, name, value, error] : cases) {
        // A successful call is expected to leave 0, so the error of the case before has to be
        // cleared.
        CEnv::SetLastError(0);
        EXPECT_EQ(CEnv::SetOption(group, name, value), error == 0) << group << value;
        EXPECT_EQ(CEnv::GetLastError(), error) << group << value;
    }
    std::wstring version;
    EXPECT_TRUE(CEnv::GetOption(11, L"/knrp", version));
    EXPECT_EQ(version, L"1.1");
}

TEST_F(MountTable, NamesBetweenPackageAndDisk) {
    ASSERT_TRUE(Mount(L"/ui", L"/knrp/ui"));
    std::wstring name;
    EXPECT_TRUE(CEnv::PFSFileNameToNativeFileName(L"/ui/shop.layout", name));
    EXPECT_EQ(name, Native("res/ui/shop.layout"));
    // Both /knrp and /ui cover this file. The mount whose device lies deepest gives the name, and
    // the capital S is folded.
    EXPECT_TRUE(CEnv::NativeFileNameToPFSFileName(Native("res/ui/Shop.layout"), name));
    EXPECT_EQ(name, L"/ui/shop.layout");
    EXPECT_TRUE(CEnv::NativeFileNameToPFSFileName(Native("res/cfg/a.xml"), name));
    EXPECT_EQ(name, L"/knrp/cfg/a.xml");
    // "res/uitext" begins with the letters of "res/ui" but lies outside it, so /knrp has to
    // answer.
    EXPECT_TRUE(CEnv::NativeFileNameToPFSFileName(Native("res/uitext/a.xml"), name));
    EXPECT_EQ(name, L"/knrp/uitext/a.xml");
    EXPECT_FALSE(CEnv::NativeFileNameToPFSFileName(Native("secret"), name));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_NAME_CONVERSION);
}

TEST_F(MountTable, NoDiskHasWhatAPackageHolds) {
    WriteDisk("res/a.pfs", MakePackage({{L"dir/b", "b"}}));
    ASSERT_TRUE(Mount(L"/p", L"/knrp/a.pfs", 0, FS_RUN_ZIP));
    ASSERT_TRUE(Mount(L"/dir", L"/p/dir"));
    std::wstring name;
    // The mount point stands for the package, which is a file on the disk. What lies inside has no
    // disk name, and neither has /dir, whose device is a directory in the package.
    EXPECT_TRUE(CEnv::PFSFileNameToNativeFileName(L"/p", name));
    EXPECT_EQ(name, Native("res/a.pfs"));
    for (const wchar_t* path : {L"/p/dir/b", L"/dir/b", L"/dir"}) {
        EXPECT_FALSE(CEnv::PFSFileNameToNativeFileName(path, name)) << path;
        EXPECT_EQ(CEnv::GetLastError(), ERROR_NAME_CONVERSION);
    }
}

TEST_F(MountTable, LogsWhatItRefuses) {
    // Collects the messages in one string, so that their order is compared too.
    class CLog : public COutLog {
    public:
        void VPrint(const wchar_t* format, va_list arguments) override {
            wchar_t line[512];
            StringCover::vsnwprintf_x(line, 512, format, arguments);
            text += line;
        }
        std::wstring text;
    } log;
    CEnv::SetOutLogInstance(&log);
    CEnv::Mount(L"/Upper", Native("res"), FS_NATIVE, 0);
    // `secret` is a file, so no directory can be made below it. The system answers ENOTDIR, which
    // is 20 on Linux.
    CEnv::Mount(L"/new", Native("secret/dir"), FS_NATIVE, MOUNT_WRITABLE);
    // The log is a local object, so `CEnv` has to let go of it before the test returns.
    CEnv::SetOutLogInstance(nullptr);
    EXPECT_EQ(log.text,
              L" error : /Upper\n不合法的目录格式!/Upper\n"
              L"ERROR: CheckCreateDirectory(path:" +
                  Native("secret/dir") + L")(20)\n");
}

TEST_F(MountTable, MetaInformationAcrossMounts) {
    ASSERT_TRUE(Mount(L"/knrp/more", Native("patch")));
    CMetaInfoMap infos;
    // The names in the result are relative to the path asked for, even across the inner mount:
    // /knrp/more/ui/login.layout becomes /more/ui/login.layout.
    EXPECT_TRUE(CEnv::GetMetaInfosEx(L"/knrp", infos));
    EXPECT_THAT(infos, ElementsAre(Key(L"/cfg/a.xml"), Key(L"/more/ui/login.layout"),
                                   Key(L"/ui/login.layout"), Key(L"/ui/shop.layout")));
    EXPECT_EQ(infos[L"/cfg/a.xml"].fileSize, 1u);
    // The map still holds four entries from the call before. They must be replaced, not added to.
    EXPECT_TRUE(CEnv::GetMetaInfosEx(L"/knrp/ui", infos));
    EXPECT_THAT(infos, ElementsAre(Key(L"/login.layout"), Key(L"/shop.layout")));
}

class WritableMount : public Sandbox {
protected:
    WritableMount() { EXPECT_TRUE(Mount(L"/w", Native("w"), MOUNT_WRITABLE)); }
};

TEST_F(WritableMount, CopiesFiles) {
    ASSERT_TRUE(Write(L"/w/a", "content"));
    // The directory /w/new does not exist yet and is made by the copy. The last argument makes an
    // existing target an error, as the second copy shows.
    EXPECT_TRUE(CEnv::FileCopy(L"/w/a", L"/w/new/b", true));
    EXPECT_EQ(Read(L"/w/new/b"), "content");
    EXPECT_FALSE(CEnv::FileCopy(L"/w/a", L"/w/new/b", true));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_TARGET_EXISTS);
    EXPECT_FALSE(CEnv::FileCopy(L"/w/missing", L"/w/c", false));
    // A source that does not open must not leave an empty target behind.
    EXPECT_FALSE(CEnv::IsFileExisting(L"/w/c"));

    ASSERT_TRUE(Mount(L"/again", L"/w", MOUNT_WRITABLE));
    // Both names lead to one file, through another mount and another spelling. Emptying the target
    // before the source is read would lose the content.
    EXPECT_TRUE(CEnv::FileCopy(L"/w/a", L"/again/./A", false));
    EXPECT_EQ(Read(L"/w/a"), "content");
}

TEST_F(WritableMount, KeepsMetaInformationAcrossMounts) {
    ASSERT_TRUE(Write(L"/w/dir/a", "content"));
    CMetaInfo info;
    EXPECT_TRUE(CEnv::GetFileMetaInfo(L"/w/dir/a", info));
    // A file just written has an entry with default values. `CheckMetaInfo` fills it in, and after
    // the mount is renewed the size is 7, the length of "content".
    EXPECT_EQ(info, CMetaInfo());
    EXPECT_TRUE(CEnv::CheckMetaInfo(L"/w"));
    EXPECT_TRUE(CEnv::Unmount(L"/w", true));

    ASSERT_TRUE(CEnv::Mount(L"/w", Native("w"), FS_NATIVE, 0));
    EXPECT_TRUE(CEnv::GetFileMetaInfo(L"/w/dir/a", info));
    EXPECT_EQ(info.fileSize, 7u);
    // The file that stores the meta information has no entry itself.
    EXPECT_FALSE(CEnv::GetFileMetaInfo(L"/w/.files.meta", info));
}

}  // namespace
}  // namespace PFS
