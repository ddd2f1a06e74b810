#include "pfs/zip/CZipFS.h"

#include <algorithm>

#include "pfs/CEnv.h"
#include "pfs/meta/CFileMetaInfo.h"
#include "pfs/PackagePath.h"
#include "pfs/zip/CArrangeZip.h"
#include "pfs/zip/CFileCentralRead.h"

namespace PFS {

using ZIPFILE::CFileCentral;

namespace {

// An opened entry. Write and SetEnd fail unless it was opened for writing.
class CZipBaseFile : public CFile {
public:
    CZipBaseFile(CPFSBase& owner, std::unique_ptr<CBaseFile> file, FILE_ACCESS access)
        : m_owner(owner), m_isWritable(access & FILE_ACCESS_WRITE) {
        AttackBaseFile(file.release());
    }
    ~CZipBaseFile() override {
        Close();
        m_owner.OnFileClose(this);
    }
    uint32_t Write(const void* buffer, uint32_t length) override {
        if (m_isWritable) return CFile::Write(buffer, length);
        CEnv::SetLastError(ERROR_READ_ONLY_PACKAGE);
        return FileIOError;
    }
    bool SetEnd() override {
        if (m_isWritable) return CFile::SetEnd();
        CEnv::SetLastError(ERROR_INFLATE);
        return false;
    }

private:
    CPFSBase& m_owner;
    bool m_isWritable;
};

std::wstring EntryName(const std::wstring& path) {
    return path.substr(std::min(path.find_first_not_of(L'/'), path.size()));
}
std::wstring DirectoryName(const std::wstring& path) {
    return EntryName(path) + L'/';
}

COutLog& Log() {
    return *CEnv::GetOutLogInstance();
}

bool FailCommit(const wchar_t* kind, int error) {
    Log().Print(L"ERROR: - %s occurred(%d).\n", kind, error);
    CEnv::SetLastError(error);
    return false;
}

}  // namespace

int CZipFS::Initialize(const std::wstring& device, unsigned flags) {
    if (device.empty()) return ERROR_PACKAGE;
    SetDevice(device, flags);
    if (IsWritable()) {
        const bool isEmptied = flags & MOUNT_RECREATE;
        std::unique_ptr<CBaseFile> file;
        if (const int error = OpenPackage(isEmptied ? FILE_CREATE_ALWAYS : FILE_OPEN_ALWAYS,
                                          FILE_ACCESS_READ_WRITE, file))
            return error;
    }
    const int error = ReOpenFS();
    if (error == 0 && !(flags & MOUNT_NO_META)) m_metaInfos = ReadMetaFile();
    return error;
}

int CZipFS::ReOpenFS() try {
    m_stamp = CFileIO::GetStamp(m_nativeDevicePath);
    std::unique_ptr<CBaseFile> file;
    if (const int error = OpenPackage(FILE_OPEN_EXISTING, FILE_ACCESS_READ, file)) return error;
    const CImageData package = file->GetImage();
    if (!package) return ERROR_PACKAGE;
    m_reader.SetFileIO(package);
    m_package = package;
    return 0;
} catch (const ZIPFILE::CZipFileBadFormat&) {
    return ERROR_PACKAGE;
}

const CFileCentral* CZipFS::FindEntry(const std::wstring& name) const {
    const CFileCentral* const entry = m_reader.GetFileCentral(name);
    return entry && !entry->IsFileDeleted() ? entry : nullptr;
}

bool CZipFS::IsOpen(const std::wstring& name, bool forWritingOnly) const {
    return std::any_of(m_openFiles.begin(), m_openFiles.end(), [&](const auto& opened) {
        return opened.second.name == name && !(forWritingOnly && opened.second.isRead);
    });
}

int CZipFS::OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                     CBaseFile*& file) {
    const bool isRead = mode == FILE_OPEN_EXISTING && access == FILE_ACCESS_READ;
    if (!IsWritable() && !isRead) return ERROR_READ_ONLY;
    const std::lock_guard lock(m_mutex);
    const std::wstring name = EntryName(path);
    if (IsOpen(name, isRead)) return ERROR_OPEN_CONFLICT;
    const CFileCentral* const entry = FindEntry(name);
    if (!entry && !(mode & FILE_OPEN_ALWAYS)) return ERROR_NOT_FOUND;

    std::unique_ptr<CBaseFile> content;
    if (entry && !(mode & FILE_OPEN_TRUNCATE)) content = OpenForReading(*entry);
    if (!content || access & FILE_ACCESS_WRITE) {
        const std::unique_ptr<CBaseFile> old = std::move(content);
        if (const int error = OpenForWriting(name, old.get(), content)) return error;
    }
    CheckOpenFileMetaInfo(L'/' + name, mode);
    file = new CZipBaseFile(*this, std::move(content), access);
    m_openFiles[file] = {name, isRead};
    return 0;
}

std::unique_ptr<CBaseFile> CZipFS::OpenForReading(const CFileCentral& entry) const {
    if (auto changed = m_tempFiles.GetTempFile(entry.name)) return changed;
    return std::make_unique<ZIPFILE::CZipSystemReadFile>(m_package, entry.GetData());
}

int CZipFS::OpenForWriting(const std::wstring& name, CBaseFile* copied,
                           std::unique_ptr<CBaseFile>& file) {
    if (!ZIPFILE::IsEntryName(name) || name.back() == L'/' || HasParentPart(name))
        return ERROR_FILE_NAME;
    if (const int error = m_tempFiles.CreateTempFile(name, copied, file)) return error;
    m_reader.AddFile(name).SetFileModified();
    return 0;
}

int CZipFS::ReplaceFile(const std::wstring& path, CBaseFile& content) {
    if (!IsWritable()) return ERROR_READ_ONLY;
    const std::lock_guard lock(m_mutex);
    const std::wstring name = EntryName(path);
    if (IsOpen(name)) return ERROR_OPEN_CONFLICT;
    std::unique_ptr<CBaseFile> file;
    if (const int error = OpenForWriting(name, &content, file)) return error;
    CheckOpenFileMetaInfo(L'/' + name, FILE_CREATE_ALWAYS);
    return 0;
}

int CZipFS::RemoveFile(const std::wstring& path) {
    if (!IsWritable()) return ERROR_READ_ONLY;
    const std::lock_guard lock(m_mutex);
    const std::wstring name = EntryName(path);
    if (IsOpen(name)) return ERROR_FILE_OPEN;
    RemoveFileMetaInfo(L'/' + name);
    if (!FindEntry(name)) return ERROR_NOT_FOUND;
    m_reader.DeleteFile(name);
    return 0;
}

int CZipFS::CreateDirectory(const std::wstring& path, bool failIfExists) {
    if (!IsWritable()) return ERROR_READ_ONLY;
    const std::lock_guard lock(m_mutex);
    const std::wstring name = DirectoryName(path);
    if (FindEntry(name)) return failIfExists ? ERROR_DIRECTORY_EXISTS : 0;
    m_reader.AddFile(name);
    return 0;
}

int CZipFS::RemoveDirectory(const std::wstring& path, bool onlyIfEmpty) {
    if (!IsWritable()) return ERROR_READ_ONLY;
    const std::lock_guard lock(m_mutex);
    const std::wstring name = DirectoryName(path);
    if (onlyIfEmpty && !FindEntry(name)) return ERROR_NOTHING_TO_REMOVE;
    if (onlyIfEmpty && !m_reader.IsDirectoryEmpty(name)) return ERROR_DIRECTORY_NOT_EMPTY;
    return m_reader.RemoveDirectory(name) ? 0 : ERROR_NOTHING_TO_REMOVE;
}

bool CZipFS::IsFileExisting(const std::wstring& path) {
    const std::lock_guard lock(m_mutex);
    return FindEntry(EntryName(path));
}

bool CZipFS::IsDirectoryExisting(const std::wstring& path) {
    const std::lock_guard lock(m_mutex);
    return FindEntry(DirectoryName(path));
}

bool CZipFS::IsFSBusy() const {
    const std::lock_guard lock(m_mutex);
    return !m_openFiles.empty();
}

void CZipFS::OnFileClose(CBaseFile* file) {
    const std::lock_guard lock(m_mutex);
    m_openFiles.erase(file);
}

std::wstring CZipFS::GetNativeFilePath(const std::wstring& path) const {
    return path.empty() ? m_nativeDevicePath : m_nativeDevicePath + L'$' + path;
}

int CZipFS::CheckMetaInfo() {
    CMetaInfoMap infos;
    {
        const std::lock_guard lock(m_mutex);
        for (const auto& [name, entry] : m_reader.GetFileCentralMap()) {
            if (entry.IsFileDeleted() || entry.IsDirectory() || name[0] == L'.') continue;
            if (!CFileMetaInfo::MakeFileMetaInfo(*OpenForReading(entry), infos[L'/' + name]))
                return CEnv::GetFailure();
        }
    }
    SwapMetaInfoMap(infos);
    return RefreshMetaFile() ? 0 : CEnv::GetFailure();
}

bool CZipFS::Commit() {
    helper::CArrangeZipCompact strategy(*this);
    return Commit(strategy);
}

bool CZipFS::Commit(helper::CArrangeZip& strategy) try {
    Log().Print(L"INFO: PFS Commit BEGIN\n");
    if (!CPFSBase::Commit()) return false;
    const std::lock_guard lock(m_mutex);
    if (m_reader.IsZipFileModified()) Arrange(strategy);
    Log().Print(L"INFO: PFS Commit END\n");
    return true;
} catch (const CFileIOException& error) {
    return FailCommit(L"CFileIOException", error.GetCode());
} catch (const ZIPFILE::CZipWriteError&) {
    return FailCommit(L"CZipWriteError", ERROR_COMMIT);
}

void CZipFS::Arrange(helper::CArrangeZip& strategy) {
    for (const auto& [opened, how] : m_openFiles)
        if (!how.isRead) throw CFileIOException(ERROR_BUSY);
    std::wstring shown = m_nativeDevicePath;
    std::replace(shown.begin(), shown.end(), L'/', L'\\');
    Log().Print(L"INFO: Committing pfs - %s BEGIN.\n", shown.c_str());
    strategy.Arrange();
    if (const int error = ReOpenFS()) throw CFileIOException(error);
    m_tempFiles = {};
    Log().Print(L"INFO: Committing pfs - %s END.\n", shown.c_str());
}

bool CZipFS::Destroy(bool commit) {
    Log().Print(L"INFO: PFS Destroy BEGIN - commit(%d)\n", commit);
    if (commit) return Commit();
    Log().Print(L"INFO: PFS Destroy END\n");
    return true;
}

}  // namespace PFS
