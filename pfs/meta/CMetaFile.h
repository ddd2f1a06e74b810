// files.meta: what a mount knows of its files, as a header of 16 bytes and a deflate stream of
// records in the order of their names. Failures give false and the last error.
#pragma once

#include "pfs/CBaseFile.h"
#include "pfs/meta/CMetaInfo.h"

namespace PFS {

constexpr uint16_t FilesMeta10 = 0x0100;
constexpr uint16_t FilesMeta11 = 0x0101;  // with the size and hash of the coded form

// The four letters of a coder, as a record's tsid holds them.
constexpr uint32_t MakeTSID(const char (&letters)[5]) {
    uint32_t tsid = 0;
    for (int i = 3; i >= 0; --i) tsid = tsid << 8 | static_cast<uint8_t>(letters[i]);
    return tsid;
}

class CMetaFileRead {
public:
    static bool DoRead(CBaseFile& file, CMetaInfoMap& infos);
};

class CMetaDataRead {
public:
    static bool DoRead(const CDataBlock& data, CMetaInfoMap& infos);
};

class CMetaFileWrite {
public:
    static bool DoWriteByVersion(CBaseFile& file, const CMetaInfoMap& infos, uint16_t version);
    static bool DoWrite(CBaseFile& file, const CMetaInfoMap& infos) {
        return DoWriteByVersion(file, infos, FilesMeta10);
    }
};

// Appends to the block.
class CMetaDataWrite {
public:
    static bool DoWriteByVersion(CDataBlock& data, const CMetaInfoMap& infos, uint16_t version);
    static bool DoWrite(CDataBlock& data, const CMetaInfoMap& infos) {
        return DoWriteByVersion(data, infos, FilesMeta10);
    }
};

}  // namespace PFS
