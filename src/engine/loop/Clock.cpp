/*
 * Works out how fast game time runs from named factors and named pauses, and holds the counters
 * that Loop, as a friend, moves on.
 */
#include "engine/loop/Clock.h"

#include <map>
#include <set>

bool Clock::simulated = false;
double Clock::game = 0, Clock::real = 0, Clock::gameDelta = 0, Clock::realDelta = 0;
double Clock::stepTime = 0, Clock::stepsDue = 0;
int64_t Clock::frame = 0, Clock::steps = 0;
bool Clock::inStep = false;

namespace {
// Made at the first call, so other static initialisers can use it already. The transparent
// std::less<> lets a string_view be looked up without building a string.
std::map<std::string, double, std::less<>>& Factors() {
    static std::map<std::string, double, std::less<>> factors;
    return factors;
}
std::set<std::string, std::less<>>& Pauses() {
    static std::set<std::string, std::less<>> pauses;
    return pauses;
}
}  // namespace

double Clock::Scale() {
    if (!Pauses().empty())
        return 0;
    double scale = 1;
    for (const auto& [name, factor] : Factors())
        scale *= factor;
    // Factors 20 and 10 give 200, which is cut to 100; a negative product stands still instead of
    // running backwards.
    return scale < 0 ? 0 : scale > 100 ? 100 : scale;
}

void Clock::SetFactor(std::string_view name, double factor) {
    Factors().insert_or_assign(std::string(name), factor);
}
double Clock::Factor(std::string_view name) {
    auto found = Factors().find(name);
    return found == Factors().end() ? 1 : found->second;
}
// Reasons form a set and aren't counted: pausing twice for the same one is undone by a single
// Resume.
void Clock::Pause(std::string_view reason) { Pauses().emplace(reason); }
void Clock::Resume(std::string_view reason) {
    if (auto found = Pauses().find(reason); found != Pauses().end())
        Pauses().erase(found);
}
bool Clock::IsPaused(std::string_view reason) { return Pauses().contains(reason); }

// `simulated` and `inStep` keep their values.
void Clock::Reset() {
    game = real = gameDelta = realDelta = stepTime = stepsDue = 0;
    frame = steps = 0;
    Factors().clear();
    Pauses().clear();
}
