#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "player/GuildInfo.h"
#include "ui/heroes/HeroWidgets.h"

// What the guild screens show alike. Whatever a player has typed is shown without its tags.
namespace GuildWidgets {

const Sprite* Mark(int markIdx);  // none for -1
void ShowMark(Image* image, std::optional<int> markIdx);
std::string NameWithMark(const std::string& guildName, std::optional<int> markIdx);
std::string RankName(int rank);  // "-" for somebody who is no member
void ShowSummary(const GuildInfo& guild, Label& name, Label& level, Label& master, Label& humanNum);

// Keeps markup and emoji out of an input, and counts what is in it.
void WatchInput(Component* owner, InputField& input, Label& counter, int limit);

// Shows one row for each record, below a parent whose first child is the pattern, and hides the
// others. `onNew` gets the rows that had to be added.
template <class Row, class Records, class Fill, class OnNew = void (*)(Row&)>
void FillRows(SceneObject& parent, const Records& records, Fill fill, OnNew onNew = [](Row&) {}) {
    int used = 0;
    for (const auto& record : records) {
        Row& row = HeroWidgets::EntryAt<Row>(parent, used++, onNew);
        row.object->SetActive(true);
        fill(row, record);
    }
    for (; used < parent.ChildCount(); ++used)
        parent.Child(used)->SetActive(false);
}

}  // namespace GuildWidgets
