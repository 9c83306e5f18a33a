/*
 * Applies one named push to the player's state. Apply looks the name up in a fixed table and calls
 * the function it finds with the payload; that function changes User directly or hands the data to
 * ReplySections as a named section. Nothing is collected for undoing: where Needed throws for a
 * missing field, changes already made remain. User::instance must exist before a push that touches
 * the player arrives.
 */
#include "net/push/PushedChanges.h"

#include <map>

#include "core/Error.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/ShopCsvData.h"
#include "net/requests/ReplySections.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

namespace {
// Returns a reference into `data`, so the payload must outlive its use. The exception ends the
// push at the point where the field is missing.
const Json& Needed(const Json& data, const char* field) {
    if (const Json* found = data.Find(field))
        return *found;
    throw Error(ErrorKind::format, "a push lacks \"" + std::string(field) + "\"");
}

void SetCharacters(const Json& data) {
    std::string uniqueId = GetFieldString(data, "uniqueId");
    const Json& info = Needed(data, "infoToUpdate");
    // Only grade and level are acted on; other fields of the character are passed over.
    for (const auto& [name, value] : Needed(info, "updateCharacters")[uniqueId].GetFields()) {
        Ref<AttributeContainer> hero = User::instance->GetAttrByUniqueId(uniqueId);
        if (name == "grade")
            hero->SetGrade(value.AsInt());
        else if (name == "level")
            hero->SetLevel(value.AsInt());
    }
    // The entries are counted, not read: two of them pick the character of uniqueId twice.
    for (size_t i = 0; i < GetFieldArray(info, "insertCharacters").size(); ++i)
        User::instance->PickCharacter(*CharacterCsvData::dict.at(uniqueId), 1);
}

void SetEquipments(const Json& data) {
    for (const Json& item : GetFieldArray(Needed(data, "infoToUpdate"), "insertEquipments"))
        User::instance->AddEquipmentsFromCS(item);
}

void SetUpgrades(const Json& data) {
    // Gathered first so that User gets one call, and so that a missing part throws before anything
    // has changed. An id in both parts keeps the level from insertUpgrades, which is read last.
    OrderedMap<std::string, int> levels;
    for (const char* part : {"updateUpgrades", "insertUpgrades"})
        for (const auto& [id, upgrade] : Needed(data, part).GetFields())
            levels[id] = GetFieldInt(upgrade, "level");
    User::instance->SetUpgrades(levels);
}

void SetQuests(const Json& data) {
    User& user = *User::instance;
    for (const auto& [id, quest] : Needed(data, "updateQuests").GetFields()) {
        int level = GetFieldInt(quest, "level"), count = GetFieldInt(quest, "count");
        // Has decides, because the numbers alone don't tell a missing field from a 0. A quest with
        // just a count of 3 gets SetQuestCount and keeps its level.
        if (quest.Has("level") && quest.Has("count"))
            user.SetQuestInfoFromCS(id, level, count);
        else if (quest.Has("level"))
            user.SetQuestLevel(id, level);
        else if (quest.Has("count"))
            user.SetQuestCount(id, count);
    }
    for (const auto& [id, quest] : Needed(data, "insertQuests").GetFields())
        user.InsertQuestInfoFromCS(id, GetFieldInt(quest, "level"), GetFieldInt(quest, "count"));
    if (const Json* index = data.Find("mainQuestIdx")) {
        user.userInfo->mainQuestIdx = index->AsInt();
        user.InvokeEventUpdateUserInfoInt("mainQuestIdx", index->AsInt(), true);
    }
}

// Every pack of gems gives its bonus for the first purchase once more.
void ResetShopDia(const Json&) {
    bool changed = false;
    for (const ShopCsvData* product : ShopCsvData::categoryListDict[ShopCsvData::Category::dia]) {
        // Purchases are counted among the quests under the product's id, so a count of 0 stands
        // for never bought.
        QuestInfo* bought = User::instance->userInfo->myQuests.Find(product->productId);
        if (product->priceType == ShopCsvData::PriceType::ad || !bought || bought->count <= 0)
            continue;
        bought->count = 0;
        changed = true;
    }
    // One event serves all the products, and none is sent when no count has changed.
    if (changed)
        User::instance->EventChangePackageSkill();
}

void AddMail(const Json& data) { ReplySections::Apply(Json::Object({{"mail", data}})); }

void ChangeGuildInfo(const Json& data) {
    // Dropped while the player has no guildInfo to update.
    if (data.Has("guildInfo") && User::instance->guildInfo)
        ReplySections::Apply(Json::Object({{"guildInfo", data["guildInfo"]}}));
}

void SetRemoteConfig(const Json& data) {
    if (const Json* config = data.Find("remoteConfig"))
        User::instance->SetRemoteConfig(*config);
}
}  // namespace

void PushedChanges::Apply(const std::string& name, const Json& data) {
    static const std::map<std::string, void (*)(const Json&)> changes{
        {"setUserInfo", ReplySections::OnUpdateUserInfo},
        {"reservedGuildInfos", ReplySections::OnReservedGuildInfos},
        {"mail", AddMail},
        {"guildInfoChanged", ChangeGuildInfo},
        {"remoteConfig", SetRemoteConfig},
        {"setCharacters", SetCharacters},
        {"setEquipments", SetEquipments},
        {"setUpgrades", SetUpgrades},
        {"setQuests", SetQuests},
        {"resetShopDia", ResetShopDia}};
    if (auto change = changes.find(name); change != changes.end())
        change->second(data);
}
