#pragma once

#include <string>
#include <vector>

namespace LoggedErrors {
// The texts of the errors after so many (see Log::ErrorCount); only the first thousands are kept.
std::vector<std::string> Since(int count);
}  // namespace LoggedErrors
