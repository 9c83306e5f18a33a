/*
 * Turns the text of an animator into parameters, states and ways, and keeps the tables by name in
 * one map for the whole program. Names in the text become indexes into the table's vectors, so the
 * order of those vectors has to stay as it is once something refers to them. Get parses a file on
 * the first request for a name and hands out the stored pointer from then on. Define fills the
 * same map from a text, so a later Get for that name needs no file.
 */
#include "engine/anim/AnimatorTable.h"

#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/res/Resources.h"

// The index is what ways store. Of several entries with the same name, the first is found.
int AnimatorTable::FindParameter(std::string_view name) const {
    for (size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].name == name)
            return int(i);
    return -1;
}

int AnimatorTable::FindState(std::string_view name) const {
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i].name == name)
            return int(i);
    return -1;
}

AnimatorTable AnimatorTable::Parse(std::string_view text) {
    AnimatorTable table;
    // States may be named before their own line, so ways are read in a second round.
    for (int round = 0; round < 2; ++round) {
        // Each round reads the whole text from its start. A malformed line is refused in the first
        // round already, an unknown name only in the second.
        std::istringstream lines{std::string(text)};
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            auto refuse = [&](const std::string& what) {
                throw std::runtime_error("line " + std::to_string(number) + ": " + what);
            };
            // Without a '#', find gives npos and the whole line stays. Blank and comment lines are
            // skipped only after they were counted, so the number in an error fits the file.
            std::istringstream words(line.substr(0, line.find('#')));
            std::string word;
            if (!(words >> word))
                continue;
            // In the first round an unknown name passes as -1. If "state Attack clip attack then
            // Idle" stands above the line of Idle, `then` is -1 at first and becomes Idle's index
            // in the second round.
            auto state = [&](const std::string& name) {
                int index = table.FindState(name);
                if (index < 0 && round == 1)
                    refuse("no state \"" + name + "\"");
                return index;
            };
            if (word == "bool" || word == "int" || word == "float" || word == "trigger") {
                auto kind = word == "bool"    ? AnimatorParameterKind::boolean
                            : word == "int"   ? AnimatorParameterKind::integer
                            : word == "float" ? AnimatorParameterKind::number
                                              : AnimatorParameterKind::trigger;
                // The round is tested before a word is read; without that test the second round
                // would add every parameter again.
                for (std::string name; round == 0 && words >> name;)
                    table.parameters.push_back({name, kind});
            } else if (word == "state") {
                State made;
                words >> made.name;
                for (std::string key; words >> key;) {
                    if (key == "clip")
                        words >> made.clip;
                    else if (key == "speed")
                        words >> made.speed;
                    else if (key == "blend")
                        words >> made.thenBlend;
                    else if (key == "then" && words >> key)
                        made.then = state(key);
                    else
                        refuse("unknown word \"" + key + "\"");
                }
                // The second round overwrites the entry in its place instead of adding one, so
                // indexes already handed out still fit while `then` gets its final value.
                if (round == 0)
                    table.states.push_back(made);
                else
                    table.states[table.FindState(made.name)] = made;
            } else if (word == "from") {
                Way way;
                std::string from, to, when, name;
                words >> from >> word >> to >> when >> name;
                if (word != "to" || when != "when")
                    refuse("expected \"from STATE to STATE when PARAMETER\"");
                way.from = from == "any" ? -1 : state(from);
                way.to = state(to);
                if (name == "not") {
                    way.test = Way::Test::isFalse;
                    words >> name;
                }
                // Words are split at blanks only, so "Hours > 3" gives the parameter Hours, the
                // test above and the value 3, while "Hours>3" would be looked up as one name.
                way.parameter = table.FindParameter(name);
                if (way.parameter < 0 && round == 1)
                    refuse("no parameter \"" + name + "\"");
                for (std::string key; words >> key;) {
                    if (key == "blend")
                        words >> way.blend;
                    else if (key == ">" || key == "<" || key == "=") {
                        way.test = key == ">"   ? Way::Test::above
                                   : key == "<" ? Way::Test::below
                                                : Way::Test::equals;
                        words >> way.value;
                    } else
                        refuse("unknown word \"" + key + "\"");
                }
                // Only now are the indexes of states and parameter settled; the ways keep the
                // order of the text.
                if (round == 1)
                    table.ways.push_back(way);
            } else {
                refuse("unknown word \"" + word + "\"");
            }
        }
    }
    if (table.states.empty())
        throw std::runtime_error("no state");
    return table;
}

namespace {
std::map<std::string, std::shared_ptr<const AnimatorTable>>& Tables() {
    static std::map<std::string, std::shared_ptr<const AnimatorTable>> tables;
    return tables;
}
}  // namespace

void AnimatorTable::Define(const std::string& name, std::string_view text) {
    // Parse runs before the map is touched, so a text with mistakes throws and leaves an earlier
    // table in place. Whoever holds the earlier table keeps it alive through the shared pointer.
    Tables()[name] = std::make_shared<AnimatorTable>(Parse(text));
}

std::shared_ptr<const AnimatorTable> AnimatorTable::Get(const std::string& name) {
    // The entry is made before the file is read and stays null if that fails. Later calls find it,
    // return null and neither read nor log again, until Define replaces it.
    auto [found, isNew] = Tables().try_emplace(name);
    if (isNew) {
        std::string file = "animators/" + name + ".txt";
        try {
            auto text = Resources::Text(file);
            if (!text)
                throw std::runtime_error("no such file");
            found->second = std::make_shared<AnimatorTable>(Parse(*text));
        } catch (const std::runtime_error& error) {
            Log::Error(file + ": " + error.what());
        }
    }
    return found->second;
}
