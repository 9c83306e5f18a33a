/*
 * Turns texts and numbers into other texts and keeps nothing between calls except one random
 * generator per thread. Related public functions share a private worker: both countdowns go
 * through Countdown, tag and emoji removal through Stripper, random ids through RandomDigits, and
 * renaming through ReplaceAll and ReplaceMarker. Texts are UTF-8: where a whole character matters
 * the code steps with NextCodePoint, elsewhere it works on single bytes. Prices, digits and counts
 * that can't be used end in an Error.
 */
#include "core/text/StringUtil.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <random>

#include "core/Error.h"
#include "core/text/Unicode.h"
#include "engine/text/Format.h"
#include "engine/text/Utf.h"

namespace StringUtil {

// --- Compression

Bytes Compress(ByteView data) { return Crypto::Deflate(data); }
Bytes Decompress(ByteView data) { return Crypto::Inflate(data); }
std::string CompressStrToBase64(std::string_view str) {
    return CompressBytesToBase64(BytesOf(str));
}
std::string CompressBytesToBase64(ByteView bytes) { return Crypto::ToBase64(Compress(bytes)); }
std::string DecompressBase64ToStr(std::string_view compressedB64) {
    return BytesToString(DecompressBase64ToBytes(compressedB64));
}
Bytes DecompressBase64ToBytes(std::string_view compressedB64) {
    // Undoes CompressBytesToBase64 in reverse order: the Base64 layer has to come off before there
    // is deflated data to inflate.
    return Decompress(Crypto::FromBase64(compressedB64));
}

// --- Countdowns

static std::string TwoDigits(int value) { return (value < 10 ? "0" : "") + std::to_string(value); }

// Shows the two largest units that matter. 90061 seconds are 25 hours and 1 minute: "D-1, 01h" as
// a rule, "25h 01m" with hoursWithoutEnd. The "D-0, " of alwaysShowDays is for times that don't
// reach the branch with days.
static std::string Countdown(TimeSpan time, bool alwaysShowDays, bool hoursWithoutEnd) {
    // The clamp comes before the cast because a double outside the range of int has no defined
    // conversion. A time that has already run out shows as "00s".
    int s = int(std::clamp(time.TotalSeconds(), 0.0, 2147483647.0));
    int hours = s / 3600, minutes = s % 3600 / 60;
    if (s >= 86400 && !hoursWithoutEnd)
        return "D-" + std::to_string(hours / 24) + ", " + TwoDigits(hours % 24) + "h";
    std::string text = alwaysShowDays ? "D-0, " : "";
    if (s >= 3600)
        return text + TwoDigits(hours) + "h " + TwoDigits(minutes) + "m";
    if (s >= 60)
        text += TwoDigits(minutes) + "m ";
    return text + TwoDigits(s % 60) + "s";
}

std::string GetRemainingTimeText(TimeSpan remainingTimeSpan, bool alwaysShowDays) {
    return Countdown(remainingTimeSpan, alwaysShowDays, false);
}
std::string GetRemainingHourTimeText(TimeSpan remainingTimeSpan, bool alwaysShowDays) {
    return Countdown(remainingTimeSpan, alwaysShowDays, true);
}

std::string SecondsToTimeString(int seconds) {
    // Only the remainder below one hour is passed on, so the minutes stay under 60 here, while
    // SecondsToTimeMinString by itself lets them grow.
    return TwoDigits(seconds / 3600) + ":" + SecondsToTimeMinString(seconds % 3600);
}
std::string SecondsToTimeMinString(int seconds) {
    return TwoDigits(seconds / 60) + ":" + TwoDigits(seconds % 60);
}

std::string GetPriceString(std::string_view price) {
    // A price with a point or comma counts as formatted already and passes through unchanged; only
    // a bare whole number is parsed.
    if (price.find_first_of(".,") != price.npos)
        return std::string(price);
    int value = 0;
    auto [end, code] = std::from_chars(price.data(), price.data() + price.size(), value);
    // Both checks are needed: code catches an empty text and a number too big for int, end catches
    // leftovers such as the "a" of "12a".
    if (code != std::errc() || end != price.data() + price.size())
        throw Error(ErrorKind::format, "Not a price: " + std::string(price));
    return NumberText(value, "N0");
}

// --- What players type

char32_t OnValidateInputChar(std::string_view, int, char32_t addedChar) { return addedChar; }

static bool IsEmoji(char32_t c) {
    static constexpr std::pair<char32_t, char32_t> spans[] = {
        {0xA9, 0xA9},     {0xAE, 0xAE},     {0x203C, 0x203C}, {0x2049, 0x2049}, {0x2122, 0x2122},
        {0x2139, 0x2139}, {0x2190, 0x21FF}, {0x231A, 0x231B}, {0x2328, 0x2328}, {0x23CF, 0x23CF},
        {0x23E9, 0x23F3}, {0x23F8, 0x23FA}, {0x24C2, 0x24C2}, {0x25AA, 0x25AB}, {0x25B6, 0x25B6},
        {0x25C0, 0x25C0}, {0x25FB, 0x25FE}, {0x2600, 0x27BF}, {0x2934, 0x2935}, {0x2B05, 0x2B07},
        {0x2B1B, 0x2B1C}, {0x2B50, 0x2B50}, {0x2B55, 0x2B55}, {0x3030, 0x3030}, {0x303D, 0x303D},
        {0x3297, 0x3297}, {0x3299, 0x3299}};
    // Everything beyond the 16-bit range counts as emoji without a lookup, so rare letters up
    // there go too. The spans are needed only below it and include both their ends.
    return c > 0xFFFF || std::ranges::any_of(
                             spans, [c](auto span) { return c >= span.first && c <= span.second; });
}

// Strips a text in one pass. What is kept so far never holds anything to remove: every new
// character is looked at together with those before it, so pieces that only meet because something
// between them went are found as well.
class Stripper {
public:
    Stripper(bool tags, bool emoji) : tags(tags), emoji(emoji) {}

    // Good for one text per object: kept and tailOnly are not reset afterwards, which is why
    // StripEmoji and StripTags build a new Stripper for each call.
    std::string Strip(std::string_view text) {
        for (size_t place = 0; place < text.size();)
            Take(NextCodePoint(text, place));
        // A tag that never closes is text after all; only its markers and emoji go.
        if (openTag != None) {
            // The tail is copied out before kept shrinks, since Take appends to that same string
            // while the copy is read.
            std::u32string rest = kept.substr(openTag);
            kept.resize(openTag);
            // openTag still holds its place, but from here on Take skips the tag branch, so the
            // tail isn't collected as an open tag a second time.
            tailOnly = true;
            for (char32_t c : rest)
                Take(c);
        }
        std::string result;
        for (char32_t c : kept)
            AppendUtf8(result, c);
        return result;
    }

private:
    static constexpr size_t None = std::u32string::npos;

    // Handles one character. In "<<b>b>" the inner "<b>" is cut at its ">", which leaves the first
    // "<" at the end of kept; the following "b" then opens a tag there, and the last ">" removes
    // that as well.
    void Take(char32_t c) {
        if (tags && !tailOnly) {
            // Inside a tag everything is stored unexamined, emoji and further "<" included,
            // because a ">" drops it all at once and an unclosed tag is fed through again by
            // Strip.
            if (openTag != None) {
                if (c == '>') {
                    kept.resize(openTag);
                    openTag = None;
                } else {
                    kept += c;
                }
                return;
            }
            // A "<" followed by a space or another sign is plain text, so "2 < 3" stays whole.
            bool opens = c == '#' || c == '/' || (c <= 0xFFFF && Unicode::IsWordCharacter(c));
            if (!kept.empty() && kept.back() == '<' && opens) {
                openTag = kept.size() - 1;
                kept += c;
                return;
            }
        }
        // Reached only for the tail of an unclosed tag, as before that a "/" after "<" opens a
        // tag. An unclosed "</b" thus becomes "b" in StripEmoji, while StripTags leaves it whole.
        if (emoji && tags && c == '/' && !kept.empty() && kept.back() == '<') {
            kept.pop_back();
            return;
        }
        // The order matters: TakeBackKey changes kept, so it may run only once the character is
        // known to be a cap. A cap without a key before it stays as text.
        if (emoji && (IsEmoji(c) || (c == 0x20E3 && TakeBackKey())))
            return;
        kept += c;
    }

    // A key cap is a digit or sign, perhaps a variation selector, and the cap around them.
    bool TakeBackKey() {
        size_t key = kept.size();
        if (key > 0 && kept[key - 1] == 0xFE0F)
            key--;
        // The range runs from "#" to "9" and so takes in the signs between them.
        if (key == 0 || kept[key - 1] < 0x23 || kept[key - 1] > 0x39)
            return false;
        // Cuts the key together with a selector behind it; the cap itself was never added.
        kept.resize(key - 1);
        return true;
    }

    const bool tags, emoji;
    bool tailOnly = false;
    std::u32string kept;
    size_t openTag = None;  // the "<" of a tag whose ">" has not come yet
};

std::string StripEmoji(std::string_view str, bool stripTags) {
    return Stripper(stripTags, true).Strip(str);
}
std::string StripTags(std::string_view str) { return Stripper(true, false).Strip(str); }
// Tags are left alone here, so a difference can't come from markup.
bool CheckEmojiString(std::string_view str) { return StripEmoji(str, false) != str; }

// --- Keys of texts

std::string GetJSONStringFromIDStr(std::string_view idStr) {
    return "\"" + std::string(idStr) + "\":{\"En\":\"\", \"Ko\":\"\", \"Jp\":\"\"}";
}

bool CheckProperKey(std::string_view key) {
    // One Hangul syllable anywhere is enough, and a leading "{" or "|" rules the key out whatever
    // follows.
    return !key.starts_with('{') && !key.starts_with('|') && CheckHangul(key);
}

bool CheckHangul(std::string_view str) {
    for (size_t place = 0; place < str.size();) {
        char32_t c = NextCodePoint(str, place);
        // The block of composed syllables; single Hangul letters lie outside it and don't count.
        if (c >= 0xAC00 && c <= 0xD7A3)
            return true;
    }
    return false;
}

bool CheckTextFromCode(std::string_view key) {
    return key.size() > 1 && key[0] == '{' && key[1] != '\n';
}

bool IsNullOrWhiteSpace(std::string_view value) {
    // An empty text never enters the loop and counts as white space.
    for (size_t place = 0; place < value.size();)
        if (!Unicode::IsWhiteSpace(NextCodePoint(value, place)))
            return false;
    return true;
}

std::string PascalCaseString(std::string_view str) {
    if (str.empty())
        throw Error::OutOfRange("str");
    size_t rest = 0;
    // Called only to move rest behind the first character, which may be several bytes long;
    // cutting after one byte could split it.
    NextCodePoint(str, rest);
    return ToUpper(str.substr(0, rest)) + ToLower(str.substr(rest));
}

std::string Repeat(std::string_view value, int count) {
    if (count < 0)
        throw Error::OutOfRange("count");
    std::string text;
    while (count-- > 0)
        text += value;
    return text;
}

// --- Ids and numbers

static std::string RandomDigits(std::string_view alphabet, int length) {
    // One generator per thread needs no lock, and it is seeded once, from two 32-bit draws joined
    // into 64 bits.
    thread_local std::mt19937_64 chance(uint64_t(std::random_device()()) << 32 |
                                        std::random_device()());
    // Both bounds are inclusive, hence the -1; the alphabet must not be empty, or the upper bound
    // would wrap around.
    std::uniform_int_distribution<size_t> digit(0, alphabet.size() - 1);
    std::string text;
    while (int(text.size()) < length)
        text += alphabet[digit(chance)];
    return text;
}

std::string GetRandomIdString(int length) { return RandomDigits(DEFAULT_BASE_STR, length); }

std::string GetUuidString() {
    std::string text = RandomDigits(DEFAULT_BASE_STR.substr(0, 16), 32);
    // From back to front, so that an inserted "-" doesn't shift the places still to come. The
    // groups end up 8, 4, 4, 4 and 12 digits long.
    for (size_t place : {20, 16, 12, 8})
        text.insert(place, "-");
    return text;
}

std::string IntToString(int64_t value, std::string_view baseChars) {
    if (baseChars.size() < 2)
        throw Error::OutOfRange("baseChars");
    std::string text;
    // The body runs at least once, so 0 gives the first digit instead of an empty text. Digits
    // come out lowest first and are reversed below: 31 in base 16 yields "F", then "1", and ends
    // as "1F".
    do {
        text += baseChars[size_t(value) % baseChars.size()];
        value /= int64_t(baseChars.size());
    } while (value > 0);
    std::reverse(text.begin(), text.end());
    return text;
}

std::string IntToString(int64_t value, int targetDigitBase) {
    if (targetDigitBase > int(DEFAULT_BASE_STR.size()))
        throw Error("targetDigitBase is too large");
    // A negative base becomes 0 before the cast, which would otherwise make it huge. Bases below 2
    // then fail in the other overload.
    return IntToString(value, DEFAULT_BASE_STR.substr(0, size_t(std::max(targetDigitBase, 0))));
}

int64_t StringToInt(std::string_view s, std::string_view baseChars) {
    int64_t value = 0;
    for (char c : s) {
        size_t digit = baseChars.find(c);
        if (digit == baseChars.npos)
            throw Error(ErrorKind::format, "Not a digit of this alphabet: " + std::string(1, c));
        // Each step moves the digits so far up one place: "1F" in base 16 is 1, then 1 * 16 + 15 =
        // 31. An empty text gives 0.
        value = value * int64_t(baseChars.size()) + int64_t(digit);
    }
    return value;
}

std::string BytesToString(ByteView bytes) { return TextOf(bytes); }
Bytes StringToBytes(std::string_view str) { return {str.begin(), str.end()}; }
std::string GetMD5Hash(std::string_view value) {
    return Crypto::HexText(Crypto::Md5(BytesOf(value)));
}

std::string FormatJson(std::string_view str) {
    std::string text;
    int indent = 0;
    bool quoted = false;
    auto newLine = [&] { text += "\n" + Repeat(INDENT_STRING, indent); };
    for (size_t i = 0; i < str.size(); i++) {
        char c = str[i];
        if (c == '"') {
            // A quote is escaped only behind an odd number of backslashes; an even number are
            // escaped backslashes themselves, and the quote opens or closes a string.
            size_t before = i;
            while (before > 0 && str[before - 1] == '\\')
                before--;
            quoted ^= (i - before) % 2 == 0;
        } else if (!quoted && (c == '}' || c == ']')) {
            // Lowered before the line break so that the bracket lines up with its opener. A closer
            // without an opener brings indent to -1, and Repeat throws.
            indent--;
            newLine();
        }
        text += c;
        if (quoted)
            continue;
        if (c == '{' || c == '[')
            indent++;
        if (c == '{' || c == '[' || c == ',')
            newLine();
        else if (c == ':')
            text += ' ';
    }
    return text;
}

// --- Renaming

static void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    // Continues behind the inserted text, so a replacement that contains the searched text isn't
    // replaced again. The searched text must not be empty, or the loop would never end.
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
        text.replace(at, from.size(), to);
}

// Of "###", "##" and "#" only the longest one in the text stands for the value.
static void ReplaceMarker(std::string& text, char marker, const std::string& value) {
    for (size_t length = 3; length > 0; length--) {
        std::string run(length, marker);
        if (text.find(run) == text.npos)
            continue;
        // The length of the run is a minimum width: 7 in "##" becomes "07", while 123 stays "123".
        std::string padding(length > value.size() ? length - value.size() : 0, '0');
        ReplaceAll(text, run, padding + value);
        return;
    }
}

std::vector<std::string> RenameParseAll(std::string_view nameQuery,
                                        const std::vector<std::string>& oriNames) {
    std::vector<std::string> names;
    for (const std::string& oldName : oriNames) {
        int64_t index = int64_t(names.size());
        std::string name(nameQuery);
        // The old name goes in first, so a "#", "@" or "$" within it is treated as a marker too.
        ReplaceAll(name, "*", oldName);
        ReplaceMarker(name, '#', std::to_string(index + 1));
        ReplaceMarker(name, '@', std::to_string(index));
        // Counts in base 26 with A as zero: index 0 is "A", 25 is "Z" and 26 is "BA".
        ReplaceMarker(name, '$', IntToString(index, DEFAULT_ALPHA_CAPTIAL_STR));
        names.push_back(name);
    }
    return names;
}

// --- Escapes

struct EscapeForm {
    std::string_view plain, escaped;
};
// The quote must stand before the backslash pair: its escaped form begins with two backslashes,
// and Unescape takes the first row that fits. The zero character needs its explicit length, or its
// text would be empty.
static constexpr EscapeForm escapes[] = {
    {"\"", "\\\\\\\""}, {"\\\\", "\\\\"},
    {"\a", "\\a"},      {"\b", "\\b"},
    {"\f", "\\f"},      {"\n", "\\n"},
    {"\r", "\\r"},      {"\t", "\\t"},
    {"\v", "\\v"},      {std::string_view("\0", 1), "\\0"},
};

std::string Escape(std::string_view s, bool) {
    std::string text;
    for (char c : s) {
        std::string_view plain = c == '\\' ? std::string_view("\\\\") : std::string_view(&c, 1);
        const EscapeForm* form = std::ranges::find(escapes, plain, &EscapeForm::plain);
        text += form == std::end(escapes) ? plain : form->escaped;
    }
    return text;
}

std::string Unescape(std::string_view s, bool) {
    std::string text;
    while (!s.empty()) {
        const EscapeForm* form = std::ranges::find_if(
            escapes, [s](const EscapeForm& escape) { return s.starts_with(escape.escaped); });
        bool found = form != std::end(escapes);
        text += found ? form->plain : s.substr(0, 1);
        // At least one byte goes in each round, so the loop ends; a backslash that starts no known
        // escape is copied as it is.
        s.remove_prefix(found ? form->escaped.size() : 1);
    }
    // Runs last, so it also removes the carriage returns that unescaping has just produced.
    return RemoveCR(text);
}

std::string RemoveCR(std::string_view s) {
    std::string text(s);
    std::erase(text, '\r');
    return text;
}

}  // namespace StringUtil
