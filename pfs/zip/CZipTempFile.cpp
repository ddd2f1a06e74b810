#include "pfs/zip/CZipTempFile.h"

#include <algorithm>

#include "pfs/CEnv.h"

namespace PFS {

uint32_t CZipTempFile::Read(void* buffer, uint32_t length) try {
    if (m_position >= m_region->size) return 0;
    length = static_cast<uint32_t>(std::min<uint64_t>(length, m_region->size - m_position));
    const uint32_t count =
        m_region->container->GetFile().ReadAt(m_region->base + m_position, buffer, length);
    m_position += count;
    return count;
} catch (const CFileIOException& error) {
    const auto size = static_cast<uint32_t>(m_region->size);
    const auto offset = static_cast<uint32_t>(m_position);
    CEnv::GetOutLogInstance()->Print(
        L"ERROR: - read data failed from the temp file(data size:%u, file size: %u, offset: %u, "
        L"left: %u).\n",
        length, size, offset, size - offset);
    CEnv::SetLastError(error.GetCode());
    return FileIOError;
}

uint32_t CZipTempFile::Write(const void* buffer, uint32_t length) try {
    if (!m_isWritten) {
        CEnv::GetOutLogInstance()->Print(
            L"ERROR: - write data failed to the closed temp file(data size:%u, file size: %u, "
            L"offset: %u).\n",
            length, static_cast<uint32_t>(m_region->size), static_cast<uint32_t>(m_position));
        return FileIOError;
    }
    m_region->container->GetFile().WriteAt(m_region->base + m_position, buffer, length);
    m_position += length;
    m_region->size = std::max(m_region->size, m_position);
    return length;
} catch (const CFileIOException& error) {
    CEnv::GetOutLogInstance()->Print(L"ERROR: - write data failed to the temp file(size:%u).\n",
                                     length);
    CEnv::SetLastError(error.GetCode());
    return FileIOError;
}

uint64_t CZipTempFile::Seek(int64_t offset, FILE_SEEK_METHOD method) {
    const auto target = SeekTarget(offset, method, m_position, m_region->size);
    if (!target || (!m_isWritten && *target > m_region->size)) return FilePositionError;
    return m_position = *target;
}

bool CZipTempFile::SetEnd() try {
    if (!m_isWritten) return false;
    m_region->container->GetFile().SetSize(m_region->base + m_position);
    m_region->size = m_position;
    return true;
} catch (const CFileIOException& error) {
    CEnv::SetLastError(error.GetCode());
    return false;
}

CImageData CZipTempFile::GetImage() {
    CZipTempFile whole(m_region);
    return BaseFileToImageData(whole);
}

bool CZipTempFile::ReadAll(void* buffer, uint64_t bufferSize) {
    if (!CheckReadAllSize(m_region->size, bufferSize)) return false;
    CZipTempFile whole(m_region);
    return whole.Read(buffer, static_cast<uint32_t>(m_region->size)) == m_region->size;
}

bool CZipTempFileManager::AddContainer() {
    auto container = std::make_shared<CZipTempFileContainer>();
    if (!container->Open()) return false;
    m_current = std::move(container);
    return true;
}

int CZipTempFileManager::CreateTempFile(const std::wstring& name, CBaseFile* source,
                                        std::unique_ptr<CBaseFile>& file) {
    const bool hasRoom = m_current && m_current->TakesMore();
    if (!hasRoom && !AddContainer()) return CEnv::GetFailure();
    m_current->isGrowing = true;
    const auto region =
        std::make_shared<CZipTempRegion>(CZipTempRegion{m_current, m_current->GetFile().GetSize()});
    auto opened = std::make_unique<CZipTempFile>(region, true);
    if (const int error = source ? CopyWholeFile(*source, *opened) : 0) {
        CEnv::GetOutLogInstance()->Print(
            m_regions.count(name) > 0 ? L"ERROR: - copy temp file to new temp file failed(%s).\n"
                                      : L"ERROR: - copy central data to temp file failed(%s).\n",
            name.c_str());
        return error;
    }
    opened->Seek(0, FILE_SEEK_BEGIN);
    m_regions[name] = region;
    file = std::move(opened);
    return 0;
}

std::unique_ptr<CBaseFile> CZipTempFileManager::GetTempFile(const std::wstring& name) const {
    const auto found = m_regions.find(name);
    return found == m_regions.end() ? nullptr : std::make_unique<CZipTempFile>(found->second);
}

}  // namespace PFS
