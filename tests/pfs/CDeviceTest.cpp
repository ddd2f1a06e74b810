/*
 * Mounts devices by name and works with the files in them, for directories and packages, on the
 * disk and below a mount point. A `CDevice` must be mounted before a `CDeviceFile` can be opened
 * on it, and the file then holds on to what it needs by itself. The tests unmount, mount again and
 * read back to see what was really stored.
 */
#include "pfs/CDevice.h"

#include "tests/pfs/Package.h"
#include "tests/pfs/Sandbox.h"

namespace PFS {
namespace {

using Device = Sandbox;

TEST_F(Device, IsWhatItsNameStandsFor) {
    WriteDisk("res/dir/a", "directory");
    WriteDisk("res/package", MakePackage({{L"a", "package"}}));
    ASSERT_TRUE(Mount(L"/res", Native("res")));
    const std::pair<std::wstring, std::string> cases[] = {{Native("res/dir"), "directory"},
                                                          {L"/res/dir", "directory"},
                                                          {Native("res/package"), "package"},
                                                          {L"/res/package", "package"}};
    // The same four checks run for a directory and a package, each named by its disk path and by
    // its path below /res. The kind is found from what lies there.
    for (const auto& [name, content] : cases) {
        CDevice device;
        ASSERT_TRUE(device.Mount(name, 0)) << name;
        // A device in use refuses a second mount, even of the same name, until it is unmounted.
        EXPECT_FALSE(device.Mount(name, 0));
        EXPECT_EQ(CEnv::GetLastError(), ERROR_DEVICE_IN_USE);
        CDeviceFile file;
        ASSERT_TRUE(file.Open(&device, L"/a", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
        EXPECT_EQ(Text(file.GetImage()), content);
        EXPECT_TRUE(device.IsFileExisting(L"a"));
    }
    EXPECT_FALSE(CDevice().Mount(L"/res/missing", 0));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_DEVICE_MISSING);
}

TEST_F(Device, NewOnesKeepWhatIsWritten) {
    // For a name that does not exist yet the ending decides: "new.pfs" becomes a package and "new"
    // a directory.
    for (const char* name : {"new.pfs", "new"}) {
        CDevice device;
        EXPECT_FALSE(device.Mount(Native(name), 0));
        EXPECT_EQ(CEnv::GetLastError(), ERROR_NO_DIRECTORY);
        ASSERT_TRUE(device.Mount(Native(name), MOUNT_WRITABLE));
        {
            // The inner block closes the file before the device is unmounted. The opposite order
            // has a test of its own.
            CDeviceFile file;
            ASSERT_TRUE(file.Open(&device, L"/a", FILE_CREATE_ALWAYS, FILE_ACCESS_WRITE));
            EXPECT_EQ(file.Write("text", 4), 4u);
        }
        device.Unmount();
        EXPECT_FALSE(device.IsFileExisting(L"/a"));
        ASSERT_TRUE(device.Mount(Native(name), 0));
        EXPECT_TRUE(device.IsFileExisting(L"/a"));
        EXPECT_EQ(std::filesystem::is_directory(root / name), std::string(name) == "new");
    }
}

TEST_F(Device, FilesOutliveItAndKeepWhatTheyWrite) {
    for (const char* name : {"new.pfs", "new"}) {
        CDevice device;
        ASSERT_TRUE(device.Mount(Native(name), MOUNT_WRITABLE));
        CDeviceFile file;
        ASSERT_TRUE(file.Open(&device, L"/a", FILE_CREATE_ALWAYS, FILE_ACCESS_WRITE));
        // The open file outlives the mount of its device. The write that follows must still reach
        // the storage, and the file is closed before the name is mounted again, so that the second
        // mount finds the text.
        device.Unmount();
        EXPECT_EQ(file.Write("late", 4), 4u);
        EXPECT_TRUE(file.Close());
        ASSERT_TRUE(device.Mount(Native(name), 0));
        ASSERT_TRUE(file.Open(&device, L"/a", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
        EXPECT_EQ(Text(file.GetImage()), "late");
    }
}

TEST_F(Device, FileRemembersItUntilItIsClosed) {
    WriteDisk("p", MakePackage({{L"a", "a"}, {L"b", "b"}}));
    CDevice device;
    ASSERT_TRUE(device.Mount(Native("p"), MOUNT_WRITABLE));
    CDeviceFile file;
    ASSERT_TRUE(file.Open(&device, L"a", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    // This overload takes no device and uses the one from the opening before. "//b" is the same
    // file as "/b".
    ASSERT_TRUE(file.Open(L"//b", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
    EXPECT_EQ(Text(file.GetImage()), "b");
    EXPECT_FALSE(device.RemoveFile(L"/b"));  // still open, under another spelling
    file.Close();
    // `Close` makes the file forget its device, so a path alone no longer leads anywhere.
    EXPECT_FALSE(file.Open(L"/b", FILE_OPEN_EXISTING, FILE_ACCESS_READ));
}

}  // namespace
}  // namespace PFS
