#pragma once

#include <string>

class QuestCsvData;

// Watches one sitting of the scripted player: how far the team comes, what comes in and what goes
// out. It prints that as rows of a table, and offers the states "curve.NAME" to the session.
namespace Curve {
struct Defeat {
    double time = 0, power = 0;
};

void OfferStates();
void Begin();  // when the game has started
void Watch();  // in every frame
void NoteRaise();
const Defeat& LastDefeat();
const QuestCsvData* MainQuest();  // null when the line has ended

void PrintRow(const char* when);
void PrintPurse();
// Fights on without growing until the team loses, then for five minutes, and prints what it earns
// by repeating what it can win. With a share of its levels it begins weaker, where it stands. True
// when that is done.
bool MeasureWall(const std::string& label, double share);
// Waits for what the time since the last restart pays, and prints it.
bool PrintRest();
inline bool printsStages = false;  // a line for every first clear, defeat and dungeon
}  // namespace Curve
