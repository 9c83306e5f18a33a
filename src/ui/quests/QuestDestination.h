#pragma once

class QuestCsvData;

// Opens the screen on which the quest advances, if it has one.
void GoToMission(const QuestCsvData& row);
