/*
 * Derives the login answer and the keys from a name and password. Both use the MD5 digest of name
 * and password as the HMAC key, and differ in the text that goes before the nonce.
 */
#include "net/CLogin.h"

#include "net/Security.h"
#include "net/Wipe.h"

namespace LOGINBASE {
namespace {

Octets hmac(const Octets& key, const std::string& text, const Octets& nonce) {
    RAVUDARED::HMAC_MD5Hash hash;
    hash.SetParameter(key.begin(), key.size());
    hash.Update(text.data(), text.size());
    hash.Update(nonce.begin(), nonce.size());
    return {hash.Final(), MD5_DIGEST_LENGTH};
}

}  // namespace

void wipe(std::string& secret) {
    // The overwrite must come first, since clear() alone may leave the characters in memory.
    ZERU::wipe(secret.data(), secret.size());
    secret.clear();
}

// Answers and keys must be calculated before this, since they read both texts.
void CLogin::forget() {
    wipe(user_);
    wipe(password_);
}

Octets CLogin::MakePassword() const {
    RAVUDARED::MD5Hash hash;
    hash.Update(user_.data(), user_.size());
    hash.Update(password_.data(), password_.size());
    return {hash.Final(), MD5_DIGEST_LENGTH};
}

Octets CLogin::answer(const Octets& nonce) const {
    return hmac(MakePassword(), "", nonce);
}

Octets CLogin::GenerateKeyByPassword(const Octets& nonce) const {
    return hmac(MakePassword(), user_, nonce);
}

Octets CLogin::RandomUpdate() {
    Octets nonce;
    ZERU::Random().Update(nonce.resize(NONCE_SIZE));
    return nonce;
}

}  // namespace LOGINBASE
