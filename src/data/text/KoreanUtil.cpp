/*
 * Chooses the Korean particle that fits the sound at the end of a word. The last character that is
 * spoken is sorted by its ending, and that decides between the two forms the caller offers.
 */
#include "data/text/KoreanUtil.h"

#include "data/text/ColorPlaceholders.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"
#include "engine/text/Utf.h"

namespace {
enum class Ending { vowel, consonant, rieul, silent };

Ending EndingOf(char16_t c) {
    if (c >= 0xAC00 && c <= 0xD7A3) {
        // Hangul syllables stand in blocks of 28, one for each final, beginning with none; 8 is ㄹ.
        // For "말" 0xB9D0 - 0xAC00 = 3536, and 3536 % 28 = 8.
        int last = (c - 0xAC00) % 28;
        return last == 0 ? Ending::vowel : last == 8 ? Ending::rieul : Ending::consonant;
    }
    if (c >= 'A' && c <= 'Z')
        c += 'a' - 'A';
    // Digits and letters go by their Korean reading: 1 is "일", l is "엘".
    if (std::u16string_view(u"178lr").find(c) != std::u16string_view::npos)
        return Ending::rieul;
    if (std::u16string_view(u"036mn").find(c) != std::u16string_view::npos)
        return Ending::consonant;
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') ? Ending::vowel : Ending::silent;
}
}  // namespace

std::string KoreanUtil::GetComleteWordByJongsung(std::string_view name, std::string_view firstValue,
                                                 std::string_view secondValue) {
    if (!LocalizeManager::IsKorean())
        return {};
    // Brackets and signs behind a word are not spoken.
    Ending ending = Ending::silent;
    std::u16string word = ToUtf16(name);
    for (; ending == Ending::silent && !word.empty(); word.pop_back())
        ending = EndingOf(word.back());
    // After ㄹ the particle "으로" shortens to "로", while others treat ㄹ as a consonant: "서울로", but
    // "서울을".
    bool consonant =
        ending == Ending::consonant || (ending == Ending::rieul && firstValue != "으로");
    return std::string(consonant ? firstValue : secondValue);
}

std::string KoreanUtil::MustClearFirst(std::string_view name) {
    std::string sentence = LocalizeManager::GetString("먼저 {0}을 클리어해야 합니다.");
    // The particle must be settled while "{0}" still stands in the sentence, before Format puts
    // the name there.
    if (LocalizeManager::IsKorean())
        sentence =
            ReplaceAll(sentence, "{0}을", "{0}" + GetComleteWordByJongsung(name, "을", "를"));
    return Format(sentence, name);
}
