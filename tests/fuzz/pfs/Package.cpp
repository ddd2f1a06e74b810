// Reads packages: their directory, every entry, and the whole package as a writable mount would
// read it.
#include "pfs/zip/Packer.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    PFS::CheckPackage(PFS::CImageData(PFS::CDataBlock(data, size)));
    return 0;
}
