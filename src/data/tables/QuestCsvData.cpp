/*
 * Loads quests from two tables into one dictionary and indexes them by mission and by type. Texts
 * are made in two stages: Load translates them, and FillDescriptions later puts in names that come
 * from other tables. The original keys are kept beside the shown texts, so a change of language
 * can repeat both stages without reading the tables again.
 */
#include "data/tables/QuestCsvData.h"

#include "core/collections/DictionaryExtensions.h"
#include "data/GameConst.h"
#include "data/csv/CsvReader.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CostumeCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

void QuestCsvData::StaticInit() {
    dict.clear();
    missionListDict.clear();
    typeListDict.clear();
}

// Starts from the key and not from the shown text, so it can run repeatedly. A daily event mission
// gets its translated text wrapped: "X" becomes "X (일일)", itself translated.
void QuestCsvData::SetDesc() {
    desc = LocalizeManager::GetString(descOri);
    if (type == Type::missionEvent && dayReset)
        desc = Format(LocalizeManager::GetString("{0} (일일)"), desc);
}

bool QuestCsvData::Load() {
    // Both indexes grow by appending, so old entries would otherwise remain beside the new ones.
    missionListDict.clear();
    typeListDict.clear();
    OrderedMap<std::string, QuestCsvData*> rows, moreRows;
    bool read = CsvReader::ReadObject(rows, "uniqueId", "Tables/Brannic - Quest");
    dict = std::move(rows);
    if (!read)
        return false;
    read = CsvReader::ReadObject(moreRows, "uniqueId", "Tables/Brannic - MQuest");
    dict = DictionaryExtensions::Merge(dict, moreRows);
    if (!read)
        return false;
    for (auto& [id, quest] : dict) {
        quest->uniqueIdStr = quest->uniqueId;
        quest->reward =
            VEKReward(quest->rewardType, quest->amount, quest->rewardId, 0, quest->rewardTime);
        // The key has to be saved before the next line overwrites it with the translation.
        quest->titleOri = quest->title;
        quest->title = LocalizeManager::GetString(quest->title);
        quest->descOri = quest->desc;
        quest->SetDesc();
        missionListDict[quest->mission].push_back(quest);
        std::vector<QuestCsvData*>& sameType = typeListDict[quest->type];
        // The size before the append is the quest's place: 0 for the first of its type.
        quest->typeIdx = int(sameType.size());
        sameType.push_back(quest);
    }
    return true;
}

// Needs the stages loaded. It formats `desc` in place, which uses up the placeholder; SetDesc has
// to restore the text before another pass.
void QuestCsvData::FillDescriptions() {
    for (auto& [id, quest] : dict) {
        bool namesStage =
            (quest->type == Type::main || quest->type == Type::sevenDay ||
             quest->type == Type::title) &&
            (quest->mission == Mission::clearChapter || quest->mission == Mission::moveChapter);
        if (namesStage) {
            // A stage number without a stage stops the pass with an error that names the quest.
            ChapterCsvData** stage = ChapterCsvData::chapterNumDict.Find(quest->missionNum);
            if (!stage)
                throw Error(ErrorKind::notFound, "Quest " + id + ": there is no stage " +
                                                     std::to_string(quest->missionNum));
            quest->desc = Format(quest->desc, (*stage)->name);
        } else if (quest->mission == Mission::getCostume && !quest->missionId.empty()) {
            // Costumes are not loaded in every game; their id says enough then.
            CostumeCsvData** costume = CostumeCsvData::dict.Find(quest->missionId);
            quest->desc = Format(quest->desc, costume ? (*costume)->name : quest->missionId);
        } else if (quest->mission == Mission::allEquipments) {
            // The cast turns a negative number into a huge one, so this one test catches both
            // ends.
            if (size_t(quest->missionNum) >= GameConst::SubRankStrs.size())
                throw Error(ErrorKind::outOfRange, "Quest " + id + ": there is no rank letter " +
                                                       std::to_string(quest->missionNum));
            quest->desc = Format(quest->desc, GameConst::SubRankStrs[quest->missionNum]);
        }
    }
}

// SetDesc brings the placeholders back for the whole dictionary before FillDescriptions fills them
// in the new language.
void QuestCsvData::ReloadDesc() {
    for (auto& [id, quest] : dict) {
        quest->SetDesc();
        quest->title = LocalizeManager::GetString(quest->titleOri);
    }
    FillDescriptions();
}
