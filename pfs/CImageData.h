#pragma once

#include <cstdint>
#include <memory>

#include "pfs/CDataBlock.h"

namespace PFS {

// The memory with the bytes of a CImageData, such as a data block or a mapped file.
class CAbstactImageImplement {
public:
    virtual ~CAbstactImageImplement() = default;
    virtual const uint8_t* GetData() const = 0;
    virtual uint64_t GetSize() const = 0;
};

// The bytes of a whole file, for reading. Copies share the bytes, and several threads may read
// them. A default-constructed image has no bytes and converts to false.
class CImageData {
public:
    CImageData() = default;
    explicit CImageData(std::shared_ptr<CAbstactImageImplement> body) : m_body(std::move(body)) {}
    explicit CImageData(const CDataBlock& block);

    const uint8_t* GetData() const { return m_body ? m_body->GetData() : nullptr; }
    uint64_t GetSize() const { return m_body ? m_body->GetSize() : 0; }
    explicit operator bool() const { return m_body != nullptr; }

private:
    std::shared_ptr<CAbstactImageImplement> m_body;
};

}  // namespace PFS
