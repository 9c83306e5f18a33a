#include "data/csv/TableCipher.h"

#include <openssl/evp.h>

#include <memory>
#include <vector>

#include "core/Error.h"

namespace {
using Bytes = std::vector<uint8_t>;
using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

Bytes FromBase64(std::string_view text) {
    std::string packed;
    for (char c : text)
        if (!isspace(uint8_t(c)))
            packed += c;
    Bytes bytes(packed.size() / 4 * 3);
    int padding = packed.ends_with("==") ? 2 : packed.ends_with('=') ? 1 : 0;
    int length = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(packed.data()),
                                 int(packed.size()));
    bytes.resize(length < padding || packed.ends_with("===") ? 0 : length - padding);
    return bytes;
}

// Empty when the bytes do not fit the key.
Bytes Run(bool encipher, const uint8_t* vector, const uint8_t* data, size_t size) {
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    Bytes out(size + 16);
    int length = 0, rest = 0;
    if (!EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, TableCipher::key.data(),
                           vector, encipher) ||
        !EVP_CipherUpdate(context.get(), out.data(), &length, data, int(size)) ||
        !EVP_CipherFinal_ex(context.get(), out.data() + length, &rest))
        return {};
    out.resize(length + rest);
    return out;
}
}  // namespace

TableCipher::Key TableCipher::key = {0x4c, 0x69, 0x64, 0x6c, 0x61, 0x6e, 0x64, 0x20,
                                     0x74, 0x6f, 0x79, 0x20, 0x62, 0x6f, 0x78, 0x21};

std::string TableCipher::Decipher(std::string_view base64, const std::string& tableName) {
    Bytes bytes = FromBase64(base64);
    Bytes text;
    if (bytes.size() >= 32)
        text = Run(false, bytes.data(), bytes.data() + 16, bytes.size() - 16);
    if (text.empty())
        throw Error(ErrorKind::format,
                    tableName + ": enciphered, but cut off or under another table key");
    return {text.begin(), text.end()};
}

std::string TableCipher::Encipher(std::string_view text, const std::array<uint8_t, 16>& vector) {
    Bytes bytes(vector.begin(), vector.end());
    Bytes body =
        Run(true, vector.data(), reinterpret_cast<const uint8_t*>(text.data()), text.size());
    bytes.insert(bytes.end(), body.begin(), body.end());
    std::string base64((bytes.size() + 2) / 3 * 4 + 1, '\0');
    base64.resize(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(base64.data()), bytes.data(),
                                  int(bytes.size())));
    return base64;
}
