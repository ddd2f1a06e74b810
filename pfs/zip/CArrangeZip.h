// Two ways to write the changes of a writable package to its file. CZipFS::Commit locks the mount
// before it calls Arrange(). Use a new object for each commit.
#pragma once

#include <map>
#include <vector>

#include "pfs/zip/CFileWriter.h"
#include "pfs/zip/CZipFS.h"

namespace PFS::helper {

class CArrangeZip : public CUncopyableObject {
public:
    explicit CArrangeZip(CZipFS& mount) : m_mount(mount) {}
    // Throws CFileIOException or CZipWriteError on failure.
    virtual void Arrange() = 0;

protected:
    using Entry = ZIPFILE::CFileCentral;

    std::vector<const Entry*> GetUnchanged() const;
    // Returns the changed files, without directories. With `isDotted`, those whose path in the
    // package begins with ".", such as .files.meta; otherwise all others.
    std::vector<const Entry*> GetChanged(bool isDotted) const;
    ZIPFILE::CFileWriter MakeWriter(CBaseFile& file) const;
    void WriteModify(ZIPFILE::CFileWriter& writer, const Entry& entry) const;

    CZipFS& m_mount;

private:
    // Writes content that is deflated already, without compressing it again. Returns false when the
    // file's meta information does not say that it is deflated, or when decompressing it gives no
    // bytes.
    bool WriteCoded(ZIPFILE::CFileWriter& writer, const std::wstring& name,
                    CBaseFile& content) const;
    bool HasOwnFormat() const;
};

// Writes a new package without gaps. The old one stays unchanged until the new one replaces it.
class CArrangeZipCompact : public CArrangeZip {
public:
    using CArrangeZip::CArrangeZip;
    void Arrange() override;

private:
    void ReplaceOnDisk();
    void ReplaceInParent();
    void WritePackage(CBaseFile& file);
    void WriteNoModify(ZIPFILE::CFileWriter& writer) const;
};

// Writes the changed entries into the package file itself, in gaps between the unchanged entries or
// after them. That is not safe: a failure, a killed process or a second writer can damage the
// package, and files that are still open may change. So only its test uses this class.
class CArrangeZipUnCompact : public CArrangeZip {
public:
    using CArrangeZip::CArrangeZip;
    void Arrange() override;

private:
    void KeepUnchanged(ZIPFILE::CFileWriter& writer);
    void WriteOneModify(ZIPFILE::CFileWriter& writer, const Entry& entry);
    void AddEmptyBlock(uint64_t start, uint64_t end);
    // Returns the start of the smallest sufficient gap, or the end of the entries if there is none.
    uint64_t TakeRoom(uint64_t length);

    std::multimap<uint64_t, uint64_t> m_emptyBlocks;  // start of each gap by its length
    uint64_t m_appendOffset = 0;
};

}  // namespace PFS::helper
