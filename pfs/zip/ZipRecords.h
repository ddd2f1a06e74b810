// The records of a package: a zip file, with signatures of our own where a mount asks for them.
// A package is local headers, each followed by its entry's data, then the central directory with a
// record for each entry, then the end record. Names hold one character in each byte.
#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <optional>
#include <string>

#include "pfs/CFileStream.h"

namespace ZIPFILE {

class CZipFileBadFormat : public std::exception {
public:
    const char* what() const noexcept override { return "damaged package"; }
};

enum METHOD : uint16_t { METHOD_STORED = 0, METHOD_DEFLATED = 8 };

// The first bytes of each kind of record. A reader takes either set.
struct CSignatures {
    uint32_t fileHeader, fileCentral, dirCentral;
};
constexpr CSignatures ZipSignatures{0x04034B50, 0x02014B50, 0x06054B50};
constexpr CSignatures OwnSignatures{0x48534650, 0x46534650, 0x44534650};

// What is known of an entry only when its data has been written. Programs that cannot go back to
// the header put it behind the data.
struct CFileHeaderDataDescriptor {
    static constexpr uint32_t DataSize = 12;

    uint32_t crc32 = 0;
    uint32_t compressedSize = 0;
    uint32_t originalSize = 0;

    void marshal(PFS::CFileStream& stream) const {
        stream << crc32 << compressedSize << originalSize;
    }
    void unmarshal(PFS::CFileStream& stream) { stream >> crc32 >> compressedSize >> originalSize; }
    bool operator==(const CFileHeaderDataDescriptor& other) const;
};

// The local header, written in front of an entry's data.
struct CFileHeader : CFileHeaderDataDescriptor {
    static constexpr uint32_t FixedSize = 30;           // with the signature
    static constexpr uint16_t DescriptorFollows = 0x8;  // of the flags

    uint16_t versionNeeded = 20;
    uint16_t flags = 0;
    uint16_t method = METHOD_DEFLATED;
    uint16_t time = 0;
    uint16_t date = 0;
    std::wstring name;
    PFS::CDataBlock extra;

    bool IsDirectory() const { return !name.empty() && name.back() == L'/'; }
    uint32_t GetHeaderSize() const {
        return FixedSize + static_cast<uint32_t>(name.size()) + extra.GetSize();
    }
    bool IsHasDataDescriptor() const { return flags & DescriptorFollows; }
    bool CheckDataDescriptor(const CFileHeaderDataDescriptor& descriptor) const {
        return descriptor == *this;
    }
    // Whether both hold the same data in the same form, whatever their names and times.
    bool operator==(const CFileHeader& other) const;

    void WriteHeader(PFS::CFileStream& stream, const CSignatures& signatures) const;
    void ReadHeader(PFS::CFileStream& stream);  // from behind the signature
};

// What reading an entry's data takes.
struct CFileCentralBase {
    uint64_t dataOffset = 0;
    uint32_t compressedSize = 0;
    uint32_t originalSize = 0;
    uint16_t method = METHOD_STORED;

    bool IsRawData() const { return method == METHOD_STORED && compressedSize == originalSize; }
};

// The record in the central directory.
struct CFileCentral : CFileHeader {
    uint16_t versionMadeBy = 0x0B14;
    uint16_t diskStart = 0;
    uint16_t internalAttributes = 0;
    uint32_t externalAttributes = 0;
    uint32_t headerOffset = 0;
    PFS::CDataBlock comment;

    // Right for a record of our writer, and for any other after ReadLocalExtra.
    CFileCentralBase GetData() const {
        return {uint64_t{headerOffset} + GetHeaderSize(), compressedSize, originalSize, method};
    }

    void WriteCentral(PFS::CFileStream& stream, const CSignatures& signatures) const;
    void ReadCentral(PFS::CFileStream& stream);  // from behind the signature
    // Takes the extra field of the local header, which other tools write differently. False when
    // there is no such header.
    bool ReadLocalExtra(const PFS::CImageData& package);

    // What has become of the entry since its package was read; each mark clears the other. They
    // are never written.
    void SetFileDeleted() { m_mark = MARK_DELETED; }
    void SetFileModified() { m_mark = MARK_MODIFIED; }
    void ClearModifiedFlag() { m_mark = MARK_NONE; }
    bool IsFileDeleted() const { return m_mark == MARK_DELETED; }
    bool IsFileModified() const { return m_mark == MARK_MODIFIED; }

private:
    enum { MARK_NONE, MARK_DELETED, MARK_MODIFIED } m_mark = MARK_NONE;
};

// The end record.
struct CDirCentral {
    static constexpr uint32_t FixedSize = 22;  // with the signature

    uint16_t disk = 0;
    uint16_t centralDisk = 0;
    uint16_t entriesOnDisk = 0;
    uint16_t entries = 0;
    uint32_t centralSize = 0;
    uint32_t centralOffset = 0;
    PFS::CDataBlock comment;

    void Write(PFS::CFileStream& stream, const CSignatures& signatures) const;
    void Read(PFS::CFileStream& stream);  // from behind the signature
};

// Hands over every record of the central directory. An empty file is a package without entries;
// anything that is no package throws CZipFileBadFormat.
void ParseFileCentral(const PFS::CImageData& package,
                      const std::function<void(CFileCentral&)>& onFileCentral);

// Where the data behind a local header begins; nothing when no such header is there.
std::optional<uint64_t> FindDataOffset(const PFS::CImageData& package, uint32_t headerOffset);

// An entry's data as it lies in the package, and decoded. Stored data is not copied. The image is
// null, and the last error says why, when the data is damaged or reaches out of the package.
PFS::CImageData GetOrgImage(const PFS::CImageData& package, const CFileCentralBase& entry);
PFS::CImageData GetImage(const PFS::CImageData& package, const CFileCentralBase& entry);

}  // namespace ZIPFILE
