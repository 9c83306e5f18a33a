#pragma once

#include <string>

#include "core/io/Json.h"

// The pushes by which the server changes the player's state.
namespace PushedChanges {
// One of any other name is ignored.
void Apply(const std::string& name, const Json& data);
}  // namespace PushedChanges
