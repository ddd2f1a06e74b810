#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace PFS {

// What is known of one file without opening it: its size and hash, and those of its coded form.
struct CMetaInfo {
    uint64_t fileHash = 0;
    uint64_t filePathHash = 0;     // not kept in files.meta
    std::wstring fileDownloadURI;  // not kept in files.meta
    uint64_t fileSize = 0;
    int method = 0;
    uint32_t tsid = 0;  // the coder of the second form, its four letters; 0 for none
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

// The files by path inside the mount, in character order, as files.meta is written.
using CMetaInfoMap = std::map<std::wstring, CMetaInfo>;

}  // namespace PFS
