// File systems of one's own, outside the mount table.
#pragma once

#include <memory>

#include "pfs/CPFSBase.h"

namespace PFS {

enum DEVICE_FLAGS : unsigned {
    DEVICE_NEW_DIRECTORY = 0x2000,   // what does not exist yet becomes a directory
    DEVICE_TYPE_GIVEN = 0x80000000,  // bits 24 to 30 hold the type
};

// A directory or a package with a file system of its own. False and null leave the last error.
class IAbstractDevice {
public:
    virtual bool Initialize(const std::wstring& device, unsigned flags) = 0;
    virtual CBaseFile* OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access) = 0;
    virtual bool CloseFile(CBaseFile* file) = 0;
    virtual bool IsFileExisting(const std::wstring& path) const = 0;
    virtual bool IsDirectoryExisting(const std::wstring& path) const = 0;
    virtual bool RemoveFile(const std::wstring& path) = 0;
    // Commits, and deletes the device. Files that are still open go on working, and what they write
    // is committed when the last of them is closed.
    virtual void Release() = 0;

protected:
    virtual ~IAbstractDevice() = default;
};

class CDeviceFactory {
public:
    // The kind that suits the device, not initialised yet; the caller releases it.
    static IAbstractDevice* CreateDeviceObject(const std::wstring& device, unsigned flags);
};

class CDeviceManager {
public:
    static CDeviceManager& GetInstance();
    // Initialised; the caller releases it.
    IAbstractDevice* CreateDevice(const std::wstring& device, unsigned flags);
};

// Holds a device, and releases it.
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

// A file by its path in a device, which it remembers until Close; without one, like any CFile.
class CDeviceFile : public CFile {
public:
    bool Open(CDevice* device, const std::wstring& path, unsigned mode, FILE_ACCESS access);
    bool Open(const std::wstring& path, unsigned mode, FILE_ACCESS access) override;
    bool Close() override;

private:
    CDevice* m_device = nullptr;
};

}  // namespace PFS
