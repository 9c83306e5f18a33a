#pragma once

#include <string>
#include <string_view>

#include "core/io/Crypto.h"

// The library's cipher: AES-256 with a key and a vector that are made once from the configured
// material. Equal plain texts give equal cipher texts; stored data counts on it.
class VnSecurity {
public:
    static VnSecurity& InstanceForLocal();
    static VnSecurity& InstanceForNetwork();
    // The material of both: eight bytes and two texts of 32 hexadecimal digits. Whoever asks for
    // one before it is set gets it with the keys of the data folder; without a folder both refuse
    // to work.
    static void Configure(ByteView saltBytes, std::string_view randomSeedForKey,
                          std::string_view randomSeedForValue);

    void InitWithKey(ByteView saltBytes, std::string_view randomSeedForKey,
                     std::string_view randomSeedForValue);

    std::string MakeHash(std::string_view original) const;  // MD5; no key takes part
    Bytes Encrypt(ByteView bytesToBeEncrypted) const;
    Bytes Decrypt(ByteView bytesToBeDecrypted) const;
    std::string Encrypt(std::string_view input) const;  // to Base64 and back
    std::string Decrypt(std::string_view input) const;

    // Files that may also be stored plainly.
    Bytes DecryptExcelFile(ByteView excelBytes) const;
    Bytes DecryptJsonFile(ByteView jsonBytes) const;

private:
    static VnSecurity& Keyed(VnSecurity& instance);
    void RequireKey() const;

    std::string _saltForKey;
    Bytes _keys, _iv;
    bool isInited = false;
};
