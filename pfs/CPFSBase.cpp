/*
 * Holds what the file systems share: the link to the mount that contains the device, and the map
 * of meta information with its file files.meta. Changes of single entries go to memory and set
 * m_metaChanged, and Commit() merges them into the stored file. Removed paths wait in
 * m_removedMetaInfos until a write succeeds, because the merge would otherwise bring them back.
 * SetDevice() has to run before native paths are resolved.
 */
#include "pfs/CPFSBase.h"

#include "pfs/CEnv.h"
#include "pfs/CNativeFile.h"
#include "pfs/CNativeFS.h"
#include "pfs/CPacketFileSystem.h"
#include "pfs/CStringHelper.h"
#include "pfs/meta/CFileMetaInfo.h"
#include "pfs/meta/CMetaFile.h"
#include "pfs/PackagePath.h"
#include "pfs/zip/CRunZipFS.h"
#include "pfs/zip/CZipFS.h"
#include "util/FileReplacement.h"

namespace PFS {

CPFSBase::~CPFSBase() {
    // Gives back the reference that SetDevice() took, so the outer mount has to live longer than
    // this one.
    if (m_parent) m_parent->RemoveRefMountFSDevive(m_pathInParent);
}

std::unique_ptr<CPFSBase> CPFSBase::Create(FS_TYPE type) {
    switch (type) {
        case FS_NATIVE:
            return std::make_unique<CNativeFS>();
        case FS_ZIP:
            return std::make_unique<CZipFS>();
        case FS_RUN_ZIP:
            return std::make_unique<CRunZipFS>();
        default:
            return nullptr;
    }
}

const std::wstring& CPFSBase::GetMetaFileName() {
    static const std::wstring Name = L"/.files.meta";
    return Name;
}

bool CPFSBase::Commit() {
    return !m_metaChanged || RefreshMetaFile();
}

bool CPFSBase::SetFilesMetaVersion(uint16_t version) {
    m_metaChanged |= version != m_filesMetaVersion;
    m_filesMetaVersion = version;
    return true;
}

bool CPFSBase::RefreshMetaFile() {
    // A read-only mount cannot store changes, so they stay in memory and count as done.
    if (!IsWritable()) {
        m_metaChanged = false;
        return true;
    }
    // Held from the reading to the replacing of files.meta, so that two writers cannot start from
    // the same old file and one lose the entries of the other.
    const WritersTurn turn(
        PFSX::CStringHelper::Wstring2String(GetNativeFilePath(GetMetaFileName())));
    CMetaInfoMap stored = ReadMetaFile();
    CDataBlock content;
    bool isMade;
    {
        const std::lock_guard lock(m_metaMutex);
        // Removals apply to the stored entries only, and merge() keeps the entry in memory where
        // both have one. With a=1 in memory, a=2 and b=3 in the file and b removed, only a=1 is
        // written.
        for (const std::wstring& path : m_removedMetaInfos) stored.erase(path);
        m_metaInfos.merge(stored);
        m_metaInfos.erase(GetMetaFileName());
        isMade = CMetaDataWrite::DoWriteByVersion(content, m_metaInfos, m_filesMetaVersion);
    }
    CImageFile file{CImageData(content)};
    if (const int error = isMade ? ReplaceFile(GetMetaFileName(), file) : CEnv::GetFailure()) {
        CEnv::SetLastError(error);
        CEnv::GetOutLogInstance()->Print(L"Save files.meta error DeviceName = %s (%d)\n",
                                         m_device.c_str(), error);
        return false;
    }
    // Forgotten only after success, so a failed write keeps the removals for the next try.
    m_removedMetaInfos.clear();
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

CMetaInfoMap CPFSBase::ReadMetaFile() {
    CBaseFile* opened = nullptr;
    if (OpenFile(GetMetaFileName(), FILE_OPEN_EXISTING, FILE_ACCESS_READ, opened) != 0) return {};
    const std::unique_ptr<CBaseFile> file(opened);
    CImageFile image(file->GetImage());
    CMetaInfoMap infos;
    // Entries read before a failure are dropped, so damaged data looks to the caller like a
    // missing file.
    return CMetaFileRead::DoRead(image, infos) ? infos : CMetaInfoMap();
}

// `map` becomes the new map, and receives the former one. The next write of files.meta deletes all
// former entries that the new map lacks, even those that this mount has not read.
void CPFSBase::SwapMetaInfoMap(CMetaInfoMap& map) {
    m_metaInfos.swap(map);
    // After the swap, `map` holds the former entries. Paths that the new map has too may be
    // recorded, since removals do not touch the map in memory: with a in memory, a and b in the
    // file and a and c as the new map, a and b are recorded, and a and c are written.
    for (const CMetaInfoMap& former : {map, ReadMetaFile()})
        for (const auto& [path, info] : former) m_removedMetaInfos.insert(path);
}

void CPFSBase::CheckOpenFileMetaInfo(const std::wstring& path, unsigned mode) {
    // For files.meta this returns before the lock, because CNativeFS::GetMetaInfoMap() opens that
    // file while it holds the same lock.
    if (m_flags & MOUNT_NO_META || !(mode & FILE_OPEN_ALWAYS) || path == GetMetaFileName()) return;
    const std::lock_guard lock(m_metaMutex);
    // An existing entry is left as it is and does not count as a change.
    m_metaChanged |= m_metaInfos.try_emplace(path).second;
}

bool CPFSBase::RemoveFileMetaInfo(const std::wstring& path) {
    const std::lock_guard lock(m_metaMutex);
    const bool removed = m_metaInfos.erase(path) > 0;
    // Recorded even if the map has no such entry, as files.meta may hold one that was not read.
    m_removedMetaInfos.insert(path);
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

void CPFSBase::RemoveRefMountFSDevive(const std::wstring& path) {
    const auto found = m_childReferences.find(path);
    if (found != m_childReferences.end()) m_childReferences.erase(found);
}

void CPFSBase::SetDevice(const std::wstring& device, unsigned flags) {
    m_device = device;
    m_flags = flags;
    m_pathInParent = device;
    // FindPFSBase() gets the whole device name and leaves the path inside the mount that it found.
    // If /knrp is mounted from /data, the device /knrp/ui gives /ui here and /data/ui as the
    // native path.
    m_parent = CPacketFileSystem::GetInstance().FindPFSBase(m_pathInParent);
    if (m_parent) m_parent->AddRefMountFSDevive(m_pathInParent);
    m_nativeDevicePath =
        m_parent ? m_parent->GetNativeFilePath(m_pathInParent) : WithForwardSlashes(device);
}

int CPFSBase::OpenPackage(unsigned mode, FILE_ACCESS access, std::unique_ptr<CBaseFile>& file) {
    // The package may lie inside another package, where it is no native file, so the parent has to
    // open it.
    if (m_parent) {
        CBaseFile* opened = nullptr;
        const int error = m_parent->OpenFile(m_pathInParent, mode, access, opened);
        file.reset(opened);
        return error;
    }
    auto native = std::make_unique<PFSX::CNativeFile>();
    if (!native->Open(m_nativeDevicePath, mode, access)) return CEnv::GetFailure();
    file = std::move(native);
    return 0;
}

}  // namespace PFS
