#include "net/Octets.h"

#include <cstdio>
#include <cstring>
#include <new>
#include <stdexcept>

#include "net/Wipe.h"

namespace ZERU {
namespace {

constexpr size_t MAX_SIZE = 0x7FFFFFFF;

// Returns the smallest power of two that is at least `count` and at least 16.
size_t frob_size(size_t count) {
    if (count > MAX_SIZE) throw std::length_error("Octets");
    size_t rounded = 16;
    while (rounded < count) rounded *= 2;
    return rounded;
}

}  // namespace

Octets::Rep Octets::Rep::null{0, 0, {2}};

Octets::Rep* Octets::Rep::create(size_t capacity) {
    if (capacity > MAX_SIZE + 1) throw std::length_error("Octets");
    return new (::operator new(sizeof(Rep) + capacity)) Rep{uint32_t(capacity), 0, {1}};
}

// Buffers may contain passwords and keys, so their memory is overwritten before it is freed.
void Octets::Rep::destroy() {
    wipe(data(), capacity);
    ::operator delete(this);
}

Octets::Octets(const void* bytes, size_t count) {
    if (count == 0) return;
    rep_ = Rep::create(count);
    std::memcpy(extend(count), bytes, count);
}

Octets& Octets::swap(Octets& other) noexcept {
    std::swap(rep_, other.rep_);
    return *this;
}

void Octets::moveTo(Rep* fresh) {
    std::memcpy(fresh->data(), rep_->data(), size());
    fresh->size = rep_->size;
    rep_->release();
    rep_ = fresh;
}

Octets& Octets::unique() {
    if (rep_->shared()) moveTo(Rep::create(capacity()));
    return *this;
}

Octets& Octets::reserve(size_t count) {
    if (count <= capacity()) return unique();
    moveTo(Rep::create(frob_size(count)));
    return *this;
}

void Octets::makeRoom(size_t more) {
    if (more > MAX_SIZE) throw std::length_error("Octets");
    reserve(size() + more);
}

Octets& Octets::resize(size_t count) {
    reserve(count);
    rep_->size = uint32_t(count);
    return *this;
}

Octets& Octets::replace(const void* bytes, size_t count) {
    if (count == 0) return clear();
    const bool fits = count <= capacity();
    Rep* const target =
        fits && !rep_->shared() ? rep_ : Rep::create(fits ? capacity() : frob_size(count));
    std::memmove(target->data(), bytes, count);  // not memcpy: `bytes` may point into this block
    target->size = uint32_t(count);
    if (target != rep_) std::exchange(rep_, target)->release();
    return *this;
}

Octets& Octets::clear() {
    if (size() == 0) return *this;
    if (rep_->shared()) return *this = Octets(capacity());
    rep_->size = 0;
    return *this;
}

Octets& Octets::insert(const uint8_t* position, const void* bytes, size_t count) {
    if (count == 0) return *this;
    size_t offset = size_t(position - rep_->data());
    size_t tail = size() - offset;
    bool ownBytes = bytes >= rep_->data() && bytes < rep_->data() + size();
    const Octets source = ownBytes ? *this : Octets();  // this copy keeps `bytes` valid
    extend(count);
    uint8_t* gap = rep_->data() + offset;
    std::memmove(gap + count, gap, tail);
    std::memcpy(gap, bytes, count);
    return *this;
}

Octets& Octets::erase(const uint8_t* first, const uint8_t* last) {
    return erase(size_t(first - rep_->data()), size_t(last - first));
}

Octets& Octets::erase(size_t position, size_t count) {
    if (count == 0) return *this;
    uint8_t* first = begin() + position;
    std::memmove(first, first + count, size() - position - count);
    rep_->size -= uint32_t(count);
    return *this;
}

bool Octets::operator==(const Octets& other) const {
    return size() == other.size() && std::memcmp(begin(), other.begin(), size()) == 0;
}

void Octets::dump() const {
    for (uint8_t byte : *this) std::fprintf(stderr, "%02x ", byte);
    std::fputc('\n', stderr);
}

}  // namespace ZERU
