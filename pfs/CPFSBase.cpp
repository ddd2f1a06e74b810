#include "pfs/CPFSBase.h"

#include "pfs/CEnv.h"
#include "pfs/CFileMetaInfo.h"
#include "pfs/CMetaFile.h"
#include "pfs/CNativeFS.h"
#include "pfs/PackagePath.h"

namespace PFS {

std::unique_ptr<CPFSBase> CPFSBase::Create(FS_TYPE type) {
    switch (type) {
        case FS_NATIVE:
            return std::make_unique<CNativeFS>();
        default:
            return nullptr;
    }
}

const std::wstring& CPFSBase::GetMetaFileName() {
    static const std::wstring name = L"/.files.meta";
    return name;
}

bool CPFSBase::Commit() {
    return !m_metaChanged || RefreshMetaFile();
}

void CPFSBase::SetFilesMetaVersion(uint16_t version) {
    m_metaChanged |= version != m_filesMetaVersion;
    m_filesMetaVersion = version;
}

bool CPFSBase::RefreshMetaFile() {
    if (!IsWritable()) {
        m_metaChanged = false;
        return true;
    }
    CDataBlock content;
    bool isMade;
    {
        const std::lock_guard lock(m_metaMutex);
        m_metaInfos.erase(GetMetaFileName());
        isMade = CMetaDataWrite::DoWriteByVersion(content, m_metaInfos, m_filesMetaVersion);
    }
    if (const int error = isMade ? ReplaceFile(GetMetaFileName(), content) : CEnv::GetLastError()) {
        CEnv::SetLastError(error);
        CEnv::GetOutLogInstance()->Print(L"Save files.meta error DeviceName = %s (%d)\n",
                                         m_device.c_str(), error);
        return false;
    }
    m_metaChanged = false;
    return true;
}

bool CPFSBase::GetMetaFileHash(uint64_t& hash) {
    CBaseFile* opened = nullptr;
    if (const int error =
            OpenFile(GetMetaFileName(), FILE_OPEN_EXISTING, FILE_ACCESS_READ, opened)) {
        CEnv::SetLastError(error);
        CEnv::GetOutLogInstance()->Print(L"Open files.meta for read error DeviceName = %s (%d)\n",
                                         m_device.c_str(), error);
        return false;
    }
    const std::unique_ptr<CBaseFile> file(opened);
    if (helper::CMD5FileHashMethod().MakeFileHash(*file, hash)) return true;
    CEnv::GetOutLogInstance()->Print(L"MakeFileHash files.meta error DeviceName = %s (%d)\n",
                                     m_device.c_str(), CEnv::GetLastError());
    return false;
}

void CPFSBase::InitMetaInfoFromMetaFile() {
    CBaseFile* opened = nullptr;
    if (OpenFile(GetMetaFileName(), FILE_OPEN_EXISTING, FILE_ACCESS_READ, opened) != 0) return;
    const std::unique_ptr<CBaseFile> file(opened);
    CImageFile image(file->GetImage());
    CMetaInfoMap infos;
    if (CMetaFileRead::DoRead(image, infos)) m_metaInfos.swap(infos);
}

void CPFSBase::CheckOpenFileMetaInfo(const std::wstring& path, unsigned mode) {
    if (m_flags & MOUNT_NO_META || !(mode & FILE_OPEN_ALWAYS)) return;
    const std::lock_guard lock(m_metaMutex);
    m_metaChanged |= m_metaInfos.try_emplace(path).second;
}

bool CPFSBase::RemoveFileMetaInfo(const std::wstring& path) {
    const std::lock_guard lock(m_metaMutex);
    const bool removed = m_metaInfos.erase(path) > 0;
    m_metaChanged |= removed;
    return removed;
}

int CPFSBase::GetFileMetaInfo(const std::wstring& path, CMetaInfo& info) {
    const std::lock_guard lock(m_metaMutex);
    const auto found = m_metaInfos.find(path);
    if (found == m_metaInfos.end()) return ERROR_NOT_FOUND;
    info = found->second;
    return 0;
}

int CPFSBase::SetFileMetaInfo(const std::wstring& path, const CMetaInfo& info) {
    const std::lock_guard lock(m_metaMutex);
    const auto found = m_metaInfos.find(path);
    if (found == m_metaInfos.end()) return ERROR_NOT_FOUND;
    m_metaChanged |= found->second != info;
    found->second = info;
    return 0;
}

int CPFSBase::AddFileMetaInfo(const std::wstring& path, const CMetaInfo& info) {
    const std::lock_guard lock(m_metaMutex);
    const auto [entry, isNew] = m_metaInfos.try_emplace(path);
    m_metaChanged |= isNew || entry->second != info;
    entry->second = info;
    return 0;
}

std::wstring CPFSBase::GetNativeFilePath(const std::wstring& path) const {
    return JoinPath(m_nativeDevicePath, path);
}

void CPFSBase::CalcNativeDevicePath() {
    if (!m_parent) {
        m_nativeDevicePath = WithForwardSlashes(m_device);
    } else if (IsPathInside(m_device, m_parent->GetMountPoint())) {
        m_nativeDevicePath =
            m_parent->GetNativeFilePath(m_device.substr(m_parent->GetMountPoint().size()));
    }
}

}  // namespace PFS
