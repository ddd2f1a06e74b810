#pragma once

#include <string>

#include "net/Octets.h"

namespace LOGINBASE {

using ZERU::Octets;

// Overwrites a secret before it is let go.
void wipe(std::string& secret);

// An account's credentials, and what the login derives from them. The client and the server each
// have one, and so come to the same answers and keys.
class CLogin {
public:
    static constexpr size_t NONCE_SIZE = 16;

    CLogin(const std::string& user, const std::string& password)
        : user_(user), password_(password) {}
    ~CLogin() { forget(); }

    const std::string& user() const { return user_; }
    const std::string& password() const { return password_; }
    void forget();

    // The answer to a challenge with this nonce.
    Octets answer(const Octets& nonce) const;
    // The key of the stream towards the side that chose the nonce.
    Octets GenerateKeyByPassword(const Octets& nonce) const;
    // Throws when the system has no random bytes.
    static Octets RandomUpdate();

private:
    Octets MakePassword() const;

    std::string user_;
    std::string password_;
};

}  // namespace LOGINBASE
