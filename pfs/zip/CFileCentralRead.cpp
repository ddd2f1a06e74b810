#include "pfs/zip/CFileCentralRead.h"

#include <algorithm>
#include <cstring>

#include "pfs/CEnv.h"

namespace ZIPFILE {

using namespace PFS;

namespace {

constexpr uint32_t PieceSize = 0x4000;  // bytes of the package that are read at a time

}  // namespace

uint32_t CFileCentralRead::ReadOrg(void* buffer, uint32_t length) {
    const CImageData stored = GetOrgImage(m_package, m_entry);
    if (!stored) return FileIOError;
    const uint32_t count = std::min(length, m_entry.compressedSize - m_position);
    if (count > 0) std::memcpy(buffer, stored.GetData() + m_position, count);
    m_position += count;
    return count;
}

uint32_t CFileCentralRead::ReadOrg(CDataBlock& block, uint32_t length) {
    block.Resize(std::min(length, m_entry.compressedSize - m_position));
    const uint32_t count = ReadOrg(block.GetData(), block.GetSize());
    if (count == FileIOError) block.Clear();
    return count;
}

uint32_t CFileCentralRead::Read(CDataBlock& block, uint32_t length) try {
    block.Clear();
    if (length == 0 || m_entry.originalSize == 0) return 0;
    return m_entry.IsRawData() ? ReadOrg(block, length) : Inflate(block, length);
} catch (const helper::CZipStreamException& error) {
    CEnv::GetOutLogInstance()->Print(L" CZipStreamException: %d\n", error.GetCode());
    block.Clear();
    CEnv::SetLastError(ERROR_INFLATE);
    return FileIOError;
}

uint32_t CFileCentralRead::Inflate(CDataBlock& block, uint32_t length) {
    CDataBlock stored;
    while (block.empty() && !m_inflate.IsAtEnd()) {
        ReadOrg(stored, length);
        if (stored.empty()) throw helper::CZipStreamException(Z_BUF_ERROR);
        m_inflated += m_inflate.Inflate(stored, block);
    }
    if (m_inflate.IsAtEnd() ? m_inflated != GetSize() : m_inflated > GetSize())
        throw helper::CZipStreamException(Z_DATA_ERROR);
    return block.GetSize();
}

void CFileCentralRead::Reset() {
    m_position = 0;
    m_inflated = 0;
    m_inflate.Reset();
}

bool CFileCentralRead::ReadAll(void* buffer, uint64_t bufferSize) const {
    if (!CheckReadAllSize(GetSize(), bufferSize)) return false;
    const CImageData whole = GetImage();
    return whole && CImageFile(whole).ReadAll(buffer, bufferSize);
}

uint32_t CZipSystemReadFile::Read(void* buffer, uint32_t length) {
    uint32_t done = m_piece.Read(buffer, length);
    while (done < length && GetPos() < GetSize()) {
        CDataBlock next;
        if (m_reader.Read(next, PieceSize) == FileIOError) return FileIOError;
        m_pieceStart = GetPos();
        m_piece.Open(next);
        done += m_piece.Read(static_cast<uint8_t*>(buffer) + done, length - done);
    }
    return done;
}

uint64_t CZipSystemReadFile::Seek(int64_t offset, FILE_SEEK_METHOD method) {
    const auto target = SeekTarget(offset, method, GetPos(), GetSize());
    if (!target || *target > GetSize()) return FilePositionError;
    if (*target < m_pieceStart || *target > m_pieceStart + m_piece.GetSize()) {
        const CImageData whole = GetImage();
        if (!whole) return FilePositionError;
        m_piece.Open(whole);
        m_pieceStart = 0;
    }
    m_piece.Seek(static_cast<int64_t>(*target - m_pieceStart), FILE_SEEK_BEGIN);
    return *target;
}

}  // namespace ZIPFILE
