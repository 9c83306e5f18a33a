#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/app/SeenTexts.h"
#include "engine/app/SessionScript.h"
#include "engine/app/SessionTurns.h"
#include "engine/math/Vec.h"

// Steps that a player takes and sees, carried out through the same events as a real player's. The
// language is explained in tests/played/README.md.
class PlayedSession {
public:
    PlayedSession(SessionScript::Life life, std::string player = {}, bool doubleClicks = false);

    // Throws std::runtime_error with file and line for a step that nobody knows.
    void CheckSteps() const;
    void Step();  // before the input of each frame is read
    bool Ended() const { return at >= lines.size(); }
    // A step has failed, or an error was logged that no step has asked for.
    bool Failed() const;
    bool TakesPictures() const;
    double SecondsAway() const { return away; }  // until the next life begins

    // What "expect NAME = value" may ask for, besides what is on the screen.
    static void Offer(const std::string& name, std::function<std::string()> read);
    // All states whose names begin with `family` and a dot; `read` gets the rest of the name.
    static void OfferFamily(const std::string& family,
                            std::function<std::string(const std::string&)> read);
    // While it answers false the first step waits, for a game that is still logging in.
    static inline std::function<bool()> isReady;
    // One more step. It gets the words after its name and is called in every frame until it answers
    // true; it fails by throwing, or when the session's patience ends.
    using OfferedStep = std::function<bool(const std::vector<std::string>& words)>;
    static void OfferStep(const std::string& name, OfferedStep step);
    // A step that makes up steps. It is asked for the text of the next one until it answers with
    // none, and fails by throwing. Whatever goes wrong meanwhile ends the session and shows the
    // last steps.
    using Improviser = std::function<std::string(const std::vector<std::string>& words)>;
    static void OfferImproviser(const std::string& name, Improviser improviser);
    // Made-up steps may come upon a button that ends the game; that ends their life well.
    bool IsImprovising() const { return !madeUp.empty(); }

private:
    using Line = SessionScript::Line;
    using Words = std::vector<SessionScript::Word>;
    // Answers false while the step goes on in the next frame.
    using Action = bool (*)(PlayedSession&, const Line&);
    static const std::map<std::string, Action>& Actions();

    bool AwaitTurn();  // answers whether the next step is this game's
    void TakeStep();
    bool Run(const Line& line);
    void Improvise();
    void Fail(const std::string& why);
    bool Touch(const Line& line);
    bool TapAgain();
    bool TapTwice(const Line& line);
    bool ClickTwice(const Line& line);
    bool PressKey(const Line& line);
    bool Expect(const Line& line);
    bool Holds(const Words& words, std::string& found);
    std::string ValueOf(const SessionScript::Word& word) const;
    bool EndLife(const Line& line);
    double Passed() const;
    // Answers false while there is time left; then it fails.
    bool WaitOrFail(const std::string& what) const;

    std::vector<Line> lines;
    size_t at = 0;
    std::deque<std::string> madeUp;  // the last steps of the improviser who is at work
    std::string player;
    std::optional<SessionTurns> turns;  // with the games of the other players
    double stepBegan = -1;
    double patience = 5;  // seconds until something expected must be there
    int pointer;
    bool pressed = false;
    Vec2 from, to;
    double length = 0;  // of the press that goes on
    double away = 0;
    std::map<std::string, std::string> remembered;
    std::optional<SeenTexts> seenTexts;
    std::vector<std::string> allowedErrors;
    int errorsBefore;
    bool failed = false;
};
