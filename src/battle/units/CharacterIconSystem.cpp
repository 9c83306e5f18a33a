/*
 * Turns ids, names and grades into templates and sprites by adding them to a fixed path. Templates
 * go through Find and pictures through SpriteIn; both give null for an empty or unknown name, so
 * callers have to check. Grades first become a frame number or rank letters. Each program load
 * rebuilds the guild mark names and lets go of the life bar templates.
 */
#include "battle/units/CharacterIconSystem.h"

#include <algorithm>
#include <array>

#include "battle/units/CreatedStuff.h"
#include "data/rules/GuildRules.h"
#include "engine/base/ProgramLoad.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/Utf.h"
#include "player/PlayerView.h"

namespace {
const AtProgramLoad reset(100, [] {
    // Cleared before filling, or a second program load would list every mark twice.
    CharacterIconSystem::guildMarkSprites.clear();
    for (int i = 0; i < GuildRules::markCount; ++i)
        CharacterIconSystem::guildMarkSprites.push_back("GuildMarks/GuildMarks_" +
                                                        std::to_string(i));
    PlayerView::guildMarkCount = [] { return GuildRules::markCount; };
    CharacterIconSystem::lifeBar = nullptr;
    CharacterIconSystem::lifeBarEnemy = nullptr;
});

// Asks whether the path exists first, so an unknown one gives null and never reaches
// Templates::Get.
SceneObject* Find(const std::string& path) {
    return Templates::Exists(path) ? Templates::Get(path) : nullptr;
}

// The folder is taken by value because the name is appended to it. It may end in the middle of a
// file name: "UI/UI_Icon/ui_icon_" and "none" make "UI/UI_Icon/ui_icon_none". An empty name is not
// looked up at all.
const Sprite* SpriteIn(std::string folder, std::string_view name) {
    return name.empty() ? nullptr : SpriteLibrary::Shared().Find(folder.append(name));
}

// The order is the rule here: grade 1 is the first entry, grade 9 the last.
constexpr std::array<const char*, 9> ranks{"f", "d", "c", "b", "a", "s", "ss", "sss", "sss+"};
// Grade 5 gives "a", and 12 is cut to 9 and gives "sss+". Grades start at 1; for 0 the index wraps
// around and at() throws.
const char* RankOf(int grade) { return ranks.at(size_t(std::min(grade, int(ranks.size()))) - 1); }
}  // namespace

CreatedStuff* CharacterIconSystem::GetSkillEffectMonster(const std::string& uniqueId) {
    // An empty id is allowed and simply means no effect.
    SceneObject* pref = uniqueId.empty() ? nullptr : Find("effects/monsters/" + uniqueId);
    return pref ? pref->GetComponent<CreatedStuff>() : nullptr;
}

SceneObject* CharacterIconSystem::GetAttributeContainerPrefab(const std::string& uniqueId) {
    return Find("units/heroes/" + uniqueId);
}

const Sprite* CharacterIconSystem::GetBanner(std::string_view name) {
    // Only banners are put into small letters; the other pictures need the name exactly as the
    // sprite has it.
    return SpriteIn("UI/Banner/", ToLower(name));
}

const Sprite* CharacterIconSystem::GetUpgrade(std::string_view name) {
    return SpriteIn("UI/Icon/Upgrade/", name);
}

const Sprite* CharacterIconSystem::GetEquipmentIcon(std::string_view name) {
    return SpriteIn("Sprite Assets/UIIconEquipment/", name);
}

const Sprite* CharacterIconSystem::GetUIIcon(std::string_view name) {
    return SpriteIn("UI/UI_Icon/", name);
}

const Sprite* CharacterIconSystem::GetCraftIcon(std::string_view name) {
    return SpriteIn("Images/UI/IconCraft/", name);
}

const Sprite* CharacterIconSystem::GetMonster(std::string_view name) {
    return SpriteIn("UI/Monster/", name);
}

const Sprite* CharacterIconSystem::GetSkillIcon(std::string_view name) {
    return SpriteIn("UI/Skill/", name);
}

const Sprite* CharacterIconSystem::GetIllust(std::string_view name) {
    return SpriteIn("UI/Illust/Illust/", name);
}

const Sprite* CharacterIconSystem::GetUI(std::string_view name) {
    return SpriteIn("UI/Decoration/", name);
}

const Sprite* CharacterIconSystem::GetAttributeIcon(std::string_view name) {
    return SpriteIn("UI/Attribute/", name);
}

const Sprite* CharacterIconSystem::GetCostumeIcon(std::string_view name) {
    return SpriteIn("UI/Costume/", name);
}

const Sprite* CharacterIconSystem::GetElementSmallIcon(std::string_view element) {
    return SpriteIn("UI/UI_Icon/ui_icon_", element);
}

const Sprite* CharacterIconSystem::GetElementCharacterIcon(std::string_view element) {
    // "none" has no frame of its own here and borrows the small icon.
    return element == "none" ? GetElementSmallIcon(element)
                             : SpriteIn("UI/UI_Frame/ui_frame_cha_", element);
}

const Sprite* CharacterIconSystem::GetRankFrame(int grade) {
    // Grades count from 0 but the sprites from 1: grade 3 shows ui_frame_equipment_4.
    return GetEquipmentIcon("ui_frame_equipment_" + std::to_string(grade + 1));
}

const Sprite* CharacterIconSystem::GetRankFrameSubRank(std::string_view subRank) {
    // Several letters share a frame: "AA" maps to 3, as "A" and "AAA+" do, and so shows
    // ui_frame_equipment_4.
    constexpr std::array<std::pair<std::string_view, int>, 12> grades{{{"F", 0},
                                                                       {"D", 0},
                                                                       {"C", 1},
                                                                       {"B", 2},
                                                                       {"A", 3},
                                                                       {"AA", 3},
                                                                       {"AAA", 3},
                                                                       {"AAA+", 3},
                                                                       {"S", 4},
                                                                       {"SS", 5},
                                                                       {"SSS", 6},
                                                                       {"SSS+", 7}}};
    auto found = std::ranges::find(grades, subRank, [](const auto& entry) { return entry.first; });
    // The match is exact, capitals included; unknown letters get the frame of grade 0, the same as
    // "F".
    return GetRankFrame(found == grades.end() ? 0 : found->second);
}

const Sprite* CharacterIconSystem::GetRankCharacterFrame(int grade) {
    // Stars become letters first: 5 gives "a" and so ui_frame_cha_f_a.
    return SpriteIn("UI/UI_Frame/ui_frame_cha_f_", RankOf(grade));
}

const Sprite* CharacterIconSystem::GetRankImageStr(int grade) {
    return SpriteIn("UI/UI_Frame/ui_text_", RankOf(grade));
}
