/*
 * Inserts by joining the head, the new bytes and the tail in a new block.
 */
#include "engine/core/XBuffer.h"

namespace Vendrake {

void XBuffer::insert(const uint8_t* place, const void* bytes, size_t count) {
    PFS::CDataBlock joined;
    joined.Reserve(size() + count);
    joined.Append(constbegin(), place - constbegin());
    joined.Append(bytes, count);
    joined.Append(place, constend() - place);
    // Replaced last, since `place` points into the old image.
    image_ = PFS::CImageData(joined);
}

}  // namespace Vendrake
