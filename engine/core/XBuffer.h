#pragma once

#include <cstddef>
#include <cstdint>

#include "pfs/CImageData.h"

namespace Vendrake {

// The bytes of a file or record. Nobody changes them, so copies share them, across threads too.
class XBuffer {
public:
    XBuffer() = default;
    XBuffer(const void* bytes, size_t count) : image_(PFS::CDataBlock(bytes, count)) {}
    explicit XBuffer(PFS::CImageData file) : image_(std::move(file)) {}

    const uint8_t* constbegin() const { return image_.GetData(); }
    const uint8_t* constend() const { return constbegin() + size(); }
    size_t size() const { return image_.GetSize(); }
    bool empty() const { return size() == 0; }

private:
    PFS::CImageData image_;
};

}  // namespace Vendrake
