#include "pfs/CBaseFile.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <new>
#include <utility>
#include <vector>

#include "pfs/CEnv.h"

namespace PFS {

namespace {

uint32_t CopyOut(const uint8_t* data, uint64_t size, uint64_t position, void* buffer,
                 uint32_t length) {
    if (position >= size) return 0;
    const auto count = static_cast<uint32_t>(std::min<uint64_t>(length, size - position));
    std::memcpy(buffer, data + position, count);
    return count;
}

bool CopyAllOut(const uint8_t* data, uint64_t size, void* buffer, uint64_t bufferSize) {
    if (!CheckReadAllSize(size, bufferSize)) return false;
    if (size > 0) std::memcpy(buffer, data, size);
    return true;
}

}  // namespace

std::optional<uint64_t> SeekTarget(int64_t offset, FILE_SEEK_METHOD method, uint64_t position,
                                   uint64_t size) {
    uint64_t base = 0;
    switch (method) {
        case FILE_SEEK_BEGIN:
            break;
        case FILE_SEEK_CURRENT:
            base = position;
            break;
        case FILE_SEEK_END:
            base = size;
            break;
        default:
            return std::nullopt;
    }
    int64_t target = 0;
    if (__builtin_add_overflow(static_cast<int64_t>(base), offset, &target) || target < 0)
        return std::nullopt;
    return static_cast<uint64_t>(target);
}

bool CheckReadAllSize(uint64_t size, uint64_t bufferSize) {
    const int error = bufferSize < size   ? ERROR_BUFFER_TOO_SMALL
                      : size > UINT32_MAX ? ERROR_FILE_TOO_LARGE
                                          : 0;
    if (error != 0) CEnv::SetLastError(error);
    return error == 0;
}

CImageData BaseFileToImageData(CBaseFile& file) try {
    const uint64_t size = file.GetSize();
    if (size == FilePositionError) return {};
    if (size > CDataBlock::MaxSize) {
        CEnv::SetLastError(ERROR_FILE_TOO_LARGE);
        return {};
    }
    CDataBlock block;
    block.Resize(size);
    if (file.Seek(0, FILE_SEEK_BEGIN) != 0) return {};
    const uint32_t count = file.Read(block.GetData(), block.GetSize());
    if (count == FileIOError) return {};
    block.Resize(count);
    return CImageData(block);
} catch (const std::bad_alloc&) {
    CEnv::SetLastError(ENOMEM);
    return {};
}

bool CopyFileData(CBaseFile& source, CBaseFile& target, uint32_t piece) {
    std::vector<char> chunk(piece);
    for (;;) {
        const uint32_t count = source.Read(chunk.data(), piece);
        if (count == 0) return true;
        if (count == FileIOError || target.Write(chunk.data(), count) != count) return false;
    }
}

int CopyWholeFile(CBaseFile& source, CBaseFile& target) {
    if (source.Seek(0, FILE_SEEK_BEGIN) != 0 || !CopyFileData(source, target))
        return CEnv::GetFailure();
    return source.GetSize() == target.GetSize() ? 0 : ERROR_COPY_SIZE;
}

CFile::~CFile() {
    CFile::Close();
}

bool CFile::Open(const std::wstring& path, unsigned mode, FILE_ACCESS access) {
    Close();
    m_file = CEnv::OpenFile(path, mode, access);
    return m_file != nullptr;
}

bool CFile::Close() {
    return CEnv::CloseFile(DetackBaseFile());
}

void CFile::AttackBaseFile(CBaseFile* file) {
    Close();
    m_file = file;
}

CBaseFile* CFile::DetackBaseFile() {
    return std::exchange(m_file, nullptr);
}

uint32_t CFile::Read(void* buffer, uint32_t length) {
    return m_file ? m_file->Read(buffer, length) : FileIOError;
}

uint32_t CFile::Write(const void* buffer, uint32_t length) {
    return m_file ? m_file->Write(buffer, length) : FileIOError;
}

uint64_t CFile::GetSize() {
    return m_file ? m_file->GetSize() : FilePositionError;
}

uint64_t CFile::Seek(int64_t offset, FILE_SEEK_METHOD method) {
    return m_file ? m_file->Seek(offset, method) : FilePositionError;
}

uint64_t CFile::GetPos() {
    return m_file ? m_file->GetPos() : FilePositionError;
}

bool CFile::SetEnd() {
    return m_file && m_file->SetEnd();
}

CImageData CFile::GetImage() {
    return m_file ? m_file->GetImage() : CImageData();
}

bool CFile::ReadAll(void* buffer, uint64_t bufferSize) {
    return m_file && m_file->ReadAll(buffer, bufferSize);
}

bool CFile::IsFileExisting(const std::wstring& path) {
    return CEnv::IsFileExisting(path);
}

bool CFile::RemoveFile(const std::wstring& path) {
    return CEnv::RemoveFile(path);
}

bool CFile::CopyFile(const std::wstring& source, const std::wstring& target, bool failIfExists) {
    if (source.empty() || target.empty()) {
        CEnv::SetLastError(ERROR_FILE_NAME);
        return false;
    }
    return CEnv::FileCopy(source, target, failIfExists);
}

bool CImageFile::Open(const CImageData& image) {
    m_image = image;
    m_position = 0;
    return true;
}

bool CImageFile::Open(const CDataBlock& block) {
    return Open(CImageData(block));
}

uint32_t CImageFile::Read(void* buffer, uint32_t length) {
    const uint32_t count = CopyOut(m_image.GetData(), GetSize(), m_position, buffer, length);
    m_position += count;
    return count;
}

uint64_t CImageFile::Seek(int64_t offset, FILE_SEEK_METHOD method) {
    const auto target = SeekTarget(offset, method, m_position, GetSize());
    if (!target || *target > GetSize()) return FilePositionError;
    return m_position = *target;
}

bool CImageFile::ReadAll(void* buffer, uint64_t bufferSize) {
    return CopyAllOut(m_image.GetData(), GetSize(), buffer, bufferSize);
}

uint32_t CDataFile::Read(void*, uint32_t) {
    CEnv::SetLastError(ERROR_WRITE_ONLY);
    return FileIOError;
}

uint32_t CDataFile::Write(const void* buffer, uint32_t length) {
    const uint64_t end = uint64_t{m_position} + length;
    if (end > CDataBlock::MaxSize) return FileIOError;
    if (end > m_data.GetSize()) {
        m_data.Resize(m_position);
        m_data.Append(buffer, length);
    } else if (length > 0) {
        std::memcpy(m_data.GetData() + m_position, buffer, length);
    }
    m_position = static_cast<uint32_t>(end);
    return length;
}

uint64_t CDataFile::Seek(int64_t offset, FILE_SEEK_METHOD method) {
    const auto target = SeekTarget(offset, method, m_position, GetSize());
    if (!target || *target > CDataBlock::MaxSize) return FilePositionError;
    return m_position = static_cast<uint32_t>(*target);
}

bool CDataFile::SetEnd() {
    m_data.Resize(m_position);
    return true;
}

bool CDataFile::ReadAll(void*, uint64_t) {
    CEnv::SetLastError(ERROR_WRITE_ONLY);
    return false;
}

uint32_t CMemFile::Read(void* buffer, uint32_t length) {
    const CDataBlock& data = m_data;
    const uint32_t count = CopyOut(data.GetData(), data.GetSize(), m_position, buffer, length);
    m_position += count;
    return count;
}

bool CMemFile::ReadAll(void* buffer, uint64_t bufferSize) {
    const CDataBlock& data = m_data;
    return CopyAllOut(data.GetData(), data.GetSize(), buffer, bufferSize);
}

}  // namespace PFS
