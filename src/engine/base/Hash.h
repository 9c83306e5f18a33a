#pragma once

#include <cstdint>
#include <string_view>

// A quick hash (FNV-1a) that stays the same from run to run; "before" continues an earlier one.
constexpr uint64_t Hash(std::string_view bytes, uint64_t before = 0) {
    uint64_t hash = before ^ 0xcbf29ce484222325ull;
    for (char byte : bytes)
        hash = (hash ^ uint8_t(byte)) * 0x100000001b3ull;
    return hash;
}
