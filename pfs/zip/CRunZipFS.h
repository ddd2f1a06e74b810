#pragma once

#include <string_view>
#include <vector>

#include "pfs/CEnv.h"
#include "pfs/CPFSBase.h"
#include "pfs/zip/ZipRecords.h"

namespace ZIPFILE {

// Hash functions for bytes. The names of entries are hashed with all four bytes of each character.
struct CHash {
    static uint32_t Hash_ELF(const void* bytes, size_t length);
    static uint32_t Hash_JS(const void* bytes, size_t length);
    static uint32_t Hash_BKDR(const void* bytes, size_t length);
};

// Identifies an entry by two hashes of its name. Names with the same two hashes are treated as the
// same name.
struct HashPair {
    uint32_t elf, js;

    explicit HashPair(std::wstring_view name);
    bool operator==(const HashPair& other) const { return elf == other.elf && js == other.js; }
    bool operator<(const HashPair& other) const {
        return elf != other.elf ? elf < other.elf : js < other.js;
    }
};

// The data that a read-only package keeps in memory for each entry.
struct CRunFileCentral {
    HashPair name;
    uint32_t headerOffset;
    CFileCentralBase data;  // dataOffset may be wrong; FindDataOffset() returns the right one
};

// The central directory of a read-only package. It stores hashes in place of the names.
class CRunFileReader {
public:
    void SetFileIO(const PFS::CImageData& package);  // throws CZipFileBadFormat
    const CRunFileCentral* GetFileCentral(std::wstring_view name) const;  // null: unknown name
    const std::vector<CRunFileCentral>& GetFileCentralVector() const { return m_centrals; }

private:
    std::vector<CRunFileCentral> m_centrals;  // sorted by name hashes
};

}  // namespace ZIPFILE

namespace PFS {

// Serves the files of a read-only package. Opening a file decompresses the whole entry into memory;
// if the entry is not compressed, nothing is copied. Open files stay usable after the package is
// unmounted.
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
