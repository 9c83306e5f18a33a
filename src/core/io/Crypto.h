#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

using Bytes = std::vector<uint8_t>;
using ByteView = std::span<const uint8_t>;

inline ByteView BytesOf(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
inline std::string TextOf(ByteView bytes) { return {bytes.begin(), bytes.end()}; }

// Hashes, ciphers, compression and Base64. Whatever can't be read fails with a format error.
namespace Crypto {

Bytes RandomBytes(size_t count);  // from the system, good for keys
Bytes Md5(ByteView data);
std::string HexText(ByteView data);  // lower case
Bytes Pbkdf2Sha1(std::string_view password, ByteView salt, int iterations, int length);

// AES in CBC mode with PKCS#7 padding; the key has 16 or 32 bytes, the vector 16.
Bytes AesEncrypt(ByteView data, ByteView key, ByteView iv);
Bytes AesDecrypt(ByteView data, ByteView key, ByteView iv);

Bytes Deflate(ByteView data);  // a zlib stream
// Reads the deflated part of a zlib stream; neither its header nor its checksum is looked at.
Bytes Inflate(ByteView data);

std::string ToBase64(ByteView data);
Bytes FromBase64(std::string_view text);  // white space is skipped

}  // namespace Crypto
