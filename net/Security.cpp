#include "net/Security.h"

#include <fstream>
#include <numeric>
#include <stdexcept>

namespace ZERU {
namespace {

template <class T> std::unique_ptr<Security> make() {
    return std::make_unique<T>();
}

constexpr std::unique_ptr<Security> (*MAKERS[])() = {
    make<Random>,
    make<NullSecurity>,
    make<ARCFourSecurity>,
    make<MD5Hash>,
    make<HMAC_MD5Hash>,
    make<CompressARCFourSecurity>,
    make<DecompressARCFourSecurity>,
    make<SHA1Hash>,
};

}  // namespace

std::unique_ptr<Security> Security::Create(uint32_t type) {
    return type < std::size(MAKERS) ? MAKERS[type]() : nullptr;
}

// Reads /dev/urandom, since older phones lack getrandom().
void Random::Update(Octets& bytes) {
    std::ifstream source;
    source.rdbuf()->pubsetbuf(nullptr, 0);  // no buffer that would keep a copy of the bytes
    source.open("/dev/urandom", std::ios::binary);
    if (!source.read(reinterpret_cast<char*>(bytes.begin()), std::streamsize(bytes.size())))
        throw std::runtime_error("no random bytes");
}

void ARCFourSecurity::SetParameter(const Octets& key) {
    std::iota(permutation_.begin(), permutation_.end(), uint8_t(0));
    uint8_t j = 0;
    for (size_t n = 0; n < permutation_.size(); ++n) {
        j = uint8_t(j + permutation_[n] + key.begin()[n % key.size()]);
        std::swap(permutation_[n], permutation_[j]);
    }
    i_ = j_ = 0;
}

void ARCFourSecurity::Update(Octets& bytes) {
    uint8_t* s = permutation_.data();
    uint8_t i = uint8_t(i_ + 1);
    uint8_t j = j_;
    uint8_t a = s[i];
    // The next entry of the permutation is read before the swap, and again only if the swap has
    // changed it. That is faster: otherwise each step would have to wait until the previous one has
    // written its entries.
    auto keyByte = [&] {
        j = uint8_t(j + a);
        uint8_t next = uint8_t(i + 1);
        uint8_t nextA = s[next];
        uint8_t b = s[j];
        s[j] = a;
        s[i] = b;
        if (next == j) nextA = s[next];
        uint8_t key = s[uint8_t(a + b)];
        a = nextA;
        i = next;
        return key;
    };

    constexpr int UNROLLED = 8;
    uint8_t* at = bytes.begin();
    uint8_t* end = bytes.end();
    for (; end - at >= UNROLLED; at += UNROLLED) {
        for (int n = 0; n < UNROLLED; ++n) at[n] ^= keyByte();
    }
    while (at < end) *at++ ^= keyByte();
    i_ = uint8_t(i - 1);
    j_ = j;
}

void MD5Hash::Update(const void* bytes, size_t count) {
    MD5Update(&state_, static_cast<const uint8_t*>(bytes), count);
}

void MD5Hash::Final(Octets& digest) {
    MD5Final(digest.resize(MD5_DIGEST_LENGTH).begin(), &state_);
}

Octets MD5Hash::Digest(const Octets& bytes) {
    MD5Hash hash;
    hash.Update(bytes.begin(), bytes.size());
    Octets digest;
    hash.Final(digest);
    return digest;
}

void HMAC_MD5Hash::SetParameter(const Octets& key) {
    const Octets short_key = key.size() > MD5_BLOCK_LENGTH ? MD5Hash::Digest(key) : key;
    uint8_t inner[MD5_BLOCK_LENGTH];
    uint8_t outer[MD5_BLOCK_LENGTH];
    for (size_t n = 0; n < MD5_BLOCK_LENGTH; ++n) {
        uint8_t byte = n < short_key.size() ? short_key.begin()[n] : 0;
        inner[n] = byte ^ 0x36;
        outer[n] = byte ^ 0x5C;
    }
    inner_ = outer_ = MD5Hash();
    inner_.Update(inner, sizeof inner);
    outer_.Update(outer, sizeof outer);
}

void HMAC_MD5Hash::Final(Octets& digest) {
    inner_.Final(digest);
    outer_.Update(digest);
    outer_.Final(digest);
}

void SHA1Hash::Update(Octets& bytes) {
    SHA1Update(&state_, std::as_const(bytes).begin(), bytes.size());
}

void SHA1Hash::Final(Octets& digest) {
    SHA1Final(digest.resize(SHA1_DIGEST_LENGTH).begin(), &state_);
}

Octets SHA1Hash::Digest(const Octets& bytes) {
    Octets result = bytes;
    SHA1Hash hash;
    hash.Update(result);
    hash.Final(result);
    return result;
}

void CompressARCFourSecurity::Update(Octets& bytes) {
    compress_.Final(bytes);
    cipher_.Update(bytes);
}

void DecompressARCFourSecurity::Update(Octets& bytes) {
    cipher_.Update(bytes);
    decompress_.Update(bytes);
}

}  // namespace ZERU
