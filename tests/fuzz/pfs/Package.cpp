// Checks packages with any content: their directory, and the names, headers and data of the
// entries.
#include "pfs/zip/Packer.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    PFS::CheckPackage(PFS::CImageData(PFS::CDataBlock(data, size)));
    return 0;
}
