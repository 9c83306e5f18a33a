/*
 * Offers text and Base64 helpers under short names, and adds a quick Base64 check and integer
 * ranges that refuse a negative count.
 */
#pragma once

#include <string>
#include <string_view>

#include "core/math/Maths.h"
#include "core/text/StringUtil.h"

// Small conversions under the library's short names.
namespace vn {

inline std::string escape(std::string_view str) { return StringUtil::Escape(str); }
inline std::string unescape(std::string_view str) { return StringUtil::Unescape(str); }
inline std::string toBase64(ByteView bytes) { return Crypto::ToBase64(bytes); }
inline Bytes fromBase64(std::string_view base64) { return Crypto::FromBase64(base64); }

// Whether it looks like Base64; some texts that do can't be read all the same.
inline bool checkBase64(std::string_view s) {
    size_t first = s.find_first_not_of(" \t\r\n");
    if (first == s.npos)
        return true;
    s = s.substr(first, s.find_last_not_of(" \t\r\n") + 1 - first);
    // For a text of '=' signs alone, npos + 1 wraps to 0 and no letters are left.
    size_t letters = s.find_last_not_of('=') + 1;
    // Up to three signs pass, so "A===" is accepted although fromBase64 stops at two.
    return s.size() % 4 == 0 && s.size() - letters <= 3 &&
           s.substr(0, letters)
                   .find_first_not_of(
                       "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrst"
                       "uvwxyz0123456789+/") == s.npos;
}

inline NumberRange<int> range(int start, int count) {
    if (count < 0)
        throw Error::OutOfRange("count");
    return intRangeCount(start, count);
}
// The end is not counted: 2 to 5 gives a count of 3. An end before the start gives a negative
// count and fails.
inline NumberRange<int> rangeIndex(int start, int end) { return range(start, end - start); }

}  // namespace vn
