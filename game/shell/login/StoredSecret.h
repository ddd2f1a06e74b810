#pragma once

#include <string>

// Secrets as they may lie in the settings: encrypted with a key of this installation, in
// hexadecimal digits. The key is made when it is first needed, in a file that only its owner can
// read.
std::string EncryptSecret(const std::string& secret);  // empty without a key
std::string DecryptSecret(const std::string& stored);  // empty for what was not made here
