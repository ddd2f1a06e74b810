#include "pfs/CPacketFileSystem.h"

#include <algorithm>
#include <cwchar>
#include <filesystem>

#include "pfs/CEnv.h"
#include "pfs/CStringHelper.h"
#include "pfs/PackagePath.h"

namespace PFS {

namespace {

// Resolves all links in the path.
std::wstring RealPath(const std::wstring& path) {
    const std::string name = PFSX::CStringHelper::Wstring2String(WithForwardSlashes(path));
    std::error_code error;
    std::wstring real = PFSX::CStringHelper::String2Wstring(
        std::filesystem::weakly_canonical(name, error).string());
    MakeCanonicalPath(real);
    return real;
}

}  // namespace

CPacketFileSystem& CPacketFileSystem::GetInstance() {
    // Never destroyed, since files may still be closed while the process ends.
    static CPacketFileSystem& instance = *new CPacketFileSystem;
    return instance;
}

int CPacketFileSystem::Mount(const std::wstring& mountPoint, const std::wstring& device,
                             FS_TYPE type, unsigned flags) {
    if (FindMount(mountPoint)) return ERROR_ALREADY_MOUNTED;
    const bool isPackage = type == FS_ZIP || type == FS_RUN_ZIP;
    if (isPackage && IsRepeatMountZipFile(device, flags)) return ERROR_BUSY;
    auto mount = CPFSBase::Create(type);
    if (!mount) return ERROR_NO_IMPLEMENTATION;
    if (const int error = mount->Initialize(device, flags & ~MOUNT_FAILURE_IGNORABLE)) return error;
    mount->SetFilesMetaVersion(m_filesMetaVersion);
    mount->SetMountPoint(mountPoint);
    m_mounts.emplace(mountPoint, std::move(mount));
    return 0;
}

int CPacketFileSystem::Unmount(const std::wstring& mountPoint, bool commit) {
    CPFSBase* const mount = FindMount(mountPoint);
    if (!mount) return ERROR_NOT_MOUNTED;
    if (mount->IsFSMountReference() || mount->IsFSBusy()) return ERROR_BUSY;
    if (!mount->Destroy(commit)) return ERROR_COMMIT;
    m_mounts.erase(mountPoint);
    return 0;
}

CPFSBase* CPacketFileSystem::FindMount(const std::wstring& mountPoint) const {
    const auto found = m_mounts.find(mountPoint);
    return found == m_mounts.end() ? nullptr : found->second.get();
}

CPFSBase* CPacketFileSystem::FindPFSBase(std::wstring& path) const {
    MakeCanonicalPath(path);
    if (m_isFilterEnabled)
        if (CPFSBase* const filter = FindPFSBaseUseFilter(path)) return filter;
    return FindPFSBaseInOriginal(path);
}

CPFSBase* CPacketFileSystem::FindPFSBaseInOriginal(std::wstring& path) const {
    for (const auto& [mountPoint, mount] : m_mounts) {
        if (!IsPathInside(path, mountPoint)) continue;
        path.erase(0, mountPoint.size());
        return mount.get();
    }
    return nullptr;
}

CPFSBase* CPacketFileSystem::FindPFSBaseUseFilter(std::wstring& path) const {
    for (const auto& [mountPoint, filter] : m_filters) {
        if (!IsPathInside(path, mountPoint)) continue;
        const std::wstring rest = path.substr(mountPoint.size());
        std::wstring filtered = filter;
        if (CPFSBase* const mount = FindPFSBaseInOriginal(filtered)) {
            filtered += rest;
            if (!mount->IsFileExisting(filtered)) return nullptr;
            path = filtered;
            return mount;
        }
        CPFSBase* const original = FindMount(mountPoint);
        if (original) path = rest;
        return original;
    }
    return nullptr;
}

int CPacketFileSystem::SetBaseFilter(const std::wstring& mountPoint, const std::wstring& filter) {
    if (!FindMount(mountPoint)) return ERROR_FILTER_MOUNT_POINT;
    if (filter == mountPoint) return ERROR_FILTER_NAME;
    m_filters[mountPoint] = filter;
    return 0;
}

int CPacketFileSystem::GetBaseFilter(const std::wstring& mountPoint, std::wstring& filter) const {
    const auto found = m_filters.find(mountPoint);
    const bool isSet = found != m_filters.end();
    filter = isSet ? found->second : std::wstring();
    return isSet ? 0 : ERROR_NO_BASE_FILTER;
}

int CPacketFileSystem::SetBaseFilesMetaVersion(const std::wstring& mountPoint,
                                               const std::wstring& version) {
    wchar_t* rest = nullptr;
    const long major = std::wcstol(version.c_str(), &rest, 10);
    if (major != 1 || *rest != L'.') return ERROR_OPTION_VALUE;
    const long minor = std::wcstol(rest + 1, nullptr, 10);
    if (minor != 0 && minor != 1) return ERROR_OPTION_VALUE;
    const auto value = static_cast<uint16_t>(major << 8 | minor);

    if (mountPoint.empty() || mountPoint == L"/") {
        m_filesMetaVersion = value;
        return 0;
    }
    CPFSBase* const mount = FindMount(mountPoint);
    if (!mount) return ERROR_OPTION_NAME;
    mount->SetFilesMetaVersion(value);
    return 0;
}

int CPacketFileSystem::GetBaseFilesMetaVersion(const std::wstring& mountPoint,
                                               std::wstring& version) const {
    uint16_t value = m_filesMetaVersion;
    if (!mountPoint.empty() && mountPoint != L"/") {
        const CPFSBase* const mount = FindMount(mountPoint);
        if (!mount) return ERROR_OPTION_NAME;
        value = mount->GetFilesMetaVersion();
    }
    version = std::to_wstring(value >> 8) + L"." + std::to_wstring(value & 0xFF);
    return 0;
}

int CPacketFileSystem::PFSFileNameToNativeFileName(const std::wstring& path,
                                                   std::wstring& nativePath) const {
    std::wstring inner = path;
    const CPFSBase* const mount = FindPFSBase(inner);
    if (!mount || (!inner.empty() && mount->GetFSType() != FS_NATIVE)) return ERROR_NAME_CONVERSION;
    for (const CPFSBase* holder = mount->GetParent(); holder; holder = holder->GetParent())
        // A file inside a package has no native path.
        if (holder->GetFSType() != FS_NATIVE) return ERROR_NAME_CONVERSION;
    nativePath = mount->GetNativeFilePath(inner);
    return 0;
}

int CPacketFileSystem::NativeFileNameToPFSFileName(const std::wstring& nativePath,
                                                   std::wstring& path) const {
    path = WithForwardSlashes(nativePath);
    const CPFSBase* nearest = nullptr;
    for (const auto& [mountPoint, mount] : m_mounts) {
        const std::wstring& directory = mount->GetNativeDevicePath();
        if (mount->GetFSType() == FS_NATIVE && path.size() > directory.size() &&
            path[directory.size()] == L'/' &&
            EqualsIgnoringCase(path.substr(0, directory.size()), directory) &&
            (!nearest || directory.size() > nearest->GetNativeDevicePath().size()))
            nearest = mount.get();
    }
    if (!nearest) return ERROR_NAME_CONVERSION;
    path.replace(0, nearest->GetNativeDevicePath().size(), nearest->GetMountPoint());
    MakeLower(path);
    return 0;
}

void CPacketFileSystem::GetMetaInfosEx(const std::wstring& directory, CMetaInfoMap& infos) const {
    infos.clear();
    for (const auto& [mountPoint, mount] : m_mounts) {
        const bool isBelow = IsPathInside(mountPoint, directory);
        if (!isBelow && !IsPathInside(directory, mountPoint)) continue;
        // `added` leads from the directory down to the mount point, `removed` from the mount point
        // down to the directory.
        const std::wstring added = isBelow ? mountPoint.substr(directory.size()) : L"";
        const std::wstring removed = isBelow ? L"" : directory.substr(mountPoint.size());
        for (const auto& [name, info] : mount->GetMetaInfoMap())
            if (name != removed && IsPathInside(name, removed))
                infos.emplace(added + name.substr(removed.size()), info);
    }
}

bool CPacketFileSystem::IsRepeatMountZipFile(const std::wstring& device, unsigned flags) const {
    std::wstring inner = device;
    const CPFSBase* const parent = FindPFSBase(inner);
    const std::wstring wanted = RealPath(parent ? parent->GetNativeFilePath(inner) : device);
    return std::any_of(m_mounts.begin(), m_mounts.end(), [&](const auto& entry) {
        const CPFSBase& mount = *entry.second;
        return (flags | mount.GetFlags()) & MOUNT_WRITABLE &&
               EqualsIgnoringCase(RealPath(mount.GetNativeDevicePath()), wanted);
    });
}

bool CPacketFileSystem::IsMountedBelow(const std::wstring& nativeDirectory) const {
    const std::wstring directory = RealPath(nativeDirectory);
    return std::any_of(m_mounts.begin(), m_mounts.end(), [&](const auto& entry) {
        return IsPathInside(RealPath(entry.second->GetNativeDevicePath()), directory);
    });
}

}  // namespace PFS
