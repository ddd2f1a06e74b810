/*
 * Checks the marks that an editable package directory keeps for added, modified and deleted
 * entries. The fixture opens a small package, and Names lists the entries with - for deleted and +
 * for modified, so one string shows the whole state.
 */
#include "pfs/zip/CFileEditableReader.h"

#include <gtest/gtest.h>

#include "tests/pfs/Package.h"

namespace ZIPFILE {
namespace {

class EditableDirectory : public testing::Test {
protected:
    EditableDirectory() {
        Open(PFS::MakePackage({{L"a/x", "1"}, {L"a/b/y", "2"}, {L"ab/z", "3"}}));
    }
    void Open(const std::string& bytes) {
        reader.SetFileIO(PFS::CImageData(PFS::CDataBlock(bytes.data(), bytes.size())));
    }
    std::wstring Names() const {
        std::wstring names;
        for (const auto& [name, central] : reader.GetFileCentralMap())
            names += (central.IsFileDeleted()    ? L" -"
                      : central.IsFileModified() ? L" +"
                                                 : L" ") +
                     name;
        return names;
    }

    CFileEditableReader reader;
};

TEST_F(EditableDirectory, MarksOnlyWhatChanges) {
    reader.AddFile(L"a/x");
    reader.AddFile(L"c/");
    EXPECT_FALSE(reader.DeleteFile(L"none"));
    // Adding an entry that exists, adding the directory c/ and failing to delete do not make the
    // package modified.
    EXPECT_FALSE(reader.IsZipFileModified());
    EXPECT_FALSE(reader.IsDirectoryEmpty(L"a/b/"));

    EXPECT_TRUE(reader.RemoveDirectory(L"a/"));
    EXPECT_FALSE(reader.RemoveDirectory(L"a/"));
    EXPECT_TRUE(reader.IsDirectoryEmpty(L"a/"));
    EXPECT_TRUE(reader.IsZipFileModified());
    reader.AddFile(L"a/x");
    // The prefix a/ does not touch ab/, and adding a/x again turns its deletion into a
    // modification.
    EXPECT_EQ(Names(), L" -a/ -a/b/ -a/b/y +a/x ab/ ab/z +c/");

    reader.AddFile(L"c/").ClearModifiedFlag();
    EXPECT_EQ(reader.CountModifiedFileCentrals(), 1u);
    reader.ClearDeletedFileCentrals();
    EXPECT_EQ(Names(), L" +a/x ab/ ab/z c/");
}

TEST_F(EditableDirectory, StaysAsItWasWhenAPackageIsDamaged) {
    const std::wstring before = Names();
    std::string damaged = PFS::MakePackage({{L"first", "1"}, {L"second", "2"}});
    // The damage sits in the second entry's header, so a directory taken over halfway would show
    // first in Names.
    damaged[damaged.find("second") - CFileHeader::FixedSize] = '?';
    EXPECT_THROW(Open(damaged), CZipFileBadFormat);
    EXPECT_EQ(Names(), before);
}

}  // namespace
}  // namespace ZIPFILE
