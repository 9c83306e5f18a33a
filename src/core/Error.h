#pragma once

#include <stdexcept>
#include <string>
#include <utility>

enum class ErrorKind {
    general,
    argument,
    argumentMissing,
    outOfRange,
    format,
    invalidOperation,
    invalidCast,
    arithmetic,
    duplicateKey,
    notFound,
    io,
};

// A failure that the caller caused or has to handle. Its message is fixed text that may be shown
// in the log; the kind is for whoever wants to react to it.
class Error : public std::runtime_error {
public:
    Error(ErrorKind kind, const std::string& message) : std::runtime_error(message), kind(kind) {}
    explicit Error(const std::string& message) : Error(ErrorKind::general, message) {}

    static Error Missing(const std::string& argument) {
        return {ErrorKind::argumentMissing, "Value cannot be null. Parameter name: " + argument};
    }
    static Error OutOfRange(const std::string& argument) {
        return {ErrorKind::outOfRange, "Index was out of range. Parameter name: " + argument};
    }

    const ErrorKind kind;
};
