/*
 * Enciphers and deciphers texts with a key and a vector kept in this file for the whole program.
 * `SetKeys` is the one place that stores them, and `UseKeysOf` gathers them from the environment
 * and a file before calling it. Until then both are empty, so one of the two must run before the
 * shared key is used. A caller's own key replaces only the key; the vector stays the shared one.
 */
#include "core/io/VnCrypto.h"

#include <sstream>

#include "core/Error.h"
#include "core/io/Crypto.h"
#include "core/io/LibraryKeys.h"

namespace {
constexpr size_t keySize = 16;
Bytes gkeyBytes, ivBytes;

ByteView KeyBytes(std::string_view key) { return key.empty() ? ByteView(gkeyBytes) : BytesOf(key); }

// The key in the first line, the vector in the second.
std::string DrawKeys() {
    // The vector is used as characters, not decoded: 12 random bytes give exactly 16 characters of
    // Base64, without padding.
    return Crypto::ToBase64(Crypto::RandomBytes(keySize)) + "\n" +
           Crypto::ToBase64(Crypto::RandomBytes(keySize * 3 / 4)) + "\n";
}
}  // namespace

void VnCrypto::SetKeys(std::string_view gkey, std::string_view iv) {
    Bytes key;
    try {
        key = Crypto::FromBase64(gkey);
    } catch (const Error&) {
        // An empty key fails the size test below, so bad Base64 and a wrong length end in the same
        // error.
        key.clear();
    }
    if (key.size() != keySize || iv.size() != keySize)
        throw Error(ErrorKind::argument,
                    "the wire key must be 16 bytes in Base64, and its vector 16 characters");
    // Stored only after both have passed, so a refused pair leaves the earlier keys in force.
    gkeyBytes = std::move(key);
    ivBytes.assign(iv.begin(), iv.end());
}

void VnCrypto::UseKeysOf(const std::filesystem::path& dataFolder) {
    std::string key = FromEnvironment("BRANNIC_WIRE_KEY"), iv = FromEnvironment("BRANNIC_WIRE_IV");
    std::string storedKey, storedIv;
    const std::filesystem::path file = dataFolder / "wire.key";
    if (key.empty() || iv.empty()) {
        std::istringstream(StoredOrDrawn(file, DrawKeys)) >> storedKey >> storedIv;
        try {
            // Tries the stored pair by itself, even if one half will be overridden. Thus a damaged
            // file is reported with its name, while a bad variable fails in the last call as an
            // argument error.
            SetKeys(storedKey, storedIv);
        } catch (const Error&) {
            throw Error(ErrorKind::format,
                        file.string() +
                            " is damaged; copy it from the server's folder again, or delete it if "
                            "the server is your own, and new keys are drawn");
        }
    }
    SetKeys(key.empty() ? storedKey : key, iv.empty() ? storedIv : iv);
}

std::optional<std::string> VnCrypto::Encrypt(std::string_view text, std::string_view key) {
    if (!cryptoEnable)
        return std::string(text);
    try {
        return Crypto::ToBase64(Crypto::AesEncrypt(BytesOf(text), KeyBytes(key), ivBytes));
    } catch (const Error&) {
        return std::nullopt;
    }
}

std::optional<std::string> VnCrypto::Decrypt(std::string_view encoded, std::string_view key) {
    if (!cryptoEnable)
        return std::string(encoded);
    try {
        return TextOf(Crypto::AesDecrypt(Crypto::FromBase64(encoded), KeyBytes(key), ivBytes));
    } catch (const Error&) {
        return std::nullopt;
    }
}
