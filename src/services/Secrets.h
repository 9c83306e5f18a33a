#pragma once

#include <string>

// Texts that open something: tokens, ids of accounts, numbers of orders.
class Secrets {
public:
    // So many hexadecimal digits that nobody can guess, in a seeded run either.
    static std::string Draw(int digits);
    // What may be written into a log: the last four characters.
    static std::string Ending(const std::string& secret);
};
