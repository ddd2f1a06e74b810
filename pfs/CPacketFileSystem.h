#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <string>

#include "pfs/CPFSBase.h"

namespace PFS {

// The mount table, which finds the file system for a package path. It has no lock. So mount and
// unmount only on the main thread, while no other thread uses package paths. Functions that return
// an int return 0 or an error code.
class CPacketFileSystem : public CUncopyableObject {
public:
    static CPacketFileSystem& GetInstance();

    int Mount(const std::wstring& mountPoint, const std::wstring& device, FS_TYPE type,
              unsigned flags);
    int Unmount(const std::wstring& mountPoint, bool commit);

    // Returns the file system that contains the path, and changes `path` to the path inside it.
    // Returns null when there is none; `path` is then only made canonical.
    CPFSBase* FindPFSBase(std::wstring& path) const;
    CPFSBase* FindMount(const std::wstring& mountPoint) const;

    // While the base filter is enabled, files of the filter directory replace those of the mount
    // point.
    int SetBaseFilter(const std::wstring& mountPoint, const std::wstring& filter);
    int GetBaseFilter(const std::wstring& mountPoint, std::wstring& filter) const;
    void EnableBaseFilter(bool enable) { m_isFilterEnabled = enable; }
    bool IsBaseFilterEnabled() const { return m_isFilterEnabled; }

    // The version of files.meta, "1.0" or "1.1". An empty mount point or "/" sets the version for
    // all mounts that are made later.
    int SetBaseFilesMetaVersion(const std::wstring& mountPoint, const std::wstring& version);
    int GetBaseFilesMetaVersion(const std::wstring& mountPoint, std::wstring& version) const;

    int PFSFileNameToNativeFileName(const std::wstring& path, std::wstring& nativePath) const;
    int NativeFileNameToPFSFileName(const std::wstring& nativePath, std::wstring& path) const;

    // Returns the known meta information of all files below the directory. The keys are the paths
    // from the directory, and begin with "/".
    void GetMetaInfosEx(const std::wstring& directory, CMetaInfoMap& infos) const;

    // Only read-only mounts can share a package. This returns true when the package is mounted
    // already, and one of the two mounts is writable. `flags` are those of the new mount.
    bool IsRepeatMountZipFile(const std::wstring& device, unsigned flags) const;
    // Whether this directory of the disk, or anything in it, is mounted.
    bool IsMountedBelow(const std::wstring& nativeDirectory) const;

private:
    // Sorts longer paths first, so that the longest mount point is found first. Case-sensitive.
    struct stringlengthcasecmp {
        bool operator()(const std::wstring& one, const std::wstring& other) const {
            return one.size() != other.size() ? one.size() > other.size() : one < other;
        }
    };

    CPFSBase* FindPFSBaseInOriginal(std::wstring& path) const;
    CPFSBase* FindPFSBaseUseFilter(std::wstring& path) const;

    std::map<std::wstring, std::unique_ptr<CPFSBase>, stringlengthcasecmp> m_mounts;
    std::map<std::wstring, std::wstring, stringlengthcasecmp> m_filters;
    std::atomic<bool> m_isFilterEnabled{false};
    uint16_t m_filesMetaVersion = 0x0100;
};

}  // namespace PFS
