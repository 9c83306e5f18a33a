/*
 * Keeps one random secret in a file and derives the players' keys from it with HMAC, so the same
 * kind, player and number give the same key again after a restart, and another number gives a new
 * one. The free functions draw random values, hash texts and compare hashes.
 */
#include "server/base/Secrets.h"

#include <openssl/crypto.h>
#include <openssl/hmac.h>
#include <openssl/sha.h>

#include "core/Error.h"
#include "core/io/Crypto.h"
#include "engine/res/Resources.h"

namespace server {
namespace {
constexpr size_t secretBytes = 32;

// A disk that failed may have left nothing but zeros.
bool IsSecret(std::string_view text) {
    return text.size() == 2 * secretBytes &&
           text.find_first_not_of("0123456789abcdefABCDEF") == text.npos &&
           text.find_first_not_of('0') != text.npos;
}
}  // namespace

Secrets::Secrets(const std::filesystem::path& file, bool hasPlayers)
    : secret(ReadWholeFile(file).value_or("")) {
    if (IsSecret(secret))
        return;
    if (hasPlayers)
        throw Error(ErrorKind::io, file.string() +
                                       " is missing, damaged or can't be read, and without " +
                                       "it none of the players can log in: put a copy of it back");
    secret = RandomHex(secretBytes);
    if (!WriteWholeFile(file, secret, true))
        throw Error(ErrorKind::io, file.string() + " can't be written");
}

std::string Secrets::Derive(std::string_view kind, int userIdx, int number) const {
    // The blanks keep player 1 with number 23 apart from player 12 with number 3.
    std::string message =
        std::string(kind) + ' ' + std::to_string(userIdx) + ' ' + std::to_string(number);
    Bytes digest(SHA256_DIGEST_LENGTH);
    // The hex text itself is the key, not the bytes it stands for. The same digits in the other
    // case would pass IsSecret but change every derived key.
    if (!HMAC(EVP_sha256(), secret.data(), int(secret.size()), BytesOf(message).data(),
              message.size(), digest.data(), nullptr))
        throw Error("a key can't be worked out");
    return TextOf(digest);
}

std::string Secrets::LoginKey(int userIdx, int number) const {
    return Crypto::HexText(BytesOf(Derive("login", userIdx, number).substr(0, 20)));
}

std::string Secrets::AuthKey(int userIdx, int number) const {
    if (number == 0)
        return {};
    // 32 signs that can't be mistaken for one another.
    constexpr std::string_view signs = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";
    std::string key = Derive("auth", userIdx, number).substr(0, 16);
    // 32 divides 256, so no sign is favoured. The cast keeps bytes from 128 up from becoming
    // negative places: byte 200 gives place 8, an A.
    for (char& sign : key)
        sign = signs[uint8_t(sign) % signs.size()];
    return key;
}

std::string RandomHex(size_t bytes) { return Crypto::HexText(Crypto::RandomBytes(bytes)); }

// Six hex digits plus one give 1 to 16777216, never the 0 for which AuthKey returns no key.
int DrawNumber() { return std::stoi(RandomHex(3), nullptr, 16) + 1; }

std::string Sha256Hex(std::string_view text) {
    Bytes digest(SHA256_DIGEST_LENGTH);
    SHA256(BytesOf(text).data(), text.size(), digest.data());
    return Crypto::HexText(digest);
}

bool SameSecret(std::string_view a, std::string_view b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

}  // namespace server
