// Encrypts with the key store of the phone's system. The key never leaves this store, so only the
// same phone can decrypt the result.
#pragma once

#include <string>

namespace platform {

// False where Java has no key store, as on the desktop.
bool hasKeyStore();
// Makes a new key when the stored one is missing or does not work. Empty when the store refuses.
std::string encryptInKeyStore(const std::string& secret);
// Empty when the text cannot be decrypted, as after a new key has replaced the one that encrypted
// it.
std::string decryptInKeyStore(const std::string& box);

}  // namespace platform
