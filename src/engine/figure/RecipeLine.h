#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vec.h"

// What is wrong in a recipe: "heroes/archer.txt:12: no joint 'tale'".
class RecipeError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// One line of a recipe, read word by word. A comma is a word of its own, "#" begins a note.
class RecipeLine {
public:
    RecipeLine(std::string file, int number, std::string text);

    bool AtEnd() const { return next == words.size(); }
    bool AtNumber() const;
    bool At(std::string_view word) const { return !AtEnd() && words[next] == word; }
    bool Skip(std::string_view word);  // goes past that word if it comes next

    const std::string& Word(std::string_view what);  // "what" is missing if the line ends here
    float Number(std::string_view what);
    float Number(float otherwise) { return AtNumber() ? Number("number") : otherwise; }
    Vec3 Vector(Vec3 otherwise = {});  // up to three numbers
    std::vector<float> Numbers();
    std::string Rest() const;  // all words that are left, as one text
    const std::string& Text() const { return text; }
    void End() const;  // complains about anything left over

    [[noreturn]] void Fail(const std::string& message) const;

private:
    std::string file;
    int number;
    std::string text;
    std::vector<std::string> words;
    size_t next = 0;
};

// All lines that say something. Fails when the file cannot be read.
std::vector<RecipeLine> ReadRecipeLines(const std::string& path);
