#pragma once

#include <string>
#include <vector>

#include "core/io/FJson.h"
#include "engine/text/DateTime.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/ServerRequest.h"

// What the screens about other players and the server's news do again and again.
namespace SocialWidgets {

// A row for each entry, copied from the first where there are too few; the others are hidden.
// `onNew` gets the copies.
template <class Row, class Entries, class Fill, class OnNew = void (*)(Row&)>
void FillRows(SceneObject& list, const Entries& entries, Fill&& fill, OnNew onNew = [](Row&) {}) {
    int shown = 0;
    for (const auto& entry : entries) {
        Row& row = ListEntries::At<Row>(list, shown++, onNew);
        row.object->SetActive(true);
        fill(row, entry);
    }
    for (; shown < list.ChildCount(); ++shown)
        list.Child(shown)->SetActive(false);
}
template <class Row, class Entries, class Fill>
void FillRows(Row& pattern, const Entries& entries, Fill&& fill) {
    FillRows<Row>(*pattern.object->Parent(), entries, fill);
}

// The records of a reply, in as many rows as there are.
template <class Record, class Row, class Fill>
void FillFixedRows(const std::vector<Ref<Row>>& rows, const Json& records, Fill&& fill) {
    std::vector<Record> entries;
    if (records.IsArray())
        FJson::Read(records, entries);
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->object->SetActive(i < entries.size());
        if (i < entries.size())
            fill(*rows[i], entries[i]);
    }
}

template <class Row>
std::vector<Ref<Row>> HiddenRowsOf(const SceneObject& list) {
    std::vector<Ref<Row>> rows = ListEntries::Of<Row>(list);
    for (Row* row : rows)
        row->object->SetActive(false);
    return rows;
}

// A green toast; the text is translated already.
void GoodNews(const std::string& text, float seconds = 3);
inline ServerRequest::OnError TellsRankingFailure() {
    return ServerRequest::Tells("등수 가져오기 실패.");
}

// Whole seconds by the server's clock.
int SecondsUntil(DateTimeOffset date);

void SetText(Label* label, std::string text);  // where there is such a label
std::string PlaceText(int rank);               // "1,204", or "-" for -1
std::string PowerText(double power);           // likewise
// Mark and name, without the tags that the name may hold.
std::string GuildText(const std::string& guildName, int guildMarkIdx);
// The picture of the first three places; hidden for all others.
void ShowMedal(Image* image, int rank, const Sprite* medal);

}  // namespace SocialWidgets

// A panel that does something each time the player comes to it, but not when it is only woken.
template <class Base>
class Visited : public Base {
public:
    void OnEnabled() override {
        Base::OnEnabled();
        arrived = true;
    }
    void OnFrame() override {
        if (std::exchange(arrived, false))
            OnVisit();
    }

protected:
    virtual void OnVisit() = 0;

    bool arrived = false;
};
