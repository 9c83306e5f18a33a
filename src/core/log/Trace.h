#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/log/CallSite.h"
#include "core/log/ValueText.h"
#include "engine/text/Format.h"

class SceneObject;

// Level and colour of a line of the log.
enum class TraceType {
    All,
    Black,
    White,
    Gray,
    DarkGray,
    Red,
    Yellow,
    Pink,
    Orange,
    Green,
    Blue,
    Verb,
    Info,
    Warn,
    Error
};

// The library's log: timed lines, dropped below the current level. No call ever fails, whatever it
// is given; most of them stand inside error handlers. Any thread may write.
//
//     vn::traceError("load failed", path, error);
namespace vn {

void setTraceTypeLevel(TraceType ttype);
TraceType currentTraceTypeLevel();

namespace traceParts {
void Write(TraceType ttype, const std::vector<std::string>& texts);
void WriteWithContext(TraceType ttype, const SceneObject* context,
                      const std::vector<std::string>& texts);
bool IsWanted(TraceType ttype);

// A value that can't be read leaves a mark; the rest of the line is written.
template <class Read>
std::string TextOrMark(Read read) noexcept {
    try {
        return read();
    } catch (const std::exception& error) {
        return std::string("<unreadable: ") + error.what() + ">";
    } catch (...) {
        return "<unreadable>";
    }
}
template <class T>
std::string TextOf(const T& value) noexcept {
    return TextOrMark([&] { return I(value); });
}

template <class... Values>
void Trace(TraceType ttype, const Values&... values) {
    if (IsWanted(ttype))
        Write(ttype, {TextOf(values)...});
}
}  // namespace traceParts

#define VN_TRACE(name, type)                           \
    template <class... Values>                         \
    void name(const Values&... values) {               \
        traceParts::Trace(TraceType::type, values...); \
    }
VN_TRACE(trace, Verb)
VN_TRACE(traceInfo, Info)
VN_TRACE(traceWarn, Warn)
VN_TRACE(traceError, Error)
VN_TRACE(traceBlack, Black)
VN_TRACE(traceWhite, White)
VN_TRACE(traceGray, Gray)
VN_TRACE(traceDarkGray, DarkGray)
VN_TRACE(traceRed, Red)
VN_TRACE(traceYellow, Yellow)
VN_TRACE(tracePink, Pink)
VN_TRACE(traceOrange, Orange)
VN_TRACE(traceGreen, Green)
VN_TRACE(traceBlue, Blue)
#undef VN_TRACE

#define VN_TRACE_FORMAT(name, type)                                    \
    template <class... Values>                                         \
    void name(std::string_view format, const Values&... values) {      \
        traceParts::Trace(TraceType::type, Format(format, values...)); \
    }
VN_TRACE_FORMAT(traceFormat, Verb)
VN_TRACE_FORMAT(traceInfoFormat, Info)
VN_TRACE_FORMAT(traceWarnFormat, Warn)
VN_TRACE_FORMAT(traceErrorFormat, Error)
#undef VN_TRACE_FORMAT

// Names the object that the line is about. A warning goes to the ordinary channel here.
template <class Value>
void traceWithContext(const Value& value, const SceneObject* context,
                      TraceType ttype = TraceType::Verb) {
    if (traceParts::IsWanted(ttype))
        traceParts::WriteWithContext(ttype, context, {traceParts::TextOf(value)});
}

// The first value of a call, and where the call stands.
struct PlacedValue {
    template <class Value>
    PlacedValue(const Value& value, std::source_location at = std::source_location::current())
        : value(&value),
          text([](const void* v) { return traceParts::TextOf(*static_cast<const Value*>(v)); }),
          at(at) {}
    std::string ToString() const { return text(value); }

    const void* value;
    std::string (*text)(const void*);
    std::source_location at;
};

// A developer's line, which begins with the function it stands in: "[DEV] {Hero::Attack}".
inline void trace_(std::source_location at = std::source_location::current()) {
    trace("[DEV] {" + currentMethodName(at) + "}");
}
template <class... Values>
void trace_(const PlacedValue& first, const Values&... others) {
    trace("[DEV] {" + currentMethodName(first.at) + "}", first, others...);
}

std::string threadTag();  // "[ThreadId: 1]"
template <class... Values>
void traceTid(const Values&... values) {
    traceParts::Trace(TraceType::Orange, threadTag(), values...);
}

}  // namespace vn

// A plain second log without levels and colours.
namespace QD {

void Write(std::string_view prompt, const std::vector<std::string>& texts);

// Like vn::I, but bytes, vectors and big numbers are bare numbers, and the separator is only for
// the outermost list.
template <class Value>
std::string I(const Value& o, std::string_view separator = ",") {
    if constexpr (std::ranges::sized_range<const Value> && !valueText::Text<Value>)
        return valueText::OfItems(o, separator, [](const auto& item) { return QD::I(item); });
    else if constexpr (std::same_as<Value, Vec2> || std::same_as<Value, Vec3>)
        return fieldParsing::Write(o);
    else if constexpr (std::same_as<Value, BigDouble>)
        return o.ToString();
    else
        return vn::I(o, separator);
}
template <class... Values>
void trace(const Values&... values) {
    Write("[V] [", {vn::traceParts::TextOrMark([&] { return I(values); })...});
}
template <class... Values>
void traceInfo(const Values&... values) {
    Write("[I][", {vn::traceParts::TextOrMark([&] { return I(values); })...});
}

}  // namespace QD
