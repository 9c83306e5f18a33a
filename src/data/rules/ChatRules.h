#pragma once

#include <cstddef>

namespace ChatRules {

constexpr size_t longestMessage = 70;  // in UTF-16 units

}  // namespace ChatRules
