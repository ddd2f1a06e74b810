#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace PFS {

// Facts about a file that are known without opening it. fileSize and fileHash describe the content
// that the game reads. fileSize2 and fileHash2 describe the stored file, which may be compressed;
// 0: unknown.
struct CMetaInfo {
    uint64_t fileHash = 0;
    uint64_t filePathHash = 0;     // not kept in files.meta
    std::wstring fileDownloadURI;  // not kept in files.meta
    uint64_t fileSize = 0;
    int method = 0;
    uint32_t tsid = 0;  // names the coder, in four letters; 0: the file is stored as it is
    uint32_t crc32 = 0;
    uint64_t fileSize2 = 0;
    uint64_t fileHash2 = 0;

    bool IsV10() const { return fileSize2 == 0 && fileHash2 == 0; }
    uint64_t GetFilePfsxAttributes() const { return uint64_t{crc32} << 32 | tsid; }
    void SetFilePfsxAttributes(uint64_t both) {
        tsid = static_cast<uint32_t>(both);
        crc32 = static_cast<uint32_t>(both >> 32);
    }
    bool operator==(const CMetaInfo& other) const;
    bool operator!=(const CMetaInfo& other) const { return !(*this == other); }
};

// Meta information by path, sorted as in files.meta.
using CMetaInfoMap = std::map<std::wstring, CMetaInfo>;

}  // namespace PFS
