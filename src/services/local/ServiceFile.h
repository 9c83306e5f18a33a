#pragma once

#include <string>

#include "core/io/Json.h"

// What a local service remembers between runs: a file in the data folder that only its owner reads.
// Without a data folder nothing is remembered.
class ServiceFile {
public:
    // Null when there is none yet. One that can't be read is put aside, not written over.
    static Json Read(const std::string& name);
    static bool Write(const std::string& name, const Json& content);
};
