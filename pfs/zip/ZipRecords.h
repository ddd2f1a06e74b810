// The records of a package. A package is a zip file, but its records can begin with signatures of
// our own. It contains the entries, each with a local header and its data, then the central
// directory with one record per entry, then the end record. Names have one byte per character.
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

// The first bytes of each kind of record. Packages may use either set of signatures.
struct CSignatures {
    uint32_t fileHeader, fileCentral, dirCentral;
};
constexpr CSignatures ZipSignatures{0x04034B50, 0x02014B50, 0x06054B50};
constexpr CSignatures OwnSignatures{0x48534650, 0x46534650, 0x44534650};

// The checksum and the sizes of an entry. A program that writes the local header before it knows
// them puts them after the data.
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

// The local header, which precedes an entry's data.
struct CFileHeader : CFileHeaderDataDescriptor {
    static constexpr uint32_t FixedSize = 30;           // with the signature
    static constexpr uint16_t DescriptorFollows = 0x8;  // a bit of `flags`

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
    // Ignores the names, the times and the extra fields.
    bool operator==(const CFileHeader& other) const;

    void WriteHeader(PFS::CFileStream& stream, const CSignatures& signatures) const;
    void ReadHeader(PFS::CFileStream& stream);  // `stream` must be past the signature
};

// The fields that are needed to read an entry's data.
struct CFileCentralBase {
    uint64_t dataOffset = 0;
    uint32_t compressedSize = 0;
    uint32_t originalSize = 0;
    uint16_t method = METHOD_STORED;

    bool IsRawData() const { return method == METHOD_STORED && compressedSize == originalSize; }
};

// An entry's record in the central directory.
struct CFileCentral : CFileHeader {
    uint16_t versionMadeBy = 0x0B14;
    uint16_t diskStart = 0;
    uint16_t internalAttributes = 0;
    uint32_t externalAttributes = 0;
    uint32_t headerOffset = 0;
    PFS::CDataBlock comment;

    // The result's dataOffset is right for records that CFileWriter has written. For others, call
    // ReadLocalExtra first.
    CFileCentralBase GetData() const {
        return {uint64_t{headerOffset} + GetHeaderSize(), compressedSize, originalSize, method};
    }

    void WriteCentral(PFS::CFileStream& stream, const CSignatures& signatures) const;
    void ReadCentral(PFS::CFileStream& stream);  // `stream` must be past the signature
    // Replaces the extra field by that of the local header, which can be different. Returns false
    // when the local header is missing, or its name has another length.
    bool ReadLocalExtra(const PFS::CImageData& package);

    // An entry can have one mark: deleted or modified since the package was read. Marks are not
    // stored in the package.
    void SetFileDeleted() { m_mark = MARK_DELETED; }
    void SetFileModified() { m_mark = MARK_MODIFIED; }
    void ClearModifiedFlag() { m_mark = MARK_NONE; }
    bool IsFileDeleted() const { return m_mark == MARK_DELETED; }
    bool IsFileModified() const { return m_mark == MARK_MODIFIED; }

private:
    enum { MARK_NONE, MARK_DELETED, MARK_MODIFIED } m_mark = MARK_NONE;
};

// The end record of a package, which locates the central directory.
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
    void Read(PFS::CFileStream& stream);  // `stream` must be past the signature
};

// Calls `onFileCentral` for every record of the central directory. An empty file is a package
// without entries. Throws CZipFileBadFormat when `package` is null because its file could not be
// read, or when the directory cannot be found or read.
void ParseFileCentral(const PFS::CImageData& package,
                      const std::function<void(CFileCentral&)>& onFileCentral);

// Returns where the entry's data begins, or nothing when there is no local header at
// `headerOffset`.
std::optional<uint64_t> FindDataOffset(const PFS::CImageData& package, uint32_t headerOffset);

// GetOrgImage returns an entry's data as it is stored; GetImage returns it decompressed. Data that
// is not compressed is not copied. On failure the image is null and the last error is set. The CRC
// is not checked.
PFS::CImageData GetOrgImage(const PFS::CImageData& package, const CFileCentralBase& entry);
PFS::CImageData GetImage(const PFS::CImageData& package, const CFileCentralBase& entry);

}  // namespace ZIPFILE
