#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

// Tables may ship enciphered: Base64 of a 16-byte vector and the text under AES-128 (CBC).
class TableCipher {
public:
    using Key = std::array<uint8_t, 16>;

    // One key for all tables, a setting: files enciphered with it stay readable.
    static Key key;

    // Fails, naming the table, when the text was cut off or enciphered with another key.
    static std::string Decipher(std::string_view base64, const std::string& tableName);

    // --- no caller in the game yet
    static std::string Encipher(std::string_view text, const Key& vector);
};
