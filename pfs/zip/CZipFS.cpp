#include "pfs/zip/CZipFS.h"

#include <algorithm>

#include "pfs/CEnv.h"
#include "pfs/meta/CFileMetaInfo.h"
#include "pfs/zip/CArrangeZip.h"
#include "pfs/zip/CFileCentralRead.h"

namespace PFS {

using ZIPFILE::CFileCentral;

namespace {

// An opened entry. Only what was opened for writing takes changes.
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
        return FILE_IO_ERROR;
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

bool StartsWith(const std::wstring& text, const std::wstring& start) {
    return text.compare(0, start.size(), start) == 0;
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
    // Removed, not cut: files that were read from the old package still lie in it.
    if (IsWritable() && flags & MOUNT_RECREATE) {
        const int error =
            m_parent ? m_parent->RemoveFile(m_pathInParent) : CFileIO::DeleteFile(device);
        if (error != 0 && error != ENOENT && error != ERROR_NOT_FOUND) return error;
    }
    const int error = IsWritable() ? ReOpenFS(FILE_OPEN_ALWAYS, FILE_ACCESS_READ_WRITE)
                                   : ReOpenFS(FILE_OPEN_EXISTING, FILE_ACCESS_READ);
    if (error == 0 && !(flags & MOUNT_NO_META)) InitMetaInfoFromMetaFile();
    return error;
}

int CZipFS::ReOpenFS(unsigned mode, FILE_ACCESS access) try {
    std::unique_ptr<CBaseFile> file;
    if (const int error = OpenPackage(mode, access, file)) return error;
    m_package = file->GetImage();
    if (!m_package) return ERROR_PACKAGE;
    m_entries.clear();
    ZIPFILE::ParseFileCentral(m_package, [this](CFileCentral& central) {
        if (!central.ReadLocalExtra(m_package)) throw ZIPFILE::CZipFileBadFormat();
        Entry entry;
        entry.central = central;
        m_entries.emplace(central.name, entry);
    });
    return 0;
} catch (const ZIPFILE::CZipFileBadFormat&) {
    return ERROR_PACKAGE;
}

CZipFS::Entry* CZipFS::FindEntry(const std::wstring& name) {
    const auto found = m_entries.find(name);
    const bool isLive = found != m_entries.end() && found->second.state != ENTRY_DELETED;
    return isLive ? &found->second : nullptr;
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
    const Entry* const entry = FindEntry(name);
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

std::unique_ptr<CBaseFile> CZipFS::OpenForReading(const Entry& entry) const {
    if (entry.content) return std::make_unique<CZipTempFile>(entry.content);
    return std::make_unique<ZIPFILE::CZipSystemReadFile>(m_package, entry.central.GetData());
}

// New content each time, so that a file that is still read keeps its own.
int CZipFS::OpenForWriting(const std::wstring& name, CBaseFile* copied,
                           std::unique_ptr<CBaseFile>& file) {
    if (!ZIPFILE::IsEntryName(name)) return ERROR_FILE_NAME;
    std::shared_ptr<CZipTempRegion> content;
    auto opened = m_tempFiles.CreateTempFile(content);
    if (!opened) return CEnv::GetFailure();
    const Entry* const old = FindEntry(name);
    if (const int error = copied ? CopyWholeFile(*copied, *opened) : 0) {
        Log().Print(old && old->content ? L"ERROR: - copy temp file to new temp file failed(%s).\n"
                                        : L"ERROR: - copy central data to temp file failed(%s).\n",
                    name.c_str());
        return error;
    }
    Entry& entry = m_entries[name];
    if (!old) entry.central = CFileCentral();
    entry.central.name = name;
    entry.content = content;
    entry.state = ENTRY_MODIFIED;
    opened->Seek(0, FILE_SEEK_BEGIN);
    file = std::move(opened);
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
    Entry* const entry = FindEntry(name);
    if (!entry) return ERROR_NOT_FOUND;
    entry->state = ENTRY_DELETED;
    return 0;
}

int CZipFS::CreateDirectory(const std::wstring& path, bool failIfExists) {
    if (!IsWritable()) return ERROR_READ_ONLY;
    const std::lock_guard lock(m_mutex);
    const std::wstring name = DirectoryName(path);
    if (FindEntry(name)) return failIfExists ? ERROR_DIRECTORY_EXISTS : 0;
    Entry& entry = m_entries[name];
    entry.central.name = name;
    entry.state = ENTRY_MODIFIED;
    return 0;
}

int CZipFS::RemoveDirectory(const std::wstring& path, bool onlyIfEmpty) {
    if (!IsWritable()) return ERROR_READ_ONLY;
    const std::lock_guard lock(m_mutex);
    const std::wstring name = DirectoryName(path);
    if (onlyIfEmpty && !FindEntry(name)) return ERROR_NOTHING_TO_REMOVE;
    std::vector<Entry*> removed;
    for (auto entry = m_entries.lower_bound(name);
         entry != m_entries.end() && StartsWith(entry->first, name); ++entry)
        if (entry->second.state != ENTRY_DELETED) removed.push_back(&entry->second);
    if (removed.empty()) return ERROR_NOTHING_TO_REMOVE;
    if (onlyIfEmpty && removed.size() > 1) return ERROR_DIRECTORY_NOT_EMPTY;
    for (Entry* const entry : removed) entry->state = ENTRY_DELETED;
    return 0;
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
        for (const auto& [name, entry] : m_entries) {
            if (entry.state == ENTRY_DELETED || entry.central.IsDirectory() || name[0] == L'.')
                continue;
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
    const bool isChanged = std::any_of(m_entries.begin(), m_entries.end(), [](const auto& entry) {
        return entry.second.state != ENTRY_KEPT && !entry.second.central.IsDirectory();
    });
    if (isChanged) Arrange(strategy);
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
    m_tempFiles = {};
    if (const int error = ReOpenFS(FILE_OPEN_EXISTING, FILE_ACCESS_READ))
        throw CFileIOException(error);
    Log().Print(L"INFO: Committing pfs - %s END.\n", shown.c_str());
}

bool CZipFS::Destroy(bool commit) {
    Log().Print(L"INFO: PFS Destroy BEGIN - commit(%d)\n", commit);
    if (commit) return Commit();
    Log().Print(L"INFO: PFS Destroy END\n");
    return true;
}

}  // namespace PFS
