#pragma once

#include <string>

class Json;

// Throws std::runtime_error with one line for the first stage, hero or grade of a written record
// that the tables don't have.
void CheckRecord(const std::string& file, const Json& record);
