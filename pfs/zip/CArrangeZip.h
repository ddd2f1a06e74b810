// The two ways in which the changes of a writable package reach its file. One object serves one
// commit, which CZipFS::Commit runs with the mount locked.
#pragma once

#include <map>
#include <vector>

#include "pfs/zip/CFileWriter.h"
#include "pfs/zip/CZipFS.h"

namespace PFS::helper {

class CArrangeZip : public CUncopyableObject {
public:
    explicit CArrangeZip(CZipFS& mount) : m_mount(mount) {}
    // Throws CFileIOException or CZipWriteError.
    virtual void Arrange() = 0;

protected:
    using Entry = ZIPFILE::CFileCentral;

    std::vector<const Entry*> GetUnchanged() const;
    // The changed entries with a "." in front, as files.meta has, or the others.
    std::vector<const Entry*> GetChanged(bool isDotted) const;
    ZIPFILE::CFileWriter MakeWriter(CBaseFile& file) const;
    void WriteModify(ZIPFILE::CFileWriter& writer, const Entry& entry) const;

    CZipFS& m_mount;

private:
    // Content that was deflated before it came here is stored as it is, if it gives the size that
    // its meta information names.
    bool WriteCoded(ZIPFILE::CFileWriter& writer, const std::wstring& name,
                    CBaseFile& content) const;
    bool HasOwnFormat() const;
};

// Writes the package anew, without gaps; the old one stays whole until the new one takes its place.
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

// Puts the changed entries into the gaps between the unchanged ones, or behind them, in the package
// file itself. That is not safe: a failure, a kill or a second writer leaves a damaged package, and
// whoever still reads a changed or removed entry sees other bytes. So nothing chooses it.
class CArrangeZipUnCompact : public CArrangeZip {
public:
    using CArrangeZip::CArrangeZip;
    void Arrange() override;

private:
    void KeepUnchanged(ZIPFILE::CFileWriter& writer);
    void WriteOneModify(ZIPFILE::CFileWriter& writer, const Entry& entry);
    void AddEmptyBlock(uint64_t start, uint64_t end);
    uint64_t TakeRoom(uint64_t length);  // the smallest that is enough; returns its start

    std::multimap<uint64_t, uint64_t> m_emptyBlocks;  // starts by length
    uint64_t m_appendOffset = 0;
};

}  // namespace PFS::helper
