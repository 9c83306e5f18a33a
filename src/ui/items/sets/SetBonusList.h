#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "data/tables/SetBonusCsvData.h"
#include "engine/scene/SceneObject.h"

// The entries of a list of sets, as its layout has them, filled with the sets of one family.
template <class Entry>
class SetBonusList {
public:
    explicit SetBonusList(std::string family) : family(std::move(family)) {}

    // Entries for which there is no set are hidden.
    void Fill(const SceneObject& parent) {
        const auto* sets = SetBonusCsvData::typeDictList.Find(family);
        for (Entry* entry : parent.GetComponentsInChildren<Entry>(true)) {
            bool hasSet = sets && entries.size() < sets->size();
            entry->object->SetActive(hasSet);
            if (hasSet) {
                entry->SetSetBonus(*(*sets)[entries.size()]);
                entries.emplace_back(entry);
            }
        }
    }
    // As User::EventChangeMySetBonuses names a set.
    void Refresh(const std::string& uniqueId, const std::string& idxId) {
        for (Entry* entry : entries)
            if (uniqueId == family && std::to_string(entry->csvData->idx) == idxId)
                entry->RefreshInfo();
    }
    bool AnyNotice() const {
        return std::ranges::any_of(entries,
                                   [](Entry* entry) { return entry->iconNotice->ActiveSelf(); });
    }

    std::vector<Ref<Entry>> entries;

private:
    std::string family;
};
