#include "pfs/zip/CFileWriter.h"

#include <algorithm>
#include <ctime>
#include <utility>

#include "pfs/CEnv.h"

namespace ZIPFILE {

using namespace PFS;

namespace {

constexpr uint32_t FileAttributes = 0x81B40000;       // a regular file, rw-rw-r--
constexpr uint32_t DirectoryAttributes = 0x41FD0000;  // a directory, rwxrwxr-x

constexpr uint32_t DescriptorSignature = 0x08074B50;

void Grow(uint32_t& size, uint32_t length) {
    if (__builtin_add_overflow(size, length, &size)) throw CZipWriteError();
}

// Returns the directory that contains the entry, with a "/" at the end. Returns an empty text for
// an entry at the top level.
std::wstring ParentOf(const std::wstring& name) {
    const size_t slash = name.size() < 2 ? std::wstring::npos : name.rfind(L'/', name.size() - 2);
    return slash == std::wstring::npos ? std::wstring() : name.substr(0, slash + 1);
}

}  // namespace

void GetTime(uint16_t& time, uint16_t& date) {
    const std::time_t now = std::time(nullptr);
    std::tm local;
    localtime_r(&now, &local);
    time = static_cast<uint16_t>(local.tm_hour << 11 | local.tm_min << 5 | local.tm_sec / 2);
    date =
        static_cast<uint16_t>((local.tm_year - 80) << 9 | (local.tm_mon + 1) << 5 | local.tm_mday);
}

bool IsEntryName(const std::wstring& name) {
    return !name.empty() && name.size() <= UINT16_MAX &&
           std::all_of(name.begin(), name.end(),
                       [](wchar_t character) { return character > 0 && character <= 0xFF; });
}

CBaseFile& CFileWriter::File() const {
    if (!m_file) throw CZipWriteError();
    return *m_file;
}

void CFileWriter::Write(const void* bytes, uint64_t length) {
    const auto* next = static_cast<const uint8_t*>(bytes);
    for (uint64_t left = length; left > 0;) {
        const auto count = static_cast<uint32_t>(std::min<uint64_t>(left, 1u << 30));
        if (File().Write(next, count) != count) throw CZipWriteError();
        next += count;
        left -= count;
    }
}

void CFileWriter::Append(const void* bytes, uint64_t length) {
    Write(bytes, length);
    m_offset += length;
}

uint32_t CFileWriter::WriteFileHeader(const CFileCentral& record, bool write) {
    const uint32_t size = record.GetHeaderSize();
    SeekTo(write ? record.headerOffset : File().GetPos() + size);
    if (!write) return size;
    CDataFile header;
    CFileStream stream(header);
    record.WriteHeader(stream, m_signatures);
    Write(header.GetBlock().GetData(), size);
    return size;
}

bool CFileWriter::SetOffset(uint64_t offset) {
    CloseCentral();
    m_offset = offset;
    return File().Seek(static_cast<int64_t>(offset), FILE_SEEK_BEGIN) == offset;
}

bool CFileWriter::SetIsZip(bool isZip) {
    const CSignatures before = std::exchange(m_signatures, isZip ? ZipSignatures : OwnSignatures);
    return before.fileHeader == ZipSignatures.fileHeader;
}

const CFileCentral* CFileWriter::GetFileCentral(const std::wstring& name) const {
    const auto found = m_centrals.find(name);
    return found == m_centrals.end() ? nullptr : &found->second;
}

CFileCentral& CFileWriter::AddFileCentral(const CFileCentral& record) {
    const auto [entry, isNew] = m_centrals.insert_or_assign(record.name, record);
    if (!isNew)
        CEnv::GetOutLogInstance()->Print(
            L"WARN: - duplicate file info found for %s. replace old one.\n", record.name.c_str());
    return entry->second;
}

void CFileWriter::SeekTo(uint64_t offset) {
    if (File().Seek(static_cast<int64_t>(offset), FILE_SEEK_BEGIN) != offset)
        throw CZipWriteError();
}

void CFileWriter::WriteNextCentral(const CFileCentral& record) {
    CFileCentral fresh = record;
    GetTime(fresh.time, fresh.date);
    fresh.externalAttributes = record.IsDirectory() ? DirectoryAttributes : FileAttributes;
    Begin(fresh);
}

void CFileWriter::WriteStored(const CFileCentral& record, const CImageData& stored) {
    Begin(record);
    WriteDeflateData(stored.GetData(), stored.GetSize());
    if (!record.IsHasDataDescriptor()) return;
    CDataFile descriptor;
    CFileStream stream(descriptor);
    stream << DescriptorSignature;
    record.marshal(stream);
    Append(descriptor.GetBlock().GetData(), descriptor.GetSize());
}

void CFileWriter::Begin(const CFileCentral& record) {
    CloseCentral();
    if (!IsEntryName(record.name) || m_offset > UINT32_MAX) throw CZipWriteError();
    CFileCentral parent;
    parent.name = ParentOf(record.name);
    if (!parent.name.empty() && m_centrals.count(parent.name) == 0) WriteNextCentral(parent);
    CloseCentral();

    m_current = &AddFileCentral(record);
    m_current->headerOffset = static_cast<uint32_t>(m_offset);
    m_offset += WriteFileHeader(*m_current, false);
    if (m_current->method != METHOD_STORED) m_deflate.SetLevel(m_level);
}

void CFileWriter::WriteFileData(const void* bytes, uint32_t length) {
    m_current->crc32 = helper::crc32_nn(m_current->crc32, bytes, length);
    Grow(m_current->originalSize, length);
    if (m_current->method != METHOD_STORED) {
        length = m_deflate.Deflate(bytes, length, m_deflated);
        bytes = m_deflated.GetData();
    }
    Grow(m_current->compressedSize, length);
    Append(bytes, length);
}

void CFileWriter::CloseCentral() {
    if (!m_current) return;
    if (m_current->originalSize == 0 && m_current->compressedSize == 0) {
        m_current->method = METHOD_STORED;
    } else if (m_current->method != METHOD_STORED) {
        Grow(m_current->compressedSize, m_deflate.End(m_deflated));
        Append(m_deflated.GetData(), m_deflated.GetSize());
    }
    WriteFileHeader(*m_current, true);
    SeekTo(m_offset);
    m_current = nullptr;
}

void CFileWriter::WriteEnd() {
    CloseCentral();
    CDataFile centrals;
    CFileStream stream(centrals);
    for (const auto& [name, central] : m_centrals) central.WriteCentral(stream, m_signatures);

    if (m_offset > UINT32_MAX) throw CZipWriteError();
    CDirCentral end;
    end.entries = end.entriesOnDisk = static_cast<uint16_t>(m_centrals.size());
    end.centralOffset = static_cast<uint32_t>(m_offset);
    end.centralSize = static_cast<uint32_t>(centrals.GetSize());
    end.Write(stream, m_signatures);
    Append(centrals.GetBlock().GetData(), centrals.GetSize());
    if (!File().SetEnd()) throw CZipWriteError();
}

void CFileWriter::CloseFile() {
    if (!m_file) return;
    WriteEnd();
    m_file = nullptr;
    m_centrals.clear();
    m_offset = 0;
}

}  // namespace ZIPFILE
