/*
 * Runs regular expressions with ICU on UTF-8 texts, which are widened to UTF-16 for the search and
 * narrowed again for the results. Each search or replacement builds its own Matcher, so the
 * pattern is compiled anew every time and nothing is shared between calls. The Try functions wrap
 * the plain ones, and ParseGroup turns the text of a group into a number.
 */
#include "core/text/RegexConst.h"

#include <unicode/regex.h>

#include <charconv>
#include <memory>

namespace RegexConst {

static icu::UnicodeString Wide(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())});
}
static std::string Narrow(const icu::UnicodeString& text) {
    std::string result;
    return text.toUTF8String(result);
}

// A pattern at work on one text, which it keeps.
class Matcher {
public:
    Matcher(std::string_view str, std::string_view pattern, RegexOptions options)
        : text(Wide(str)) {
        // The bits of RegexOptions are not ICU's, so each one that is set is translated by itself.
        uint32_t flags = 0;
        for (auto [option, flag] : {std::pair(RegexOptions::IgnoreCase, UREGEX_CASE_INSENSITIVE),
                                    {RegexOptions::Multiline, UREGEX_MULTILINE},
                                    {RegexOptions::Singleline, UREGEX_DOTALL},
                                    {RegexOptions::IgnorePatternWhitespace, UREGEX_COMMENTS}})
            if (int(options) & int(option))
                flags |= uint32_t(flag);
        matcher = std::make_unique<icu::RegexMatcher>(Wide(pattern), flags, status);
        if (U_FAILURE(status))
            throw Error(ErrorKind::argument, "Wrong pattern: " + std::string(pattern));
        // ICU refers to this string instead of copying it. It must therefore be the member, not a
        // temporary, and a Matcher has to stay where it was built.
        matcher->reset(text);
    }

    // Goes on behind the previous match, and ICU steps forward after an empty one, so a loop over
    // this comes to an end.
    bool Next() { return matcher->find(); }

    RegexMatch Current() {
        RegexMatch match{true, {}};
        // groupCount leaves out the whole match, which is group 0, hence the <=. A group that took
        // no part gives an empty text, so the positions of the others don't shift.
        for (int32_t group = 0; group <= matcher->groupCount(); group++)
            match.Groups.push_back(Narrow(matcher->group(group, status)));
        return match;
    }

    std::string Replace(std::string_view replacement) {
        // In the replacement $1 stands for the first group, and a literal dollar sign needs a
        // backslash before it.
        std::string result = Narrow(matcher->replaceAll(Wide(replacement), status));
        if (U_FAILURE(status))
            throw Error(ErrorKind::argument, "Wrong replacement: " + std::string(replacement));
        return result;
    }

private:
    UErrorCode status = U_ZERO_ERROR;
    // Declared before the matcher, so it is destroyed after the matcher that refers to it.
    icu::UnicodeString text;
    std::unique_ptr<icu::RegexMatcher> matcher;
};

std::string ReplaceRegexAll(std::string_view value, std::string_view pattern,
                            std::string_view replacement) {
    return Matcher(value, pattern, RegexOptions::None).Replace(replacement);
}

bool IsMatch(std::string_view str, std::string_view pattern, RegexOptions options) {
    // A match anywhere in the text is enough: the pattern b fits abc. To test the whole text the
    // pattern needs its own anchors.
    return Matcher(str, pattern, options).Next();
}

bool IsMatchIgnoreCase(std::string_view str, std::string_view pattern, RegexOptions options) {
    return IsMatch(str, pattern, options | RegexOptions::IgnoreCase);
}

RegexMatch Match(std::string_view str, std::string_view pattern, RegexOptions options) {
    Matcher matcher(str, pattern, options);
    // The one empty group keeps Value() usable after a failed search.
    return matcher.Next() ? matcher.Current() : RegexMatch{false, {""}};
}

std::vector<RegexMatch> MatchAllGlobal(std::string_view str, std::string_view pattern,
                                       RegexOptions options) {
    std::vector<RegexMatch> matches;
    for (Matcher matcher(str, pattern, options); matcher.Next();)
        matches.push_back(matcher.Current());
    return matches;
}

std::vector<std::string> MatchGlobal(std::string_view str, std::string_view pattern,
                                     RegexOptions options) {
    std::vector<std::string> texts;
    for (const RegexMatch& match : MatchAllGlobal(str, pattern, options))
        texts.push_back(match.Value());
    return texts;
}

bool TryMatch(std::string_view str, std::string_view pattern, RegexMatch& match,
              RegexOptions options) {
    // The caller's match is overwritten on failure too.
    match = Match(str, pattern, options);
    return match.Success;
}

bool TryMatchGlobal(std::string_view str, std::string_view pattern,
                    std::vector<std::string>& matchedArr, RegexOptions options) {
    matchedArr = MatchGlobal(str, pattern, options);
    return !matchedArr.empty();
}

bool TryMatchAllGlobal(std::string_view str, std::string_view pattern,
                       std::vector<RegexMatch>& matches, RegexOptions options) {
    matches = MatchAllGlobal(str, pattern, options);
    return !matches.empty();
}

// from_chars takes no leading plus, which the number patterns allow, so it is removed first. The
// whole text has to be used up: 12px, an empty text and a number too large for T all end in a
// format error.
template <class T>
static void ParseNumber(std::string_view text, T& value) {
    if (text.starts_with('+'))
        text.remove_prefix(1);
    auto [end, code] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (code != std::errc() || end != text.data() + text.size())
        throw Error(ErrorKind::format, "Not a number: " + std::string(text));
}

void ParseGroup(const std::string& text, int& value) { ParseNumber(text, value); }
void ParseGroup(const std::string& text, int64_t& value) { ParseNumber(text, value); }
void ParseGroup(const std::string& text, float& value) { ParseNumber(text, value); }
void ParseGroup(const std::string& text, double& value) { ParseNumber(text, value); }

}  // namespace RegexConst
