#pragma once

#include <string>

#include "core/io/Json.h"

// Requests of played sessions that no screen sends. They go past the game's queue, so no save comes
// first and the game learns nothing from the reply.
namespace HandMadeRequests {
Json Ask(const std::string& path, Json body = Json::Object());  // throws without a reply

void Offer();  // the step "send" and the states "reply.*"
}  // namespace HandMadeRequests
