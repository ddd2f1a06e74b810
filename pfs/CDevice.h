// Directories and packages that are used directly, without an entry in the mount table.
#pragma once

#include <memory>

#include "pfs/CPFSBase.h"

namespace PFS {

enum DEVICE_FLAGS : unsigned {
    DEVICE_NEW_DIRECTORY = 0x2000,   // a new device is created as a directory, not as a package
    DEVICE_TYPE_GIVEN = 0x80000000,  // bits 24 to 30 of the flags hold the FS_TYPE
};

// A directory or a package with a file system of its own. When Initialize, OpenFile or RemoveFile
// fails, CEnv::GetLastError() returns the reason.
class IAbstractDevice {
public:
    virtual bool Initialize(const std::wstring& device, unsigned flags) = 0;
    virtual CBaseFile* OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access) = 0;
    virtual bool CloseFile(CBaseFile* file) = 0;
    virtual bool IsFileExisting(const std::wstring& path) const = 0;
    virtual bool IsDirectoryExisting(const std::wstring& path) const = 0;
    virtual bool RemoveFile(const std::wstring& path) = 0;
    // Commits the changes and deletes this object. Files that are still open stay usable. What is
    // written to them is committed when the last of them is closed. If a file in a package is open
    // for writing, all changes wait until then.
    virtual void Release() = 0;

protected:
    virtual ~IAbstractDevice() = default;
};

class CDeviceFactory {
public:
    // Returns a new device, not yet initialised, or null on failure. The caller frees it with
    // Release().
    static IAbstractDevice* CreateDeviceObject(const std::wstring& device, unsigned flags);
};

class CDeviceManager {
public:
    static CDeviceManager& GetInstance();
    // Returns a new, initialised device, or null on failure. The caller frees it with Release().
    IAbstractDevice* CreateDevice(const std::wstring& device, unsigned flags);
};

// Owns a device, and releases it in the destructor.
class CDevice : public CUncopyableObject {
public:
    ~CDevice() override { Unmount(); }

    bool Mount(const std::wstring& device, unsigned flags);
    void Unmount();

    CBaseFile* OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access);
    bool CloseFile(CBaseFile* file);
    bool IsFileExisting(const std::wstring& path) const;
    bool IsDirectoryExisting(const std::wstring& path) const;
    bool RemoveFile(const std::wstring& path);

private:
    bool IsMounted() const;

    IAbstractDevice* m_device = nullptr;
};

// A file of a device. It remembers the device until Close, so that Open can be called again with a
// path alone. Without a device, the path is a package path, as for any CFile.
class CDeviceFile : public CFile {
public:
    bool Open(CDevice* device, const std::wstring& path, unsigned mode, FILE_ACCESS access);
    bool Open(const std::wstring& path, unsigned mode, FILE_ACCESS access) override;
    bool Close() override;

private:
    CDevice* m_device = nullptr;
};

}  // namespace PFS
