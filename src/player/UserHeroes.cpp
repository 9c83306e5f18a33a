// Heroes that join, and the teams they are in.

#include <algorithm>
#include <array>
#include <cstdlib>

#include "battle/units/SkillUser.h"
#include "core/io/FJson.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

// Returns -1 when the hero joins, otherwise the number of items left instead, which may be 0.
int User::PickCharacter(const CharacterCsvData& row, int count) {
    bool owned = std::any_of(userInfo->myCharacters.begin(), userInfo->myCharacters.end(),
                             [&](const auto& hero) { return hero->uniqueId == row.uniqueId; });
    if (owned) {
        // Nobody joins twice: the second one leaves items of the hero, the more the rarer it is.
        constexpr std::array items{1, 1, 3, 15, 100};
        EquipmentCsvData** item = EquipmentCsvData::dict.Find(row.uniqueId);
        // A hero already owned leaves items only when count is -1. The rank is the index into
        // items, so rank 3 leaves 15, and a rank of 5 or more leaves nothing.
        if (count != -1 || !item || size_t(row.rank) >= items.size())
            return 0;
        PickEquipment(**item, items[size_t(row.rank)]);
        return items[size_t(row.rank)];
    }
    auto hero = std::make_shared<CharacterInfo>(row, 1);
    userInfo->myCharacters.push_back(hero);
    SavePort::setString("ci_" + row.uniqueId, FJson::Serialize(*hero));
    // InitAttr takes the hero's index, so the hero has to be in myCharacters by now. The lookup by
    // id below comes after it for the same reason: it asks for the attributes of the hero just set
    // up.
    InitAttr(int(userInfo->myCharacters.size()) - 1);
    if (AttributeContainer* attr = GetAttrByUniqueId(row.uniqueId)) {
        attr->InitEquipEquipments();
        attr->skillUser->enabled = false;
    }
    eventChangeCharacter(*hero);
    return -1;
}

void User::SetTeamCharacters(const std::string& type, const std::vector<std::string>& heroIds) {
    // Creates the team if there is none of this type yet. The reference points into the record, so
    // the assignment below changes the stored team.
    UserInfo::Team& team = userInfo->GetTeamCharacters(type);
    UserInfo::Team wanted = team;
    // Places beyond the given ids keep their heroes, and surplus ids are dropped: X, Y over A, B,
    // C, D, E gives X, Y, C, D, E. To empty a place, pass an empty id for it.
    std::copy_n(heroIds.begin(), std::min(heroIds.size(), wanted.size()), wanted.begin());
    if (wanted == team)
        return;
    team = wanted;
    // Another main team starts the chapter's waves, level, experience and added skill levels
    // afresh.
    if (type == "chapter") {
        userInfo->chapterMonsterWaveNum = userInfo->chapterStageLevel = 1;
        userInfo->chapterStageExp = 0;
        userInfo->chapterSkillAddLevels = {};
        // Who fights here comes home from an adventure.
        for (const std::string& id : wanted)
            for (int number : TakeOutOfAdventures(id, "")) {
                SavePort::setString("adventures", UserInfo::TeamsText(userInfo->adventures));
                eventChangeAdventure(number);
            }
    }
    SavePort::setString("teamCharacters", UserInfo::TeamsText(userInfo->teamCharacters));
    SavePort::setRemainSaveTime(1);
    eventChangeTeamCharacters(type);
}

// Answers the adventures that the hero has left. One with nobody left in it ends.
std::vector<int> User::TakeOutOfAdventures(const std::string& heroId, const std::string& except) {
    std::vector<int> left;
    // Goes through the keys and not the entries, because a team may be erased on the way.
    for (const std::string& key : userInfo->adventures.Keys()) {
        UserInfo::Team& team = userInfo->adventures[key];
        auto place = std::ranges::find(team, heroId);
        // An empty id would match the empty places of a team, so it is skipped. The adventure
        // named by except keeps its hero.
        if (heroId.empty() || key == except || place == team.end())
            continue;
        // The place is emptied, not removed, so the others stay where they are.
        place->clear();
        if (std::ranges::all_of(team, &std::string::empty))
            userInfo->adventures.erase(key);
        left.push_back(std::atoi(key.c_str()));
    }
    return left;
}

void User::SetAdventure(int adventureNum, const std::vector<std::string>& heroIds) {
    UserInfo::Team wanted = heroIds;
    // Every stored team has the full number of places, so a short list is filled up with empty
    // ones. A missing team is compared below as one with only empty places.
    wanted.resize(GameConst::MaxTeamCharacterCount);
    const UserInfo::Team* team = userInfo->GetAdventure(adventureNum);
    if (wanted == (team ? *team : UserInfo::Team(wanted.size())))
        return;
    // Has to be read before the map changes, since the last step asks whether this was the first
    // adventure.
    bool hadNone = userInfo->adventures.empty();
    std::string key = std::to_string(adventureNum);
    // An empty list ends the adventure.
    if (heroIds.empty())
        userInfo->adventures.erase(key);
    else
        userInfo->adventures[key] = wanted;
    // A hero can be in one adventure at a time. This one is excepted, or its new team would be
    // taken apart again. Saving afterwards covers both changes.
    for (const std::string& id : wanted)
        TakeOutOfAdventures(id, key);
    SavePort::setString("adventures", UserInfo::TeamsText(userInfo->adventures));
    SavePort::setRemainSaveTime(1);
    eventChangeAdventure(adventureNum);
    // The first adventure earns from now on.
    if (hadNone && !userInfo->adventures.empty()) {
        // Without this, IsAdventureRewardDue would also count the time in which nobody was out.
        userInfo->adventureRewardTime = modServerTime;
        SavePort::setInt("adventureRewardTime", 1);
        SavePort::saveNow();
    }
}

void User::SetProfile(const AttributeContainer& attr) {
    userInfo->profileImageId = attr.UniqueId();
    SavePort::setString("profileImageId", attr.UniqueId());
    SavePort::setRemainSaveTime(1);
    EventChangeProfileImageId(attr.UniqueId());
}
