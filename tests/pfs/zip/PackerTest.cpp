/*
 * Packs folders of a sandbox into out.pfs, mounts the result and reads the files back through the
 * mount. MakePackage returns a list of problems for a folder, so an empty list means success.
 * Where it refuses a folder, the package that was there before must keep its content. CheckPackage
 * is tried on package bytes held in memory, which the tests damage on purpose.
 */
#include "pfs/zip/Packer.h"

#include <gmock/gmock.h>

#include "tests/pfs/Package.h"
#include "tests/pfs/Sandbox.h"

namespace PFS {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using PackerTest = Sandbox;

TEST_F(PackerTest, PacksAFolder) {
    const std::string text(5000, 'x');
    WriteDisk("in/ui/login.layout", text);
    WriteDisk("in/empty", "");
    for (const bool isStored : {false, true}) {
        EXPECT_THAT(MakePackage(Native("in/"), Native("out.pfs"), isStored), IsEmpty());
        // Stored, the 5000 letters are copied as they are and the headers come on top, so the
        // package is larger than the text; compressed, equal letters shrink to far less.
        EXPECT_EQ(ReadDisk("out.pfs").size() > text.size(), isStored);
        ASSERT_TRUE(Mount(L"/p", Native("out.pfs"), 0, FS_RUN_ZIP));
        EXPECT_EQ(Read(L"/p/ui/login.layout"), text);
        EXPECT_EQ(Read(L"/p/empty"), "");
        // The next round writes another out.pfs and mounts it at the same place.
        EXPECT_TRUE(CEnv::Unmount(L"/p", false));
    }
}

TEST_F(PackerTest, PacksWhatLinksLeadTo) {
    namespace fs = std::filesystem;
    WriteDisk("outside/deep/b", "b");
    WriteDisk("in/a", "a");
    fs::create_symlink("../outside/deep/b", root / "in/file");
    fs::create_symlink("../outside", root / "in/folder");
    // Link targets count from the folder of the link, so this one leads from outside/deep back to
    // in. Together with in/folder it forms a circle, as in/itself does alone; packing must still
    // come to an end and report nothing.
    fs::create_symlink("../../in", root / "outside/deep/back");
    fs::create_symlink(".", root / "in/itself");
    EXPECT_THAT(MakePackage(Native("in"), Native("out.pfs"), false), IsEmpty());
    ASSERT_TRUE(Mount(L"/p", Native("out.pfs"), 0, FS_RUN_ZIP));
    EXPECT_EQ(Read(L"/p/a") + Read(L"/p/file") + Read(L"/p/folder/deep/b"), "abb");

    fs::create_symlink("nowhere", root / "in/broken");
    // This link leads to itself and so never reaches a file.
    fs::create_symlink("loop", root / "in/loop");
    EXPECT_THAT(MakePackage(Native("in"), Native("out.pfs"), false),
                ElementsAre(L"broken: cannot be read", L"loop: cannot be read"));
}

TEST_F(PackerTest, RefusesNamesThatTheGameCannotRead) {
    WriteDisk("out.pfs", "old");
    WriteDisk("in/ui/Login.layout", "");
    WriteDisk("in/\xE4\xB8\xAD", "");
    EXPECT_THAT(MakePackage(Native("in"), Native("out.pfs"), false),
                ElementsAre(HasSubstr(L"packages cannot hold"), HasSubstr(L"capitals")));
    EXPECT_EQ(ReadDisk("out.pfs"), "old");
}

TEST_F(PackerTest, LeavesThePackageWhenThereIsNoFolder) {
    WriteDisk("out.pfs", "old");
    // The first folder does not exist, the second is a file and also the package to be written.
    for (const char* folder : {"mistyped", "out.pfs"})
        EXPECT_THAT(MakePackage(Native(folder), Native("out.pfs"), false),
                    ElementsAre(HasSubstr(L"cannot be read")));
    EXPECT_EQ(ReadDisk("out.pfs"), "old");
}

TEST_F(PackerTest, FindsEveryDamagedByte) {
    // Stored, not compressed, so that the text can be found and changed in the bytes.
    std::string bytes = MakePackage({{L"a", "some text"}}, ZIPFILE::METHOD_STORED);
    const auto problems = [&] {
        return CheckPackage(CImageData(CDataBlock(bytes.data(), bytes.size())));
    };
    EXPECT_THAT(problems(), IsEmpty());
    bytes[bytes.find("text")] = 'n';
    EXPECT_THAT(problems(), ElementsAre(HasSubstr(L"CRC")));
    bytes[0] = 'X';
    EXPECT_THAT(problems(), ElementsAre(HasSubstr(L"local header")));
    // A local header of 30 bytes, the name "a" and the 9 letters of text already fill 40, so
    // nothing is left of the directory at the end.
    bytes.resize(40);
    EXPECT_THAT(problems(), ElementsAre(L"no package"));
    EXPECT_THAT(CheckPackage({}), ElementsAre(L"no package")) << "its file could not be read";
}

TEST_F(PackerTest, FindsNamesThatAreTakenForEachOther) {
    std::string bytes = MakePackage({{L"name1", "a"}, {L"name2", "b"}});
    // A zip holds each name in its local header and again in its directory, so the loop goes on
    // until no "name2" is left.
    for (size_t at; (at = bytes.find("name2")) != std::string::npos;) bytes[at + 4] = '1';
    EXPECT_THAT(CheckPackage(CImageData(CDataBlock(bytes.data(), bytes.size()))),
                ElementsAre(HasSubstr(L"taken for")));
}

}  // namespace
}  // namespace PFS
