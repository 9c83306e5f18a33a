#pragma once

#include <string_view>

#include "core/io/Json.h"

namespace server {

// Whether the "name" of one of the rows would be taken for `name`: it differs only in case, in how
// its letters are put together, or in letters of other scripts that look the same.
bool IsAnyLike(const Json::List& rows, std::string_view name);

// Whether the name would be taken for `word`, in small letters, with a number after it; without a
// word, for a number alone.
bool LooksNumbered(std::string_view name, std::string_view word);

}  // namespace server
