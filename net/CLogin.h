#pragma once

#include <string>

#include "net/Octets.h"

namespace LOGINBASE {

using ZERU::Octets;

// Overwrites a secret text, and empties it.
void wipe(std::string& secret);

// The name and password of an account. Calculates from them the answer to the server's challenge,
// and the encryption keys. The server's side calculates the same keys with an object of its own.
class CLogin {
public:
    static constexpr size_t NONCE_SIZE = 16;

    CLogin(const std::string& user, const std::string& password)
        : user_(user), password_(password) {}
    ~CLogin() { forget(); }

    const std::string& user() const { return user_; }
    const std::string& password() const { return password_; }
    void forget();

    // Returns the answer to a challenge that contains this nonce.
    Octets answer(const Octets& nonce) const;
    // Returns the encryption key for the data that is sent to the side that chose the nonce.
    Octets GenerateKeyByPassword(const Octets& nonce) const;
    // Returns a new random nonce. Throws when the system has no random source.
    static Octets RandomUpdate();

private:
    Octets MakePassword() const;

    std::string user_;
    std::string password_;
};

}  // namespace LOGINBASE
