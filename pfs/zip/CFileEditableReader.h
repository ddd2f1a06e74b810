#pragma once

#include <map>

#include "pfs/zip/ZipRecords.h"

namespace ZIPFILE {

// The central directory of a package that is being changed. Changes are marks on its records; the
// package itself is not touched. Names of directories end with "/".
class CFileEditableReader {
public:
    using Centrals = std::map<std::wstring, CFileCentral>;

    // In place of what it has; of two records with one name the first stays. Throws
    // CZipFileBadFormat, and is then as it was.
    void SetFileIO(const PFS::CImageData& package);

    // Deleted records are among them.
    const CFileCentral* GetFileCentral(const std::wstring& name) const;  // or null
    const Centrals& GetFileCentralMap() const { return m_centrals; }

    CFileCentral& AddFile(const std::wstring& name);  // modified, unless it was there and alive
    bool DeleteFile(const std::wstring& name);        // false when there is no such record
    bool IsDirectoryEmpty(const std::wstring& name) const;
    bool RemoveDirectory(const std::wstring& name);  // with all below; false when nothing was alive

    bool IsZipFileModified() const;  // directories do not count
    size_t CountModifiedFileCentrals() const;
    void ClearDeletedFileCentrals();

private:
    Centrals m_centrals;
};

}  // namespace ZIPFILE
