#pragma once

class QuestCsvData;

// Whether there is a screen on which the quest advances; kills and minutes have none.
bool HasDestination(const QuestCsvData& row);
// Opens that screen.
void GoToMission(const QuestCsvData& row);
