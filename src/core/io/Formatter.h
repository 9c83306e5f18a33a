#pragma once

#include "core/io/FJson.h"

// Any record, list or map as JSON text and back. Nothing is the empty text, and the other way
// round.
class Formatter {
public:
    template <class T>
    static std::string Serialize(const T& obj) {
        if constexpr (std::is_pointer_v<T>)
            return obj ? Serialize(*obj) : "";
        else if constexpr (std::is_same_v<T, Json>)
            return obj.Text();
        else
            return FJson::Serialize(obj);
    }

    template <class T>
    static T Deserialize(std::string_view str) {
        if (str.empty())
            return T();
        if constexpr (std::is_same_v<T, Json>)
            return Json::Parse(str);
        else
            return FJson::Deserialize<T>(str);
    }

    template <class T>
    static T Copy(const T& obj) {
        return Deserialize<T>(Serialize(obj));
    }
};

// What travels as a packet and knows its own text. Json does by itself.
template <class Packet>
struct PacketData {
    std::string ToString() const { return Formatter::Serialize(static_cast<const Packet&>(*this)); }
};

namespace vn {

template <class T>
std::string serialize(const T& obj) {
    return Formatter::Serialize(obj);
}
template <class T>
T deserialize(std::string_view obj) {
    return Formatter::Deserialize<T>(obj);
}
// Everything that its text holds, shared with nobody.
template <class T>
T deepCopy(const T& obj) {
    return Formatter::Copy(obj);
}

}  // namespace vn
