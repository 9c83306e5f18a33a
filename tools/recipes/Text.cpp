/*
 * Turns a recipe file into lines ready for reading. ReadRecipe cuts off comments and blanks and
 * passes what remains to Expand, which writes out lists in braces. Each resulting line keeps its
 * file and number, so Fail can name the place before it ends the program.
 */
#include "Text.h"

#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <fstream>

void Fail(const RecipeLine& line, const std::string& what) {
    fprintf(stderr, "%s:%d: %s\n    %s\n", line.file.c_str(), line.number, what.c_str(),
            line.text.c_str());
    exit(1);
}

std::string Trim(std::string_view text) {
    size_t from = text.find_first_not_of(" \t\r");
    if (from == std::string_view::npos)
        return {};
    return std::string(text.substr(from, text.find_last_not_of(" \t\r") - from + 1));
}

std::string Lower(std::string text) {
    // The cast matters: tolower is undefined for negative values, which a plain char may hold.
    for (char& letter : text)
        letter = char(std::tolower((unsigned char)letter));
    return text;
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    // With <= an empty text still gives one empty part, and "a," gives "a" and "". Expand relies
    // on there being at least one part when it takes the remainder.
    for (size_t from = 0; from <= text.size();) {
        size_t to = std::min(text.find(separator, from), text.size());
        parts.push_back(Trim(text.substr(from, to - from)));
        from = to + 1;
    }
    return parts;
}

std::vector<std::string> Words(std::string_view text) {
    std::vector<std::string> words;
    // Several blanks in a row give empty parts, which are dropped here.
    for (std::string& word : Split(text, ' '))
        if (!word.empty())
            words.push_back(std::move(word));
    return words;
}

std::string Number(double value) {
    char text[32];
    // Six significant digits: 0.30000001 becomes "0.3", but 1234567 becomes "1.23457e+06".
    snprintf(text, sizeof text, "%.6g", value);
    return text;
}

static void Expand(const RecipeLine& line, std::vector<RecipeLine>& lines) {
    // All lists of a line run side by side; a shorter one starts again.
    std::vector<std::string> between;
    std::vector<std::vector<std::string>> lists;
    // Starting at 1 lets a line without lists through once. "a_{1,2}_{x,y,z}" gives a_1_x, a_2_y
    // and a_1_z.
    size_t from = 0, count = 1;
    for (size_t open; (open = line.text.find('{', from)) != std::string::npos;) {
        size_t close = line.text.find('}', open);
        if (close == std::string::npos)
            Fail(line, "a list without its closing brace");
        between.push_back(line.text.substr(from, open - from));
        lists.push_back(Split(std::string_view(line.text).substr(open + 1, close - open - 1), ','));
        count = std::max(count, lists.back().size());
        from = close + 1;
    }
    for (size_t i = 0; i < count; i++) {
        RecipeLine one = line;
        one.text.clear();
        for (size_t k = 0; k < lists.size(); k++)
            one.text += between[k] + lists[k][i % lists[k].size()];
        // What stands behind the last closing brace; between holds only the text in front of each
        // list.
        one.text += line.text.substr(from);
        lines.push_back(std::move(one));
    }
}

std::vector<RecipeLine> ReadRecipe(const std::string& file) {
    std::ifstream in(file);
    RecipeLine line{.text = {}, .file = file};
    if (!in)
        Fail(line, "cannot be read");
    std::vector<RecipeLine> lines;
    while (std::getline(in, line.text)) {
        // Counted before empty lines are dropped, so that the number matches the file.
        line.number++;
        // Colours and tones have the sign too; a comment's stands alone.
        std::string text = " " + line.text + " ";
        // The added blanks let a sign at the very beginning or end count as a comment too. "c# 4 #
        // high" becomes "c# 4".
        line.text = Trim(text.substr(0, text.find(" # ")));
        if (!line.text.empty())
            Expand(line, lines);
    }
    return lines;
}
