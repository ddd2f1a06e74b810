#pragma once

#include <map>

#include "pfs/zip/CZipStream.h"
#include "pfs/zip/ZipRecords.h"

namespace ZIPFILE {

class CZipWriteError : public std::exception {
public:
    const char* what() const noexcept override { return "the package cannot be written"; }
};

// The time of day and the date as packages keep them.
void GetTime(uint16_t& time, uint16_t& date);

// Whether a package can hold an entry of this name: one byte for each character.
bool IsEntryName(const std::wstring& name);

// Writes a package from front to back: entry after entry, then the central directory. Whatever
// cannot be written throws CZipWriteError; the file is then worth nothing.
class CFileWriter {
public:
    CFileWriter(PFS::CBaseFile& file, const CSignatures& signatures)
        : m_file(&file), m_signatures(signatures) {}

    // Begins an entry, after the directories above it that are still missing. A name that ends with
    // "/" is a directory. Sizes and CRC of the record are where the counting starts.
    void WriteNextCentral(const CFileCentral& record);
    // Data of the entry, deflated if its method says so.
    void WriteFileData(const void* bytes, uint32_t length);
    // Data in its stored form, which the record's sizes and CRC describe already.
    void WriteDeflateData(const void* bytes, uint64_t length) { Append(bytes, length); }
    // An entry of another package, with its time, its rights and all else that it has there. A
    // password, for example, is checked against the time.
    void WriteStored(const CFileCentral& record, const PFS::CImageData& stored);
    // Ends the entry; the next entry and the end do that themselves.
    void CloseCentral();
    void WriteEnd();
    void CloseFile();  // writes the end, and forgets the file and its entries

    // For a package that is changed in place: an entry that lies there already, and where the next
    // one goes.
    CFileCentral& AddFileCentral(const CFileCentral& record);
    bool SetOffset(uint64_t offset);
    // Writes the local header where the record says, or only leaves room for it at the file's
    // position. Returns its size.
    uint32_t WriteFileHeader(const CFileCentral& record, bool write);

    bool SetIsZip(bool isZip);  // or our own signatures; returns what it was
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
