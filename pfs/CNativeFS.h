#pragma once

#include <atomic>

#include "pfs/CPFSBase.h"

namespace PFS {

// The directory that a CNativeFS serves: either a directory of the disk, or one inside another
// mount. Paths begin at this directory; the empty path is the directory itself.
class CNativeAbstractFileSystem {
public:
    virtual ~CNativeAbstractFileSystem() = default;
    virtual int OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                         CBaseFile*& file) = 0;
    virtual int ReplaceFile(const std::wstring& path, CBaseFile& content) = 0;
    virtual int RemoveFile(const std::wstring& path) = 0;
    virtual int CreateDirectory(const std::wstring& path, bool failIfExists) = 0;
    virtual int RemoveDirectory(const std::wstring& path, bool onlyIfEmpty) = 0;
    virtual bool IsFileExisting(const std::wstring& path) = 0;
    virtual bool IsDirectoryExisting(const std::wstring& path) = 0;
    virtual void MakeMetaInfo(CMetaInfoMap& infos) = 0;  // adds entries for files that have none
};

// Serves the files of a directory. On the disk, IsFileExisting and IsDirectoryExisting do not
// distinguish files from directories.
class CNativeFS : public CPFSBase {
public:
    int Initialize(const std::wstring& device, unsigned flags) override;
    FS_TYPE GetFSType() const override { return FS_NATIVE; }
    const std::wstring& GetBasePath() const { return GetDevice(); }

    int OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                 CBaseFile*& file) override;
    int ReplaceFile(const std::wstring& path, CBaseFile& content) override;
    int RemoveFile(const std::wstring& path) override;
    int CreateDirectory(const std::wstring& path, bool failIfExists) override;
    int RemoveDirectory(const std::wstring& path, bool onlyIfEmpty) override;
    bool IsFileExisting(const std::wstring& path) override;
    bool IsDirectoryExisting(const std::wstring& path) override;
    bool IsFSBusy() const override { return m_openFiles > 0; }
    void OnFileClose(CBaseFile*) override { --m_openFiles; }

    int CheckMetaInfo() override;
    CMetaInfoMap& GetMetaInfoMap() override;

private:
    int PrepareDirectory();
    int CheckChange(const std::wstring& path) const;

    std::unique_ptr<CNativeAbstractFileSystem> m_backEnd;
    std::atomic<int> m_openFiles{0};
};

}  // namespace PFS
