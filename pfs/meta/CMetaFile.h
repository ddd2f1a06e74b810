// Reads and writes files.meta, which stores the meta information of a mount's files. It has a
// header of 16 bytes and a deflate stream of records, sorted by name. Functions return false on
// failure, and usually set the last error.
#pragma once

#include "pfs/CBaseFile.h"
#include "pfs/meta/CMetaInfo.h"

namespace PFS {

constexpr uint16_t FilesMeta10 = 0x0100;
constexpr uint16_t FilesMeta11 = 0x0101;  // unlike version 1.0, can store fileSize2 and fileHash2

// Packs the four letters of a coder's name into a number, as a record's tsid stores them.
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

// Both functions append to `data`.
class CMetaDataWrite {
public:
    static bool DoWriteByVersion(CDataBlock& data, const CMetaInfoMap& infos, uint16_t version);
    static bool DoWrite(CDataBlock& data, const CMetaInfoMap& infos) {
        return DoWriteByVersion(data, infos, FilesMeta10);
    }
};

}  // namespace PFS
