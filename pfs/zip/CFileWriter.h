#pragma once

#include <map>

#include "pfs/zip/CZipStream.h"
#include "pfs/zip/ZipRecords.h"

namespace ZIPFILE {

class CZipWriteError : public std::exception {
public:
    const char* what() const noexcept override { return "the package cannot be written"; }
};

// Returns the current time and date in the format of zip files.
void GetTime(uint16_t& time, uint16_t& date);

// Whether a package can store this name. Packages have one byte for each character.
bool IsEntryName(const std::wstring& name);

// Writes a package from front to back: all entries, then the central directory. Throws
// CZipWriteError on failure; the file is then useless.
class CFileWriter {
public:
    CFileWriter(PFS::CBaseFile& file, const CSignatures& signatures)
        : m_file(&file), m_signatures(signatures) {}

    // Begins an entry. Missing directories above it are written first. A name that ends with "/" is
    // a directory. If WriteFileData follows, the sizes and the CRC of the record should be 0, since
    // it adds to them.
    void WriteNextCentral(const CFileCentral& record);
    // Writes data of the current entry, and deflates it if the entry's method says so.
    void WriteFileData(const void* bytes, uint32_t length);
    // Writes data as it is, such as data that is compressed already. The sizes and the CRC must
    // have been set in the record.
    void WriteDeflateData(const void* bytes, uint64_t length) { Append(bytes, length); }
    // Copies an entry of another package with all its attributes. The time is kept too, because
    // some encrypted entries need it to check the password.
    void WriteStored(const CFileCentral& record, const PFS::CImageData& stored);
    // Ends the current entry. WriteNextCentral and WriteEnd call it themselves.
    void CloseCentral();
    void WriteEnd();   // writes the central directory
    void CloseFile();  // calls WriteEnd(), and forgets the file and its entries

    // For a package that is changed in place. AddFileCentral adds the record of an entry that is
    // already in the file; SetOffset sets the position of the next entry.
    CFileCentral& AddFileCentral(const CFileCentral& record);
    bool SetOffset(uint64_t offset);
    // With `write`, writes the local header at the record's headerOffset. Otherwise only leaves
    // room for it at the file's current position. Returns the size of the header.
    uint32_t WriteFileHeader(const CFileCentral& record, bool write);

    bool SetIsZip(bool isZip);  // false: uses OwnSignatures; returns the previous setting
    void SetZipLevel(int level) { m_level = level; }
    uint32_t DeflateBound(uint32_t length) { return m_deflate.Bound(length); }

    const CFileCentral* GetCurCentral() const { return m_current; }
    const CFileCentral* GetFileCentral(const std::wstring& name) const;  // or null
    const std::map<std::wstring, CFileCentral>& GetFileCentralMap() const { return m_centrals; }

private:
    void Begin(const CFileCentral& record);
    PFS::CBaseFile& File() const;
    void Write(const void* bytes, uint64_t length);
    void Append(const void* bytes, uint64_t length);
    void SeekTo(uint64_t offset);

    PFS::CBaseFile* m_file;
    CSignatures m_signatures;
    std::map<std::wstring, CFileCentral> m_centrals;
    CFileCentral* m_current = nullptr;
    uint64_t m_offset = 0;
    int m_level = Z_DEFAULT_COMPRESSION;
    helper::CZipStreamDeflate m_deflate;
    PFS::CDataBlock m_deflated;
};

}  // namespace ZIPFILE
