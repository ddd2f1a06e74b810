#include "pfs/meta/CMetaFile.h"

#include <algorithm>
#include <tuple>

#include "pfs/CEnv.h"
#include "pfs/CFileStream.h"
#include "pfs/zip/CZipFile.h"

namespace PFS {

namespace {

constexpr uint16_t Magic = 0x464D;
constexpr uint32_t HeaderSize = 16;
constexpr uint32_t HeaderMark = HeaderSize | 1u << 24;
constexpr int CompressionLevel = 9;

// A name that begins with at least FewestShared characters of the previous one is stored as
// SharedMark, the number of these characters, and the rest of the name.
constexpr wchar_t SharedMark = L'*';
constexpr size_t FewestShared = 5;

class CMetaIOError : public std::exception {};

bool HasVersion(uint16_t version) {
    return version == FilesMeta10 || version == FilesMeta11;
}

// Whether a record of version 1.1 stores fileSize2 and fileHash2. Records of plain files and binary
// XML leave them out.
bool HasCodedForm(const CMetaInfo& info) {
    return info.tsid != 0 && info.tsid != MakeTSID("X2O ");
}

std::wstring ShortenName(const std::wstring& name, const std::wstring& previous) {
    const auto end =
        std::mismatch(name.begin(), name.end(), previous.begin(), previous.end()).first;
    const auto shared = static_cast<size_t>(end - name.begin());
    if (shared < FewestShared) return name;
    return std::wstring{SharedMark, static_cast<wchar_t>(shared)}.append(name, shared);
}

std::wstring ExpandName(const std::wstring& stored, const std::wstring& previous) {
    if (stored.empty() || stored[0] != SharedMark) return stored;
    if (stored.size() < 2 || static_cast<size_t>(stored[1]) > previous.size()) throw CMetaIOError();
    return previous.substr(0, static_cast<size_t>(stored[1])).append(stored, 2);
}

void WriteRecord(CFileStream& stream, const CMetaInfo& info, uint16_t version) {
    const auto wide = [](uint64_t value) { return static_cast<unsigned long long>(value); };
    stream << static_cast<uint8_t>(info.method) << wide(info.fileHash)
           << wide(info.GetFilePfsxAttributes());
    stream.push_size(static_cast<uint32_t>(info.fileSize));
    if (version == FilesMeta10 || !HasCodedForm(info)) return;
    stream.push_size(static_cast<uint32_t>(info.fileSize2));
    stream << wide(info.fileHash2);
}

CMetaInfo ReadRecord(CFileStream& stream, uint16_t version) {
    CMetaInfo info;
    info.method = stream.pop_byte_8();
    info.fileHash = stream.pop_byte_64();
    info.SetFilePfsxAttributes(stream.pop_byte_64());
    info.fileSize = stream.pop_size();
    if (version == FilesMeta10) return info;
    const bool isCoded = HasCodedForm(info);
    info.fileSize2 = isCoded ? stream.pop_size() : info.fileSize;
    info.fileHash2 = isCoded ? stream.pop_byte_64() : info.fileHash;
    return info;
}

}  // namespace

bool CMetaInfo::operator==(const CMetaInfo& other) const {
    const auto all = [](const CMetaInfo& info) {
        return std::tie(info.fileHash, info.filePathHash, info.fileDownloadURI, info.fileSize,
                        info.method, info.tsid, info.crc32, info.fileSize2, info.fileHash2);
    };
    return all(*this) == all(other);
}

bool CMetaFileRead::DoRead(CBaseFile& file, CMetaInfoMap& infos) try {
    CEnv::SetLastError(ERROR_META_INVALID);
    CFileStream header(file);
    const uint16_t magic = header.pop_byte_16();
    const uint16_t version = header.pop_byte_16();
    const uint32_t mark = header.pop_byte_32();
    const uint32_t count = header.pop_byte_32();
    header.pop_byte_32();
    if (magic != Magic || mark != HeaderMark) return false;
    if (!HasVersion(version)) {
        CEnv::SetLastError(ERROR_META_VERSION);
        return false;
    }

    PFSX::CZipReadFile body(file, file.GetSize() * ZIPFILE::helper::HighestRatio);
    CFileStream stream(body);
    std::wstring name, stored;
    for (uint32_t left = count; left > 0; --left) {
        stream >> stored;
        name = ExpandName(stored, name);
        infos.emplace(name, ReadRecord(stream, version));
    }
    if (infos.size() != count && count != 0) return false;
    CEnv::SetLastError(0);
    return true;
} catch (const CFileStreamException&) {
    return false;
} catch (const CMetaIOError&) {
    return false;
}

bool CMetaDataRead::DoRead(const CDataBlock& data, CMetaInfoMap& infos) {
    CImageFile file{CImageData(data)};
    return CMetaFileRead::DoRead(file, infos);
}

bool CMetaFileWrite::DoWriteByVersion(CBaseFile& file, const CMetaInfoMap& infos,
                                      uint16_t version) try {
    if (!HasVersion(version)) {
        CEnv::SetLastError(ERROR_META_VERSION);
        return false;
    }
    CFileStream(file) << Magic << version << HeaderMark << static_cast<uint32_t>(infos.size())
                      << 0u;

    PFSX::CZipWriteFile body(file, CompressionLevel);
    CFileStream stream(body);
    const std::wstring none;
    const std::wstring* previous = &none;
    for (const auto& [name, info] : infos) {
        stream << ShortenName(name, *previous);
        WriteRecord(stream, info, version);
        previous = &name;
    }
    return body.SetEnd();
} catch (const CFileStreamException&) {
    return false;
}

bool CMetaDataWrite::DoWriteByVersion(CDataBlock& data, const CMetaInfoMap& infos,
                                      uint16_t version) {
    CDataFile file;
    if (!CMetaFileWrite::DoWriteByVersion(file, infos, version)) return false;
    data.Append(file.GetBlock());
    return true;
}

}  // namespace PFS
