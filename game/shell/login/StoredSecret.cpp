#include "game/shell/login/StoredSecret.h"

#include <fcntl.h>
#include <sodium.h>
#include <unistd.h>

#include <array>
#include <optional>

#include "platform/KeyStore.h"
#include "util/CFileUtil.h"

namespace {

using Key = std::array<unsigned char, crypto_secretbox_KEYBYTES>;

constexpr size_t NonceSize = crypto_secretbox_NONCEBYTES;
constexpr size_t Overhead = NonceSize + crypto_secretbox_MACBYTES;

std::string KeyFile() {
    return CFileUtil::GetDocDir() + "/secret.key";
}

std::optional<Key> ReadKey() {
    Key key;
    const int file = open(KeyFile().c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return std::nullopt;
    const bool isWhole = read(file, key.data(), key.size()) == ssize_t(key.size());
    close(file);
    return isWhole ? std::optional(key) : std::nullopt;
}

// Stores a new key in a new file. A damaged key file is deleted first, because its permissions may
// let others read the key.
std::optional<Key> MakeKey() {
    Key key;
    crypto_secretbox_keygen(key.data());
    unlink(KeyFile().c_str());
    const int file = open(KeyFile().c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0) return std::nullopt;
    const bool isWhole = write(file, key.data(), key.size()) == ssize_t(key.size());
    close(file);
    return isWhole ? std::optional(key) : std::nullopt;
}

unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}

// Returns the nonce, followed by the encrypted secret. Returns an empty text without a key.
std::string EncryptWithFile(const std::string& secret) {
    std::optional<Key> key = ReadKey();
    if (!key) key = MakeKey();
    if (!key) return {};
    std::string box(Overhead + secret.size(), '\0');
    randombytes_buf(box.data(), NonceSize);
    crypto_secretbox_easy(Bytes(box) + NonceSize,
                          reinterpret_cast<const unsigned char*>(secret.data()), secret.size(),
                          Bytes(box), key->data());
    return box;
}

std::string DecryptWithFile(std::string box) {
    const std::optional<Key> key = ReadKey();
    if (!key || box.size() <= Overhead) return {};
    std::string secret(box.size() - Overhead, '\0');
    const bool isOurs =
        crypto_secretbox_open_easy(Bytes(secret), Bytes(box) + NonceSize, box.size() - NonceSize,
                                   Bytes(box), key->data()) == 0;
    return isOurs ? secret : std::string();
}

}  // namespace

std::string EncryptSecret(const std::string& secret) {
    if (secret.empty() || sodium_init() < 0) return {};
    std::string box;
    if (platform::hasKeyStore()) {
        unlink(KeyFile().c_str());  // with a key store, the key file is not needed
        box = platform::encryptInKeyStore(secret);
    } else {
        box = EncryptWithFile(secret);
    }
    std::string digits(box.size() * 2 + 1, '\0');
    sodium_bin2hex(digits.data(), digits.size(), Bytes(box), box.size());
    digits.pop_back();
    return digits;
}

std::string DecryptSecret(const std::string& stored) {
    std::string box(stored.size() / 2, '\0');
    size_t size = 0;
    if (sodium_init() < 0 || sodium_hex2bin(Bytes(box), box.size(), stored.data(), stored.size(),
                                            nullptr, &size, nullptr) != 0)
        return {};
    box.resize(size);
    const std::string secret = platform::decryptInKeyStore(box);
    return secret.empty() ? DecryptWithFile(box) : secret;
}
