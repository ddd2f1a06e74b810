#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <utility>

namespace ZERU {

// These convert between the processor's byte order and that of the wire, which has the most
// significant byte first.
inline uint16_t byteorder_16(uint16_t value) {
    return __builtin_bswap16(value);
}
inline uint32_t byteorder_32(uint32_t value) {
    return __builtin_bswap32(value);
}
inline uint64_t byteorder_64(uint64_t value) {
    return __builtin_bswap64(value);
}

// A byte buffer. Copies share one block of memory until one of them is changed. Copies may be used
// on different threads, but each buffer only on one thread at a time.
//
// Changing a buffer can make pointers into it invalid. Sizes above 2 GB throw std::length_error.
class Octets {
public:
    Octets() noexcept = default;
    explicit Octets(size_t capacity) : rep_(Rep::create(capacity)) {}
    Octets(const void* bytes, size_t count);
    template <class Byte> Octets(const Byte* first, const Byte* last)
        : Octets(first, bytesBetween(first, last)) {}
    Octets(const Octets& other) noexcept : rep_(other.rep_) { rep_->addref(); }
    Octets(Octets&& other) noexcept : rep_(std::exchange(other.rep_, &Rep::null)) {}
    ~Octets() { rep_->release(); }

    Octets& operator=(Octets other) noexcept { return swap(other); }
    Octets& swap(Octets& other) noexcept;

    // The non-const begin() and end() first copy the bytes if another buffer shares them.
    uint8_t* begin() { return unique().rep_->data(); }
    uint8_t* end() { return begin() + size(); }
    const uint8_t* begin() const { return rep_->data(); }
    const uint8_t* end() const { return begin() + size(); }
    size_t size() const { return rep_->size; }
    size_t capacity() const { return rep_->capacity; }

    Octets& unique();
    // Makes room for `count` bytes in total. The capacity grows to a power of two, and never
    // shrinks.
    Octets& reserve(size_t count);
    // Added bytes are not initialised.
    Octets& resize(size_t count);
    Octets& replace(const void* bytes, size_t count);
    Octets& clear();

    // `bytes` may point into this buffer.
    Octets& insert(const uint8_t* position, const void* bytes, size_t count);
    template <class Byte>
    Octets& insert(const uint8_t* position, const Byte* first, const Byte* last) {
        return insert(position, first, bytesBetween(first, last));
    }
    Octets& erase(const uint8_t* first, const uint8_t* last);
    Octets& erase(size_t position, size_t count);

    // Adds `count` uninitialised bytes at the end, and returns a pointer to them. The caller fills
    // them.
    uint8_t* extend(size_t count) {
        size_t before = size();
        if (rep_->shared() || count > capacity() - before) makeRoom(count);
        rep_->size = uint32_t(before + count);
        return rep_->data() + before;
    }

    bool operator==(const Octets& other) const;
    bool operator!=(const Octets& other) const { return !(*this == other); }

    // Writes the bytes in hexadecimal to the standard error stream.
    void dump() const;

private:
    // The block of memory that copies share: this header, followed by the bytes.
    struct Rep {
        uint32_t capacity;
        uint32_t size;
        std::atomic<uint32_t> holders;

        // The block of all buffers that have no memory of their own. It is never freed. It always
        // counts as shared, so that nothing is written to it.
        static Rep null;

        static Rep* create(size_t capacity);
        uint8_t* data() { return reinterpret_cast<uint8_t*>(this + 1); }
        bool shared() const { return holders.load(std::memory_order_acquire) != 1; }
        void addref() {
            if (this != &null) holders.fetch_add(1, std::memory_order_relaxed);
        }
        void release() {
            if (this != &null && holders.fetch_sub(1, std::memory_order_acq_rel) == 1) destroy();
        }
        void destroy();
    };

    static size_t bytesBetween(const void* first, const void* last) {
        return size_t(static_cast<const uint8_t*>(last) - static_cast<const uint8_t*>(first));
    }
    void makeRoom(size_t more);
    void moveTo(Rep* fresh);

    Rep* rep_ = &Rep::null;
};

}  // namespace ZERU
