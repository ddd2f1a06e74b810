#pragma once

#include <string>

// The secret as it may lie in the settings: encrypted with a key of this installation, in
// hexadecimal digits. A phone keeps the key in its system's key store; elsewhere it lies in a file
// that only its owner can read. It is made when it is first needed.
std::string EncryptSecret(const std::string& secret);  // empty without a key
std::string DecryptSecret(const std::string& stored);  // empty for what was not made here
