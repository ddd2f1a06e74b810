#pragma once

#include <cstdint>
#include <memory>

#include "pfs/CDataBlock.h"

namespace PFS {

// The bytes behind an image: a memory block, or a mapped file or piece of one.
class CAbstactImageImplement {
public:
    virtual ~CAbstactImageImplement() = default;
    virtual const uint8_t* GetData() const = 0;
    virtual uint64_t GetSize() const = 0;
};

// A whole file's bytes. Copies share them, across threads too; empty when there is no file.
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
