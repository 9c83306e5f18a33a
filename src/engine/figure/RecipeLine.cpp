#include "engine/figure/RecipeLine.h"

#include <algorithm>
#include <charconv>
#include <fstream>

namespace {
bool ParseNumber(const std::string& word, float& value) {
    // Words like "nan" and "inf" are names here.
    if (word.find_first_of("0123456789") == std::string::npos)
        return false;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    return error == std::errc() && end == word.data() + word.size();
}
}  // namespace

RecipeLine::RecipeLine(std::string fileName, int lineNumber, std::string lineText)
    : file(std::move(fileName)), number(lineNumber), text(std::move(lineText)) {
    size_t i = 0;
    while (i < text.size()) {
        if (text[i] == ' ' || text[i] == '\t' || text[i] == '\r') {
            ++i;
            continue;
        }
        if (text[i] == '#')
            break;
        size_t end =
            text[i] == ',' ? i + 1 : std::min(text.find_first_of(" \t\r,", i), text.size());
        words.push_back(text.substr(i, end - i));
        i = end;
    }
}

bool RecipeLine::AtNumber() const {
    float value;
    return !AtEnd() && ParseNumber(words[next], value);
}

bool RecipeLine::Skip(std::string_view word) {
    if (!At(word))
        return false;
    ++next;
    return true;
}

const std::string& RecipeLine::Word(std::string_view what) {
    if (AtEnd())
        Fail("missing " + std::string(what));
    return words[next++];
}

float RecipeLine::Number(std::string_view what) {
    float value;
    const std::string& word = Word(what);
    if (!ParseNumber(word, value))
        Fail(std::string(what) + " expected, not '" + word + "'");
    return value;
}

Vec3 RecipeLine::Vector(Vec3 otherwise) {
    float x = Number(otherwise.x), y = Number(otherwise.y), z = Number(otherwise.z);
    return {x, y, z};
}

std::vector<float> RecipeLine::Numbers() {
    std::vector<float> numbers;
    while (AtNumber())
        numbers.push_back(Number("number"));
    return numbers;
}

std::string RecipeLine::Rest() const {
    std::string rest;
    for (size_t i = next; i < words.size(); ++i)
        rest += (rest.empty() || words[i] == "," ? "" : " ") + words[i];
    return rest;
}

void RecipeLine::End() const {
    if (!AtEnd())
        Fail("'" + words[next] + "' is not understood here");
}

void RecipeLine::Fail(const std::string& message) const {
    throw RecipeError(file + ":" + std::to_string(number) + ": " + message);
}

std::vector<RecipeLine> ReadRecipeLines(const std::string& path) {
    std::ifstream file(path);
    if (!file)
        throw RecipeError(path + ": cannot be read");
    std::vector<RecipeLine> lines;
    std::string text;
    for (int number = 1; std::getline(file, text); ++number) {
        RecipeLine line(path, number, text);
        if (!line.AtEnd())
            lines.push_back(std::move(line));
    }
    return lines;
}
