/*
 * Plays a written session on the running program: it feeds pointer and key input, waits for texts
 * and states, and logs an error for whatever fails. Each call of Step runs at most one line. The
 * action behind a line returns true when it is done, or false to be called again with the same
 * line. `at`, `stepBegan` and `pressed` carry the progress from call to call, and TakeStep resets
 * the last two for the next line. Besides the built-in Actions, a line can name a step given to
 * OfferStep, or an improviser, which writes further lines as it goes.
 */
#include "engine/app/PlayedSession.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <optional>
#include <stdexcept>

#include "engine/app/PlayerSight.h"
#include "engine/app/Program.h"
#include "engine/app/Screen.h"
#include "engine/app/SessionLives.h"
#include "engine/base/Log.h"
#include "engine/base/LoggedErrors.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/loop/SimulatedDate.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerEvent.h"

namespace {
using Line = SessionScript::Line;
using Word = SessionScript::Word;

// This map and the three below live inside functions, so they are built on first use and can be
// filled at any time, even while other globals are still being set up.
std::map<std::string, std::function<std::string()>>& States() {
    static std::map<std::string, std::function<std::string()>> states;
    return states;
}

std::map<std::string, PlayedSession::OfferedStep>& OfferedSteps() {
    static std::map<std::string, PlayedSession::OfferedStep> steps;
    return steps;
}

std::map<std::string, PlayedSession::Improviser>& Improvisers() {
    static std::map<std::string, PlayedSession::Improviser> improvisers;
    return improvisers;
}

std::map<std::string, std::function<std::string(const std::string&)>>& Families() {
    static std::map<std::string, std::function<std::string(const std::string&)>> families;
    return families;
}

// A state offered under the full name goes before a family. Otherwise the part before the first
// dot chooses the family and the rest is handed to it: "unit.3" asks the family "unit" for "3".
// The answer is read anew on each call.
std::string ReadState(const std::string& name) {
    size_t dot = name.find('.');
    if (auto family = Families().find(name.substr(0, dot));
        family != Families().end() && !States().contains(name))
        return family->second(name.substr(dot + 1));
    auto state = States().find(name);
    if (state == States().end())
        throw std::runtime_error("nobody offers the state \"" + name + "\"");
    return state->second();
}

const std::map<std::string, int> Keys{
    {"escape", Key::Escape}, {"enter", Key::Return}, {"space", Key::Space},
    {"tab", Key::Tab},       {"left", Key::Left},    {"right", Key::Right},
    {"up", Key::Up},         {"down", Key::Down},    {"backspace", Key::Backspace},
    {"delete", Key::Delete}, {"home", Key::Home},    {"end", Key::End}};

// The whole word has to be read by strtod. A leading letter is ruled out first, because strtod
// would also take words such as "inf" and "nan".
bool IsNumber(const std::string& word) {
    char* end = nullptr;
    std::strtod(word.c_str(), &end);
    return !word.empty() && !std::isalpha(static_cast<unsigned char>(word[0])) && !*end;
}

const std::string& Text(const Line& line, size_t word) {
    if (word >= line.words.size())
        throw std::runtime_error("\"" + line.step + "\" needs more words");
    return line.words[word].text;
}

std::vector<std::string> Texts(const Line& line) {
    std::vector<std::string> texts;
    for (const Word& word : line.words)
        texts.push_back(word.text);
    return texts;
}

// A missing word gives `otherwise`; a word that is there but no number throws, so a typing mistake
// isn't taken for the default.
double Number(const Line& line, size_t word, double otherwise) {
    if (word >= line.words.size())
        return otherwise;
    if (!IsNumber(Text(line, word)))
        throw std::runtime_error("\"" + Text(line, word) + "\" is no number");
    return std::stod(Text(line, word));
}

// "90", "90s", "15m", "8h" or "2d".
double Seconds(const std::string& text) {
    static const std::map<std::string, double> units{
        {"", 1}, {"s", 1}, {"m", 60}, {"h", 3600}, {"d", 86400}};
    char* unit = nullptr;
    double count = std::strtod(text.c_str(), &unit);
    // Written as !(count > 0) so that NaN is refused along with zero and negative lengths. What
    // strtod left over is the unit: "15m" gives 15 and "m", which makes 900.
    if (!(count > 0) || !units.contains(unit))
        throw std::runtime_error("\"" + text + "\" is no length of time");
    return count * units.at(unit);
}

bool Compare(const std::string& found, const std::string& sign, const std::string& value) {
    // Numbers are compared by value, so "25" equals "25.000000". If either side is no number,
    // `ahead` stays 0 and only the same text counts as equal, for ">=" and "<=" too.
    bool numbers = IsNumber(found) && IsNumber(value);
    // Some ids, such as 12e999, read as numbers beyond all bounds.
    double ahead =
        numbers ? std::strtod(found.c_str(), nullptr) - std::strtod(value.c_str(), nullptr) : 0;
    // The same text is enough, because two values beyond all bounds differ by NaN: 12e999 equals
    // itself, but is neither equal to 13e999 nor ahead of it.
    bool equal = found == value || (numbers && ahead == 0);
    if (sign == "=")
        return equal;
    if (sign == ">" || sign == ">=")
        return ahead > 0 || (equal && sign == ">=");
    if (sign == "<" || sign == "<=")
        return ahead < 0 || (equal && sign == "<=");
    throw std::runtime_error("compare with =, <, <=, > or >=");
}

// A place as the player sees it: x and y from the upper left corner in canvas units of a picture
// 720 high, a path, or a visible text.
std::optional<Vec2> Locate(const Line& line, size_t& word) {
    const std::string& what = Text(line, word);
    const Word& written = line.words[word++];
    if (!written.quoted && IsNumber(what)) {
        float scale = Screen::size.y / 720;
        // Screen places count from the bottom, written ones from the top. On a screen 1440 high
        // the scale is 2, so "100 50" becomes x 200 and y 1440 - 100 = 1340.
        return Vec2{std::stof(what) * scale,
                    Screen::size.y - std::stof(Text(line, word++)) * scale};
    }
    SceneObject* object = nullptr;
    if (written.IsPath())
        object = PlayerSight::FindPath(what);
    else if (Label* label = PlayerSight::FindText(what))
        object = label->object;
    if (!object || !object->rect)
        return std::nullopt;
    return PlayerSight::Middle(*object);
}

void Point(InputEvent::Kind kind, int pointer, Vec2 place, Vec2 wheel = {}) {
    InputEvent event{};
    event.kind = kind;
    event.pointer = pointer;
    event.position = place;
    event.wheel = wheel;
    Input::Feed(event);
}

void Write(InputEvent::Kind kind, const std::string& text) {
    InputEvent event{};
    event.kind = kind;
    event.text = text;
    Input::Feed(event);
}

void Resize(const std::string& size) {
    // stoi stops at the 'x', so "1280x720" gives 1280 here and 720 from behind it. Without a
    // renderer nothing happens.
    if (Renderer* renderer = Program::GetRenderer())
        renderer->ResizeWindow(std::stoi(size), std::stoi(size.substr(size.find('x') + 1)));
}

// Puts an "again" behind each tap, with the same place in the script and the same player, so that
// errors and turns still fit.
SessionScript::Life WithDoubleClicks(const SessionScript::Life& life) {
    SessionScript::Life doubled;
    for (size_t i = 0; i < life.size(); ++i) {
        doubled.push_back(life[i]);
        // The power goes, or the game ends, right after the first.
        bool last = i + 1 == life.size() || life[i + 1].step == "powercut";
        if (life[i].step == "tap" && !last)
            doubled.push_back({life[i].place, "again", {}, life[i].player});
    }
    return doubled;
}

bool Contains(const std::string& text, const std::string& part) {
    return text.find(part) != text.npos;
}
}  // namespace

void PlayedSession::Offer(const std::string& name, std::function<std::string()> read) {
    States()[name] = std::move(read);
}

void PlayedSession::OfferFamily(const std::string& family,
                                std::function<std::string(const std::string&)> read) {
    Families()[family] = std::move(read);
}

void PlayedSession::OfferStep(const std::string& name, OfferedStep step) {
    OfferedSteps()[name] = std::move(step);
}

void PlayedSession::OfferImproviser(const std::string& name, Improviser improviser) {
    Improvisers()[name] = std::move(improviser);
}

PlayedSession::PlayedSession(SessionScript::Life life, std::string name, bool doubleClicks)
    : lines(doubleClicks ? WithDoubleClicks(life) : std::move(life)),
      player(std::move(name)),
      pointer(LeftMouse),
      errorsBefore(Log::ErrorCount()) {
    // Turns are needed only if the lines name players, which the last line tells. The flag says
    // whether this process plays the first line.
    if (!lines.empty() && !lines.back().player.empty())
        turns.emplace(lines.front().player == player);
    // Gathered before the first step, so an allowed error may be logged at any time, even ahead of
    // the line that expects it. "expect not error ..." has three words and allows nothing.
    for (const Line& line : lines)
        if ((line.step == "expect" || line.step == "forgive") && line.words.size() == 2 &&
            line.words[0].Is("error"))
            allowedErrors.push_back(line.words[1].text);
}

// The built-in steps. Each returns true once it is done; false brings the same line back in the
// next frame. An exception fails the line, and that is also how missing words are reported.
const std::map<std::string, PlayedSession::Action>& PlayedSession::Actions() {
    using Self = PlayedSession;
    using Kind = InputEvent::Kind;
    constexpr Action touch = [](Self& s, const Line& l) { return s.Touch(l); };
    constexpr Action endLife = [](Self& s, const Line& l) { return s.EndLife(l); };
    static const std::map<std::string, Action> actions{
        {"tap", touch},
        {"hold", touch},
        {"drag", touch},
        {"wheel", touch},
        {"again", [](Self& s, const Line&) { return s.TapAgain(); }},
        {"taps", [](Self& s, const Line& l) { return s.TapTwice(l); }},
        {"doubleclick", [](Self& s, const Line& l) { return s.ClickTwice(l); }},
        {"restart", endLife},
        {"powercut", endLife},
        {"key", [](Self& s, const Line& l) { return s.PressKey(l); }},
        {"expect", [](Self& s, const Line& l) { return s.Expect(l); }},
        {"forgive", [](Self&, const Line&) { return true; }},  // see the constructor
        {"wait", [](Self& s, const Line& l) { return s.Passed() >= Number(l, 0, 1) - 1e-6; }},
        {"type",
         [](Self& s, const Line& l) { return Write(Kind::text, s.ValueOf(l.words.at(0))), true; }},
        {"compose",
         [](Self&, const Line& l) { return Write(Kind::composition, Text(l, 0)), true; }},
        {"resize", [](Self&, const Line& l) { return Resize(Text(l, 0)), true; }},
        {"look", [](Self&, const Line&) { return Log::Info(PlayerSight::Describe()), true; }},
        {"texts", [](Self& s, const Line& l) { return s.seenTexts.emplace(Text(l, 0)), true; }},
        {"clock",
         [](Self&, const Line& l) { return Clock::SetFactor("session", Number(l, 0, 1)), true; }},
        {"later",
         [](Self&, const Line& l) { return SimulatedDate::skipped += Seconds(Text(l, 0)), true; }},
        {"patience", [](Self& s, const Line& l) { return s.patience = Number(l, 0, 5), true; }},
        {"with",
         [](Self& s, const Line& l) {
             s.pointer = Text(l, 0) == "finger" ? 0 : LeftMouse;
             return true;
         }},
        {"remember",
         [](Self& s, const Line& l) {
             const std::string& what = Text(l, 1);
             s.remembered[Text(l, 0)] =
                 what.starts_with('$') ? s.ValueOf(l.words[1]) : ReadState(what);
             return true;
         }},
        {"picture", [](Self&, const Line& l) {
             if (!Program::SavePicture(Text(l, 0)))
                 throw std::runtime_error("no picture could be saved");
             return true;
         }}};
    return actions;
}

// Finds misspelt steps before anything is played. Lines made up by an improviser come later and
// don't pass through here; an unknown step among them throws in Run.
void PlayedSession::CheckSteps() const {
    for (const Line& line : lines)
        if (!Actions().contains(line.step) && !OfferedSteps().contains(line.step) &&
            !Improvisers().contains(line.step))
            throw std::runtime_error(line.place + ": no step \"" + line.step + "\"");
}

bool PlayedSession::TakesPictures() const {
    return std::ranges::any_of(lines, [](const Line& line) { return line.step == "picture"; });
}

// Fails by a step of its own or by any error logged since the session was made, unless the error
// contains one of the allowed texts. Since the log is read each time, the answer can turn from
// false to true between two calls.
bool PlayedSession::Failed() const {
    return failed || std::ranges::any_of(LoggedErrors::Since(errorsBefore), [&](const auto& error) {
               return std::ranges::none_of(allowedErrors,
                                           [&](const auto& part) { return Contains(error, part); });
           });
}

void PlayedSession::Step() {
    // Looks in every frame once "texts" has run, also while a step waits or another player has the
    // turn.
    if (seenTexts)
        seenTexts->Look();
    if (!Ended() && AwaitTurn())
        TakeStep();
    // Comes after the step, so that the others hear of the end in the same frame in which the last
    // line is done.
    if (turns && Ended())
        turns->Pass(at);
}

// True if this player may act now. `at` follows the shared count of lines, so lines played by
// others are passed over here. If Await gives nothing, the session has failed and `at` goes to the
// end.
bool PlayedSession::AwaitTurn() {
    if (!turns)
        return true;
    std::optional<size_t> next = turns->Await(at);
    if (!next) {
        // The error needs `at` while it still points to a line, so it is logged before the jump to
        // the end.
        failed = true;
        Log::Error(lines[at].place + ": another player's game has broken off");
    }
    at = next.value_or(lines.size());
    return !Ended() && lines[at].player == player;
}

void PlayedSession::TakeStep() {
    // Only the first line waits for isReady, and its time doesn't start to run before that.
    if (at == 0 && isReady && !isReady())
        return;
    if (stepBegan < 0)
        stepBegan = Clock::RealTime();
    // One step a frame: what it did must be seen before the next one looks.
    try {
        // Improvise either puts a line in front of the improviser, which ends this loop unless
        // that line names an improviser too, or moves on behind it. Both happen in the same frame
        // as the step that follows.
        while (!Ended() && Improvisers().contains(lines[at].step))
            Improvise();
        if (Ended() || !Run(lines[at]))
            return;
    } catch (const std::exception& error) {
        // After a failure the code below still runs, so a written session goes on with its next
        // line and can report more than one failure. Only a failure while improvising ends it, see
        // Fail.
        Fail(error.what());
    }
    ++at;
    stepBegan = -1;
    pressed = false;
}

bool PlayedSession::Run(const Line& line) {
    if (auto action = Actions().find(line.step); action != Actions().end())
        return action->second(*this, line);
    // An offered step is asked again each frame until it returns true; WaitOrFail gives false
    // until the patience is used up and then throws.
    return OfferedSteps().at(line.step)(Texts(line)) ||
           WaitOrFail(line.Text() + " never came to an end");
}

// Puts the improviser's next step in front of it, or goes on behind it.
void PlayedSession::Improvise() {
    constexpr size_t stepsShown = 40;
    // An improviser would go on in spite of a logged error, so it is stopped here, while the steps
    // that led to the error are still at hand.
    if (Failed())
        throw std::runtime_error("an error was logged");
    std::string text = Improvisers().at(lines[at].step)(Texts(lines[at]));
    if (text.empty()) {
        madeUp.clear();
        ++at;
        return;
    }
    // The improviser's own line moves one place back. Once the new line is done, `at` stands on
    // the improviser again and it is asked for the next one; an empty text means that it has
    // finished.
    lines.insert(lines.begin() + at, Line::Parse(lines[at].place, text));
    madeUp.push_back(std::move(text));
    // Only the latest steps are kept, for the report in Fail.
    if (madeUp.size() > stepsShown)
        madeUp.pop_front();
}

void PlayedSession::Fail(const std::string& why) {
    failed = true;
    Log::Error(lines[at].place + ": " + why);
    if (!IsImprovising())
        return;
    std::string steps = "The last steps:";
    for (const std::string& text : madeUp)
        steps += "\n    " + text;
    Log::Info(steps);
    at = lines.size();
}

double PlayedSession::Passed() const { return Clock::RealTime() - stepBegan; }

// Made to stand at the end of a condition: false means "not yet, call again", and an exception
// comes once the line has taken `patience` seconds. Whatever sets stepBegan anew starts this time
// again too.
bool PlayedSession::WaitOrFail(const std::string& what) const {
    if (Passed() >= patience)
        throw std::runtime_error(what);
    return false;
}

// Runs in two phases. Until `pressed` is set it looks for the place, waiting if it isn't there
// yet, and presses; afterwards it holds or drags until `length` has passed and lets go. The places
// are looked up once, so a target that moves while it is held isn't followed.
bool PlayedSession::Touch(const Line& line) {
    using Kind = InputEvent::Kind;
    if (!pressed) {
        size_t word = 0;
        auto start = Locate(line, word);
        auto end = start && line.step == "drag" ? Locate(line, word) : start;
        if (!end)
            return WaitOrFail("nothing there for " + line.Text());
        from = *start;
        to = *end;
        Point(Kind::pointerMove, pointer, from);
        // The wheel needs no release and is done at once. The sign is turned: "wheel 100 200 3"
        // sends -3.
        if (line.step == "wheel") {
            Point(Kind::wheel, LeftMouse, from, {0, float(-Number(line, word, 1))});
            return true;
        }
        // `word` now stands behind the place or places, where a hold or drag may name its seconds.
        // In "drag 100 100 300 100 1" that is the fifth word.
        length = line.step == "tap" ? 0.04 : Number(line, word, 0.5);
        Point(Kind::pointerDown, pointer, from);
        pressed = true;
        // From here Passed counts the holding and no longer the search for the place.
        stepBegan = Clock::RealTime();
        return false;
    }
    // The share is capped at 1, so a late frame doesn't carry the pointer beyond the goal. After a
    // quarter of the time, a drag from x 100 to x 300 is at 150.
    if (line.step == "drag")
        Point(Kind::pointerMove, pointer, Lerp(from, to, float(std::min(1.0, Passed() / length))));
    // The small slack is for rounding: frame times that add up to a hair less than the length
    // would otherwise cost one more frame.
    if (Passed() < length - 1e-6)
        return false;
    Point(Kind::pointerUp, pointer, to);
    return true;
}

// The second click of an ordinary hand, wherever the last tap has led.
bool PlayedSession::TapAgain() {
    constexpr double between = 0.1, held = 0.04;
    // Presses 0.1 seconds after the step began and releases 0.04 seconds after that. It uses
    // `from` as the last touch left it and doesn't look the place up again.
    if (Passed() < (pressed ? held : between) - 1e-6)
        return false;
    Point(pressed ? InputEvent::Kind::pointerUp : InputEvent::Kind::pointerDown, pointer, from);
    stepBegan = Clock::RealTime();
    // Gives the old value: false after pressing, so it is called once more, and true after the
    // release.
    return std::exchange(pressed, true);
}

// Both within one frame, as the clicks of a quick finger fall on a slow machine.
bool PlayedSession::TapTwice(const Line& line) {
    size_t word = 0;
    auto first = Locate(line, word);
    // A second place is optional; without one both taps fall on the first.
    auto second = first && word < line.words.size() ? Locate(line, word) : first;
    if (!second)
        return WaitOrFail("nothing there for " + line.Text());
    for (Vec2 place : {*first, *second})
        for (auto kind : {InputEvent::Kind::pointerMove, InputEvent::Kind::pointerDown,
                          InputEvent::Kind::pointerUp})
            Point(kind, pointer, place);
    return true;
}

// By the display's own mouse, at a person's speed, whatever the game is doing meanwhile.
bool PlayedSession::ClickTwice(const Line& line) {
    // The clicks are sent by a process in the background, so this step waits half a second for
    // them before the next line.
    if (pressed)
        return Passed() >= 0.5;
    size_t word = 0;
    auto place = Locate(line, word);
    if (!place)
        return WaitOrFail("nothing there for " + line.Text());
    // The '&' lets the shell return at once while the clicks are still to come, so a status other
    // than 0 tells that xdotool wasn't found. Its y counts from the top, hence the subtraction.
    std::string command =
        "command -v xdotool > /dev/null && (xdotool mousemove " + std::to_string(int(place->x)) +
        " " + std::to_string(int(Screen::size.y - place->y)) + " click --repeat 2 --delay 100 1 &)";
    if (std::system(command.c_str()) != 0)
        throw std::runtime_error("xdotool is missing");
    stepBegan = Clock::RealTime();
    return !(pressed = true);
}

// Sends the key down in the first call and up after the time in the second word, 0.04 seconds if
// there is none. A word that isn't in Keys stands for its first character.
bool PlayedSession::PressKey(const Line& line) {
    if (pressed && Passed() < Number(line, 1, 0.04) - 1e-6)
        return false;
    auto named = Keys.find(Text(line, 0));
    InputEvent event{};
    event.kind = pressed ? InputEvent::Kind::keyUp : InputEvent::Kind::keyDown;
    event.key = named != Keys.end() ? named->second : Text(line, 0)[0];
    Input::Feed(event);
    return std::exchange(pressed, true);
}

// Checks once a frame until the answer is the wanted one. "expect not" is content with the first
// frame in which the rest doesn't hold; it doesn't watch whether that lasts.
bool PlayedSession::Expect(const Line& line) {
    bool denied = !line.words.empty() && line.words[0].Is("not");
    // `denied` counts as 1 here and so leaves out the word "not".
    Words words(line.words.begin() + denied, line.words.end());
    if (words.empty())
        throw std::runtime_error("expect what?");
    std::string found;
    return Holds(words, found) != denied ||
           WaitOrFail("in vain: " + line.Text() + (found.empty() ? "" : ", found " + found));
}

// The first word decides what is checked: a path for an object, with a second word for a part of
// its text; "error" for a logged error; a quoted or short line for a visible text; and otherwise a
// state, a sign and a value. `found` is filled only where there is something to show when the wait
// ends in vain.
bool PlayedSession::Holds(const Words& words, std::string& found) {
    if (words[0].IsPath()) {
        SceneObject* object = PlayerSight::FindPath(words[0].text);
        if (!object || words.size() == 1)
            return object;
        Label* label = object->GetComponentInChildren<Label>();
        found = label ? PlayerSight::TextOf(*label) : "no text";
        return label && Contains(found, words[1].text);
    }
    if (words[0].Is("error") && words.size() == 2)
        return std::ranges::any_of(LoggedErrors::Since(errorsBefore), [&](const auto& error) {
            return Contains(error, words[1].text);
        });
    if (words[0].quoted || words.size() < 3)
        return PlayerSight::FindText(words[0].text);
    std::string state = ReadState(words[0].text), value = ValueOf(words[2]);
    // The value is added only if it came from a "$name", since a plain one is already in the line
    // that the error quotes.
    found = state + (value == words[2].text ? "" : " against " + value);
    return Compare(state, words[1].text, value);
}

// "$name" is what was remembered, or else a state; "$name+5" and "$name-$other" count on from it.
std::string PlayedSession::ValueOf(const Word& word) const {
    if (word.quoted || !word.text.starts_with('$'))
        return word.text;
    // Without a sign this is npos, and substr takes all that follows the '$'.
    size_t sign = word.text.find_first_of("+-");
    std::string name = word.text.substr(1, sign - 1);
    std::string value = remembered.contains(name) ? remembered.at(name) : ReadState(name);
    if (sign == word.text.npos)
        return value;
    // The rest is read by the same function, so it may be a number or another "$name". With 20
    // remembered as gold, "$gold+5" gives "25.000000", which Compare still finds equal to "25".
    Word term = word;
    term.text.erase(0, sign + 1);
    double change = std::stod(ValueOf(term));
    return std::to_string(std::stod(value) + (word.text[sign] == '-' ? -change : change));
}

// Always the last step of a life, so that "restart" ends the run like any other.
bool PlayedSession::EndLife(const Line& line) {
    if (!line.words.empty())
        away = Seconds(Text(line, 0));
    if (line.step == "powercut" && !Failed()) {
        SimulatedDate::skipped += away;
        SimulatedDate::Keep();
        SessionLives::CutPower();
    }
    return true;
}
