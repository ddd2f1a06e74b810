#include "game/shell/login/StoredSecret.h"

#include <fcntl.h>
#include <sodium.h>
#include <unistd.h>

#include <array>
#include <optional>

#include "util/CFileUtil.h"

namespace {

using Key = std::array<unsigned char, crypto_secretbox_KEYBYTES>;

constexpr size_t NonceSize = crypto_secretbox_NONCEBYTES;
constexpr size_t Overhead = NonceSize + crypto_secretbox_MACBYTES;

std::optional<Key> ReadKey(const std::string& path) {
    Key key;
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return std::nullopt;
    const bool isWhole = read(file, key.data(), key.size()) == ssize_t(key.size());
    close(file);
    return isWhole ? std::optional(key) : std::nullopt;
}

std::optional<Key> MakeKey(const std::string& path) {
    Key key;
    crypto_secretbox_keygen(key.data());
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return std::nullopt;
    const bool isWhole = write(file, key.data(), key.size()) == ssize_t(key.size());
    close(file);
    return isWhole ? std::optional(key) : std::nullopt;
}

std::optional<Key> GetKey() {
    if (sodium_init() < 0) return std::nullopt;
    const std::string path = CFileUtil::GetDocDir() + "/secret.key";
    if (auto key = ReadKey(path)) return key;
    return MakeKey(path);
}

unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}

}  // namespace

// The nonce, then what it encrypts.
std::string EncryptSecret(const std::string& secret) {
    const std::optional<Key> key = GetKey();
    if (!key || secret.empty()) return {};
    std::string box(Overhead + secret.size(), '\0');
    randombytes_buf(box.data(), NonceSize);
    crypto_secretbox_easy(Bytes(box) + NonceSize,
                          reinterpret_cast<const unsigned char*>(secret.data()), secret.size(),
                          Bytes(box), key->data());
    std::string digits(box.size() * 2 + 1, '\0');
    sodium_bin2hex(digits.data(), digits.size(), Bytes(box), box.size());
    digits.pop_back();
    return digits;
}

std::string DecryptSecret(const std::string& stored) {
    std::string box(stored.size() / 2, '\0');
    size_t size = 0;
    const std::optional<Key> key = GetKey();
    if (!key ||
        sodium_hex2bin(Bytes(box), box.size(), stored.data(), stored.size(), nullptr, &size,
                       nullptr) != 0 ||
        size <= Overhead)
        return {};
    std::string secret(size - Overhead, '\0');
    const bool isOurs = crypto_secretbox_open_easy(Bytes(secret), Bytes(box) + NonceSize,
                                                   size - NonceSize, Bytes(box), key->data()) == 0;
    return isOurs ? secret : std::string();
}
