/*
 * Keeps settings in memory by key and mirrors them in a text file. Use picks the file and fills
 * values from it, the getters and setters touch only the memory, and Save writes everything out
 * again. Use takes apart the very lines that Save puts together, so the two must change together,
 * along with Escape and Unescape.
 */
#include "engine/res/Preferences.h"

#include <charconv>
#include <map>
#include <variant>

#include "engine/base/Log.h"
#include "engine/res/Resources.h"

namespace {
using Value = std::variant<int, float, std::string>;
// Sorted by key, so equal settings give equal text, which Save needs to skip a write. std::less<>
// lets a string_view be looked up without making a string.
std::map<std::string, Value, std::less<>> values;
std::filesystem::path file;

// One line each: kind, key and value between tabs, with line ends and tabs written out.
std::string Escape(std::string_view text) {
    // No raw tab or line end is left in the result, so Use can split on them.
    std::string result;
    for (char c : text)
        if (c == '\\' || c == '\n' || c == '\t')
            result += {'\\', c == '\\' ? '\\' : c == '\n' ? 'n' : 't'};
        else
            result += c;
    return result;
}
std::string Unescape(std::string_view text) {
    std::string result;
    // A backslash before any other sign gives that sign, and a lone one at the end stays.
    for (size_t i = 0; i < text.size(); ++i)
        if (text[i] == '\\' && i + 1 < text.size())
            result += text[++i] == 'n' ? '\n' : text[i] == 't' ? '\t' : text[i];
        else
            result += text[i];
    return result;
}

template <class T>
T Number(std::string_view text) {
    // from_chars leaves value alone on failure, so text that is no number, or one out of range,
    // gives 0.
    T value{};
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}
std::string Digits(auto value) {
    char buffer[32];
    // The shortest form that reads back as the same number, whatever the locale.
    return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}

template <class T>
const T* Find(std::string_view key) {
    auto found = values.find(key);
    // Null for a missing key and for a value of another type: GetInt falls back on a key set by
    // SetFloat.
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}
}  // namespace

int Preferences::GetInt(std::string_view key, int fallback) {
    const int* value = Find<int>(key);
    return value ? *value : fallback;
}
float Preferences::GetFloat(std::string_view key, float fallback) {
    const float* value = Find<float>(key);
    return value ? *value : fallback;
}
std::string Preferences::GetString(std::string_view key, std::string_view fallback) {
    const std::string* value = Find<std::string>(key);
    return value ? *value : std::string(fallback);
}
void Preferences::SetInt(std::string_view key, int value) {
    values.insert_or_assign(std::string(key), value);
}
void Preferences::SetFloat(std::string_view key, float value) {
    values.insert_or_assign(std::string(key), value);
}
void Preferences::SetString(std::string_view key, std::string_view value) {
    values.insert_or_assign(std::string(key), std::string(value));
}
bool Preferences::HasKey(std::string_view key) { return values.contains(key); }
void Preferences::DeleteKey(std::string_view key) {
    if (auto found = values.find(key); found != values.end())
        values.erase(found);
}
void Preferences::DeleteAll() { values.clear(); }

bool Preferences::Save() {
    if (file.empty())
        return true;
    std::string text;
    for (const auto& [key, value] : values) {
        // The index follows the order of types in Value; a change there must be made here too.
        const char* kind = value.index() == 0 ? "i" : value.index() == 1 ? "f" : "s";
        std::string written = value.index() == 0   ? Digits(std::get<int>(value))
                              : value.index() == 1 ? Digits(std::get<float>(value))
                                                   : Escape(std::get<std::string>(value));
        text += std::string(kind) + "\t" + Escape(key) + "\t" + written + "\n";
    }
    // Most saves change nothing, and writing waits for the disk.
    if (ReadWholeFile(file) == text || WriteWholeFile(file, text, true))
        return true;
    Log::Error("the preferences could not be written to " + file.string());
    return false;
}

void Preferences::Use(std::filesystem::path path) {
    file = std::move(path);
    values.clear();
    std::string text = ReadWholeFile(file).value_or("");
    // Save ends each line with a line end, so text without one at its end was cut off.
    bool damaged = !text.empty() && !text.ends_with('\n');
    for (std::string_view rest = text; !rest.empty();) {
        std::string_view line = rest.substr(0, rest.find('\n'));
        // The last line may lack its end, and removing more than is left is undefined.
        rest.remove_prefix(std::min(rest.size(), line.size() + 1));
        // In "i", tab, "volume", tab, "7" the key starts at 2 and keyEnd is 8.
        size_t keyEnd = line.find('\t', 2);
        // The length is tested first, as line[1] needs it. A bad line is skipped and the rest
        // still loads.
        if (line.size() < 3 || line[1] != '\t' || keyEnd == line.npos) {
            damaged = true;
            continue;
        }
        std::string key = Unescape(line.substr(2, keyEnd - 2));
        std::string_view value = line.substr(keyEnd + 1);
        // A key that comes twice keeps its later value.
        if (line[0] == 'i')
            values[key] = Number<int>(value);
        else if (line[0] == 'f')
            values[key] = Number<float>(value);
        else
            values[key] = Unescape(value);
    }
    // The next save writes over it, and it may hold the only key to a guest's account.
    if (damaged && WriteWholeFile(file.string() + ".damaged", text, true))
        Log::Warning(file.string() + " is damaged; a copy was put beside it");
}
