#pragma once

#include <string>

// The tables of the server's database.
namespace server::schema {

constexpr int applicationId = 0x4272616E;  // "Bran"
constexpr int version = 1;

std::string Script();  // makes them in an empty file

}  // namespace server::schema
