#pragma once

#include <cstddef>
#include <cstdint>

namespace PFS {

// A byte buffer whose copies share one storage until one of them writes.
// Copies may live on different threads; one block belongs to one thread at a time.
class CDataBlock {
public:
    static constexpr uint32_t MaxSize = 0xFFFFFFFC;

    explicit CDataBlock(uint32_t capacity = 0);
    CDataBlock(const void* data, size_t length);
    CDataBlock(const CDataBlock& other);
    CDataBlock& operator=(const CDataBlock& other);
    ~CDataBlock();

    const uint8_t* GetData() const;
    uint8_t* GetData();  // makes the storage this block's own
    uint32_t GetSize() const;
    bool empty() const { return GetSize() == 0; }

    // New bytes are zero. Sizes above MaxSize throw std::length_error, the size -1
    // std::invalid_argument.
    void Resize(size_t size);
    void Reserve(size_t capacity);
    void Assign(const void* data, size_t length);
    void Append(const void* data, size_t length);  // data may lie inside this block
    void Append(const CDataBlock& other);
    void Clear(bool release = false);

    bool Compare(const CDataBlock& other) const;
    bool operator==(const CDataBlock& other) const { return Compare(other); }
    bool operator!=(const CDataBlock& other) const { return !Compare(other); }
    void Unique();
    void Swap(CDataBlock& other);
    void Dump() const;  // in hexadecimal, to the standard output

private:
    struct Storage;

    // Makes the storage this block's own, with room for the capacity. Of shared storage the first
    // bytes are kept.
    void Own(uint32_t capacity, uint32_t kept);

    Storage* m_storage;  // never null
};

}  // namespace PFS
