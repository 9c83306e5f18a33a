/*
 * Turns a price in won into an amount, a currency code and a written price for one country. Korea
 * keeps the won as they are. Elsewhere the country leads to a locale, the locale to a currency in
 * the table, and the price is counted in steps of that currency before ICU writes it.
 */
#include "services/local/LocalPrice.h"

#include <unicode/locid.h>
#include <unicode/numfmt.h>
#include <unicode/ucurr.h>

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/text/Format.h"

namespace {
// Stores have steps of 1,200 won, and each currency has its own step for that.
struct Currency {
    const char16_t* code;
    // What 1,200 won become in this currency.
    double step;
    bool hasCents;
};
// Stands apart from the table because it also serves places whose currency is not listed.
constexpr Currency dollar{u"USD", 1, true};
constexpr Currency currencies[] = {dollar,
                                   {u"EUR", 1, true},
                                   {u"GBP", 1, true},
                                   {u"JPY", 160, false},
                                   {u"VND", 25'000, false},
                                   {u"THB", 35, false},
                                   {u"TWD", 33, false},
                                   {u"BRL", 5, true},
                                   {u"MXN", 20, false}};

const Currency& CurrencyOf(const icu::Locale& place) {
    // Three letters and a closing zero. It starts empty, so a lookup that writes nothing ends at
    // the dollar.
    char16_t code[4] = {};
    UErrorCode error = U_ZERO_ERROR;
    ucurr_forLocale(place.getName(), code, 4, &error);
    auto known = std::ranges::find(currencies, std::u16string_view(code),
                                   [](const Currency& currency) { return currency.code; });
    return known == std::end(currencies) ? dollar : *known;
}

std::string Written(double amount, const Currency& currency, const icu::Locale& place) {
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::NumberFormat> format(
        icu::NumberFormat::createCurrencyInstance(place, error));
    // The price then has no text, but its amount and currency are set all the same.
    if (U_FAILURE(error))
        return {};
    format->setCurrency(currency.code, error);
    format->setMinimumFractionDigits(currency.hasCents ? 2 : 0);
    icu::UnicodeString written;
    format->format(amount, written).findAndReplace(u"\u00A0", u" ");
    std::string text;
    return written.toUTF8String(text);
}
}  // namespace

LocalPrice::LocalPrice(int won, const std::string& country) : amount(won) {
    if (country == "KR") {
        text = Format("₩{0:N0}", won);
        return;
    }
    UErrorCode error = U_ZERO_ERROR;
    // Only the country is known. The likely subtags add its language, which decides how the number
    // is written.
    icu::Locale place("und", country.c_str());
    place.addLikelySubtags(error);
    place.setUnicodeKeywordValue("nu", "latn", error);  // the digits of all other numbers
    const Currency& own = CurrencyOf(place);
    // A part of a step counts as a whole one: 5,900 won are 4.92 steps, so 5, which makes 4.99 in
    // euros, 24.99 in reais and 800 in yen.
    amount = std::ceil(won / 1200.) * own.step - (own.hasCents ? .01 : 0);
    // toUTF8String appends, so the default "KRW" has to go first.
    icu::UnicodeString(own.code).toUTF8String(currency = "");
    text = Written(amount, own, place);
}
