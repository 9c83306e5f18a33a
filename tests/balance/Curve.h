#pragma once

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
inline bool printsStages = false;  // a line for every first clear, defeat and dungeon
}  // namespace Curve
