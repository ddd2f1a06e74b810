#pragma once

#include <map>

#include "pfs/CPFSBase.h"
#include "pfs/zip/CFileEditableReader.h"
#include "pfs/zip/CZipTempFile.h"

namespace PFS {

namespace helper {
class CArrangeZip;
class CArrangeZipCompact;
class CArrangeZipUnCompact;
}  // namespace helper

// Serves the files of a package. If the package is mounted as writable, they can be changed: new
// content is kept in temporary files until Commit() writes it into the package.
class CZipFS : public CPFSBase {
public:
    int Initialize(const std::wstring& device, unsigned flags) override;
    FS_TYPE GetFSType() const override { return FS_ZIP; }

    int OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                 CBaseFile*& file) override;
    int ReplaceFile(const std::wstring& path, CBaseFile& content) override;
    int RemoveFile(const std::wstring& path) override;
    // A new directory that is still empty at the next commit is not stored.
    int CreateDirectory(const std::wstring& path, bool failIfExists) override;
    int RemoveDirectory(const std::wstring& path, bool onlyIfEmpty) override;
    bool IsFileExisting(const std::wstring& path) override;
    bool IsDirectoryExisting(const std::wstring& path) override;
    bool IsFSBusy() const override;
    void OnFileClose(CBaseFile* file) override;

    int CheckMetaInfo() override;
    // Commit() fails while a file is open for writing.
    bool Commit() override;
    bool Commit(helper::CArrangeZip& strategy);
    bool Destroy(bool commit) override;
    std::wstring GetNativeFilePath(const std::wstring& path) const override;

private:
    friend class helper::CArrangeZip;
    friend class helper::CArrangeZipCompact;
    friend class helper::CArrangeZipUnCompact;

    struct OpenedFile {
        std::wstring name;
        bool isRead;  // opened with FILE_OPEN_EXISTING and FILE_ACCESS_READ
    };

    int ReOpenFS();
    // Returns null for a missing or deleted entry.
    const ZIPFILE::CFileCentral* FindEntry(const std::wstring& name) const;
    bool IsOpen(const std::wstring& name, bool forWritingOnly = false) const;
    std::unique_ptr<CBaseFile> OpenForReading(const ZIPFILE::CFileCentral& entry) const;
    // Starts new content for the entry: a copy of `copied`, or empty content when that is null. On
    // failure the entry is unchanged.
    int OpenForWriting(const std::wstring& name, CBaseFile* copied,
                       std::unique_ptr<CBaseFile>& file);
    void Arrange(helper::CArrangeZip& strategy);

    mutable std::mutex m_mutex;  // guards all members below
    CFileIO::CStamp m_stamp;     // state of the package file when it was read
    CImageData m_package;
    ZIPFILE::CFileEditableReader m_reader;
    std::map<const CBaseFile*, OpenedFile> m_openFiles;
    CZipTempFileManager m_tempFiles;
};

}  // namespace PFS
