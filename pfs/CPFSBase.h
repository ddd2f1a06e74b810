#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <set>
#include <string>

#include "pfs/CBaseFile.h"
#include "pfs/meta/CMetaInfo.h"

namespace PFS {

enum FS_TYPE {
    FS_NATIVE = 0,         // a directory of the disk, or one inside another mount
    FS_ZIP = 1,            // a package that can be written
    FS_BRIEF = 2,          // has no implementation
    FS_RUN_ZIP = 3,        // a package that is only read
    FS_INTERNET_HTTP = 4,  // has no implementation
};

enum MOUNT_FLAGS : unsigned {
    MOUNT_WRITABLE = 0x1,
    MOUNT_NO_META = 0x2,
    MOUNT_IMAGE_CACHE = 0x4,
    MOUNT_OWN_SIGNATURES = 0x8,
    MOUNT_FAILURE_IGNORABLE = 0x10,
    MOUNT_RECREATE = 0x1000,
};

// A file system that stands in the mount table. Paths are those inside the mount and begin with
// "/". Operations answer 0 or an error code of CEnv.h. Made and mounted on the main thread; files
// are opened from every thread.
class CPFSBase : public CUncopyableObject {
public:
    // A new, unmounted file system, or null for a type that has no implementation.
    static std::unique_ptr<CPFSBase> Create(FS_TYPE type);
    static const std::wstring& GetMetaFileName();  // "/.files.meta"

    ~CPFSBase() override;

    virtual int Initialize(const std::wstring& device, unsigned flags) = 0;
    virtual FS_TYPE GetFSType() const = 0;

    virtual int OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                         CBaseFile*& file) = 0;
    virtual int RemoveFile(const std::wstring& path) = 0;
    virtual int CreateDirectory(const std::wstring& path, bool failIfExists) = 0;
    virtual int RemoveDirectory(const std::wstring& path, bool flag) = 0;
    virtual bool IsDirectoryExisting(const std::wstring& path) = 0;
    virtual bool IsFileExisting(const std::wstring& path) = 0;
    virtual bool IsFSBusy() const = 0;  // files opened through it are still open
    virtual void OnFileClose(CBaseFile*) {}

    // Gives a file new content whole: a failure, or a process that ends meanwhile, leaves the old.
    virtual int ReplaceFile(const std::wstring& path, CBaseFile& content) = 0;

    // Mounts whose device lies inside this one.
    void AddRefMountFSDevive(const std::wstring& path) { m_childReferences.insert(path); }
    void RemoveRefMountFSDevive(const std::wstring& path);
    bool IsFSMountReference() const { return !m_childReferences.empty(); }

    virtual bool Commit();
    virtual bool Destroy(bool commit) { return !commit || Commit(); }

    // The meta information of its files, kept in files.meta. Any thread may ask for that of a file;
    // the whole map belongs to the main thread.
    virtual int CheckMetaInfo() = 0;  // makes it anew from the files themselves
    void SetFilesMetaVersion(uint16_t version);
    uint16_t GetFilesMetaVersion() const { return m_filesMetaVersion; }
    virtual bool RefreshMetaFile();
    virtual bool GetMetaFileHash(uint64_t& hash);
    virtual bool RemoveFileMetaInfo(const std::wstring& path);
    virtual int GetFileMetaInfo(const std::wstring& path, CMetaInfo& info);
    virtual int SetFileMetaInfo(const std::wstring& path, const CMetaInfo& info);
    virtual int AddFileMetaInfo(const std::wstring& path, const CMetaInfo& info);
    virtual CMetaInfoMap& GetMetaInfoMap() { return m_metaInfos; }
    void SwapMetaInfoMap(CMetaInfoMap& map);

    // Where the operating system would find a file of this mount.
    virtual std::wstring GetNativeFilePath(const std::wstring& path) const;

    const std::wstring& GetMountPoint() const { return m_mountPoint; }
    void SetMountPoint(const std::wstring& mountPoint) { m_mountPoint = mountPoint; }
    const std::wstring& GetDevice() const { return m_device; }
    const std::wstring& GetNativeDevicePath() const { return m_nativeDevicePath; }
    CPFSBase* GetParent() const { return m_parent; }
    unsigned GetFlags() const { return m_flags; }

protected:
    bool IsWritable() const { return m_flags & MOUNT_WRITABLE; }
    // Notes the device and the flags, and the mount that holds the device, if it is a package path.
    void SetDevice(const std::wstring& device, unsigned flags);
    // The package that the device names.
    int OpenPackage(unsigned mode, FILE_ACCESS access, std::unique_ptr<CBaseFile>& file);
    // What files.meta holds now: nothing when it is missing or damaged.
    CMetaInfoMap ReadMetaFile();
    // A file that an opening may have created gets an empty entry, unless the mount keeps none.
    void CheckOpenFileMetaInfo(const std::wstring& path, unsigned mode);

    std::mutex m_metaMutex;
    std::multiset<std::wstring> m_childReferences;
    CMetaInfoMap m_metaInfos;
    // What else files.meta holds when it is written again stays there: this mount may not have read
    // it, or others may have added it since.
    std::set<std::wstring> m_removedMetaInfos;
    bool m_metaChanged = false;
    std::wstring m_mountPoint;
    unsigned m_flags = 0;
    std::wstring m_device;
    std::wstring m_nativeDevicePath;
    CPFSBase* m_parent = nullptr;
    std::wstring m_pathInParent;
    uint16_t m_filesMetaVersion = 0x0100;
};

}  // namespace PFS
