/*
 * Turns a script file into lives of steps. Read goes through the text line by line, unrolls
 * repeats and pulls in other files, so the constructor sees one flat list. The constructor then
 * takes out the "as" lines, stamps every remaining step with the current player and starts a new
 * life after each restart or power cut. Whatever breaks the rules ends in Refuse, which throws
 * with file and line.
 */
#include "engine/app/SessionScript.h"

#include <algorithm>
#include <cstdlib>
#include <set>
#include <sstream>
#include <stdexcept>

#include "engine/res/Resources.h"

namespace {
using Line = SessionScript::Line;

[[noreturn]] void Refuse(const std::string& place, const std::string& what) {
    throw std::runtime_error(place + ": " + what);
}

// A "#" starts a note only where a word would begin; inside a word or quotes it is plain text. A
// quote that is never closed runs to the end of the line.
std::vector<SessionScript::Word> Split(const std::string& text) {
    std::vector<SessionScript::Word> words;
    for (size_t i = 0; (i = text.find_first_not_of(" \t", i)) != text.npos && text[i] != '#';) {
        bool quoted = text[i] == '"';
        size_t end = std::min(text.find_first_of(quoted ? "\"" : " \t", i + 1), text.size());
        // In say "a b" the quote opens at 4 and closes at 8, so the word is the 3 signs from 5 on.
        words.push_back({text.substr(i + quoted, end - i - quoted), quoted});
        i = end + 1;
    }
    return words;
}

std::vector<Line> Read(const std::filesystem::path& file, int depth) {
    struct Repeat {
        std::string place;
        size_t first;
        int times;
    };
    std::vector<Repeat> repeats;
    std::vector<Line> lines;
    std::istringstream content(ReadWholeFile(file).value_or(""));
    int number = 0;
    for (std::string text; std::getline(content, text);) {
        std::string place = file.string() + ":" + std::to_string(++number);
        Line line = Line::Parse(place, text);
        if (line.step.empty())
            continue;
        std::string step = line.step, first = line.words.empty() ? "" : line.words[0].text;
        if (step == "repeat") {
            // atoi answers 0 for a missing word or one that is no number, so the check below
            // catches these too.
            repeats.push_back({place, lines.size(), std::atoi(first.c_str())});
            if (repeats.back().times < 1)
                Refuse(place, "\"repeat\" needs a number above 0");
        } else if (step == "end") {
            if (repeats.empty())
                Refuse(place, "\"end\" without \"repeat\"");
            // The body is copied first, because inserting into the list may move the lines it is
            // read from. It stands there once already: 2 lines repeated 3 times get 2 more copies
            // and make 6. Inner repeats are unrolled before the outer one copies them.
            std::vector<Line> body(lines.begin() + repeats.back().first, lines.end());
            for (int i = 1; i < repeats.back().times; ++i)
                lines.insert(lines.end(), body.begin(), body.end());
            repeats.pop_back();
        } else if (step == "include") {
            auto other = file.parent_path() / first;
            // The depth limit also stops a file that includes itself. Paths count from the folder
            // of the including file, and a repeat has to end in the file where it began.
            if (!std::filesystem::is_regular_file(other) || depth > 8)
                Refuse(place, "\"" + first + "\" can't be included");
            std::ranges::move(Read(other, depth + 1), std::back_inserter(lines));
        } else {
            lines.push_back(std::move(line));
        }
    }
    if (!repeats.empty())
        Refuse(repeats.back().place, "\"repeat\" without \"end\"");
    return lines;
}

// Whom the notes "# Player NAME ..." announce.
std::set<std::string> PlayersOf(const std::filesystem::path& file) {
    std::set<std::string> players;
    std::istringstream content(ReadWholeFile(file).value_or(""));
    constexpr std::string_view note = "# Player ";
    for (std::string text; std::getline(content, text);)
        if (text.starts_with(note))
            players.insert(Line::Parse("", text.substr(note.size())).step);
    return players;
}
}  // namespace

Line SessionScript::Line::Parse(std::string place, const std::string& text) {
    auto words = Split(text);
    if (words.empty())
        return {std::move(place), "", {}};
    return {std::move(place), words[0].text, {words.begin() + 1, words.end()}};
}

std::string SessionScript::Line::Text() const {
    std::string text = step;
    for (const Word& word : words)
        text += word.quoted ? " \"" + word.text + "\"" : " " + word.text;
    return text;
}

SessionScript::SessionScript(const std::filesystem::path& file) : lives(1) {
    const std::set<std::string> players = PlayersOf(file);
    // Stays the same across a restart: the next life goes on with the player last named.
    std::string player;
    for (Line& line : Read(file, 0)) {
        if (line.step == "as") {
            player = line.words.size() == 1 ? line.words[0].text : "";
            if (!players.contains(player))
                Refuse(line.place, "\"as\" needs the name of a \"# Player\"");
            continue;
        }
        if (player.empty() && !players.empty())
            Refuse(line.place, "\"as NAME\" must say first whose step this is");
        line.player = player;
        lives.back().push_back(line);
        // The dividing step stays the last of its life, where SessionLives looks for "powercut". A
        // script that ends with one leaves an empty life behind it.
        if (line.step == "restart" || line.step == "powercut")
            lives.emplace_back();
    }
}
