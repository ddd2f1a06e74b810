#pragma once

#include <map>

#include "pfs/CPFSBase.h"
#include "pfs/zip/CZipTempFile.h"
#include "pfs/zip/ZipRecords.h"

namespace ZIPFILE {
class CFileWriter;
}

namespace PFS {

// Serves a package like a directory that can be changed. Changes lie in temporary files until
// Commit writes the package anew; the old one stays whole until the new one takes its place.
class CZipFS : public CPFSBase {
public:
    int Initialize(const std::wstring& device, unsigned flags) override;
    FS_TYPE GetFSType() const override { return FS_ZIP; }

    int OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                 CBaseFile*& file) override;
    int ReplaceFile(const std::wstring& path, const CDataBlock& content) override;
    int RemoveFile(const std::wstring& path) override;
    // An empty directory is forgotten by the next commit.
    int CreateDirectory(const std::wstring& path, bool failIfExists) override;
    int RemoveDirectory(const std::wstring& path, bool onlyIfEmpty) override;
    bool IsFileExisting(const std::wstring& path) override;
    bool IsDirectoryExisting(const std::wstring& path) override;
    bool IsFSBusy() const override;
    void OnFileClose(CBaseFile* file) override;

    int CheckMetaInfo() override;
    // Refused while a file is open for writing.
    bool Commit() override;
    std::wstring GetNativeFilePath(const std::wstring& path) const override;

private:
    enum STATE { ENTRY_KEPT, ENTRY_MODIFIED, ENTRY_DELETED };
    struct Entry {
        ZIPFILE::CFileCentral central;
        STATE state = ENTRY_KEPT;
        std::shared_ptr<CZipTempRegion> content;  // null while it is that of the package
    };
    struct OpenedFile {
        std::wstring path;
        bool isRead;  // and not changed
    };

    int ReOpenFS(unsigned mode, FILE_ACCESS access);
    Entry* FindEntry(const std::wstring& name);
    int OpenForReading(const Entry& entry, std::unique_ptr<CBaseFile>& file) const;
    int OpenForWriting(Entry& entry, bool isEmptied, std::unique_ptr<CBaseFile>& file);

    int Arrange();
    void WriteEntries(ZIPFILE::CFileWriter& writer);
    void WriteNoModify(ZIPFILE::CFileWriter& writer, const Entry& entry) const;
    void WriteModify(ZIPFILE::CFileWriter& writer, const Entry& entry);
    // Content that was deflated before it came here is stored as it is, if it gives the size that
    // its meta information names.
    bool WriteCoded(ZIPFILE::CFileWriter& writer, const std::wstring& name, CBaseFile& content);
    bool HasOwnFormat() const;

    mutable std::mutex m_mutex;  // guards all below
    CImageData m_package;
    std::map<std::wstring, Entry> m_entries;
    std::map<const CBaseFile*, OpenedFile> m_openFiles;
    CZipTempFileManager m_tempFiles;
};

}  // namespace PFS
