#pragma once

#include <fstream>
#include <map>
#include <set>
#include <string>

class Label;

// Writes every text that a player comes to see into a file, once, so that people who know a
// language can read all of it at their desk: the text, where it stands, and what spoils its looks
// there.
class SeenTexts {
public:
    explicit SeenTexts(const std::string& file);
    void Look();

    // "breaks a word", "is cut off" or "is small"; empty for a text that reads well.
    static std::string Blemish(Label& label);

private:
    std::ofstream file;
    std::set<std::string> known;
    std::map<const Label*, std::string> shown;  // at the last look
    double next = 0;
};
