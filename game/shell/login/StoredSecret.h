#pragma once

#include <string>

// Encrypts a secret for the settings, with a key of this installation. The result is a text of
// hexadecimal digits. The key lies in the system's key store, if there is one; otherwise in a file
// that only its owner can read. It is made when it is first needed.
std::string EncryptSecret(const std::string& secret);  // empty without a key
std::string DecryptSecret(const std::string& stored);  // empty for a text that was not made here
