#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/math/Vec.h"

// Steps that a player takes and sees, read from a file and carried out through the same events as a
// real player's. The language is explained in tests/played/README.md.
class PlayedSession {
public:
    // Throws std::runtime_error with file and line for a step it does not know.
    explicit PlayedSession(const std::string& file);

    void Step();  // before the input of each frame is read
    bool Ended() const { return at >= lines.size(); }
    bool Failed() const { return failures > 0; }
    bool TakesPictures() const;

    // What "expect NAME = value" may ask for, besides what is on the screen.
    static void Offer(const std::string& name, std::function<std::string()> read);
    // What "restart" does: the game begins anew with the same preferences.
    inline static std::function<void()> restart;

private:
    struct Line {
        int number;
        std::vector<std::string> words;
        std::vector<bool> quoted;
    };

    // False while the step goes on in the next frame.
    bool Run(const Line& line);
    bool Expect(const Line& line, bool mayWait);
    void Fail(const Line& line, const std::string& what);
    bool Locate(const Line& line, size_t& word, Vec2& place);

    std::string file;
    std::vector<Line> lines;
    size_t at = 0;
    double stepBegan = -1;
    bool pressed = false;
    Vec2 from, to;
    int failures = 0;
};
