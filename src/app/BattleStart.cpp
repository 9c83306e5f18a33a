#include "app/BattleStart.h"

#include <stdexcept>

#include "battle/BattleView.h"
#include "battle/skills/Projectile.h"
#include "battle/skills/Skill.h"
#include "battle/skills/TemplateRules.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Effect.h"
#include "battle/units/SkillUser.h"
#include "core/io/FJson.h"
#include "core/log/Vn.h"
#include "core/objects/DeviceServices.h"
#include "data/DataTables.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/PlayedSession.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "engine/scene/Scene.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

namespace {
std::shared_ptr<UserInfo> waiting;  // for the scene
std::string clears;                 // JSON: each first clear and its second of the run

std::shared_ptr<UserInfo> ReadRecord(const std::string& name) {
    auto text = Resources::Text("records/" + name + ".json");
    if (!text)
        throw std::runtime_error("no player's record \"" + name + "\"");
    Json json = Json::Parse(*text);
    for (const Json::Field& preference : json["preferences"].GetFields())
        if (!Preferences::HasKey(preference.name))  // what the player has changed since stays
            Preferences::SetInt(preference.name, preference.value.AsInt());
    auto record = std::make_shared<UserInfo>();
    FJson::Read(json["userInfo"], *record);
    return record;
}

void OnLoaded(const std::string& scene) {
    if (scene != "GameScene" || !waiting)
        return;
    VnDeviceUtil::ResetUiDragThreshold();
    Effect::StaticInit("Effects");
    Projectile::StaticInit("Projectiles");
    BattleView::fxOn = BattleView::numbersOn = true;
    User::instance->eventClearedChapter.Add(&*User::instance, [] {
        clears += (clears.empty() ? "" : ", ") +
                  ("\"" + StageSystem::instance->currentChapterData->uniqueId) +
                  "\": " + std::to_string(int(Clock::RealTime()));
    });
    User::instance->SetRecord(std::exchange(waiting, nullptr));
    User::instance->StartGame();
}

// What played sessions may ask for.
void OfferStates() {
    for (const char* name : {"waves", "kills", "heroDeaths", "stagesCleared", "stageLevel", "wave",
                             "stage", "gold", "living"})
        PlayedSession::Offer("stage." + std::string(name), [name] {
            for (const auto& [entry, value] : BattleStart::Report())
                if (entry == name)
                    return value.front() == '"' ? value.substr(1, value.size() - 2) : value;
            return std::string();
        });
    PlayedSession::Offer("leader.x", [] {
        AttributeContainer* leader = BattleContext::Get().leaderCharacter;
        return leader ? std::to_string(leader->Position().x) : "";
    });
    // How far all skills of the party have grown in this stage.
    PlayedSession::Offer("party.skillLevels", [] {
        int levels = 0;
        for (const auto& hero : BattleContext::Get().battleCharacters[0])
            for (int slot = 0; slot < 3; ++slot)
                if (const Skill* skill = hero->skillUser->skillContainer.At(slot))
                    levels += skill->randomLevel;
        return std::to_string(levels);
    });
}
}  // namespace

void BattleStart::Open(const std::string& record) {
    OfferStates();
    vn::init();
    LocalizeManager::Start("ko_KR");
    DataTables::LoadAll();
    TemplateRules::CheckAll();
    clears.clear();
    waiting = ReadRecord(record);
    Scenes::eventLoaded.Remove(&OnLoaded);
    Scenes::eventLoaded.Add(&OnLoaded);
    Scenes::Load("GameScene");
}

std::vector<std::pair<std::string, std::string>> BattleStart::Report() {
    StageSystem* stage = StageSystem::instance;
    if (!stage)
        return {};
    auto number = [](int64_t value) { return std::to_string(value); };
    const ChapterCsvData* chapter = stage->currentChapterData;
    return {{"waves", number(stage->totals.waves)},
            {"kills", number(stage->totals.kills)},
            {"heroDeaths", number(stage->totals.heroDeaths)},
            {"stagesCleared", number(stage->totals.stagesCleared)},
            {"stageLevel", number(stage->stageLevel)},
            {"wave", number(stage->monsterWaveNum)},
            {"living", number(stage->currentTeamMemberCount[1])},
            {"stage", "\"" + (chapter ? chapter->uniqueId : "") + "\""},
            {"clears", "{" + clears + "}"},
            {"gold", number(User::instance->userInfo->gold)}};
}
