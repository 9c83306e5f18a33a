#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// The cipher of what game and server tell each other: Base64 of AES-128-CBC, with one key and one
// vector that both sides know.
class VnCrypto {
public:
    // Switched off, texts pass unchanged.
    static inline bool cryptoEnable = true;

    // The key is 16 bytes in Base64, the vector 16 characters. Anything else is an argument error.
    static void SetKeys(std::string_view gkey, std::string_view iv);
    // Takes BRANNIC_WIRE_KEY and BRANNIC_WIRE_IV. What is unset comes from the file "wire.key" of
    // the folder, which is drawn when it is missing.
    static void UseKeysOf(const std::filesystem::path& dataFolder);

    // None when it can't be done. A `key` given as plain text stands in for the shared one.
    static std::optional<std::string> Encrypt(std::string_view text, std::string_view key = {});
    static std::optional<std::string> Decrypt(std::string_view encoded, std::string_view key = {});
};
