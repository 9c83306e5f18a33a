/*
 * Holds the number-to-text, hexadecimal and angle code that needs no template in the header. The
 * angle functions rest on wrap: AngleDiff picks its span by mode, LerpAngle folds its result with
 * it, and degrees and radians differ just in the turn they pass.
 */
#include "core/math/Maths.h"

#include <charconv>
#include <cstdio>

namespace vn {

template <class T>
static std::string ShortestText(T value) {
    // to_chars without a precision writes the shortest digits that read back as the same value. It
    // adds no closing zero, so the string is built from both pointers.
    char text[32];
    return {text, std::to_chars(text, text + sizeof text, value).ptr};
}

std::string toText(float value) { return ShortestText(value); }
std::string toText(double value) { return ShortestText(value); }

std::string toText(Vec2 value) {
    char text[96];
    std::snprintf(text, sizeof text, "(%.2f, %.2f)", double(value.x), double(value.y));
    return text;
}

std::string toText(Vec3 value) {
    char text[144];
    std::snprintf(text, sizeof text, "(%.2f, %.2f, %.2f)", double(value.x), double(value.y),
                  double(value.z));
    return text;
}

void failLmap(const char* type, const std::string& from1, const std::string& to1) {
    throw Error(ErrorKind::arithmetic,
                std::string("lmap ") + type + " must be from1 != to1  : " + from1 + ", " + to1);
}

std::string byteToHex(uint8_t val) {
    char text[8];
    std::snprintf(text, sizeof text, "%02X", val);
    return text;
}

std::string intToHex(int val) {
    char text[16];
    // Four digits are the least, not the most: 255 gives 00FF, 70000 gives 11170 and -1 gives
    // FFFFFFFF.
    std::snprintf(text, sizeof text, "%04X", unsigned(val));
    return text;
}

static int ReadHex(std::string_view hex, size_t length) {
    if (hex.size() < length)
        throw Error::OutOfRange("length");
    hex = hex.substr(0, length);
    // Blank text becomes empty here and then fails as a format error, as do a sign or an 0x
    // prefix.
    size_t first = std::min(hex.find_first_not_of(" \t\r\n\v\f"), hex.size());
    hex = hex.substr(first, hex.find_last_not_of(" \t\r\n\v\f") + 1 - first);
    unsigned value = 0;
    auto [end, code] = std::from_chars(hex.data(), hex.data() + hex.size(), value, 16);
    if (code != std::errc() || end != hex.data() + hex.size())
        throw Error(ErrorKind::format, "Input string was not in a correct format.");
    return int(value);
}

uint8_t hexToByte(std::string_view hex) { return uint8_t(ReadHex(hex, 2)); }
int hexToInt(std::string_view hex) { return ReadHex(hex, 4); }

float wrap(float value, float from, float to, bool fromInclusive) {
    // The limits may come in either order. From -180 to 180, a value of 190 loses one span of 360
    // and gives -170.
    float low = min(from, to), high = max(from, to), span = high - low;
    if (span == 0)
        return high;
    float wrapped = value - span * std::floor((value - low) / span);
    return !fromInclusive && wrapped == low ? high : wrapped;
}

static float AngleDiff(float difference, float turn, int angleMode) {
    // From 10 to 350 degrees the difference is 340: mode 0 answers -20, mode 2 answers 340.
    switch (angleMode) {
        case 0:
            return wrap(difference, -turn / 2, turn / 2);
        case 1:
            return wrap(difference, -turn / 2, turn / 2, false);
        case 2:
            return wrap(difference, 0, turn);
        case 3:
            return wrap(difference, 0, turn, false);
        default:
            return 0;
    }
}

float angleDiffDegrees(float currentAngle, float targetAngle, int angleMode) {
    return AngleDiff(targetAngle - currentAngle, 360, angleMode);
}
float angleDiffRadians(float currentAngle, float targetAngle, int angleMode) {
    return AngleDiff(targetAngle - currentAngle, TWO_PI, angleMode);
}

static float LerpAngle(float start, float end, float amount, float turn) {
    // The angles should lie within one turn of each other. From 350 to 10, forth is 340 and back
    // is 20, so the target becomes 370; halfway is 360, which wraps to 0.
    float forth = std::abs(end - start), back = turn - forth;
    float target = forth <= turn / 2 ? end : start < end ? start - back : start + back;
    return wrap(start + (target - start) * amount, -turn / 2, turn / 2, false);
}

float lerpDeg(float start, float end, float amount) { return LerpAngle(start, end, amount, 360); }
float lerpRad(float start, float end, float amount) {
    return LerpAngle(start, end, amount, TWO_PI);
}

}  // namespace vn
