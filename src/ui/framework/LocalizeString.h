#pragma once

#include <string>
#include <string_view>

#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

// Short ways from a Korean text to what the player reads.
//
//     LC("경고")
//     LocalizeString::Format(LC("{0}분"), 5)    numbers look the same in every language
//     toStringLC(date)                          "2026년 1월 5일 월요일", as the language writes it
inline std::string LC(std::string_view key) { return LocalizeManager::GetString(key); }
inline std::string ToStringLC(FormatValue number, std::string_view format) {
    return number.ToString(format);
}
std::string toStringLC(DateTimeOffset date);

struct LocalizeString {
    template <class... Values>
    static std::string Format(std::string_view text, const Values&... values) {
        return ::Format(text, values...);
    }
};
