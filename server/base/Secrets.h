#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace server {

// The keys that open accounts are worked out from one secret, which lies in a file beside the
// database. So the database holds nothing to steal, and a key can still be shown to its owner.
class Secrets {
public:
    // Draws the secret when the file is missing, which only a folder without players may be.
    Secrets(const std::filesystem::path& file, bool hasPlayers);

    // An old copy of the database gives a player's number to another one, but never both numbers.
    std::string LoginKey(int userIdx, int number) const;
    // The code that moves the account to another device; short enough to be typed. None before
    // number 1.
    std::string AuthKey(int userIdx, int number) const;

private:
    std::string Derive(std::string_view kind, int userIdx, int number) const;

    std::string secret;
};

std::string RandomHex(size_t bytes);
int DrawNumber();  // from 1
std::string Sha256Hex(std::string_view text);
bool SameSecret(std::string_view a, std::string_view b);  // in constant time

}  // namespace server
