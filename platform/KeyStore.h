// Encrypts with the key store of the phone's system. The key never leaves this store, so only the
// same phone can decrypt the result.
#pragma once

#include <string>

namespace platform {

// False where Java has no key store, as on the desktop.
bool hasKeyStore();
// Makes a new key when the stored one is missing or does not work. Returns an empty text when the
// store refuses.
std::string encryptInKeyStore(const std::string& secret);
// Returns an empty text when `box` cannot be decrypted, for example because a new key has replaced
// the one that encrypted it.
std::string decryptInKeyStore(const std::string& box);

}  // namespace platform
