#include "pfs/zip/CFileEditableReader.h"

#include <algorithm>

#include "util/BeginsWith.h"

namespace ZIPFILE {

void CFileEditableReader::SetFileIO(const PFS::CImageData& package) {
    Centrals centrals;
    ParseFileCentral(package, [&](CFileCentral& central) {
        if (!central.ReadLocalExtra(package)) throw CZipFileBadFormat();
        centrals.emplace(central.name, central);
    });
    m_centrals = std::move(centrals);
}

const CFileCentral* CFileEditableReader::GetFileCentral(const std::wstring& name) const {
    const auto found = m_centrals.find(name);
    return found == m_centrals.end() ? nullptr : &found->second;
}

CFileCentral& CFileEditableReader::AddFile(const std::wstring& name) {
    const auto [entry, isNew] = m_centrals.try_emplace(name);
    CFileCentral& central = entry->second;
    central.name = name;
    if (isNew || central.IsFileDeleted()) central.SetFileModified();
    return central;
}

bool CFileEditableReader::DeleteFile(const std::wstring& name) {
    const auto found = m_centrals.find(name);
    if (found == m_centrals.end()) return false;
    found->second.SetFileDeleted();
    return true;
}

bool CFileEditableReader::IsDirectoryEmpty(const std::wstring& name) const {
    for (auto entry = m_centrals.upper_bound(name);
         entry != m_centrals.end() && StringCover::beginsWith(entry->first, name); ++entry)
        if (!entry->second.IsFileDeleted()) return false;
    return true;
}

bool CFileEditableReader::RemoveDirectory(const std::wstring& name) {
    bool wasAlive = false;
    for (auto entry = m_centrals.lower_bound(name);
         entry != m_centrals.end() && StringCover::beginsWith(entry->first, name); ++entry) {
        wasAlive |= !entry->second.IsFileDeleted();
        entry->second.SetFileDeleted();
    }
    return wasAlive;
}

bool CFileEditableReader::IsZipFileModified() const {
    return std::any_of(m_centrals.begin(), m_centrals.end(), [](const auto& entry) {
        const CFileCentral& central = entry.second;
        return !central.IsDirectory() && (central.IsFileDeleted() || central.IsFileModified());
    });
}

size_t CFileEditableReader::CountModifiedFileCentrals() const {
    return std::count_if(m_centrals.begin(), m_centrals.end(),
                         [](const auto& entry) { return entry.second.IsFileModified(); });
}

void CFileEditableReader::ClearDeletedFileCentrals() {
    for (auto entry = m_centrals.begin(); entry != m_centrals.end();)
        entry = entry->second.IsFileDeleted() ? m_centrals.erase(entry) : std::next(entry);
}

}  // namespace ZIPFILE
