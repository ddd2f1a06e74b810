#include "pfs/zip/CZipFile.h"

#include <algorithm>
#include <cstring>

#include "pfs/CEnv.h"

namespace PFSX {

using namespace PFS;
using ZIPFILE::helper::CZipStreamException;
using ZIPFILE::helper::CZipStreamInflate;

namespace {

constexpr uint32_t BufferSize = 1024;

}  // namespace

bool CZipWriteFile::WriteOut(const CDataBlock& block) {
    return m_good = m_good && m_file.Write(block.GetData(), block.GetSize()) == block.GetSize();
}

uint32_t CZipWriteFile::Write(const void* buffer, uint32_t length) {
    if (m_finished) return FileIOError;
    if (m_waiting.GetSize() + uint64_t{length} > BufferSize) {
        m_deflate.Deflate(m_waiting, m_compressed);
        if (!WriteOut(m_compressed)) return FileIOError;
        m_waiting.Clear();
    }
    m_waiting.Append(buffer, length);
    m_size += length;
    return length;
}

bool CZipWriteFile::Finish() {
    if (m_finished) return m_good;
    m_finished = true;
    m_deflate.Deflate(m_waiting, m_compressed);
    WriteOut(m_compressed);
    m_deflate.End(m_compressed);
    return m_good = WriteOut(m_compressed) && m_file.SetEnd();
}

uint32_t CZipWriteFile::Read(void*, uint32_t) {
    CEnv::SetLastError(ERROR_WRITE_ONLY);
    return FileIOError;
}

CImageData CZipWriteFile::GetImage() {
    CEnv::SetLastError(ERROR_WRITE_ONLY);
    return {};
}

bool CZipWriteFile::ReadAll(void*, uint64_t) {
    CEnv::SetLastError(ERROR_WRITE_ONLY);
    return false;
}

bool CZipReadFile::Refill() {
    m_plainPosition = 0;
    m_plain.Clear();
    uint8_t packed[BufferSize];
    while (m_plain.empty()) {
        const uint32_t count = m_file.Read(packed, sizeof packed);
        if (count == FileIOError) throw CZipStreamException(Z_ERRNO);
        if (count == 0) return false;
        m_inflate.Inflate(packed, count, m_plain);
    }
    return true;
}

uint32_t CZipReadFile::Read(void* buffer, uint32_t length) try {
    uint32_t done = 0;
    while (done < length && (m_plainPosition < m_plain.GetSize() || Refill())) {
        const uint32_t count = std::min(length - done, m_plain.GetSize() - m_plainPosition);
        std::memcpy(static_cast<uint8_t*>(buffer) + done, m_plain.GetData() + m_plainPosition,
                    count);
        m_plainPosition += count;
        done += count;
    }
    m_position += done;
    return done;
} catch (const CZipStreamException&) {
    return FileIOError;
}

bool CZipReadFile::ReadAll(void* buffer, uint64_t bufferSize) try {
    if (!CheckReadAllSize(m_size, bufferSize)) return false;
    const CImageData packed = m_file.GetImage();
    if (!CheckReadAllSize(packed.GetSize(), packed.GetSize())) return false;
    const uint32_t size =
        CZipStreamInflate::InflateAll(packed.GetData(), static_cast<uint32_t>(packed.GetSize()),
                                      buffer, static_cast<uint32_t>(m_size));
    if (size != m_size) CEnv::SetLastError(ERROR_INFLATE);
    return size == m_size;
} catch (const CZipStreamException&) {
    CEnv::SetLastError(ERROR_INFLATE);
    return false;
}

uint64_t CZipReadFile::Seek(int64_t offset, FILE_SEEK_METHOD method) {
    if (offset != 0 || method != FILE_SEEK_BEGIN) return FilePositionError;
    m_inflate.Reset(m_raw);
    m_plain.Clear();
    m_plainPosition = 0;
    m_position = 0;
    return m_file.Seek(0, FILE_SEEK_BEGIN);
}

}  // namespace PFSX
