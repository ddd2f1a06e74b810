// Encrypts with the key store of the phone's system. The key never leaves this store, so only the
// same phone can decrypt the result.
#pragma once

#include <string>

namespace platform {

// False where Java has no key store, as on the desktop.
bool hasKeyStore();
// Makes a new key when there is none or the old one is lost. Empty when the store refuses.
std::string encryptInKeyStore(const std::string& secret);
// Empty when the text was encrypted with another key than the store has now.
std::string decryptInKeyStore(const std::string& box);

}  // namespace platform
