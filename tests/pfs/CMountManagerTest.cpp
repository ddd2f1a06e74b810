/*
 * Mounts devices from an XML list and checks the order of lookup, the reported error and the
 * cleanup. `MountAll` writes the list and the devices, mounts /knrp and lets the manager read the
 * list through that mount. The manager owns the mounts it makes and removes them when it is
 * destroyed, so it has to go before /knrp can be unmounted.
 */
#include "pfs/CMountManager.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include "tests/pfs/Package.h"
#include "tests/pfs/Sandbox.h"

namespace PFS {
namespace {

class MountList : public Sandbox {
protected:
    int MountAll(PFSX::CMountManager& manager, const std::string& elements) {
        WriteDisk("res/cfg/mounts.xml", "<mounts>" + elements + "</mounts>");
        WriteDisk("res/ui/a", "directory");
        WriteDisk("res/map/a", "directory");
        WriteDisk("res/map.pfs", MakePackage({{L"a", "package"}}));
        // This comes before the manager runs, since the list and its devices are all reached
        // through /knrp.
        CEnv::Mount(L"/knrp", Native("res"), FS_NATIVE, 0);
        return manager.MountDevicesFromXML(L"/knrp/cfg/mounts.xml");
    }
    // The manager is local to the test body and is destroyed before the fixture, so nothing stands
    // on /knrp any more. If a test has unmounted it already, the failure here is ignored.
    ~MountList() override { CEnv::Unmount(L"/knrp", false); }
};

TEST_F(MountList, PackagesComeBeforeDirectories) {
    {
        PFSX::CMountManager manager;
        // /knrp/map exists as a directory and as map.pfs, and the package is taken. /in stands on
        // /ui, which an earlier element mounts, so the order of the elements counts. Comments and
        // other elements are passed over.
        EXPECT_EQ(MountAll(manager,
                           "<!-- all --><MOUNT dir=\"/ui\" device=\"/knrp/ui\"/>"
                           "<mount dir=\"/map\" device=\"/knrp/map\" mt=\"4\"/>"
                           "<mount dir=\"/in\" device=\"/ui\"/><path name=\"x\"/>"),
                  0);
        EXPECT_EQ(Read(L"/ui/a"), "directory");
        EXPECT_EQ(Read(L"/map/a"), "package");
        EXPECT_EQ(Read(L"/in/a"), "directory");
    }
    // The destructor has removed the mounts of the list, including /in, which stood on /ui.
    EXPECT_EQ(Read(L"/map/a"), "-992");
    EXPECT_TRUE(CEnv::Unmount(L"/knrp", false));
}

TEST_F(MountList, GoesOnAfterAFailure) {
    PFSX::CMountManager manager;
    // The wrong option fails too, but "ignorable" keeps its ERROR_OPTION_GROUP out of the answer.
    // The elements after a failure are still mounted.
    EXPECT_EQ(MountAll(manager,
                       "<mount dir=\"/x\" device=\"/knrp/missing\"/>"
                       "<option group=\"3\" ignorable=\"TRUE\"/>"
                       "<mount dir=\"/y\" device=\"/knrp/missing\" mt=\"16\"/>"
                       "<mount dir=\"/ui\" device=\"/knrp/ui\"/>"),
              ERROR_NO_DIRECTORY);
    EXPECT_EQ(Read(L"/ui/a"), "directory");
}

// The package has 4 GB, which can be neither mapped nor read into an address space of 2 GB.
TEST_F(MountList, LeavesOutAPackageThatDoesNotFitIntoMemory) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "a sanitizer needs more address space";
#endif
    WriteDisk("res/big.pfs", "");
    // Extending the file stores no data, so the 4 GB take almost no room on the disk.
    std::filesystem::resize_file(root / "res/big.pfs", CDataBlock::MaxSize);
    rlimit before;
    getrlimit(RLIMIT_AS, &before);
    // Only the soft limit is lowered. The hard limit stays, because without privileges it could
    // not be raised again afterwards.
    const rlimit small{rlim_t{1} << 31, before.rlim_max};
    setrlimit(RLIMIT_AS, &small);
    PFSX::CMountManager manager;
    EXPECT_EQ(MountAll(manager,
                       "<mount dir=\"/big\" device=\"/knrp/big\" mt=\"16\"/>"
                       "<mount dir=\"/ui\" device=\"/knrp/ui\"/>"),
              0);
    setrlimit(RLIMIT_AS, &before);
    EXPECT_EQ(Read(L"/ui/a"), "directory");
}

TEST_F(MountList, AnswersTheLastFailure) {
    PFSX::CMountManager manager;
    // Two elements fail, first a mount and then an option, and the later error is the answer.
    EXPECT_EQ(
        MountAll(manager,
                 "<mount dir=\"/x\" device=\"/knrp/missing\"/>"
                 "<option group=\"3\" name=\"zoom\"/><mount dir=\"/ui\" device=\"/knrp/ui\"/>"),
        ERROR_OPTION_GROUP);
    EXPECT_EQ(manager.GetFailure(), L"/knrp/cfg/mounts.xml has a wrong option: \"zoom\"");
    // /ui was mounted by the list, so the same mount point given directly is refused.
    EXPECT_EQ(manager.ParseMountElement(L"/ui", L"/knrp/map", L"", 0), ERROR_ALREADY_MOUNTED);
    EXPECT_THAT(ws2s(manager.GetFailure()), testing::EndsWith("twice: \"/ui\""));
    EXPECT_NE(manager.MountDevicesFromXML(L"/knrp/cfg/missing.xml"), 0);
}

}  // namespace
}  // namespace PFS
