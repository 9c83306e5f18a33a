#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enums.h"

// The states of an animator and the ways between them, read from assets/animators/NAME.txt:
//
//   bool Moving                         parameters: bool, int, float, trigger
//   trigger Attack DeathTrigger
//   state Idle clip idle                the first state is where it begins
//   state Walk clip walk speed 1.2
//   state Attack clip attack then Idle  goes on there when the clip has ended
//   from Idle to Walk when Moving blend 0.15
//   from Walk to Idle when not Moving
//   from any to Attack when Attack      a trigger is used up by the way it opens
//   from Idle to Rest when Hours > 3
ENUM(AnimatorParameterKind, boolean, integer, number, trigger)

struct AnimatorTable {
    struct Parameter {
        std::string name;
        AnimatorParameterKind kind;
    };
    struct State {
        std::string name, clip;
        float speed = 1;
        int then = -1;  // the state after the clip's end; -1 stays
        float thenBlend = 0.12f;
    };
    struct Way {
        int from = -1;  // -1: from any state
        int to = 0;
        int parameter = 0;
        enum class Test { isTrue, isFalse, above, below, equals } test = Test::isTrue;
        float value = 0;
        float blend = 0.12f;
    };
    std::vector<Parameter> parameters;
    std::vector<State> states;
    std::vector<Way> ways;

    int FindParameter(std::string_view name) const;
    int FindState(std::string_view name) const;

    // Throws std::runtime_error with the line of a mistake.
    static AnimatorTable Parse(std::string_view text);
    // Null, and an error line once, when there is no such file or it has mistakes.
    static std::shared_ptr<const AnimatorTable> Get(const std::string& name);
    // From a text instead of a file; tests use it.
    static void Define(const std::string& name, std::string_view text);
};
