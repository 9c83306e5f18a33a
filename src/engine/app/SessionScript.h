#pragma once

#include <filesystem>
#include <string>
#include <vector>

// The steps of a played session as they are written, with repeats and included files spelt out.
// "restart" and "powercut" divide it into lives, each of which is played by a process of its own.
class SessionScript {
public:
    struct Word {
        std::string text;
        bool quoted = false;

        bool Is(std::string_view keyword) const { return !quoted && text == keyword; }
        bool IsPath() const { return !quoted && text.starts_with('/'); }
    };
    struct Line {
        std::string place;  // file and line
        std::string step;
        std::vector<Word> words;  // after the step
        std::string player = {};  // whom the last "as" before it names

        // Without a step when the text holds nothing but a note.
        static Line Parse(std::string place, const std::string& text);
        std::string Text() const;
    };
    using Life = std::vector<Line>;

    // Throws std::runtime_error with file and line for what it can't read.
    explicit SessionScript(const std::filesystem::path& file);

    std::vector<Life> lives;
};
