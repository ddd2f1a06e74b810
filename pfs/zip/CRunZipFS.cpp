#include "pfs/zip/CRunZipFS.h"

#include <algorithm>

namespace ZIPFILE {

uint32_t CHash::Hash_ELF(const void* bytes, size_t length) {
    const auto* byte = static_cast<const uint8_t*>(bytes);
    uint32_t hash = 0;
    for (; length > 0; --length) {
        hash = (hash << 4) + *byte++;
        const uint32_t high = hash & 0xF0000000;
        hash = (hash ^ high >> 24) & ~high;
    }
    return hash;
}

uint32_t CHash::Hash_JS(const void* bytes, size_t length) {
    const auto* byte = static_cast<const uint8_t*>(bytes);
    uint32_t hash = 1315423911;
    for (; length > 0; --length) hash ^= (hash << 5) + *byte++ + (hash >> 2);
    return hash;
}

uint32_t CHash::Hash_BKDR(const void* bytes, size_t length) {
    const auto* byte = static_cast<const uint8_t*>(bytes);
    uint32_t hash = 0;
    for (; length > 0; --length) hash = hash * 31 + *byte++;
    return hash;
}

HashPair::HashPair(std::wstring_view name)
    : elf(CHash::Hash_ELF(name.data(), name.size() * sizeof(wchar_t))),
      js(CHash::Hash_JS(name.data(), name.size() * sizeof(wchar_t))) {}

void CRunFileReader::SetFileIO(const PFS::CImageData& package) {
    m_centrals.clear();
    ParseFileCentral(package, [this](const CFileCentral& central) {
        m_centrals.push_back({HashPair(central.name), central.headerOffset, central.GetData()});
    });
    std::sort(m_centrals.begin(), m_centrals.end(),
              [](const auto& one, const auto& other) { return one.name < other.name; });
}

const CRunFileCentral* CRunFileReader::GetFileCentral(std::wstring_view name) const {
    const HashPair hashes(name);
    const auto found = std::lower_bound(m_centrals.begin(), m_centrals.end(), hashes,
                                        [](const CRunFileCentral& central, const HashPair& wanted) {
                                            return central.name < wanted;
                                        });
    return found != m_centrals.end() && found->name == hashes ? &*found : nullptr;
}

}  // namespace ZIPFILE

namespace PFS {

int CRunZipFS::Initialize(const std::wstring& device, unsigned flags) {
    if (device.empty()) return ERROR_PACKAGE;
    if (flags & MOUNT_WRITABLE) return ERROR_READ_ONLY;
    SetDevice(device, flags);
    std::unique_ptr<CBaseFile> file;
    if (const int error = OpenPackage(FILE_OPEN_EXISTING, FILE_ACCESS_READ, file)) return error;
    m_package = file->GetImage();
    if (!m_package) return ERROR_PACKAGE;
    try {
        m_reader.SetFileIO(m_package);
    } catch (const ZIPFILE::CZipFileBadFormat&) {
        return ERROR_PACKAGE;
    }
    if (!(flags & MOUNT_NO_META)) m_metaInfos = ReadMetaFile();
    return 0;
}

const ZIPFILE::CRunFileCentral* CRunZipFS::FindEntry(std::wstring_view path) const {
    path.remove_prefix(std::min(path.find_first_not_of(L'/'), path.size()));
    return m_reader.GetFileCentral(path);
}

int CRunZipFS::OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access,
                        CBaseFile*& file) {
    if (mode != FILE_OPEN_EXISTING || access != FILE_ACCESS_READ) return ERROR_READ_ONLY_PACKAGE;
    const ZIPFILE::CRunFileCentral* const entry = FindEntry(path);
    if (!entry) return ERROR_NOT_FOUND;
    const auto offset = ZIPFILE::FindDataOffset(m_package, entry->headerOffset);
    if (!offset) return ERROR_INFLATE;
    ZIPFILE::CFileCentralBase data = entry->data;
    data.dataOffset = *offset;
    CImageData image = ZIPFILE::GetImage(m_package, data);
    if (!image) return ERROR_INFLATE;
    file = new CImageFile(std::move(image));
    return 0;
}

bool CRunZipFS::IsDirectoryExisting(const std::wstring& path) {
    return !path.empty() && FindEntry(path + L'/');
}

std::wstring CRunZipFS::GetNativeFilePath(const std::wstring& path) const {
    return path.empty() ? m_nativeDevicePath : m_nativeDevicePath + L'$' + path;
}

}  // namespace PFS
