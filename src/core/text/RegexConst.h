/*
 * Searches texts with regular expressions and turns the groups of a match into typed values. The
 * Extract overloads bring their pattern, given as text, as a Regex or by the type itself, into an
 * ExtractPlan. The plan looks for the first match and hands its groups in order to ParseGroup. For
 * a list of texts the work waits inside a lazy sequence, which refers to the caller's list and
 * does not copy it.
 */
#pragma once

#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include <ranges>
#include "core/Error.h"
#include "core/collections/LazySequence.h"
#include "engine/base/Fields.h"

enum class RegexOptions {
    None = 0,
    IgnoreCase = 1,
    // Multiline lets ^ and $ match at every line, while Singleline lets the dot match line ends.
    // They concern different signs and can be combined.
    Multiline = 2,
    Singleline = 16,
    IgnorePatternWhitespace = 32
};
constexpr RegexOptions operator|(RegexOptions a, RegexOptions b) {
    return RegexOptions(int(a) | int(b));
}

struct RegexMatch {
    bool Success = false;
    std::vector<std::string> Groups;  // the whole match first
    // Needs at least one group. Match provides an empty one on failure, but a RegexMatch made by
    // default has none.
    const std::string& Value() const { return Groups.front(); }
};

// A pattern with its options.
struct Regex {
    // Kept as text and compiled only when used, so a wrong pattern shows up at the first search,
    // not here.
    std::string pattern;
    RegexOptions options = RegexOptions::None;
};

// Short forms for regular expressions over Unicode texts. A wrong pattern is an argument error.
namespace RegexConst {

// Each of these patterns has exactly one capturing group, so it yields a single value on its own
// and adds one group when built into a longer pattern.
inline constexpr const char* IntNumber = R"(([-+]?[0-9]+))";
inline constexpr const char* FloatNumber = R"(([-+]?[0-9]*\.?[0-9]+))";
// The exponent is required here: 1e5 fits, a plain 15 doesn't.
inline constexpr const char* ExponentNumber = R"(([-+]?[0-9]*\.?[0-9]+(?:[eE][-+]?[0-9]+)))";
// The match also takes the signs after the word, but the group doesn't: for "hello, world" the
// first match is "hello, " and its group "hello".
inline constexpr const char* Word = R"((?:(\w+)\W*))";
inline constexpr const char* Email =
    R"(((?:[\w\._\-])*[a-zA-Z0-9]+(?:[\w\._\-])*(?:[a-zA-Z0-9])+(?:[\w\._\-])+@(?:[a-zA-Z0-9]+\.)+[a-zA-Z0-9]{2,8}))";
inline constexpr const char* PhoneNumber = R"(([+]*[(]{0,1}[0-9]{1,4}[)]{0,1}[-\s\./0-9]*))";

std::string ReplaceRegexAll(std::string_view value, std::string_view pattern,
                            std::string_view replacement);
bool IsMatch(std::string_view str, std::string_view pattern,
             RegexOptions options = RegexOptions::None);
bool IsMatchIgnoreCase(std::string_view str, std::string_view pattern,
                       RegexOptions options = RegexOptions::None);
RegexMatch Match(std::string_view str, std::string_view pattern,
                 RegexOptions options = RegexOptions::None);
// Gives only the whole text of each match; MatchAllGlobal keeps the groups as well.
std::vector<std::string> MatchGlobal(std::string_view str, std::string_view pattern,
                                     RegexOptions options = RegexOptions::None);
std::vector<RegexMatch> MatchAllGlobal(std::string_view str, std::string_view pattern,
                                       RegexOptions options = RegexOptions::None);
bool TryMatch(std::string_view str, std::string_view pattern, RegexMatch& match,
              RegexOptions options = RegexOptions::None);
bool TryMatchGlobal(std::string_view str, std::string_view pattern,
                    std::vector<std::string>& matchedArr,
                    RegexOptions options = RegexOptions::None);
bool TryMatchAllGlobal(std::string_view str, std::string_view pattern,
                       std::vector<RegexMatch>& matches, RegexOptions options = RegexOptions::None);

inline std::vector<std::string> ToArray(const RegexMatch& groups) { return groups.Groups; }
template <std::ranges::range Matches>
std::vector<RegexMatch> ToArray(const Matches& matches) {
    return {matches.begin(), matches.end()};
}

// A record may bring its own: `static constexpr const char* Pattern`, and `PatternOptions`.
template <class T>
Regex _GetRegexFromType() {
    // A type without a pattern still compiles and throws only when this runs.
    if constexpr (!requires { T::Pattern; })
        throw Error(ErrorKind::argument,
                    "No string, Regex, or Match provided, and extraction type doesn't have a "
                    "public const Pattern.");
    else if constexpr (requires { T::PatternOptions; })
        return {T::Pattern, T::PatternOptions};
    else
        return {T::Pattern};
}

// --- Values out of the groups of a match

enum class ExtractOptions { None, Strict };  // strict: as many groups as the value takes

// Extraction picks one of these by the type of the field or element, so a type that none of them
// fits doesn't compile. The number versions throw a format error, while a string takes any text,
// even an empty one.
void ParseGroup(const std::string& text, int& value);
void ParseGroup(const std::string& text, int64_t& value);
void ParseGroup(const std::string& text, float& value);
void ParseGroup(const std::string& text, double& value);
inline void ParseGroup(const std::string& text, std::string& value) { value = text; }

// How a T is made from a match: a tuple takes a group for each element, a record for each field, a
// list takes all groups, anything else the first one (the whole match when there is none).
template <class T>
class ExtractPlan {
public:
    explicit ExtractPlan(std::string rx, RegexOptions rxOptions = RegexOptions::None,
                         ExtractOptions options = ExtractOptions::None)
        : rx(std::move(rx)), rxOptions(rxOptions), options(options) {}

    T Extract(std::string_view str) const { return Extract(Match(str, rx, rxOptions)); }
    T Extract(const RegexMatch& match) const {
        if (!match.Success)
            throw Error(ErrorKind::format, "The text doesn't match " + rx);
        const auto& groups = match.Groups;
        // Skips the whole match if the pattern has groups of its own. On "a12" the pattern
        // ([0-9]+) gives two texts and starts at 1; [0-9]+ gives only the whole match and starts
        // at 0.
        size_t first = groups.size() > 1 ? 1 : 0;
        T value{};
        if constexpr (requires { std::tuple_size<T>::value; }) {
            Require(groups.size() - 1, std::tuple_size_v<T>);
            // The fold over the comma runs from left to right, so the elements take the groups in
            // order.
            std::apply([&](auto&... parts) { (ParseGroup(groups[first++], parts), ...); }, value);
        } else if constexpr (HasFields<T>) {
            Require(groups.size() - 1, RecordOf<T>().fields.size());
            EachField<T>(
                [&](const char*, auto member) { ParseGroup(groups[first++], value.*member); });
        } else if constexpr (requires { value.emplace_back(); } && !std::same_as<T, std::string>) {
            // A list has no fixed size, so Strict makes no difference here.
            for (; first < groups.size(); first++)
                ParseGroup(groups[first], value.emplace_back());
        } else {
            // Normally further groups are ignored. Strict wants exactly one, so a pattern without
            // any group is refused as well.
            if (options == ExtractOptions::Strict)
                Require(groups.size() - 1, 1);
            ParseGroup(groups[first], value);
        }
        return value;
    }

private:
    // Too few groups always fail, because the caller would read past the end of the list. Three
    // groups for a pair pass with the third unused, unless Strict is set.
    void Require(size_t groups, size_t wanted) const {
        if (groups < wanted || (options == ExtractOptions::Strict && groups != wanted))
            throw Error(ErrorKind::argument, "The expression has " + std::to_string(groups) +
                                                 " groups for " + std::to_string(wanted) +
                                                 " values: " + rx);
    }

    std::string rx;
    RegexOptions rxOptions;
    ExtractOptions options;
};

template <class T>
T Extract(std::string_view str, const ExtractPlan<T>& plan) {
    return plan.Extract(str);
}
template <class T>
LazySequence<T> Extract(const std::vector<std::string>& texts, ExtractPlan<T> plan) {
    // The list is held by reference and must outlive the sequence; the plan is copied, so a
    // temporary one will do. All texts are worked through in one go, and one that doesn't match
    // makes the whole run throw.
    return LazySequence<T>([&texts, plan] {
        std::vector<T> values;
        for (const std::string& text : texts)
            values.push_back(plan.Extract(text));
        return values;
    });
}
template <class T>
void Extract(const std::vector<std::string>&& texts, ExtractPlan<T> plan) = delete;

// One text, or a list that outlives the lazy sequence made from it.
template <class Texts>
concept LastingTexts =
    std::is_lvalue_reference_v<Texts> || std::convertible_to<Texts, std::string_view>;

// Of one text or, lazily, of each of several; without a pattern by the type's own.
template <class T, LastingTexts Texts>
auto Extract(Texts&& texts, const Regex& rx, ExtractOptions options = ExtractOptions::None) {
    // A named parameter is an lvalue, so the deleted overload above can't catch a temporary list
    // here. LastingTexts has to turn it away. A temporary string may pass, since a single text is
    // read before this returns.
    return Extract<T>(texts, ExtractPlan<T>(rx.pattern, rx.options, options));
}
template <class T, LastingTexts Texts>
auto Extract(Texts&& texts, std::string_view rx, RegexOptions rxOptions,
             ExtractOptions options = ExtractOptions::None) {
    return Extract<T>(texts, Regex{std::string(rx), rxOptions}, options);
}
template <class T, LastingTexts Texts>
auto Extract(Texts&& texts, std::string_view rx, ExtractOptions options = ExtractOptions::None) {
    return Extract<T>(texts, rx, RegexOptions::None, options);
}
template <class T, LastingTexts Texts>
auto Extract(Texts&& texts, ExtractOptions options = ExtractOptions::None) {
    return Extract<T>(texts, _GetRegexFromType<T>(), options);
}

}  // namespace RegexConst
