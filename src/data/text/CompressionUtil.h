#pragma once

#include <string>
#include <string_view>

#include "core/io/Crypto.h"

// Texts and bytes as Base64. The name is older than the choice not to compress them.
class CompressionUtil {
public:
    static Bytes Compress(Bytes bytes) { return bytes; }
    static Bytes Decompress(Bytes bytes) { return bytes; }
    static std::string CompressBytesToBase64(ByteView bytes) { return Crypto::ToBase64(bytes); }
    static std::string CompressStrToBase64(std::string_view text) {
        return Crypto::ToBase64(BytesOf(text));
    }
    static Bytes DecompressBase64ToBytes(std::string_view base64) {
        return Crypto::FromBase64(base64);
    }
    static std::string DecompressBase64ToStr(std::string_view base64) {
        return TextOf(Crypto::FromBase64(base64));
    }
};
