/*
 * Builds digests, key derivation, AES and compression on OpenSSL and zlib, with a Base64 decoder
 * of its own. Failures that the code tests for go through Require, which throws a format error
 * before any result is returned. The functions share no changing state, and both AES directions
 * are one routine told apart by a flag.
 */
#include "core/io/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <zlib.h>

#include <array>
#include <memory>

#include "core/Error.h"

namespace Crypto {

static void Require(bool worked, const char* message) {
    if (!worked)
        throw Error(ErrorKind::format, message);
}

Bytes RandomBytes(size_t count) {
    Bytes bytes(count);
    Require(RAND_bytes(bytes.data(), int(count)) == 1, "Random bytes are not available.");
    return bytes;
}

Bytes Md5(ByteView data) {
    Bytes digest(16);
    Require(EVP_Digest(data.data(), data.size(), digest.data(), nullptr, EVP_md5(), nullptr),
            "The MD5 digest is not available.");
    return digest;
}

std::string HexText(ByteView data) {
    std::string text;
    for (uint8_t byte : data) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

Bytes Pbkdf2Sha1(std::string_view password, ByteView salt, int iterations, int length) {
    Bytes key(static_cast<size_t>(length));
    Require(PKCS5_PBKDF2_HMAC(password.data(), int(password.size()), salt.data(), int(salt.size()),
                              iterations, EVP_sha1(), length, key.data()),
            "The key can't be derived.");
    return key;
}

static Bytes Aes(ByteView data, ByteView key, ByteView iv, bool encrypt) {
    Require((key.size() == 16 || key.size() == 32) && iv.size() == 16, "Not a key for AES.");
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                           EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes, so 16 bytes of plain text become 32 and an empty text becomes
    // 16.
    Bytes result(data.size() + 16);
    int length = 0, rest = 0;
    // The steps depend on this order, and the chain stops at the first failure. The final step
    // writes behind what the update wrote; on decrypting it checks the padding, where a wrong key
    // or damaged text usually shows.
    bool worked =
        EVP_CipherInit_ex(cipher.get(), key.size() == 32 ? EVP_aes_256_cbc() : EVP_aes_128_cbc(),
                          nullptr, key.data(), iv.data(), encrypt) &&
        EVP_CipherUpdate(cipher.get(), result.data(), &length, data.data(), int(data.size())) &&
        EVP_CipherFinal_ex(cipher.get(), result.data() + length, &rest);
    Require(worked, "The cipher text is damaged or belongs to another key.");
    result.resize(size_t(length + rest));
    return result;
}

Bytes AesEncrypt(ByteView data, ByteView key, ByteView iv) { return Aes(data, key, iv, true); }
Bytes AesDecrypt(ByteView data, ByteView key, ByteView iv) { return Aes(data, key, iv, false); }

Bytes Deflate(ByteView data) {
    // Goes in as the room available, the upper bound for this size; compress2 puts the real length
    // in its place.
    uLongf length = compressBound(data.size());
    Bytes result(length);
    Require(
        compress2(result.data(), &length, data.data(), data.size(), Z_DEFAULT_COMPRESSION) == Z_OK,
        "The data can't be compressed.");
    result.resize(length);
    return result;
}

Bytes Inflate(ByteView data) {
    // Keeps the subtraction below from wrapping around when the two header bytes are stepped over.
    Require(data.size() > 2, "Not compressed data.");
    z_stream stream{};
    // A negative window size asks zlib for raw deflate data, which has neither header nor
    // checksum.
    Require(inflateInit2(&stream, -MAX_WBITS) == Z_OK, "The data can't be decompressed.");
    // Made only after inflateInit2 has worked, so that zlib's state is freed on a throw as well.
    std::unique_ptr<z_stream, decltype(&inflateEnd)> release(&stream, inflateEnd);
    stream.next_in = const_cast<uint8_t*>(data.data()) + 2;
    stream.avail_in = uInt(data.size() - 2);
    Bytes result;
    std::array<uint8_t, 16384> part;
    int answer = Z_OK;
    // Each pass adds the filled part of the chunk: 20000 bytes come out as 16384 and 3616. Input
    // that breaks off ends the loop with Z_BUF_ERROR and fails the check below.
    while (answer == Z_OK) {
        stream.next_out = part.data();
        stream.avail_out = part.size();
        answer = inflate(&stream, Z_NO_FLUSH);
        result.insert(result.end(), part.begin(), part.end() - stream.avail_out);
    }
    Require(answer == Z_STREAM_END, "Not compressed data.");
    return result;
}

static constexpr std::string_view Alphabet =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string ToBase64(ByteView data) {
    // Four letters for three bytes or part of them, plus one for the zero that EVP_EncodeBlock
    // writes at the end but doesn't count. For 4 bytes, 9 are made and 8 stay.
    std::string text((data.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(size_t(
        EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), data.data(), int(data.size()))));
    return text;
}

Bytes FromBase64(std::string_view text) {
    static constexpr uint8_t none = 64;
    static constexpr auto values = [] {
        std::array<uint8_t, 256> table{};
        table.fill(none);
        for (size_t value = 0; value < Alphabet.size(); ++value)
            table[uint8_t(Alphabet[value])] = uint8_t(value);
        return table;
    }();
    Bytes data;
    data.reserve(text.size() / 4 * 3 + 3);
    uint32_t bits = 0;
    int letters = 0, padding = 0;
    for (char c : text) {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n')
            continue;
        uint8_t value = c == '=' ? 0 : values[uint8_t(c)];
        // After the first '=' only more of them may follow.
        Require(value != none && (c == '=' || padding == 0), "Not a Base64 text.");
        padding += c == '=';
        // Needs no reset, as only the low 24 bits are read after four letters. "QUI=" gives 16,
        // 20, 8 and 0, together 0x414200; the one padding sign later cuts the last byte and leaves
        // "AB".
        bits = bits << 6 | value;
        if (++letters % 4 == 0)
            for (int shift : {16, 8, 0})
                data.push_back(uint8_t(bits >> shift));
    }
    // With whole groups of four and at most two signs, the resize can't go below 0.
    Require(letters % 4 == 0 && padding <= 2, "Not a Base64 text.");
    data.resize(data.size() - size_t(padding));
    return data;
}

}  // namespace Crypto
