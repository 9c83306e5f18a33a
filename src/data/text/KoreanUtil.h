#pragma once

#include <string>
#include <string_view>

class KoreanUtil {
public:
    // The particle that follows a word: the first for a word that ends in a consonant ("과",
    // "으로"), the second for one that ends in a vowel ("와", "로"). Other languages have none.
    static std::string GetComleteWordByJongsung(std::string_view name, std::string_view firstValue,
                                                std::string_view secondValue);
    // "Clear 3-5 first.", in the player's language.
    static std::string MustClearFirst(std::string_view name);
};
