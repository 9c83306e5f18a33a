/*
 * Makes random hexadecimal texts and shortens secrets for the log.
 */
#include "services/Secrets.h"

#include "core/io/Crypto.h"

std::string Secrets::Draw(int digits) {
    // A byte makes two digits, so the surplus is cut off.
    return Crypto::HexText(Crypto::RandomBytes(digits)).substr(0, size_t(digits));
}

std::string Secrets::Ending(const std::string& secret) {
    constexpr size_t shown = 4;
    if (secret.empty())
        return "";
    // A secret of four characters or fewer shows only the dots, as its ending would be all of it.
    return "..." + (secret.size() > shown ? secret.substr(secret.size() - shown) : "");
}
