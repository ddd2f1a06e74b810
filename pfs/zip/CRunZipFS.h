#pragma once

#include <string_view>
#include <vector>

#include "pfs/CEnv.h"
#include "pfs/CPFSBase.h"
#include "pfs/zip/ZipRecords.h"

namespace ZIPFILE {

// Hashes of byte sequences. Entry names are hashed with all four bytes of each character.
struct CHash {
    static uint32_t Hash_ELF(const void* bytes, size_t length);
    static uint32_t Hash_JS(const void* bytes, size_t length);
    static uint32_t Hash_BKDR(const void* bytes, size_t length);
};

// An entry's name is known by a pair of hashes only: two names with the same pair are one.
struct HashPair {
    uint32_t elf, js;

    explicit HashPair(std::wstring_view name);
    bool operator==(const HashPair& other) const { return elf == other.elf && js == other.js; }
    bool operator<(const HashPair& other) const {
        return elf != other.elf ? elf < other.elf : js < other.js;
    }
};

// What is kept of an entry that is only read.
struct CRunFileCentral {
    HashPair name;
    uint32_t headerOffset;
    CFileCentralBase data;  // where it begins, only the local header knows
};

// The central directory of a package that is only read, without its names.
class CRunFileReader {
public:
    void SetFileIO(const PFS::CImageData& package);  // throws CZipFileBadFormat
    const CRunFileCentral* GetFileCentral(std::wstring_view name) const;  // or null
    const std::vector<CRunFileCentral>& GetFileCentralVector() const { return m_centrals; }

private:
    std::vector<CRunFileCentral> m_centrals;  // by name
};

}  // namespace ZIPFILE

namespace PFS {

// Serves the files of a package that is only read. The package is mapped once; each opened file is
// a whole entry in memory, stored ones as they lie in the mapping. Files outlive the mount.
class CRunZipFS : public CPFSBase {
public:
    int Initialize(const std::wstring& device, unsigned flags) override;
    FS_TYPE GetFSType() const override { return FS_RUN_ZIP; }

    int OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                 CBaseFile*& file) override;
    bool IsFileExisting(const std::wstring& path) override { return FindEntry(path) != nullptr; }
    bool IsDirectoryExisting(const std::wstring& path) override;
    bool IsFSBusy() const override { return false; }
    std::wstring GetNativeFilePath(const std::wstring& path) const override;

    int ReplaceFile(const std::wstring&, CBaseFile&) override { return ERROR_READ_ONLY; }
    int RemoveFile(const std::wstring&) override { return ERROR_READ_ONLY; }
    int CreateDirectory(const std::wstring&, bool) override { return ERROR_READ_ONLY; }
    int RemoveDirectory(const std::wstring&, bool) override { return ERROR_READ_ONLY; }
    int CheckMetaInfo() override { return 0; }

private:
    const ZIPFILE::CRunFileCentral* FindEntry(std::wstring_view path) const;

    CImageData m_package;
    ZIPFILE::CRunFileReader m_reader;
};

}  // namespace PFS
