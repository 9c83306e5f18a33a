#pragma once

#include <deque>
#include <map>
#include <set>
#include <string>

#include "engine/base/Random.h"
#include "engine/math/Vec.h"
#include "net/ServerLink.h"

class SceneObject;

// The step "monkey 500" of played sessions: so many taps, holds, drags, keys and resizes at random,
// most of them on things that can be pressed, the rarely pressed ones first. It fails on a balance
// below 0. Every so often it has to find its way back to the fight, where the game's record must be
// the one that the server has.
//
// "monkey 500 unlucky" meets mishaps too, and ends wherever it is, so that a restart or a power cut
// behind it strikes in the middle of something.
class Monkey {
public:
    static void Offer();

    Monkey(int acts, bool unlucky, uint64_t seed);

    // The text of its next step; none when it has finished. Throws for a fault that it has found.
    std::string Next();
    // How much it did and where it has been, for tests/played/hunt.
    void Report() const;

private:
    enum class Phase { roaming, leaving, saving, finished };

    void Roam();
    void Leave();
    void Save();
    void Begin(Phase next);

    void Act();
    void Press(const std::string& step, const std::string& more = "");
    void Drag();
    void Rush();
    void Disturb();
    SceneObject* ChooseTarget(bool draggable, bool fateful = false);
    std::string AnyPlace();
    template <class T>
    T OneOf(std::initializer_list<T> choices);
    void NoteScreens();

    const int acts;
    const bool unlucky;
    const ServerLag lag = ServerLink::lag;
    Random dice;
    int done = 0;
    Phase phase = Phase::roaming;
    int turns = 0;  // of this phase
    std::deque<std::string> planned;
    std::map<std::string, int> presses, pressesToLeave;  // by path
    std::set<std::string> reached;
};
