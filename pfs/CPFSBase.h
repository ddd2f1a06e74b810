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

// The file system of a mount or a CDevice. Paths start at its top directory and begin with "/".
// Functions that return an int return 0 or an error code (see ERROR_CODE). File systems are created
// and mounted on the main thread; any thread may open files.
class CPFSBase : public CUncopyableObject {
public:
    // Returns a new file system that is not mounted yet, or null when the type has no
    // implementation.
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
    virtual bool IsFSBusy() const = 0;  // whether open files prevent unmounting it
    virtual void OnFileClose(CBaseFile*) {}

    // Replaces the content of a file. If that fails, or the process ends meanwhile, the file keeps
    // its old content. There is one exception: if no new file can take the place of the old one, as
    // in a write-protected directory, the old file is overwritten, and may then be incomplete.
    virtual int ReplaceFile(const std::wstring& path, CBaseFile& content) = 0;

    // Counts the file systems whose device lies inside this one. While there are any, this one
    // cannot be unmounted.
    void AddRefMountFSDevive(const std::wstring& path) { m_childReferences.insert(path); }
    void RemoveRefMountFSDevive(const std::wstring& path);
    bool IsFSMountReference() const { return !m_childReferences.empty(); }

    virtual bool Commit();
    virtual bool Destroy(bool commit) { return !commit || Commit(); }

    // The meta information of the mounted files, which is stored in files.meta. Any thread may use
    // the entry of a single file, but only the main thread may use the whole map.
    virtual int CheckMetaInfo() = 0;  // makes the whole map anew; has no effect in a CRunZipFS
    bool SetFilesMetaVersion(uint16_t version);  // always true
    uint16_t GetFilesMetaVersion() const { return m_filesMetaVersion; }
    virtual bool RefreshMetaFile();
    virtual bool GetMetaFileHash(uint64_t& hash);
    virtual bool RemoveFileMetaInfo(const std::wstring& path);
    virtual int GetFileMetaInfo(const std::wstring& path, CMetaInfo& info);
    virtual int SetFileMetaInfo(const std::wstring& path, const CMetaInfo& info);
    virtual int AddFileMetaInfo(const std::wstring& path, const CMetaInfo& info);
    virtual CMetaInfoMap& GetMetaInfoMap() { return m_metaInfos; }
    void SwapMetaInfoMap(CMetaInfoMap& map);

    // In a directory, the path by which the operating system finds a file. For a file in a package,
    // the path of the package, a "$" and the path inside it.
    virtual std::wstring GetNativeFilePath(const std::wstring& path) const;

    const std::wstring& GetMountPoint() const { return m_mountPoint; }
    void SetMountPoint(const std::wstring& mountPoint) { m_mountPoint = mountPoint; }
    const std::wstring& GetDevice() const { return m_device; }
    const std::wstring& GetNativeDevicePath() const { return m_nativeDevicePath; }
    CPFSBase* GetParent() const { return m_parent; }
    unsigned GetFlags() const { return m_flags; }

protected:
    bool IsWritable() const { return m_flags & MOUNT_WRITABLE; }
    // Stores the device and the flags. If the device is a package path, finds the mount that
    // contains it.
    void SetDevice(const std::wstring& device, unsigned flags);
    // Opens the package file whose path is the device. Returns 0 or an error code.
    int OpenPackage(unsigned mode, FILE_ACCESS access, std::unique_ptr<CBaseFile>& file);
    // Reads files.meta. Returns an empty map when the file is missing or damaged.
    CMetaInfoMap ReadMetaFile();
    // Adds an empty entry for a file if opening it in this mode may have created it. Does nothing
    // for a mount without meta information.
    void CheckOpenFileMetaInfo(const std::wstring& path, unsigned mode);

    std::mutex m_metaMutex;
    std::multiset<std::wstring> m_childReferences;
    CMetaInfoMap m_metaInfos;
    // Paths to delete from files.meta when it is written again. All other entries in the file are
    // kept, since this mount may not have read them, or another one may have added them.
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
