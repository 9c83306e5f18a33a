/*
 * Turns table texts into Base64 and back, with the vector in front of the enciphered body, so that
 * `Decipher` needs only the shared key.
 */
#include "data/csv/TableCipher.h"

#include "core/Error.h"
#include "core/io/Crypto.h"

TableCipher::Key TableCipher::key = {0x4c, 0x69, 0x64, 0x6c, 0x61, 0x6e, 0x64, 0x20,
                                     0x74, 0x6f, 0x79, 0x20, 0x62, 0x6f, 0x78, 0x21};

std::string TableCipher::Decipher(std::string_view base64, const std::string& tableName) {
    try {
        Bytes bytes = Crypto::FromBase64(base64);
        // The vector takes 16 bytes and the shortest body is one block of 16. Anything shorter
        // leaves the `try` and ends in the same error as a failure inside the cipher.
        if (bytes.size() >= 32) {
            return TextOf(
                Crypto::AesDecrypt(ByteView(bytes).subspan(16), key, ByteView(bytes).first(16)));
        }
    } catch (const std::exception&) {
        // The reason inside the cipher tells a reader of the log less than the table's name.
    }
    throw Error(ErrorKind::format,
                tableName + ": enciphered, but cut off or under another table key");
}

std::string TableCipher::Encipher(std::string_view text, const Key& vector) {
    Bytes bytes(vector.begin(), vector.end());
    Bytes body = Crypto::AesEncrypt(BytesOf(text), key, vector);
    bytes.insert(bytes.end(), body.begin(), body.end());
    return Crypto::ToBase64(bytes);
}
