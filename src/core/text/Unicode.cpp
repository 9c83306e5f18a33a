/*
 * Sorts code points by ICU's property tables, so no script needs a list of its own.
 */
#include "core/text/Unicode.h"

#include <unicode/uchar.h>

namespace Unicode {

bool IsWordCharacter(char32_t character) {
    UChar32 c = UChar32(character);
    // The two zero-width joiners are no letters but occur inside words.
    return u_hasBinaryProperty(c, UCHAR_ALPHABETIC) || c == 0x200C || c == 0x200D ||
           U_GET_GC_MASK(c) & (U_GC_M_MASK | U_GC_ND_MASK | U_GC_PC_MASK);
}

bool IsWhiteSpace(char32_t character) { return u_isUWhiteSpace(UChar32(character)); }

}  // namespace Unicode
