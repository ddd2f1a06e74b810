#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <string>

#include "pfs/CPFSBase.h"

namespace PFS {

// The mount table: which file system answers for a package path. Changed on the main thread at
// start-up and shut-down, read without a lock from every thread in between. Operations answer 0 or
// an error code.
class CPacketFileSystem : public CUncopyableObject {
public:
    static CPacketFileSystem& GetInstance();

    int Mount(const std::wstring& mountPoint, const std::wstring& device, FS_TYPE type,
              unsigned flags);
    int Unmount(const std::wstring& mountPoint, bool commit);

    // The file system that serves the path, which becomes the path inside it. Null and a path in
    // canonical form when there is none.
    CPFSBase* FindPFSBase(std::wstring& path) const;
    CPFSBase* FindMount(const std::wstring& mountPoint) const;

    // Files of the filter directory take precedence over those of the mount point, while the base
    // filter is enabled.
    int SetBaseFilter(const std::wstring& mountPoint, const std::wstring& filter);
    int GetBaseFilter(const std::wstring& mountPoint, std::wstring& filter) const;
    void EnableBaseFilter(bool enable) { m_isFilterEnabled = enable; }
    bool IsBaseFilterEnabled() const { return m_isFilterEnabled; }

    // As texts, "1.0" or "1.1". An empty mount point or "/" stands for all later mounts.
    int SetBaseFilesMetaVersion(const std::wstring& mountPoint, const std::wstring& version);
    int GetBaseFilesMetaVersion(const std::wstring& mountPoint, std::wstring& version) const;

    int PFSFileNameToNativeFileName(const std::wstring& path, std::wstring& nativePath) const;
    int NativeFileNameToPFSFileName(const std::wstring& nativePath, std::wstring& path) const;

    // The meta information of every file in the directory, by its path from there.
    void GetMetaInfosEx(const std::wstring& directory, CMetaInfoMap& infos) const;

    // A package may be mounted several times, but only for reading.
    bool IsRepeatMountZipFile(const std::wstring& device, unsigned flags) const;
    // Whether a mount stands on this directory of the disk, or on one in it.
    bool IsMountedBelow(const std::wstring& nativeDirectory) const;

private:
    // The longest first; the case counts.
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
