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
// Fights on without growing until the team loses, then for five minutes, and prints how much faster
// or slower it repeats what it can win than being away pays for. With a share of its levels it
// begins weaker, where it stands. True when that is done.
bool MeasureWall(const std::string& label, double share);
inline bool printsStages = false;  // a line for every first clear, defeat and dungeon
}  // namespace Curve
