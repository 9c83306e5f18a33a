#include "core/io/LibraryKeys.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

#include "core/Error.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Resources.h"

static constexpr const char* variable = "BRANNIC_LIBRARY_KEYS";

std::string FromEnvironment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string StoredOrDrawn(const std::filesystem::path& file,
                          const std::function<std::string()>& draw) {
    if (auto stored = ReadWholeFile(file))
        return *stored;
    // New ones over keys that only another user may read would lock everybody out.
    if (std::error_code error; exists(file, error))
        throw Error(ErrorKind::io, file.string() + " can't be read");
    std::string drawn = draw();
    if (!WriteWholeFile(file, drawn, true))
        throw Error(ErrorKind::io, file.string() + " can't be written");
    return drawn;
}

static std::string Draw() {
    auto digits = [](size_t count) { return Crypto::HexText(Crypto::RandomBytes(count / 2)); };
    return digits(16) + "\n" + digits(32) + "\n" + digits(32) + "\n";
}

LibraryKeys LibraryKeys::Of(const std::filesystem::path& dataFolder) {
    std::string text = FromEnvironment(variable), source = variable;
    if (text.empty()) {
        source = dataFolder / "library.key";
        text = StoredOrDrawn(source, Draw);
    }
    LibraryKeys keys;
    std::string salt;
    std::istringstream(text) >> salt >> keys.seedForKey >> keys.seedForValue >> keys.guest.name >>
        keys.guest.password;
    auto isHex = [](const std::string& digits, size_t count) {
        return digits.size() == count &&
               digits.find_first_not_of("0123456789abcdefABCDEF") == digits.npos;
    };
    if (!isHex(salt, 16) || !isHex(keys.seedForKey, 32) || !isHex(keys.seedForValue, 32))
        throw Error(
            ErrorKind::format,
            source + " must hold 16, 32 and 32 hexadecimal digits with blanks between them");
    for (size_t i = 0; i < salt.size(); i += 2)
        keys.salt.push_back(uint8_t(std::stoi(salt.substr(i, 2), nullptr, 16)));
    return keys;
}

std::optional<LibraryKeys> LibraryKeys::Current() {
    if (DataFolder::Path().empty() && FromEnvironment(variable).empty())
        return {};
    return Of(DataFolder::Path());
}
