/*
 * Reads and writes the records of a package, and turns an entry's record into an image of its
 * data. Reading works from the back: ParseFileCentral finds the end record, jumps to the central
 * directory that it names and hands the records to a callback. The data's offset then comes from
 * FindDataOffset, or from GetData after ReadLocalExtra, because the local header's extra field can
 * have another length. GetOrgImage checks that range against the package, and GetImage builds on
 * it to decompress. A damaged directory raises an exception, whereas damaged data gives a null
 * image.
 */
#include "pfs/zip/ZipRecords.h"

#include <algorithm>
#include <cstring>

#include "pfs/CEnv.h"
#include "pfs/zip/CZipStream.h"

namespace ZIPFILE {

using namespace PFS;

namespace {

constexpr int SignatureSize = 4;

void WriteName(CFileStream& stream, const std::wstring& name) {
    std::string bytes(name.size(), '\0');
    // Keeps the low eight bits, so a name must hold characters up to 255 to come back unchanged
    // from ReadName.
    std::transform(name.begin(), name.end(), bytes.begin(),
                   [](wchar_t character) { return static_cast<char>(character); });
    stream.push_byte(bytes.data(), static_cast<uint32_t>(bytes.size()));
}

void ReadName(CFileStream& stream, uint16_t length, std::wstring& name) {
    // Has room for the longest length that 16 bits can state. The bytes are unsigned, so that 0xE9
    // becomes character 233 and not a negative one.
    uint8_t bytes[UINT16_MAX];
    stream.pop_byte(bytes, length);
    name.assign(bytes, bytes + length);
}

void ReadBytes(CFileStream& stream, uint16_t length, CDataBlock& block) {
    block.Resize(length);
    if (length > 0) stream.pop_byte(block.GetData(), length);
}

void WriteBytes(CFileStream& stream, const CDataBlock& block) {
    stream.push_byte(block.GetData(), block.GetSize());
}

// Narrows a size to the two bytes that the records have for it. Sizes must not exceed 65535, or
// the stored length would not match the bytes that follow.
template <class Size> uint16_t Short(Size size) {
    return static_cast<uint16_t>(size);
}

// A part of a package's bytes, without a copy. It keeps the package's image alive.
class CImagePiece : public CAbstactImageImplement {
public:
    CImagePiece(const CImageData& whole, uint64_t offset, uint64_t size)
        : m_whole(whole), m_offset(offset), m_size(size) {}
    const uint8_t* GetData() const override { return m_whole.GetData() + m_offset; }
    uint64_t GetSize() const override { return m_size; }

private:
    CImageData m_whole;
    uint64_t m_offset;
    uint64_t m_size;
};

// Copies the bytes, since a record can start at an odd offset. The caller makes sure that the
// number lies inside the package.
template <class Number> Number NumberAt(const CImageData& package, uint64_t offset) {
    Number number;
    std::memcpy(&number, package.GetData() + offset, sizeof number);
    return number;
}

bool IsFileHeader(uint32_t signature) {
    return signature == ZipSignatures.fileHeader || signature == OwnSignatures.fileHeader;
}

bool IsDirCentral(uint32_t signature) {
    return signature == ZipSignatures.dirCentral || signature == OwnSignatures.dirCentral;
}

bool IsFileCentral(uint32_t signature) {
    return signature == ZipSignatures.fileCentral || signature == OwnSignatures.fileCentral;
}

// Returns the offset of the end record. Searches backwards for its signature, since the record can
// end with a comment.
uint64_t FindDirCentral(const CImageData& package) {
    constexpr uint32_t MostTries = 0x40001;
    // Needs a package of at least FixedSize bytes, which ParseFileCentral checks; a smaller one
    // would make this wrap around. A package of 100 bytes is searched from offset 78 down to 0.
    uint64_t offset = package.GetSize() - CDirCentral::FixedSize;
    for (uint32_t tries = MostTries; tries > 0; --tries, --offset) {
        if (IsDirCentral(NumberAt<uint32_t>(package, offset))) return offset;
        if (offset == 0) break;
    }
    throw CZipFileBadFormat();
}

}  // namespace

bool CFileHeaderDataDescriptor::operator==(const CFileHeaderDataDescriptor& other) const {
    return crc32 == other.crc32 && compressedSize == other.compressedSize &&
           originalSize == other.originalSize;
}

bool CFileHeader::operator==(const CFileHeader& other) const {
    return CheckDataDescriptor(other) && versionNeeded == other.versionNeeded &&
           flags == other.flags && method == other.method;
}

void CFileHeader::WriteHeader(CFileStream& stream, const CSignatures& signatures) const {
    stream << signatures.fileHeader << versionNeeded << flags << method << time << date;
    // The signature's 4 bytes, 10 bytes of fields, these 12 and the two lengths' 4 make up
    // FixedSize, 30.
    marshal(stream);
    stream << Short(name.size()) << Short(extra.GetSize());
    WriteName(stream, name);
    WriteBytes(stream, extra);
}

void CFileHeader::ReadHeader(CFileStream& stream) {
    uint16_t nameLength, extraLength;
    stream >> versionNeeded >> flags >> method >> time >> date;
    unmarshal(stream);
    stream >> nameLength >> extraLength;
    ReadName(stream, nameLength, name);
    ReadBytes(stream, extraLength, extra);
}

void CFileCentral::WriteCentral(CFileStream& stream, const CSignatures& signatures) const {
    stream << signatures.fileCentral << versionMadeBy << versionNeeded << flags << method << time
           << date << crc32 << compressedSize << originalSize << Short(name.size())
           << Short(extra.GetSize()) << Short(comment.GetSize()) << diskStart << internalAttributes
           << externalAttributes << headerOffset;
    WriteName(stream, name);
    WriteBytes(stream, extra);
    WriteBytes(stream, comment);
}

void CFileCentral::ReadCentral(CFileStream& stream) {
    uint16_t nameLength, extraLength, commentLength;
    stream >> versionMadeBy >> versionNeeded >> flags >> method >> time >> date >> crc32 >>
        compressedSize >> originalSize >> nameLength >> extraLength >> commentLength >> diskStart >>
        internalAttributes >> externalAttributes >> headerOffset;
    ReadName(stream, nameLength, name);
    ReadBytes(stream, extraLength, extra);
    ReadBytes(stream, commentLength, comment);
}

// An exception from the stream leaves the extra field as it was, because it is assigned after the
// whole local header has been read.
bool CFileCentral::ReadLocalExtra(const CImageData& package) try {
    if (!FindDataOffset(package, headerOffset)) return false;
    CImageFile file(package);
    CFileStream stream(file);
    stream.Seek(int64_t{headerOffset} + SignatureSize, FILE_SEEK_BEGIN);
    CFileHeader local;
    local.ReadHeader(stream);
    extra = local.extra;
    // GetData computes the data's offset from the length of this record's name, so a local name of
    // another length would shift it.
    return local.name.size() == name.size();
} catch (const CFileStreamException&) {
    return false;
}

void CDirCentral::Write(CFileStream& stream, const CSignatures& signatures) const {
    stream << signatures.dirCentral << disk << centralDisk << entriesOnDisk << entries
           << centralSize << centralOffset << Short(comment.GetSize());
    WriteBytes(stream, comment);
}

void CDirCentral::Read(CFileStream& stream) {
    uint16_t commentLength;
    stream >> disk >> centralDisk >> entriesOnDisk >> entries >> centralSize >> centralOffset >>
        commentLength;
    ReadBytes(stream, commentLength, comment);
}

void ParseFileCentral(const CImageData& package,
                      const std::function<void(CFileCentral&)>& onFileCentral) try {
    if (package && package.GetSize() == 0) return;
    if (package.GetSize() < CDirCentral::FixedSize) throw CZipFileBadFormat();
    CImageFile file(package);
    CFileStream stream(file);
    stream.Seek(static_cast<int64_t>(FindDirCentral(package)), FILE_SEEK_BEGIN);
    stream.pop_byte_32();
    CDirCentral end;
    end.Read(stream);
    const bool hasNothingElse = package.GetSize() == CDirCentral::FixedSize;
    // A package of just 22 bytes has no room for a directory, so its end record has to announce
    // nothing.
    if (hasNothingElse && (end.centralOffset != 0 || end.entries != 0 || end.centralSize != 0))
        throw CZipFileBadFormat();
    if (stream.Seek(end.centralOffset, FILE_SEEK_BEGIN) != end.centralOffset)
        throw CZipFileBadFormat();

    CFileCentral central;
    // The end record's signature stops the loop, not its count of entries. One object serves for
    // all records: the callback must copy what it keeps, and a mark that it sets stays for the
    // next record.
    for (;;) {
        const uint32_t signature = stream.pop_byte_32();
        if (IsDirCentral(signature)) return;
        if (!IsFileCentral(signature)) throw CZipFileBadFormat();
        central.ReadCentral(stream);
        onFileCentral(central);
    }
} catch (const CFileStreamException&) {
    throw CZipFileBadFormat();
}

std::optional<uint64_t> FindDataOffset(const CImageData& package, uint32_t headerOffset) {
    const uint64_t name = uint64_t{headerOffset} + CFileHeader::FixedSize;
    // The size is tested first, since NumberAt would otherwise read past the package.
    if (name > package.GetSize() || !IsFileHeader(NumberAt<uint32_t>(package, headerOffset)))
        return std::nullopt;
    // The two numbers before the name are the lengths of the name and of the extra field.
    return name + NumberAt<uint16_t>(package, name - 4) + NumberAt<uint16_t>(package, name - 2);
}

CImageData GetOrgImage(const CImageData& package, const CFileCentralBase& entry) {
    const uint64_t size = package.GetSize();
    // The first test keeps the subtraction in the second from wrapping around.
    if (entry.dataOffset > size || size - entry.dataOffset < entry.compressedSize) {
        CEnv::SetLastError(ERROR_INFLATE);
        return {};
    }
    return CImageData(
        std::make_shared<CImagePiece>(package, entry.dataOffset, entry.compressedSize));
}

CImageData GetImage(const CImageData& package, const CFileCentralBase& entry) {
    if (entry.originalSize == 0) return CImageData(CDataBlock());
    CImageData stored = GetOrgImage(package, entry);
    if (!stored || entry.IsRawData()) return stored;

    CDataBlock block;
    try {
        // Refuses an implausible size before memory is reserved for it. A stream that yields fewer
        // bytes is refused after inflating.
        if (entry.originalSize > CDataBlock::MaxSize ||
            entry.originalSize > helper::HighestRatio * entry.compressedSize)
            throw helper::CZipStreamException(Z_DATA_ERROR);
        block.Resize(entry.originalSize);
        const uint32_t size = helper::CZipStreamInflate::InflateAll(
            stored.GetData(), entry.compressedSize, block.GetData(), entry.originalSize);
        if (size != entry.originalSize) throw helper::CZipStreamException(Z_DATA_ERROR);
        return CImageData(block);
    } catch (const helper::CZipStreamException& error) {
        CEnv::GetOutLogInstance()->Print(L" CZipStreamException: %d\n", error.GetCode());
        CEnv::SetLastError(ERROR_INFLATE);
        return {};
    }
}

}  // namespace ZIPFILE
