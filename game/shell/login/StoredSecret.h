#pragma once

#include <string>

// Encrypts a secret for the settings, with a key of this installation. The result is a text of
// hexadecimal digits. The key lies in the system's key store, if there is one; otherwise in a file
// that only its owner can read. The key is made when it is first needed.
std::string EncryptSecret(const std::string& secret);  // returns an empty text when that fails
// Returns an empty text when `stored` was not encrypted by this installation.
std::string DecryptSecret(const std::string& stored);
