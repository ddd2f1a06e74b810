#include "net/CLogin.h"

#include <cstring>

#include "net/Security.h"

namespace LOGINBASE {
namespace {

Octets joined(const std::string& text, const void* bytes, size_t count) {
    Octets all(text.size() + count);
    all.insert(all.end(), text.data(), text.size());
    return all.insert(all.end(), bytes, count);
}

Octets hmac(const Octets& key, Octets bytes) {
    ZERU::HMAC_MD5Hash hash;
    hash.SetParameter(key);
    hash.Update(bytes);
    hash.Final(bytes);
    return bytes;
}

}  // namespace

void wipe(std::string& secret) {
    explicit_bzero(secret.data(), secret.size());
    secret.clear();
}

void CLogin::forget() {
    wipe(user_);
    wipe(password_);
}

Octets CLogin::MakePassword() const {
    return ZERU::MD5Hash::Digest(joined(user_, password_.data(), password_.size()));
}

Octets CLogin::answer(const Octets& nonce) const {
    return hmac(MakePassword(), nonce);
}

Octets CLogin::GenerateKeyByPassword(const Octets& nonce) const {
    return hmac(MakePassword(), joined(user_, nonce.begin(), nonce.size()));
}

Octets CLogin::RandomNonce() {
    Octets nonce;
    ZERU::Random().Update(nonce.resize(NONCE_SIZE));
    return nonce;
}

}  // namespace LOGINBASE
