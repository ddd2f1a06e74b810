#include "pfs/CDevice.h"

#include <filesystem>
#include <utility>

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

// Chooses the file system for the device. Returns 0 or an error code.
int SelectType(const std::wstring& device, unsigned flags, FS_TYPE& type) {
    if (device.empty()) return ERROR_DEVICE_EMPTY;
    std::wstring path = device;
    const CPacketFileSystem& mounts = CPacketFileSystem::GetInstance();
    CPFSBase* const mount = mounts.FindPFSBase(path);
    std::wstring native = mount ? mount->GetNativeFilePath(path) : device;
    const FS_TYPE package = flags & MOUNT_WRITABLE ? FS_ZIP : FS_RUN_ZIP;

    if (flags & DEVICE_TYPE_GIVEN) {
        type = static_cast<FS_TYPE>(flags >> 24 & 0x7F);
    } else if (CFileIO::IsFileExisting(native)) {
        const std::string name = PFSX::CStringHelper::Wstring2String(native);
        type = std::filesystem::is_directory(name) ? FS_NATIVE : package;
    } else if (mount && mount->IsFileExisting(path)) {
        type = package;  // inside another package
    } else if (flags & MOUNT_WRITABLE) {
        const bool hasSuffix = device.find(L'.', device.find_last_of(L"/\\") + 1) != device.npos;
        type = !mount && hasSuffix && !(flags & DEVICE_NEW_DIRECTORY) ? package : FS_NATIVE;
    } else if (device[0] != L'/' || mounts.PFSFileNameToNativeFileName(device, native) == 0) {
        return ERROR_DEVICE_MISSING;
    } else {
        type = FS_NATIVE;  // perhaps a directory inside a package
    }
    return 0;
}

// An opened file that keeps its file system alive.
class CHoldingFile : public CFile {
public:
    CHoldingFile(std::shared_ptr<CPFSBase> fileSystem, CBaseFile* file)
        : m_fileSystem(std::move(fileSystem)) {
        AttackBaseFile(file);
    }
    ~CHoldingFile() override { CFile::Close(); }

private:
    std::shared_ptr<CPFSBase> m_fileSystem;
};

void CommitAndDelete(CPFSBase* fileSystem) {
    fileSystem->Destroy(true);
    delete fileSystem;
}

class CPFSBaseDevice final : public IAbstractDevice {
public:
    explicit CPFSBaseDevice(FS_TYPE type) : m_type(type) {}

    bool Initialize(const std::wstring& device, unsigned flags) override {
        auto fileSystem = CPFSBase::Create(m_type);
        if (!fileSystem) return Done(ERROR_NO_IMPLEMENTATION);
        if (!Done(fileSystem->Initialize(device, flags & ~MOUNT_FAILURE_IGNORABLE))) return false;
        fileSystem->SetMountPoint(device);
        m_fileSystem.reset(fileSystem.release(), CommitAndDelete);
        return true;
    }
    CBaseFile* OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access) override {
        CBaseFile* file = nullptr;
        if (!Done(m_fileSystem->OpenFile(path, mode, access, file))) return nullptr;
        return new CHoldingFile(m_fileSystem, file);
    }
    bool CloseFile(CBaseFile* file) override { return CEnv::CloseFile(file); }
    bool IsFileExisting(const std::wstring& path) const override {
        return m_fileSystem->IsFileExisting(path);
    }
    bool IsDirectoryExisting(const std::wstring& path) const override {
        return m_fileSystem->IsDirectoryExisting(path);
    }
    bool RemoveFile(const std::wstring& path) override {
        return Done(m_fileSystem->RemoveFile(path));
    }
    void Release() override {
        // While a file is open, the file system stays alive, and its changes would be committed
        // only when that file is closed. So this tries to commit them now.
        if (m_fileSystem.use_count() > 1) m_fileSystem->Commit();
        delete this;
    }

private:
    const FS_TYPE m_type;
    std::shared_ptr<CPFSBase> m_fileSystem;
};

}  // namespace

IAbstractDevice* CDeviceFactory::CreateDeviceObject(const std::wstring& device, unsigned flags) {
    FS_TYPE type = FS_NATIVE;
    return Done(SelectType(device, flags, type)) ? new CPFSBaseDevice(type) : nullptr;
}

CDeviceManager& CDeviceManager::GetInstance() {
    static CDeviceManager instance;
    return instance;
}

IAbstractDevice* CDeviceManager::CreateDevice(const std::wstring& device, unsigned flags) {
    IAbstractDevice* const created = CDeviceFactory::CreateDeviceObject(device, flags);
    if (!created || created->Initialize(device, flags)) return created;
    created->Release();
    return nullptr;
}

bool CDevice::Mount(const std::wstring& device, unsigned flags) {
    if (m_device) return Done(ERROR_DEVICE_IN_USE);
    m_device = CDeviceManager::GetInstance().CreateDevice(device, flags);
    return m_device != nullptr;
}

void CDevice::Unmount() {
    if (m_device) std::exchange(m_device, nullptr)->Release();
}

bool CDevice::IsMounted() const {
    return m_device || Done(ERROR_DEVICE_NOT_MOUNTED);
}

CBaseFile* CDevice::OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access) {
    return IsMounted() ? m_device->OpenFile(path, mode, access) : nullptr;
}

bool CDevice::CloseFile(CBaseFile* file) {
    return IsMounted() && m_device->CloseFile(file);
}

bool CDevice::IsFileExisting(const std::wstring& path) const {
    return IsMounted() && m_device->IsFileExisting(path);
}

bool CDevice::IsDirectoryExisting(const std::wstring& path) const {
    return IsMounted() && m_device->IsDirectoryExisting(path);
}

bool CDevice::RemoveFile(const std::wstring& path) {
    return IsMounted() && m_device->RemoveFile(path);
}

bool CDeviceFile::Open(CDevice* device, const std::wstring& path, unsigned mode,
                       FILE_ACCESS access) {
    if (!device) return Done(ERROR_NO_DEVICE_GIVEN);
    Close();
    CBaseFile* const file = device->OpenFile(path, mode, access);
    AttackBaseFile(file);
    m_device = device;
    return file != nullptr;
}

bool CDeviceFile::Open(const std::wstring& path, unsigned mode, FILE_ACCESS access) {
    return m_device ? Open(m_device, path, mode, access) : CFile::Open(path, mode, access);
}

bool CDeviceFile::Close() {
    m_device = nullptr;
    return CFile::Close();
}

}  // namespace PFS
