#include "pfs/CDataBlock.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <new>
#include <stdexcept>
#include <string>
#include <utility>

namespace PFS {

namespace {

void CheckSize(uint64_t size, const char* operation) {
    if (size == UINT32_MAX || size == UINT64_MAX)
        throw std::invalid_argument(std::string("invalid argument: pass -1 as the data size! ") +
                                    operation);
    if (size > CDataBlock::MaxSize) throw std::length_error("data block too large");
}

void CopyBytes(uint8_t* target, const void* source, size_t length) {
    if (length > 0) std::memcpy(target, source, length);
}

}  // namespace

struct CDataBlock::Storage {
    std::atomic<int> references{1};
    uint32_t size = 0;
    uint32_t capacity = 0;  // a multiple of 4
    uint8_t* data = nullptr;

    explicit Storage(uint32_t wanted) { Reserve(wanted); }
    Storage(const Storage&) = delete;
    Storage& operator=(const Storage&) = delete;
    ~Storage() { std::free(data); }

    void Reserve(uint32_t wanted) {
        if (wanted <= capacity) return;
        const uint32_t rounded = (wanted + 3) & ~uint32_t{3};
        void* moved = std::realloc(data, rounded);
        if (!moved) throw std::bad_alloc();
        data = static_cast<uint8_t*>(moved);
        capacity = rounded;
    }

    void Put(const void* bytes, size_t length) {
        CopyBytes(data + size, bytes, length);
        size += static_cast<uint32_t>(length);
    }

    bool IsShared() const { return references.load(std::memory_order_acquire) > 1; }
    Storage* Share() {
        references.fetch_add(1, std::memory_order_relaxed);
        return this;
    }
    void Release() {
        if (references.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
    }
};

CDataBlock::CDataBlock(uint32_t capacity) {
    static Storage* const empty = new Storage(0);
    CheckSize(capacity, "CDataBlock");
    m_storage = capacity == 0 ? empty->Share() : new Storage(capacity);
}

CDataBlock::CDataBlock(const void* data, size_t length) : CDataBlock() {
    Append(data, length);
}

CDataBlock::CDataBlock(const CDataBlock& other) : m_storage(other.m_storage->Share()) {}

CDataBlock& CDataBlock::operator=(const CDataBlock& other) {
    CDataBlock(other).Swap(*this);
    return *this;
}

CDataBlock::~CDataBlock() {
    m_storage->Release();
}

const uint8_t* CDataBlock::GetData() const {
    return m_storage->data;
}

uint8_t* CDataBlock::GetData() {
    Unique();
    return m_storage->data;
}

uint32_t CDataBlock::GetSize() const {
    return m_storage->size;
}

void CDataBlock::Own(uint32_t capacity, uint32_t kept) {
    if (!m_storage->IsShared()) return m_storage->Reserve(capacity);
    auto own = std::make_unique<Storage>(std::max(capacity, kept));
    own->Put(m_storage->data, kept);
    m_storage->Release();
    m_storage = own.release();
}

void CDataBlock::Unique() {
    Own(m_storage->capacity, m_storage->size);
}

void CDataBlock::Resize(size_t size) {
    CheckSize(size, "Resize");
    const auto wanted = static_cast<uint32_t>(size);
    const uint32_t kept = std::min(m_storage->size, wanted);
    Own(wanted, kept);
    if (wanted > kept) std::memset(m_storage->data + kept, 0, wanted - kept);
    m_storage->size = wanted;
}

void CDataBlock::Reserve(size_t capacity) {
    CheckSize(capacity, "Reserve");
    Own(static_cast<uint32_t>(capacity), m_storage->size);
}

void CDataBlock::Assign(const void* data, size_t length) {
    CDataBlock(data, length).Swap(*this);
}

void CDataBlock::Append(const void* data, size_t length) {
    if (length == 0) return;
    const uint64_t needed = uint64_t{m_storage->size} + length;
    if (length > MaxSize || needed > MaxSize) throw std::length_error("data block too large");
    if (!m_storage->IsShared() && needed <= m_storage->capacity) {
        m_storage->Put(data, length);
        return;
    }
    // `data` may point into the old storage, so the old storage is released last.
    auto grown = std::make_unique<Storage>(
        static_cast<uint32_t>(std::min<uint64_t>(needed + needed / 2, MaxSize)));
    grown->Put(m_storage->data, m_storage->size);
    grown->Put(data, length);
    m_storage->Release();
    m_storage = grown.release();
}

void CDataBlock::Append(const CDataBlock& other) {
    Append(other.GetData(), other.GetSize());
}

void CDataBlock::Clear(bool release) {
    if (release || m_storage->IsShared())
        CDataBlock().Swap(*this);
    else
        m_storage->size = 0;
}

bool CDataBlock::Compare(const CDataBlock& other) const {
    if (m_storage == other.m_storage) return true;
    const uint32_t size = GetSize();
    return size == other.GetSize() &&
           (size == 0 || std::memcmp(GetData(), other.GetData(), size) == 0);
}

void CDataBlock::Swap(CDataBlock& other) {
    std::swap(m_storage, other.m_storage);
}

void CDataBlock::Dump() const {
    for (uint32_t i = 0; i < GetSize(); ++i) std::printf("%02x ", GetData()[i]);
}

}  // namespace PFS
