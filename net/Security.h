// Transforms for the bytes of a connection, and hash functions. The game servers require MD5 and
// RC4.
#pragma once

#include <md5.h>
#include <sha1.h>

#include <array>
#include <memory>

#include "net/Compress.h"
#include "net/Octets.h"

namespace ZERU {

class Security {
public:
    enum Type : uint32_t {
        RANDOM,
        NONE,
        ARCFOUR,
        MD5,
        HMAC_MD5,
        COMPRESS_ARCFOUR,
        DECOMPRESS_ARCFOUR,
        SHA1,
    };

    virtual ~Security() = default;
    virtual void SetParameter(const Octets&) {}
    // Transforms the bytes in place. A hash function only reads them.
    virtual void Update(Octets& bytes) = 0;
    // A hash function replaces the bytes with its result. All other classes do nothing here.
    virtual void Final(Octets&) {}
    // Returns an independent copy in the same state.
    virtual std::unique_ptr<Security> Clone() const = 0;

    // Returns null for an unknown type.
    static std::unique_ptr<Security> Create(uint32_t type);
};

template <class Self> class SecurityOf : public Security {
public:
    std::unique_ptr<Security> Clone() const override {
        return std::make_unique<Self>(static_cast<const Self&>(*this));
    }
};

// Fills the buffer with random bytes from the system. Throws when the system has no random source.
class Random final : public SecurityOf<Random> {
public:
    void Update(Octets& bytes) override;
};

class NullSecurity final : public SecurityOf<NullSecurity> {
public:
    void Update(Octets&) override {}
};

class ARCFourSecurity final : public SecurityOf<ARCFourSecurity> {
public:
    // The key must not be empty.
    void SetParameter(const Octets& key) override;
    void Update(Octets& bytes) override;

private:
    std::array<uint8_t, 256> permutation_{};
    uint8_t i_ = 0;
    uint8_t j_ = 0;
};

class MD5Hash final : public SecurityOf<MD5Hash> {
public:
    MD5Hash() { MD5Init(&state_); }
    void Update(Octets& bytes) override { Update(bytes.begin(), bytes.size()); }
    void Update(const void* bytes, size_t count);
    void Final(Octets& digest) override;
    static Octets Digest(const Octets& bytes);

private:
    MD5_CTX state_;
};

class HMAC_MD5Hash final : public SecurityOf<HMAC_MD5Hash> {
public:
    void SetParameter(const Octets& key) override;
    void Update(Octets& bytes) override { inner_.Update(bytes); }
    void Update(const void* bytes, size_t count) { inner_.Update(bytes, count); }
    void Final(Octets& digest) override;

private:
    MD5Hash inner_;
    MD5Hash outer_;
};

class SHA1Hash final : public SecurityOf<SHA1Hash> {
public:
    SHA1Hash() { SHA1Init(&state_); }
    void Update(Octets& bytes) override;
    void Final(Octets& digest) override;
    static Octets Digest(const Octets& bytes);

private:
    SHA1_CTX state_;
};

// The transform for the data that a server sends. Each Update() compresses and then encrypts all
// its bytes, so that the client can decode them without waiting for the next ones.
class CompressARCFourSecurity final : public SecurityOf<CompressARCFourSecurity> {
public:
    void SetParameter(const Octets& key) override { cipher_.SetParameter(key); }
    void Update(Octets& bytes) override;

private:
    ARCFourSecurity cipher_;
    Compress compress_;
};

// Reverses CompressARCFourSecurity. Throws on a code that cannot occur.
class DecompressARCFourSecurity final : public SecurityOf<DecompressARCFourSecurity> {
public:
    void SetParameter(const Octets& key) override { cipher_.SetParameter(key); }
    void Update(Octets& bytes) override;

private:
    ARCFourSecurity cipher_;
    Decompress decompress_;
};

}  // namespace ZERU

// MD5 and HMAC-MD5 for bytes that are not in an Octets. The result of Final has 16 bytes, and is
// valid as long as the object exists.
namespace RAVUDARED {

class MD5Hash {
public:
    void Update(const void* bytes, size_t count) { hash_.Update(bytes, count); }
    const uint8_t* Final() {
        hash_.Final(result_);
        return result_.begin();
    }

private:
    ZERU::MD5Hash hash_;
    ZERU::Octets result_;
};

class HMAC_MD5Hash {
public:
    void SetParameter(const void* key, size_t count) { hash_.SetParameter({key, count}); }
    void Update(const void* bytes, size_t count) { hash_.Update(bytes, count); }
    const uint8_t* Final() {
        hash_.Final(result_);
        return result_.begin();
    }

private:
    ZERU::HMAC_MD5Hash hash_;
    ZERU::Octets result_;
};

}  // namespace RAVUDARED
