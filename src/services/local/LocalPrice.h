#pragma once

#include <string>

// What something costs in the money of a country. The tables know prices in won only.
struct LocalPrice {
    LocalPrice(int won, const std::string& country);

    double amount = 0;
    std::string currency = "KRW";  // ISO 4217
    std::string text;              // "₩5,900", "4,99 €"
};
