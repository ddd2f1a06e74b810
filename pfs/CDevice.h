// File systems of one's own, outside the mount table.
#pragma once

#include <memory>

#include "pfs/CPFSBase.h"

namespace PFS {

enum DEVICE_FLAGS : unsigned {
    DEVICE_NEW_DIRECTORY = 0x2000,   // what does not exist yet becomes a directory
    DEVICE_TYPE_GIVEN = 0x80000000,  // bits 24 to 30 hold the type
};

class CDeviceFactory {
public:
    // The kind of file system that suits the device: 0 or an error code.
    static int SelectType(const std::wstring& device, unsigned flags, FS_TYPE& type);
};

class CDevice {
public:
    CDevice() = default;
    ~CDevice() { Unmount(); }
    CDevice(const CDevice&) = delete;
    CDevice& operator=(const CDevice&) = delete;

    bool Mount(const std::wstring& device, unsigned flags);
    void Unmount();  // with a commit

    CBaseFile* OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access);
    bool IsFileExisting(const std::wstring& path) const;
    bool IsDirectoryExisting(const std::wstring& path) const;
    bool RemoveFile(const std::wstring& path);

private:
    bool IsMounted() const;

    std::unique_ptr<CPFSBase> m_fileSystem;
};

// A file by its path in a device, or like any CFile without one.
class CDeviceFile : public CFile {
public:
    using CFile::Open;
    bool Open(CDevice* device, const std::wstring& path, unsigned mode, FILE_ACCESS access);
};

}  // namespace PFS
