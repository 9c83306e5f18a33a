/*
 * Starts a battle as the player of a record, either by handing the record straight to the User or
 * by logging in to the game's server. Both ways end in LoadScene, which stores the remaining step
 * in begin; OnLoaded runs it when "GameScene" is there. That step, the record's preferences and
 * the list of clears are shared by the whole file and set anew with each LoadScene. Report reads
 * the running stage, and most of the states offered to played sessions are looked up in it.
 */
#include "app/BattleStart.h"

#include <stdexcept>

#include "app/Initializer.h"
#include "app/RecordCheck.h"
#include "app/ServerStart.h"
#include "battle/skills/Skill.h"
#include "battle/skills/TemplateRules.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/BattleContext.h"
#include "battle/units/SkillUser.h"
#include "core/io/FJson.h"
#include "core/log/Vn.h"
#include "data/DataTables.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/PlayedSession.h"
#include "engine/base/Log.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "engine/scene/Scene.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

namespace {
std::function<void()> begin;  // waits for the scene
Json devicePreferences;       // those of the record's player
std::string clears;           // JSON: each first clear and its second of the run

// Throws if there is no such record. The check comes last, when language and tables have been
// loaded.
Json ReadRecord(const std::string& name) {
    auto text = Resources::Text("records/" + name + ".json");
    if (!text)
        throw std::runtime_error("no player's record \"" + name + "\"");
    Json record = Json::Parse(*text);
    LocalizeManager::Start("ko_KR");
    DataTables::LoadAll();
    CheckRecord("records/" + name + ".json", record);
    return record;
}

void SetMissingPreferences() {
    for (const Json::Field& preference : devicePreferences.GetFields())
        if (!Preferences::HasKey(preference.name))  // what the player has changed since stays
            Preferences::SetInt(preference.name, preference.value.AsInt());
}

// The scene logs in by itself.
void WatchLogin() {
    // LoadScene has already set the preferences once; they are filled in again after the login
    // because they may be gone by then.
    User& user = *User::instance;
    // The first login of an account wipes the preferences.
    user.eventLoadSuccess.Add(&user, SetMissingPreferences);
    user.eventStartGameFailed.Add(&user, [] { Log::Error("the login has failed"); });
}

void OnLoaded(const std::string& scene) {
    // Other scenes, such as "LoadingScene", may come first and leave begin waiting. When the game
    // scene is loaded again later, begin is empty and nothing happens.
    if (scene != "GameScene" || !begin)
        return;
    // Each clear adds a piece like "id": 12, with the seconds cut to whole ones. Report puts the
    // braces around them.
    User::instance->eventClearedChapter.Add(&*User::instance, [] {
        clears += (clears.empty() ? "" : ", ") +
                  ("\"" + StageSystem::instance->currentChapterData->uniqueId) +
                  "\": " + std::to_string(int(Clock::RealTime()));
    });
    // Emptied before the call, so the step cannot run twice.
    std::exchange(begin, nullptr)();
}

void LoadScene(const Json& record, std::function<void()> howToBegin) {
    BattleStart::OfferStates();
    vn::init();
    TemplateRules::CheckAll();
    clears.clear();
    devicePreferences = record["preferences"];
    SetMissingPreferences();
    begin = std::move(howToBegin);
    // Removed first, so that a second start does not leave OnLoaded registered twice.
    Scenes::eventLoaded.Remove(&OnLoaded);
    Scenes::eventLoaded.Add(&OnLoaded);
    // Has to be set before the scene loads, as Initializer reads and clears it when it is created.
    Initializer::skipsTitle = true;
    Scenes::Load(ServerStart::Awaited().empty() ? "GameScene" : "LoadingScene");
}
}  // namespace

void BattleStart::OfferStates() {
    for (const char* name : {"waves", "kills", "heroDeaths", "stagesCleared", "stageLevel", "wave",
                             "stage", "gold", "living", "starts", "level"})
        PlayedSession::Offer("stage." + std::string(name), [name] {
            // Goes through Report anew at each question. Texts have quotes there for JSON, which
            // are taken off here; without a stage the answer is empty.
            for (const auto& [entry, value] : BattleStart::Report())
                if (entry == name)
                    return value.front() == '"' ? value.substr(1, value.size() - 2) : value;
            return std::string();
        });
    PlayedSession::Offer("leader.x", [] {
        AttributeContainer* leader = BattleContext::Get().leaderCharacter;
        return leader ? std::to_string(leader->Position().x) : "";
    });
    PlayedSession::Offer("leader.attack", [] {
        AttributeContainer* leader = BattleContext::Get().leaderCharacter;
        return leader ? std::to_string(leader->GetStatValue(AttributeType::physicalAttack)) : "";
    });
    // How far all skills of the party have grown in this stage.
    PlayedSession::Offer("party.skillLevels", [] {
        // Sums the first three skill slots of each hero; an empty slot adds nothing.
        int levels = 0;
        for (const auto& hero : BattleContext::Get().battleCharacters[0])
            for (int slot = 0; slot < 3; ++slot)
                if (const Skill* skill = hero->skillUser->skillContainer.At(slot))
                    levels += skill->randomLevel;
        return std::to_string(levels);
    });
}

void BattleStart::Open(const std::string& record) {
    Json json = ReadRecord(record);
    // The function holds its own copy of the record, since it runs after Open has returned.
    LoadScene(json, [json] {
        User::instance->DeserializeUserInfo(json);
        User::instance->StartGame();
    });
}

void BattleStart::LogIn(const Options& options, const std::string& record) {
    // The server is opened before LoadScene, which asks it whether anything is still awaited and
    // then goes by way of "LoadingScene".
    ServerStart::Open(options, record);
    // A login takes half a second; one that is refused shows why, and a session may look at that.
    PlayedSession::isReady = [] {
        return (User::instance && User::instance->started) || Clock::RealTime() > 2;
    };
    LoadScene(ReadRecord(record), WatchLogin);
}

std::vector<std::pair<std::string, std::string>> BattleStart::Report() {
    StageSystem* stage = StageSystem::instance;
    // Before a stage exists the report is empty, not full of zeros.
    if (!stage)
        return {};
    auto number = [](int64_t value) { return std::to_string(value); };
    // May be null, in which case "stage" is an empty text in quotes.
    const ChapterCsvData* chapter = stage->currentChapterData;
    return {{"waves", number(stage->totals.waves)},
            {"kills", number(stage->totals.kills)},
            {"heroDeaths", number(stage->totals.heroDeaths)},
            {"stagesCleared", number(stage->totals.stagesCleared)},
            {"stageLevel", number(stage->stageLevel)},
            {"wave", number(stage->monsterWaveNum)},
            {"starts", number(stage->totals.starts)},
            {"level", number(stage->battleNum)},
            {"living", number(stage->currentTeamMemberCount[1])},
            {"stage", "\"" + (chapter ? chapter->uniqueId : "") + "\""},
            {"clears", "{" + clears + "}"},
            {"gold", number(User::instance->userInfo->gold)}};
}
