// Heroes that join, and the teams they are in.

#include <algorithm>
#include <array>

#include "battle/units/SkillUser.h"
#include "core/io/FJson.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

int User::PickCharacter(const CharacterCsvData& row, int count) {
    bool owned = std::any_of(userInfo->myCharacters.begin(), userInfo->myCharacters.end(),
                             [&](const auto& hero) { return hero->uniqueId == row.uniqueId; });
    if (owned) {
        // Nobody joins twice: the second one leaves items of the hero, the more the rarer it is.
        constexpr std::array items{1, 1, 3, 15, 100};
        EquipmentCsvData** item = EquipmentCsvData::dict.Find(row.uniqueId);
        if (count != -1 || !item || size_t(row.rank) >= items.size())
            return 0;
        PickEquipment(**item, items[size_t(row.rank)]);
        return items[size_t(row.rank)];
    }
    auto hero = std::make_shared<CharacterInfo>(row, 1);
    userInfo->myCharacters.push_back(hero);
    SavePort::setString("ci_" + row.uniqueId, FJson::Serialize(*hero));
    InitAttr(int(userInfo->myCharacters.size()) - 1);
    if (AttributeContainer* attr = GetAttrByUniqueId(row.uniqueId)) {
        attr->InitEquipEquipments();
        attr->skillUser->enabled = false;
    }
    eventChangeCharacter(*hero);
    return -1;
}

void User::SetTeamCharacters(const std::string& type, const std::vector<std::string>& heroIds) {
    UserInfo::Team& team = userInfo->GetTeamCharacters(type);
    UserInfo::Team wanted = team;
    std::copy_n(heroIds.begin(), std::min(heroIds.size(), wanted.size()), wanted.begin());
    if (wanted == team)
        return;
    team = wanted;
    if (type == "chapter") {
        userInfo->chapterMonsterWaveNum = userInfo->chapterStageLevel = 1;
        userInfo->chapterStageExp = 0;
        userInfo->chapterSkillAddLevels = {};
        // Who fights here comes home from an adventure.
        for (const std::string& id : team) {
            if (id.empty())
                continue;
            for (auto& [number, adventurers] : userInfo->adventures) {
                auto place = std::find(adventurers.begin(), adventurers.end(), id);
                if (place == adventurers.end())
                    continue;
                place->clear();
                std::string left = number;
                if (std::all_of(adventurers.begin(), adventurers.end(),
                                [](const std::string& hero) { return hero.empty(); }))
                    userInfo->adventures.erase(left);
                SavePort::setString("adventures", FJson::Serialize(userInfo->adventures));
                eventChangeAdventure(std::stoi(left));
                break;
            }
        }
    }
    SavePort::setString("teamCharacters", FJson::Serialize(userInfo->teamCharacters));
    SavePort::setRemainSaveTime(1);
    eventChangeTeamCharacters(type);
}
