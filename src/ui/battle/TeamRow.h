#pragma once

#include <string>
#include <vector>

class SceneObject;

// Shows a team by the hero buttons that are the children of `parent`, one for each place. Those of
// empty places are hidden, so that what lies behind them shows.
void ShowTeamRow(const SceneObject& parent, const std::vector<std::string>& heroIds);
