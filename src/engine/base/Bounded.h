#pragma once

#include <algorithm>

#include "engine/base/Fields.h"

// A field that reads and writes as a float and never leaves its limits: `Limits` has `low` and
// `high`.
template <class Limits>
class Bounded {
public:
    Bounded(float number)
        : value(number >= Limits::low ? std::min(number, Limits::high) : Limits::low) {}
    operator float() const { return value; }

private:
    float value;
};

template <class Limits>
struct CustomFieldType<Bounded<Limits>> {
    static FieldType Make() {
        FieldType type;
        type.name = "number";
        type.parse = [](void* value, std::string_view text) {
            float number = 0;
            fieldParsing::Parse(text, number);
            *static_cast<Bounded<Limits>*>(value) = number;
        };
        type.write = [](const void* value) {
            return fieldParsing::Write(float(*static_cast<const Bounded<Limits>*>(value)));
        };
        return type;
    }
};
