// The key store of the phone's system: what it encrypts for the game opens only on this phone,
// since its key never leaves it.
#pragma once

#include <string>

namespace platform {

// False where Java has none, as on the desktop.
bool hasKeyStore();
// Empty when the store refuses. A key that is lost or not there yet is made anew.
std::string encryptInKeyStore(const std::string& secret);
// Empty for what was not encrypted with the key that the store has now.
std::string decryptInKeyStore(const std::string& box);

}  // namespace platform
