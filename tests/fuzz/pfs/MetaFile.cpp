// files.meta: what can be read can also be written, and then has as many entries as before.
#include "pfs/meta/CMetaFile.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    PFS::CMetaInfoMap infos, again;
    if (!PFS::CMetaDataRead::DoRead(PFS::CDataBlock(data, size), infos)) return 0;
    PFS::CDataBlock written;
    PFS::CMetaDataWrite::DoWriteByVersion(written, infos, PFS::FilesMeta11);
    PFS::CMetaDataRead::DoRead(written, again);
    if (again.size() != infos.size()) __builtin_trap();
    return 0;
}
