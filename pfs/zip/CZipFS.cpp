#include "pfs/zip/CZipFS.h"

#include <algorithm>

#include "pfs/CEnv.h"
#include "pfs/meta/CFileMetaInfo.h"
#include "pfs/meta/CMetaFile.h"
#include "pfs/PackagePath.h"
#include "pfs/zip/CFileWriter.h"

namespace PFS {

using ZIPFILE::CFileCentral;
using ZIPFILE::CFileWriter;
using ZIPFILE::CZipWriteError;

namespace {

constexpr int CommitLevel = 1;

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
    return path.empty() ? path : path.substr(1);
}
std::wstring DirectoryName(const std::wstring& path) {
    return EntryName(path) + L'/';
}

bool StartsWith(const std::wstring& text, const std::wstring& start) {
    return text.compare(0, start.size(), start) == 0;
}

void Log(const wchar_t* line) {
    CEnv::GetOutLogInstance()->Print(line);
}

}  // namespace

int CZipFS::Initialize(const std::wstring& device, unsigned flags) {
    if (device.empty()) return ERROR_PACKAGE;
    SetDevice(device, flags);
    // Removed, not cut: files that were read from the old package still lie in it.
    if (IsWritable() && flags & MOUNT_RECREATE)
        m_parent ? m_parent->RemoveFile(m_pathInParent) : CFileIO::DeleteFile(device);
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

int CZipFS::OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                     CBaseFile*& file) {
    const bool isRead = mode == FILE_OPEN_EXISTING && access == FILE_ACCESS_READ;
    if (!IsWritable() && !isRead) return ERROR_READ_ONLY;
    const std::lock_guard lock(m_mutex);
    for (const auto& [opened, how] : m_openFiles)
        if (how.path == path && !(how.isRead && isRead)) return ERROR_OPEN_CONFLICT;

    const std::wstring name = EntryName(path);
    Entry* entry = FindEntry(name);
    if (!entry && !(mode & FILE_OPEN_ALWAYS)) return ERROR_NOT_FOUND;
    if (!entry && !ZIPFILE::IsEntryName(name)) return ERROR_FILE_NAME;
    const bool isEmptied = !entry || mode & FILE_OPEN_TRUNCATE;

    std::unique_ptr<CBaseFile> content;
    Entry created;
    created.central.name = name;
    if (!entry) entry = &created;
    const int error = isEmptied || access & FILE_ACCESS_WRITE
                          ? OpenForWriting(*entry, isEmptied, content)
                          : OpenForReading(*entry, content);
    if (error) return error;
    if (entry == &created) m_entries[name] = created;
    CheckOpenFileMetaInfo(path, mode);
    file = new CZipBaseFile(*this, std::move(content), access);
    m_openFiles[file] = {path, isRead};
    return 0;
}

int CZipFS::OpenForReading(const Entry& entry, std::unique_ptr<CBaseFile>& file) const {
    if (entry.content) {
        file = std::make_unique<CZipTempFile>(entry.content);
        return 0;
    }
    CImageData image = ZIPFILE::GetImage(m_package, entry.central.GetData());
    if (!image) return ERROR_INFLATE;
    file = std::make_unique<CImageFile>(std::move(image));
    return 0;
}

// New content each time, so that a file that is still read keeps its own.
int CZipFS::OpenForWriting(Entry& entry, bool isEmptied, std::unique_ptr<CBaseFile>& file) {
    std::unique_ptr<CBaseFile> old;
    if (!isEmptied)
        if (const int error = OpenForReading(entry, old)) return error;
    std::shared_ptr<CZipTempRegion> content;
    auto opened = m_tempFiles.CreateTempFile(content);
    if (!opened || (old && !CopyFileData(*old, *opened))) return CEnv::GetLastError();
    opened->Seek(0, FILE_SEEK_BEGIN);
    entry.content = content;
    entry.state = ENTRY_MODIFIED;
    file = std::move(opened);
    return 0;
}

int CZipFS::ReplaceFile(const std::wstring& path, const CDataBlock& content) {
    CBaseFile* opened = nullptr;
    if (const int error = OpenFile(path, FILE_CREATE_ALWAYS, FILE_ACCESS_WRITE, opened))
        return error;
    const std::unique_ptr<CBaseFile> file(opened);
    const uint32_t size = content.GetSize();
    return file->Write(content.GetData(), size) == size ? 0 : CEnv::GetLastError();
}

int CZipFS::RemoveFile(const std::wstring& path) {
    if (!IsWritable()) return ERROR_READ_ONLY;
    const std::lock_guard lock(m_mutex);
    for (const auto& [opened, how] : m_openFiles)
        if (how.path == path) return ERROR_FILE_OPEN;
    RemoveFileMetaInfo(path);
    Entry* const entry = FindEntry(EntryName(path));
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
            std::unique_ptr<CBaseFile> file;
            if (const int error = OpenForReading(entry, file)) return error;
            CFileMetaInfo::MakeFileMetaInfo(*file, infos[L'/' + name]);
        }
    }
    SwapMetaInfoMap(infos);
    return RefreshMetaFile() ? 0 : CEnv::GetLastError();
}

bool CZipFS::Commit() {
    Log(L"INFO: PFS Commit BEGIN\n");
    if (!CPFSBase::Commit()) return false;
    const std::lock_guard lock(m_mutex);
    const bool isChanged = std::any_of(m_entries.begin(), m_entries.end(), [](const auto& entry) {
        return entry.second.state != ENTRY_KEPT && !entry.second.central.IsDirectory();
    });
    const int error = isChanged ? Arrange() : 0;
    if (error) {
        CEnv::SetLastError(error);
        CEnv::GetOutLogInstance()->Print(L"ERROR: - CZipWriteError occurred(%d).\n", error);
        return false;
    }
    Log(L"INFO: PFS Commit END\n");
    return true;
}

// Writes the package anew: beside the old one on the disk, or in memory when it lies in another
// package.
int CZipFS::Arrange() {
    for (const auto& [opened, how] : m_openFiles)
        if (!how.isRead) return ERROR_BUSY;
    const bool isOnDisk = CFileIO::IsFileExisting(m_nativeDevicePath);
    PFSX::CReplacingFile native;
    CDataFile memory;
    if (isOnDisk && !native.Open(m_nativeDevicePath)) return CEnv::GetLastError();
    try {
        CFileWriter writer(isOnDisk ? static_cast<CBaseFile&>(native) : memory,
                           HasOwnFormat() ? ZIPFILE::OwnSignatures : ZIPFILE::ZipSignatures);
        writer.SetZipLevel(CommitLevel);
        WriteEntries(writer);
        writer.WriteEnd();
    } catch (const CZipWriteError&) {
        return ERROR_COMMIT;
    }
    if (isOnDisk && !native.Replace()) return CEnv::GetLastError();
    if (!isOnDisk)
        if (const int error = m_parent->ReplaceFile(m_pathInParent, memory.GetBlock()))
            return error;
    m_tempFiles = {};
    return ReOpenFS(FILE_OPEN_EXISTING, FILE_ACCESS_READ);
}

// Unchanged entries, then changed ones, then those with a "." in front, as files.meta is.
void CZipFS::WriteEntries(CFileWriter& writer) {
    for (const auto& [name, entry] : m_entries)
        if (entry.state == ENTRY_KEPT) WriteNoModify(writer, entry);
    for (const bool isDotted : {false, true})
        for (const auto& [name, entry] : m_entries)
            if (entry.state == ENTRY_MODIFIED && entry.content && (name[0] == L'.') == isDotted)
                WriteModify(writer, entry);
}

void CZipFS::WriteNoModify(CFileWriter& writer, const Entry& entry) const {
    const CImageData stored = ZIPFILE::GetOrgImage(m_package, entry.central.GetData());
    if (!stored) throw CZipWriteError();
    writer.WriteNextCentral(entry.central);
    writer.WriteDeflateData(stored.GetData(), stored.GetSize());
}

void CZipFS::WriteModify(CFileWriter& writer, const Entry& entry) {
    CFileCentral central;
    central.name = entry.central.name;
    central.method = entry.central.method;
    CZipTempFile content(entry.content);
    if (HasOwnFormat() && L'/' + central.name != GetMetaFileName()) {
        if (WriteCoded(writer, central.name, content)) return;
        central.method = ZIPFILE::METHOD_STORED;
    }
    writer.WriteNextCentral(central);
    uint8_t chunk[0x10000];
    while (const uint32_t count = content.Read(chunk, sizeof chunk)) {
        if (count == FILE_IO_ERROR) throw CZipWriteError();
        writer.WriteFileData(chunk, count);
    }
}

bool CZipFS::WriteCoded(CFileWriter& writer, const std::wstring& name, CBaseFile& content) {
    CMetaInfo info;
    if (GetFileMetaInfo(L'/' + name, info) != 0 || info.tsid != MakeTSID("ZPD ")) return false;
    const CImageData stored = content.GetImage();
    CFileCentral central;
    central.name = name;
    central.compressedSize = static_cast<uint32_t>(stored.GetSize());
    central.originalSize = static_cast<uint32_t>(info.fileSize);
    const CImageData plain = ZIPFILE::GetImage(
        stored, {0, central.compressedSize, central.originalSize, central.method});
    if (plain.GetSize() == 0) return false;
    central.crc32 = ZIPFILE::helper::crc32_nn(0, plain.GetData(), plain.GetSize());
    writer.WriteNextCentral(central);
    writer.WriteDeflateData(stored.GetData(), stored.GetSize());
    return true;
}

bool CZipFS::HasOwnFormat() const {
    constexpr unsigned both = MOUNT_WRITABLE | MOUNT_OWN_SIGNATURES;
    return (m_flags & both) == both;
}

}  // namespace PFS
