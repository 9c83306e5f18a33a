/*
 * Converts field values between text and their C++ types. Each Parse checks the whole text and
 * reports a mismatch through Refuse, which throws std::invalid_argument; scalars go through
 * Number, vectors through Numbers, and a Quat through the Vec3 overload as Euler angles. The Write
 * overloads produce text that the matching Parse accepts.
 */
#include "engine/base/Fields.h"

#include <charconv>
#include <stdexcept>

namespace {
std::string_view Trim(std::string_view text) {
    while (!text.empty() && (text.front() == ' ' || text.front() == '\n' || text.front() == '\t'))
        text.remove_prefix(1);
    while (!text.empty() && (text.back() == ' ' || text.back() == '\n' || text.back() == '\t'))
        text.remove_suffix(1);
    return text;
}

[[noreturn]] void Refuse(std::string_view expected, std::string_view text) {
    throw std::invalid_argument("expected " + std::string(expected) + ", found \"" +
                                std::string(text) + "\"");
}

template <class T>
T Number(std::string_view text, std::string_view expected) {
    std::string_view digits = Trim(text);
    // from_chars takes a minus sign but no plus, so a plus is removed first.
    if (digits.starts_with('+'))
        digits.remove_prefix(1);
    T value{};
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    // Checking `end` refuses trailing characters, as in "12abc", and empty text; numbers out of
    // range come back as an error.
    if (error != std::errc() || end != digits.data() + digits.size())
        Refuse(expected, text);
    return value;
}

// Up to four numbers with blanks between them.
int Numbers(std::string_view text, float* values, int most) {
    int count = 0;
    std::string_view rest = Trim(text);
    while (!rest.empty()) {
        size_t blank = rest.find(' ');
        // One number too many ends the reading before it could be written past the caller's array;
        // the result most + 1 matches no count a caller accepts.
        if (count == most)
            return most + 1;
        values[count++] = Number<float>(rest.substr(0, blank), "numbers");
        // Trimming the rest lets several blanks separate two numbers. Only a space splits, so a
        // lone tab between them stays in the piece and Number refuses it.
        rest = blank == rest.npos ? std::string_view() : Trim(rest.substr(blank));
    }
    return count;
}

template <class T>
std::string Shortest(T value) {
    char buffer[64];
    // Without a precision, to_chars writes the shortest digits that read back as the same value,
    // so a float .1 becomes "0.1". It adds no terminating zero, hence the string is built up to
    // `end`.
    auto [end, error] = std::to_chars(buffer, buffer + sizeof buffer, value);
    return std::string(buffer, end);
}
}  // namespace

namespace fieldParsing {
void Parse(std::string_view text, bool& value) {
    std::string_view word = Trim(text);
    // Checked before the assignment, so a refused text leaves `value` as it was.
    if (word != "true" && word != "false")
        Refuse("true or false", text);
    value = word == "true";
}
void Parse(std::string_view text, int32_t& value) {
    value = Number<int32_t>(text, "a whole number");
}
void Parse(std::string_view text, int64_t& value) {
    value = Number<int64_t>(text, "a whole number");
}
void Parse(std::string_view text, float& value) { value = Number<float>(text, "a number"); }
void Parse(std::string_view text, double& value) { value = Number<double>(text, "a number"); }
// Text is taken as it stands, with its outer blanks.
void Parse(std::string_view text, std::string& value) { value = text; }

void Parse(std::string_view text, Vec2& value) {
    float n[2];
    int count = Numbers(text, n, 2);
    if (count != 1 && count != 2)
        Refuse("x y", text);
    // The last number read serves as y: "3" gives 3 3, and "3 4" gives 3 4.
    value = {n[0], n[count - 1]};
}
void Parse(std::string_view text, Vec3& value) {
    float n[3];
    int count = Numbers(text, n, 3);
    // One number fills all three parts; two are refused, since nothing would say what z is.
    if (count != 1 && count != 3)
        Refuse("x y z", text);
    value = count == 1 ? Vec3{n[0], n[0], n[0]} : Vec3{n[0], n[1], n[2]};
}
void Parse(std::string_view text, Quat& value) {
    Vec3 angles;
    Parse(text, angles);
    value = Quat::FromEuler(angles);
}
void Parse(std::string_view text, Color& value) {
    if (!Color::Parse(Trim(text), value))
        Refuse("a colour like #FFD665 or #FFD66580", text);
}
int ParseMember(std::string_view text, const EnumInfo& info) {
    std::string_view name = Trim(text);
    // Names come first, then digits. A number without a member is accepted, because EnumName
    // writes such values as digits and they must read back.
    if (auto value = info.Value(name))
        return *value;
    int number = 0;
    auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    if (error != std::errc() || end != name.data() + name.size())
        Refuse("a member of " + std::string(info.typeName), text);
    return number;
}

std::string Write(bool value) { return value ? "true" : "false"; }
std::string Write(int32_t value) { return std::to_string(value); }
std::string Write(int64_t value) { return std::to_string(value); }
std::string Write(float value) { return Shortest(value); }
std::string Write(double value) { return Shortest(value); }
std::string Write(const std::string& value) { return value; }
std::string Write(Vec2 value) { return Write(value.x) + " " + Write(value.y); }
std::string Write(Vec3 value) {
    return Write(value.x) + " " + Write(value.y) + " " + Write(value.z);
}
std::string Write(Quat value) { return Write(value.Euler()); }
std::string Write(Color value) { return "#" + value.Hex(); }
}  // namespace fieldParsing
