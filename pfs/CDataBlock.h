#pragma once

#include <cstddef>
#include <cstdint>

namespace PFS {

// A byte buffer. Copies share one storage until one of them is changed. Threads may use different
// copies at the same time. A single block must not be changed while another thread uses it.
class CDataBlock {
public:
    static constexpr uint32_t MaxSize = 0xFFFFFFFC;

    explicit CDataBlock(uint32_t capacity = 0);
    CDataBlock(const void* data, size_t length);
    CDataBlock(const CDataBlock& other);
    CDataBlock& operator=(const CDataBlock& other);
    ~CDataBlock();

    const uint8_t* GetData() const;
    uint8_t* GetData();  // copies shared storage first, since the caller may write
    uint32_t GetSize() const;
    bool empty() const { return GetSize() == 0; }

    // Resize fills added bytes with zeros. A size above MaxSize throws std::length_error. In Resize
    // and Reserve, a size of -1 throws std::invalid_argument instead.
    void Resize(size_t size);
    void Reserve(size_t capacity);
    void Assign(const void* data, size_t length);
    void Append(const void* data, size_t length);  // `data` may point into this block
    void Append(const CDataBlock& other);
    void Clear(bool release = false);

    bool Compare(const CDataBlock& other) const;
    bool operator==(const CDataBlock& other) const { return Compare(other); }
    bool operator!=(const CDataBlock& other) const { return !Compare(other); }
    void Unique();
    void Swap(CDataBlock& other);
    void Dump() const;  // prints the bytes in hexadecimal to the standard output

private:
    struct Storage;

    // Makes sure that no other block shares the storage, and that it has room for `capacity` bytes.
    // If it was shared, the first `kept` bytes are copied.
    void Own(uint32_t capacity, uint32_t kept);

    Storage* m_storage;  // never null
};

}  // namespace PFS
