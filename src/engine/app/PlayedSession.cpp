#include "engine/app/PlayedSession.h"

#include <cctype>
#include <map>
#include <set>
#include <stdexcept>

#include "engine/app/Program.h"
#include "engine/app/Screen.h"
#include "engine/base/Log.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/res/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerEvent.h"

namespace {
constexpr double Patience = 5;  // seconds until something expected must be there

std::map<std::string, std::function<std::string()>>& States() {
    static std::map<std::string, std::function<std::string()>> states;
    return states;
}

const std::set<std::string> Steps{"wait",    "tap",    "hold",    "drag",  "type",
                                  "key",     "expect", "picture", "clock", "resize",
                                  "restart", "repeat", "end",     "with"};

// What the player points with.
int pointer = LeftMouse;

const std::map<std::string, int> Keys{
    {"escape", Key::Escape}, {"enter", Key::Return}, {"space", Key::Space},
    {"tab", Key::Tab},       {"left", Key::Left},    {"right", Key::Right},
    {"up", Key::Up},         {"down", Key::Down},    {"backspace", Key::Backspace},
    {"delete", Key::Delete}, {"home", Key::Home},    {"end", Key::End}};

bool IsNumber(const std::string& word) {
    return !word.empty() && (std::isdigit(word[0]) || (word[0] == '-' && word.size() > 1));
}

Vec2 Middle(const SceneObject& object) {
    Vec3 middle = (object.rect->WorldCorner(0) + object.rect->WorldCorner(2)) * 0.5f;
    return {middle.x, middle.y};
}

bool Shown(const SceneObject& object) {
    if (!object.ActiveInHierarchy())
        return false;
    for (const SceneObject* o = &object; o; o = o->Parent())
        if (CanvasGroup* group = o->GetComponent<CanvasGroup>(); group && group->alpha <= 0.01f)
            return false;
    return true;
}

std::string PlainText(const std::string& rich) {
    std::string plain;
    bool tag = false;
    for (char c : rich) {
        if (c == '<')
            tag = true;
        if (!tag)
            plain += c;
        if (c == '>')
            tag = false;
    }
    return plain;
}

// The visible label with this text; one that only contains it when none is equal.
Label* FindText(const std::string& text) {
    Label* part = nullptr;
    for (Label* label : Scenes::FindComponents<Label>()) {
        if (!Shown(*label->object) || !label->enabled)
            continue;
        std::string plain = PlainText(label->text);
        if (plain == text)
            return label;
        if (!part && plain.find(text) != plain.npos)
            part = label;
    }
    return part;
}

// Also finds what is hidden, for questions about it.
SceneObject* FindPath(const std::string& path) {
    size_t slash = path.find('/', 1);
    for (Scene* scene : {&Scenes::Active(), &Scenes::Kept()})
        for (SceneObject* root : scene->Roots())
            if (root->name == path.substr(1, slash - 1))
                if (SceneObject* found =
                        slash == path.npos ? root : root->Find(path.substr(slash + 1)))
                    return found;
    return nullptr;
}

void Point(InputEvent::Kind kind, Vec2 place) {
    InputEvent event{};
    event.kind = kind;
    event.pointer = pointer;
    event.position = place;
    Input::Feed(event);
}

void Press(int key, bool down) {
    InputEvent event{};
    event.kind = down ? InputEvent::Kind::keyDown : InputEvent::Kind::keyUp;
    event.key = key;
    Input::Feed(event);
}
}  // namespace

void PlayedSession::Offer(const std::string& name, std::function<std::string()> read) {
    States()[name] = std::move(read);
}

PlayedSession::PlayedSession(const std::string& file) : file(file) {
    pointer = LeftMouse;
    std::string text = ReadWholeFile(file).value_or("");
    int number = 0;
    struct Repeat {
        size_t first;
        int times;
    };
    std::vector<Repeat> repeats;
    for (size_t start = 0; start < text.size();) {
        size_t end = std::min(text.find('\n', start), text.size());
        Line line{++number, {}, {}};
        for (size_t i = start; i < end;) {
            if (text[i] == ' ' || text[i] == '\t') {
                ++i;
            } else if (text[i] == '#') {
                break;
            } else if (text[i] == '"') {
                size_t close = std::min(text.find('"', i + 1), end);
                line.words.push_back(text.substr(i + 1, close - i - 1));
                line.quoted.push_back(true);
                i = close + 1;
            } else {
                size_t blank = std::min(text.find_first_of(" \t\n", i), end);
                line.words.push_back(text.substr(i, blank - i));
                line.quoted.push_back(false);
                i = blank;
            }
        }
        start = end + 1;
        if (line.words.empty())
            continue;
        auto refuse = [&](const std::string& what) {
            throw std::runtime_error(file + ":" + std::to_string(number) + ": " + what);
        };
        if (!Steps.contains(line.words[0]))
            refuse("no step \"" + line.words[0] + "\"");
        if (line.words[0] == "repeat") {
            repeats.push_back(
                {lines.size(), line.words.size() > 1 ? std::atoi(line.words[1].c_str()) : 0});
        } else if (line.words[0] == "end") {
            if (repeats.empty())
                refuse("\"end\" without \"repeat\"");
            std::vector<Line> body(lines.begin() + repeats.back().first, lines.end());
            for (int i = 1; i < repeats.back().times; ++i)
                lines.insert(lines.end(), body.begin(), body.end());
            repeats.pop_back();
        } else {
            lines.push_back(line);
        }
    }
}

bool PlayedSession::TakesPictures() const {
    for (const Line& line : lines)
        if (line.words[0] == "picture")
            return true;
    return false;
}

void PlayedSession::Fail(const Line& line, const std::string& what) {
    ++failures;
    Log::Error(file + ":" + std::to_string(line.number) + ": " + what);
}

void PlayedSession::Step() {
    if (Ended())
        return;
    if (stepBegan < 0)
        stepBegan = Clock::RealTime();
    // One step a frame: what it did must be seen before the next one looks.
    if (Run(lines[at])) {
        ++at;
        stepBegan = -1;
        pressed = false;
    }
}

// A place as the player sees it: x and y from the upper left corner in canvas units of a picture
// 720 high, a path, or a visible text.
bool PlayedSession::Locate(const Line& line, size_t& word, Vec2& place) {
    if (word >= line.words.size())
        throw std::runtime_error("where?");
    const std::string& what = line.words[word];
    if (!line.quoted[word] && IsNumber(what) && word + 1 < line.words.size()) {
        float scale = Screen::size.y / 720;
        place = {std::stof(what) * scale, Screen::size.y - std::stof(line.words[word + 1]) * scale};
        word += 2;
        return true;
    }
    SceneObject* object = nullptr;
    if (!line.quoted[word] && what.starts_with('/')) {
        object = FindPath(what);
        if (object && !Shown(*object))
            object = nullptr;
    } else if (Label* label = FindText(what)) {
        object = label->object;
    }
    if (!object || !object->rect)
        return false;
    ++word;
    place = Middle(*object);
    return true;
}

bool PlayedSession::Expect(const Line& line, bool mayWait) {
    std::vector<std::string> words(line.words.begin() + 1, line.words.end());
    std::vector<bool> quoted(line.quoted.begin() + 1, line.quoted.end());
    bool wanted = true;
    if (!words.empty() && !quoted[0] && words[0] == "not") {
        wanted = false;
        words.erase(words.begin());
        quoted.erase(quoted.begin());
    }
    if (words.empty())
        throw std::runtime_error("expect what?");
    bool holds = false;
    std::string found;
    if (!quoted[0] && words[0].starts_with('/')) {
        SceneObject* object = FindPath(words[0]);
        holds = object && Shown(*object);
        if (holds && words.size() > 1) {
            Label* label = object->GetComponentInChildren<Label>();
            found = label ? PlainText(label->text) : "no text";
            holds = label && found.find(words[1]) != found.npos;
        }
    } else if (words.size() >= 3 && !quoted[0]) {
        auto state = States().find(words[0]);
        if (state == States().end())
            throw std::runtime_error("nobody offers the state \"" + words[0] + "\"");
        found = state->second();
        const std::string &sign = words[1], &value = words[2];
        bool numbers = IsNumber(found) && IsNumber(value);
        holds = sign == "="   ? (numbers ? std::stod(found) == std::stod(value) : found == value)
                : sign == ">" ? numbers && std::stod(found) > std::stod(value)
                : sign == "<" ? numbers && std::stod(found) < std::stod(value)
                              : throw std::runtime_error("compare with =, < or >");
    } else {
        holds = FindText(words[0]) != nullptr;
    }
    if (holds == wanted)
        return true;
    if (mayWait && Clock::RealTime() - stepBegan < Patience)
        return false;
    std::string text;
    for (size_t i = 1; i < line.words.size(); ++i)
        text += " " + line.words[i];
    Fail(line, "expected" + text + (found.empty() ? "" : ", found " + found));
    return true;
}

bool PlayedSession::Run(const Line& line) {
    const std::string& step = line.words[0];
    double passed = Clock::RealTime() - stepBegan;
    auto number = [&](size_t word, double otherwise) {
        return word < line.words.size() ? std::stod(line.words[word]) : otherwise;
    };
    try {
        if (step == "wait") {
            return passed >= number(1, 1) - 1e-6;
        } else if (step == "expect") {
            return Expect(line, true);
        } else if (step == "tap" || step == "hold" || step == "drag") {
            size_t word = 1;
            if (!pressed) {
                if (!Locate(line, word, from)) {
                    if (passed < Patience)
                        return false;
                    Fail(line, "nothing to " + step + " at \"" + line.words[1] + "\"");
                    return true;
                }
                to = from;
                if (step == "drag" && !Locate(line, word, to))
                    Fail(line, "nowhere to drag to");
                Point(InputEvent::Kind::pointerMove, from);
                Point(InputEvent::Kind::pointerDown, from);
                pressed = true;
                stepBegan = Clock::RealTime();
                return false;
            }
            double length = step == "tap" ? 0.04 : std::stod(line.words.back());
            if (step != "tap" && !IsNumber(line.words.back()))
                length = 0.5;
            if (step == "drag")
                Point(InputEvent::Kind::pointerMove,
                      Lerp(from, to, float(std::min(1.0, passed / length))));
            if (passed < length - 1e-6)
                return false;
            Point(InputEvent::Kind::pointerUp, to);
        } else if (step == "type") {
            InputEvent event{};
            event.kind = InputEvent::Kind::text;
            event.text = line.words.at(1);
            Input::Feed(event);
        } else if (step == "key") {
            auto named = Keys.find(line.words.at(1));
            int key = named != Keys.end() ? named->second : line.words[1][0];
            if (!pressed) {
                Press(key, true);
                pressed = true;
                return false;
            }
            if (passed < number(2, 0.04) - 1e-6)
                return false;
            Press(key, false);
        } else if (step == "picture") {
            if (!Program::SavePicture(line.words.at(1)))
                Fail(line, "no picture could be saved");
        } else if (step == "clock") {
            Clock::SetFactor("session", number(1, 1));
        } else if (step == "resize") {
            size_t by = line.words.at(1).find('x');
            if (Renderer* renderer = Program::GetRenderer())
                renderer->ResizeWindow(std::stoi(line.words[1]),
                                       std::stoi(line.words[1].substr(by + 1)));
        } else if (step == "with") {
            pointer = line.words.at(1) == "finger" ? 0 : LeftMouse;
        } else if (step == "restart") {
            if (auto again = restart)  // a copy: the new run sets its own
                again();
        }
    } catch (const std::exception& error) {
        Fail(line, error.what());
    }
    return true;
}
