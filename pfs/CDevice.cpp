#include "pfs/CDevice.h"

#include <filesystem>

#include "pfs/CEnv.h"
#include "pfs/CFileIO.h"
#include "pfs/CPacketFileSystem.h"
#include "pfs/CStringHelper.h"

namespace PFS {

namespace {

bool Done(int error) {
    CEnv::SetLastError(error);
    return error == 0;
}

}  // namespace

int CDeviceFactory::SelectType(const std::wstring& device, unsigned flags, FS_TYPE& type) {
    if (device.empty()) return ERROR_DEVICE_EMPTY;
    std::wstring path = device;
    CPFSBase* const mount = CPacketFileSystem::GetInstance().FindPFSBase(path);
    const std::wstring native = mount ? mount->GetNativeFilePath(path) : device;
    const FS_TYPE package = flags & MOUNT_WRITABLE ? FS_ZIP : FS_RUN_ZIP;

    if (flags & DEVICE_TYPE_GIVEN) {
        type = static_cast<FS_TYPE>(flags >> 24 & 0x7F);
    } else if (CFileIO::IsFileExisting(native)) {
        const std::string name = PFSX::CStringHelper::Wstring2String(native);
        type = std::filesystem::is_directory(name) ? FS_NATIVE : package;
    } else if (mount) {
        type = mount->IsFileExisting(path) ? package : FS_NATIVE;
    } else if (!(flags & MOUNT_WRITABLE)) {
        return ERROR_DEVICE_MISSING;
    } else {
        const bool hasSuffix = device.find(L'.', device.find_last_of(L"/\\") + 1) != device.npos;
        type = hasSuffix && !(flags & DEVICE_NEW_DIRECTORY) ? package : FS_NATIVE;
    }
    return 0;
}

bool CDevice::Mount(const std::wstring& device, unsigned flags) {
    if (m_fileSystem) return Done(ERROR_DEVICE_IN_USE);
    FS_TYPE type;
    if (const int error = CDeviceFactory::SelectType(device, flags, type)) return Done(error);
    auto fileSystem = CPFSBase::Create(type);
    if (!fileSystem) return Done(ERROR_NO_IMPLEMENTATION);
    if (const int error = fileSystem->Initialize(device, flags & ~MOUNT_FAILURE_IGNORABLE))
        return Done(error);
    fileSystem->SetMountPoint(device);
    m_fileSystem = std::move(fileSystem);
    return Done(0);
}

void CDevice::Unmount() {
    if (m_fileSystem) m_fileSystem->Destroy(true);
    m_fileSystem.reset();
}

bool CDevice::IsMounted() const {
    return m_fileSystem || Done(ERROR_DEVICE_NOT_MOUNTED);
}

CBaseFile* CDevice::OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access) {
    CBaseFile* file = nullptr;
    if (IsMounted()) Done(m_fileSystem->OpenFile(path, mode, access, file));
    return file;
}

bool CDevice::IsFileExisting(const std::wstring& path) const {
    return IsMounted() && m_fileSystem->IsFileExisting(path);
}

bool CDevice::IsDirectoryExisting(const std::wstring& path) const {
    return IsMounted() && m_fileSystem->IsDirectoryExisting(path);
}

bool CDevice::RemoveFile(const std::wstring& path) {
    return IsMounted() && Done(m_fileSystem->RemoveFile(path));
}

bool CDeviceFile::Open(CDevice* device, const std::wstring& path, unsigned mode,
                       FILE_ACCESS access) {
    if (!device) return Done(ERROR_NO_DEVICE_GIVEN);
    Close();
    CBaseFile* const file = device->OpenFile(path, mode, access);
    AttackBaseFile(file);
    return file != nullptr;
}

}  // namespace PFS
