#pragma once

#include <algorithm>
#include <charconv>

#include "core/collections/ListExtensions.h"
#include "core/log/Trace.h"
#include "engine/base/Enums.h"
#include "engine/text/Utf.h"

// Enumerations that are written with ENUM: their values, and names in any case.
namespace EnumUtil {

// By value, those below 0 last.
template <class T>
std::vector<T> GetAllEnums() {
    std::vector<T> values = EnumValues<T>();
    std::sort(values.begin(), values.end(),
              [](T a, T b) { return uint32_t(int(a)) < uint32_t(int(b)); });
    return values;
}
template <class T>
int GetEnumLength() {
    return int(EnumOf<T>().members.size());
}
template <class T>
int GetEnumIndex(T value) {
    std::vector<T> values = GetAllEnums<T>();
    auto found = std::find(values.begin(), values.end(), value);
    return found == values.end() ? -1 : int(found - values.begin());
}
template <class T>
T GetRandomEnum() {
    return ListExtensions::Sample(GetAllEnums<T>());
}

// A number is a value too, with or without a name.
template <class T>
bool TryParseEnum(std::string_view value, T& result) {
    int number = 0;
    auto [end, code] = std::from_chars(value.data(), value.data() + value.size(), number);
    if (code == std::errc() && end == value.data() + value.size()) {
        result = T(number);
        return true;
    }
    for (const auto& member : EnumOf<T>().members)
        if (ToLower(member.name) == ToLower(value)) {
            result = T(member.value);
            return true;
        }
    result = T(0);
    return false;
}

// The default, and an error line, when there is no such value.
template <class T>
T ParseEnum(std::string_view value, T defaultValue = T(0)) {
    T result;
    if (TryParseEnum(value, result))
        return result;
    vn::traceError("Requested value '" + std::string(value) + "' was not found in " +
                   std::string(EnumOf<T>().typeName));
    return defaultValue;
}

}  // namespace EnumUtil

// Enumerations whose values are bits.
namespace VnFlagsUtil {

template <class T>
bool IsSet(T flags, T flag) {  // any bit of the flag is enough
    return (int(flags) & int(flag)) != 0;
}
template <class T>
void Set(T& flags, T flag) {
    flags = T(int(flags) | int(flag));
}
template <class T>
void Unset(T& flags, T flag) {
    flags = T(int(flags) & ~int(flag));
}

}  // namespace VnFlagsUtil
