/*
 * Serves the files of a directory that lies on the disk or inside another mount, and keeps their
 * meta information in step. Initialize() picks one of two back ends by whether SetDevice() found a
 * parent mount. The file operations then check the path here, pass it to the back end and update
 * the map in the base class. Opened files are wrapped so that a counter tells whether the mount is
 * still in use.
 */
#include "pfs/CNativeFS.h"

#include <cerrno>

#include "pfs/CEnv.h"
#include "pfs/CNativeFile.h"
#include "pfs/CPacketFileSystem.h"
#include "pfs/meta/CFileMetaInfo.h"
#include "pfs/PackagePath.h"

namespace PFS {

namespace {

class CNativeDirectoryFileSystem : public CNativeAbstractFileSystem {
public:
    explicit CNativeDirectoryFileSystem(std::wstring directory)
        : m_basePath(std::move(directory)) {}

    int OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                 CBaseFile*& file) override {
        auto opened = std::make_unique<PFSX::CNativeFile>();
        if (!opened->Open(GetRealFileName(path), mode, access)) return CEnv::GetFailure();
        file = opened.release();
        return 0;
    }
    int ReplaceFile(const std::wstring& path, CBaseFile& content) override {
        return PFSX::ReplaceFile(GetRealFileName(path), content);
    }
    int RemoveFile(const std::wstring& path) override {
        return CFileIO::DeleteFile(GetRealFileName(path));
    }
    int CreateDirectory(const std::wstring& path, bool failIfExists) override {
        const std::wstring name = GetRealFileName(path);
        if (CFileIO::IsDirectoryExisting(name)) return failIfExists ? ERROR_DIRECTORY_EXISTS : 0;
        return CFileIO::CheckCreateDirectory(name) ? 0 : errno;
    }
    int RemoveDirectory(const std::wstring& path, bool onlyIfEmpty) override {
        return CFileIO::RemoveDirectory(GetRealFileName(path), onlyIfEmpty);
    }
    bool IsFileExisting(const std::wstring& path) override {
        return CFileIO::IsFileExisting(GetRealFileName(path));
    }
    bool IsDirectoryExisting(const std::wstring& path) override { return IsFileExisting(path); }

    void MakeMetaInfo(CMetaInfoMap& infos) override {
        FindFiles(m_basePath, [&](std::wstring path, const std::wstring& name) {
            // Keys are in lower case, so the comparison finds files.meta in any spelling and
            // leaves it out.
            MakeLower(path);
            if (path == CPFSBase::GetMetaFileName() || infos.count(path) > 0) return;
            PFSX::CNativeFile file;
            // The entry is made before the file is opened, so a file that cannot be opened still
            // has one, with default values.
            CMetaInfo& info = infos[path];
            if (file.Open(name, FILE_OPEN_EXISTING, FILE_ACCESS_READ))
                CFileMetaInfo::MakeFileMetaInfo(file, info);
        });
    }

private:
    std::wstring GetRealFileName(const std::wstring& path) const {
        return JoinPath(m_basePath, path);
    }

    std::wstring m_basePath;
};

// Passes calls on to the mount that holds the directory, with m_subPath put in front of the path.
// It keeps only a reference, so that mount must outlive this object.
class CNativeMountFileSystem : public CNativeAbstractFileSystem {
public:
    CNativeMountFileSystem(CPFSBase& base, std::wstring path)
        : m_base(base), m_subPath(std::move(path)) {}

    int OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                 CBaseFile*& file) override {
        return m_base.OpenFile(GetRealFileName(path), mode, access, file);
    }
    int ReplaceFile(const std::wstring& path, CBaseFile& content) override {
        return m_base.ReplaceFile(GetRealFileName(path), content);
    }
    int RemoveFile(const std::wstring& path) override {
        return m_base.RemoveFile(GetRealFileName(path));
    }
    int CreateDirectory(const std::wstring& path, bool failIfExists) override {
        return m_base.CreateDirectory(GetRealFileName(path), failIfExists);
    }
    int RemoveDirectory(const std::wstring& path, bool onlyIfEmpty) override {
        return m_base.RemoveDirectory(GetRealFileName(path), onlyIfEmpty);
    }
    bool IsFileExisting(const std::wstring& path) override {
        return m_base.IsFileExisting(GetRealFileName(path));
    }
    bool IsDirectoryExisting(const std::wstring& path) override {
        const std::wstring name = GetRealFileName(path);
        // An empty name is the root of the other mount, which needs no lookup.
        return name.empty() || m_base.IsDirectoryExisting(name);
    }

    void MakeMetaInfo(CMetaInfoMap& infos) override {
        for (const auto& [path, info] : m_base.GetMetaInfoMap())
            if (path != m_subPath && IsPathInside(path, m_subPath))
                infos.emplace(path.substr(m_subPath.size()), info);
    }

private:
    std::wstring GetRealFileName(const std::wstring& path) const {
        return JoinPath(m_subPath, path);
    }

    CPFSBase& m_base;
    std::wstring m_subPath;
};

// An opened file that calls OnFileClose of its file system in its destructor.
class CMountFile : public CFile {
public:
    CMountFile(CPFSBase& owner, CBaseFile* file) : m_owner(owner) { AttackBaseFile(file); }
    ~CMountFile() override {
        // The file is closed before the owner counts it as closed, so IsFSBusy() stays true while
        // it is open.
        Close();
        m_owner.OnFileClose(this);
    }

private:
    CPFSBase& m_owner;
};

}  // namespace

int CNativeFS::Initialize(const std::wstring& device, unsigned flags) {
    // This comes first because it sets m_parent and m_pathInParent, on which the choice of the
    // back end depends.
    SetDevice(device, flags);
    if (m_parent) {
        if (!CheckDirFileStringFormat(device)) return ERROR_DEVICE_NAME;
        // Changes end up in the outer mount, so a writable mount inside a read-only one is refused
        // at once.
        if (IsWritable() && !(m_parent->GetFlags() & MOUNT_WRITABLE)) return ERROR_READ_ONLY;
        m_backEnd = std::make_unique<CNativeMountFileSystem>(*m_parent, m_pathInParent);
    } else {
        m_backEnd = std::make_unique<CNativeDirectoryFileSystem>(m_nativeDevicePath);
    }
    if (const int error = PrepareDirectory()) return error;
    // A directory inside another mount gets its meta information from that mount, in
    // GetMetaInfoMap().
    if (!m_parent && !(flags & MOUNT_NO_META)) m_metaInfos = ReadMetaFile();
    return 0;
}

// Makes sure that the directory exists. An existing one is kept unless the mount is writable and
// has MOUNT_RECREATE; then it is removed with its content and made anew. A missing one is an error
// for a read-only mount and is created for a writable one.
int CNativeFS::PrepareDirectory() {
    const std::wstring itself;
    if (m_backEnd->IsDirectoryExisting(itself)) {
        if (!IsWritable() || !(m_flags & MOUNT_RECREATE)) return 0;
        // Removing the directory would take the files away from mounts that lie inside it.
        if (CPacketFileSystem::GetInstance().IsMountedBelow(m_nativeDevicePath)) return ERROR_BUSY;
        if (const int error = m_backEnd->RemoveDirectory(itself, false)) return error;
    } else if (!IsWritable()) {
        return ERROR_NO_DIRECTORY;
    }
    return m_backEnd->CreateDirectory(itself, false);
}

int CNativeFS::CheckChange(const std::wstring& path) const {
    if (!IsWritable()) return ERROR_READ_ONLY;
    return IsRootPath(path) || HasParentPart(path) ? ERROR_FILE_NAME : 0;
}

int CNativeFS::OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                        CBaseFile*& file) {
    // Only opening an existing file for reading is possible on a read-only mount. Read access in a
    // mode that may create the file counts as a change and goes through CheckChange().
    const bool isRead = mode == FILE_OPEN_EXISTING && access == FILE_ACCESS_READ;
    if (const int error = isRead ? 0 : CheckChange(path)) return error;
    if (HasParentPart(path)) return ERROR_FILE_NAME;
    CBaseFile* opened = nullptr;
    if (const int error = m_backEnd->OpenFile(path, mode, access, opened)) return error;
    CheckOpenFileMetaInfo(path, mode);
    // Counted only after the back end has succeeded; the destructor of CMountFile takes it back.
    ++m_openFiles;
    file = new CMountFile(*this, opened);
    return 0;
}

int CNativeFS::ReplaceFile(const std::wstring& path, CBaseFile& content) {
    if (const int error = CheckChange(path)) return error;
    if (const int error = m_backEnd->ReplaceFile(path, content)) return error;
    CheckOpenFileMetaInfo(path, FILE_CREATE_ALWAYS);
    return 0;
}

int CNativeFS::RemoveFile(const std::wstring& path) {
    if (const int error = CheckChange(path)) return error;
    const int error = m_backEnd->RemoveFile(path);
    // The entry also goes if the file was already missing, since it would describe nothing. The
    // caller still gets the error.
    if (error == 0 || error == ENOENT || error == ERROR_NOT_FOUND) RemoveFileMetaInfo(path);
    return error;
}

int CNativeFS::CreateDirectory(const std::wstring& path, bool failIfExists) {
    const int error = CheckChange(path);
    return error ? error : m_backEnd->CreateDirectory(path, failIfExists);
}

int CNativeFS::RemoveDirectory(const std::wstring& path, bool onlyIfEmpty) {
    const int error = CheckChange(path);
    return error ? error : m_backEnd->RemoveDirectory(path, onlyIfEmpty);
}

bool CNativeFS::IsFileExisting(const std::wstring& path) {
    return !HasParentPart(path) && m_backEnd->IsFileExisting(path);
}

bool CNativeFS::IsDirectoryExisting(const std::wstring& path) {
    return !HasParentPart(path) && m_backEnd->IsDirectoryExisting(path);
}

int CNativeFS::CheckMetaInfo() {
    // The back end skips files that have an entry, so an empty map is needed to describe them all
    // anew. A directory inside another mount does not write the result to a file.
    CMetaInfoMap infos;
    m_backEnd->MakeMetaInfo(infos);
    SwapMetaInfoMap(infos);
    return m_parent || RefreshMetaFile() ? 0 : CEnv::GetFailure();
}

CMetaInfoMap& CNativeFS::GetMetaInfoMap() {
    const std::lock_guard lock(m_metaMutex);
    if (!m_metaInfos.empty()) return m_metaInfos;
    // The entries of files.meta are read first, since only they tell how a file is coded.
    if (!m_parent) m_metaInfos = ReadMetaFile();
    // Removed paths go before the back end looks for files, so a file that was deleted and made
    // again gets a fresh entry instead of the stored one.
    for (const std::wstring& path : m_removedMetaInfos) m_metaInfos.erase(path);
    // For a directory inside another mount, this takes the lock of that mount while holding this
    // one, so locks are taken from the inner mount to the outer.
    m_backEnd->MakeMetaInfo(m_metaInfos);
    return m_metaInfos;
}

}  // namespace PFS
