#pragma once

#include <map>

#include "pfs/zip/ZipRecords.h"

namespace ZIPFILE {

// The central directory of a package that is being changed. Its functions change only the records
// in memory, not the package file. The names of directories end with "/".
class CFileEditableReader {
public:
    using Centrals = std::map<std::wstring, CFileCentral>;

    // Replaces all records by those of the package. If two records have the same name, the first
    // one is used. Throws CZipFileBadFormat and keeps the old records when the central directory or
    // a local header cannot be read.
    void SetFileIO(const PFS::CImageData& package);

    // These also return deleted records.
    const CFileCentral* GetFileCentral(const std::wstring& name) const;  // or null
    const Centrals& GetFileCentralMap() const { return m_centrals; }

    CFileCentral& AddFile(const std::wstring& name);  // marks a new or deleted entry as modified
    bool DeleteFile(const std::wstring& name);        // returns false when there is no such record
    bool IsDirectoryEmpty(const std::wstring& name) const;
    // Marks the directory and everything in it as deleted. Returns false when nothing was left to
    // delete.
    bool RemoveDirectory(const std::wstring& name);

    bool IsZipFileModified() const;  // ignores directories
    size_t CountModifiedFileCentrals() const;
    void ClearDeletedFileCentrals();

private:
    Centrals m_centrals;
};

}  // namespace ZIPFILE
