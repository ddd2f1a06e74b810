#pragma once

#include <cstddef>
#include <cstdint>

#include "pfs/CImageData.h"

namespace Vendrake {

// The bytes of a file or record. Copies share the bytes, and may be used on different threads.
// insert() does not change the copies.
class XBuffer {
public:
    XBuffer() = default;
    XBuffer(const void* bytes, size_t count) : image_(PFS::CDataBlock(bytes, count)) {}
    explicit XBuffer(PFS::CImageData file) : image_(std::move(file)) {}

    const uint8_t* constbegin() const { return image_.GetData(); }
    const uint8_t* constend() const { return constbegin() + size(); }
    size_t size() const { return image_.GetSize(); }
    bool empty() const { return size() == 0; }

    // Inserts bytes at a position between constbegin() and constend(). This copies the whole
    // buffer; to append many pieces, use XOStream.
    void insert(const uint8_t* place, const void* bytes, size_t count);

private:
    PFS::CImageData image_;
};

}  // namespace Vendrake
