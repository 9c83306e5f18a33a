#pragma once

#include <string>

#include "player/QuestInfo.h"

class Item;
class NoticeObject;
class SceneObject;

// What the screens of quests, attendance and the pass share.
namespace QuestWidgets {

// The player's record of a quest; zeros where there is none.
QuestInfo Record(const std::string& uniqueId);
// A light sweeps over the frame of a reward that waits, while it can be seen.
void Shine(Item& item, bool on);
// From now on the group shows the red dots of everything below `parent`, hidden or not.
void WatchDots(NoticeObject& group, const SceneObject& parent);

// Whether something of a season can be sold now; tells the player if not. Between midnight and the
// new day's count it would belong to the season that has ended.
bool CheckDay();

}  // namespace QuestWidgets
