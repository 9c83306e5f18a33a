#include "core/io/VnSecurity.h"

#include <algorithm>
#include <mutex>

#include "core/Error.h"
#include "core/io/Json.h"
#include "core/io/LibraryKeys.h"

static VnSecurity local, network;

VnSecurity& VnSecurity::InstanceForLocal() { return Keyed(local); }
VnSecurity& VnSecurity::InstanceForNetwork() { return Keyed(network); }

VnSecurity& VnSecurity::Keyed(VnSecurity& instance) {
    static std::mutex mutex;  // files are deciphered on workers
    std::lock_guard lock(mutex);
    if (!instance.isInited)
        if (auto keys = LibraryKeys::Current())
            Configure(keys->salt, keys->seedForKey, keys->seedForValue);
    return instance;
}

void VnSecurity::Configure(ByteView saltBytes, std::string_view randomSeedForKey,
                           std::string_view randomSeedForValue) {
    for (VnSecurity* security : {&local, &network})
        security->InitWithKey(saltBytes, randomSeedForKey, randomSeedForValue);
}

void VnSecurity::InitWithKey(ByteView saltBytes, std::string_view randomSeedForKey,
                             std::string_view randomSeedForValue) {
    constexpr int rounds = 1000, keySize = 32, blockSize = 16;
    _saltForKey =
        Crypto::ToBase64(Crypto::Pbkdf2Sha1(randomSeedForKey, saltBytes, rounds, blockSize));
    Bytes material = Crypto::Pbkdf2Sha1(randomSeedForValue, saltBytes, rounds, keySize + blockSize);
    _keys.assign(material.begin(), material.begin() + keySize);
    _iv.assign(material.begin() + keySize, material.end());
    isInited = true;
}

void VnSecurity::RequireKey() const {
    if (!isInited)
        throw Error("VnSecurity not initialized.");
}

std::string VnSecurity::MakeHash(std::string_view original) const {
    RequireKey();
    return Crypto::HexText(Crypto::Md5(BytesOf(original)));
}

Bytes VnSecurity::Encrypt(ByteView bytesToBeEncrypted) const {
    RequireKey();
    return Crypto::AesEncrypt(bytesToBeEncrypted, _keys, _iv);
}
Bytes VnSecurity::Decrypt(ByteView bytesToBeDecrypted) const {
    RequireKey();
    return Crypto::AesDecrypt(bytesToBeDecrypted, _keys, _iv);
}
std::string VnSecurity::Encrypt(std::string_view input) const {
    return Crypto::ToBase64(Encrypt(BytesOf(input)));
}
std::string VnSecurity::Decrypt(std::string_view input) const {
    RequireKey();
    return TextOf(Decrypt(Crypto::FromBase64(input)));
}

Bytes VnSecurity::DecryptExcelFile(ByteView excelBytes) const {
    constexpr uint8_t archive[] = {0x50, 0x4B, 0x03, 0x04};
    if (excelBytes.size() >= 4 && std::ranges::equal(excelBytes.first(4), archive))
        return {excelBytes.begin(), excelBytes.end()};
    return Decrypt(excelBytes);
}

Bytes VnSecurity::DecryptJsonFile(ByteView jsonBytes) const {
    if (jsonBytes.size() <= 2 || jsonBytes[0] != '{')
        return Decrypt(jsonBytes);
    // One cipher text in 256 begins with "{" as well.
    Json json;
    if (isInited && !Json::TryParse(TextOf(jsonBytes), json)) {
        try {
            return Decrypt(jsonBytes);
        } catch (const Error&) {
            // Neither: whoever reads it as JSON reports what is wrong with it.
        }
    }
    return {jsonBytes.begin(), jsonBytes.end()};
}
