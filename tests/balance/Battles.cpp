// The guide, the team, and where it fights.

#include "balance/Curve.h"
#include "balance/Errands.h"
#include "balance/Hands.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/battle/AdventureItem.h"
#include "ui/battle/BattleMode.h"
#include "ui/battle/ButtonAuto.h"
#include "ui/battle/PopupBattleStart.h"
#include "ui/guide/GuideManager.h"
#include "ui/heroes/CharacterButton.h"
#include "ui/heroes/PopupOrganizeTeam.h"

using namespace Hands;

namespace Errands {
namespace {
constexpr size_t fullTeam = GameConst::MaxTeamCharacterCount;

StageSystem& Stage() { return *StageSystem::instance; }
double Power() { return User::instance->GetTeamPower("chapter"); }

// Ids for which no hero is found are dropped, so the result can be shorter than the team and its
// indexes don't match the places.
Heroes HeroesOf(const UserInfo::Team& ids) {
    Heroes heroes;
    for (const std::string& id : ids)
        if (AttributeContainer* hero = User::instance->GetAttrByUniqueId(id))
            heroes.push_back(hero);
    return heroes;
}

// Whoever has a place keeps it against a newcomer who is only a little better, or whose missing
// levels cost more than the purse holds: he joins after a night. In the first hours they take
// minutes.
double Claim(const AttributeContainer& hero, const Heroes& team) {
    // As long as the team's average is no higher than this, missing levels cost a newcomer
    // nothing.
    constexpr int soonReached = 100;
    // A member's gift counts 15 percent more: a newcomer with 110 doesn't displace a member with
    // 100, who weighs 115.
    if (std::ranges::count(team, &hero))
        return 1.15 * Gift(hero);
    int level = 0;
    // Each share is rounded down before it is added. An empty team skips the loop, so nothing is
    // divided by zero and the level stays 0.
    for (AttributeContainer* other : team)
        level += other->Level() / int(team.size());
    double price = 0;
    if (level > soonReached)
        for (int next = hero.Level(); next < level; ++next)
            price += double(AttributeContainer::GetNeedExp(next));
    // A price equal to the purse halves the claim, and three times the purse quarters it. The
    // added 1 keeps the divisor above zero when there is no gold.
    return Gift(hero) / (1 + price / double(Record().gold + 1));
}

// A tanker, a healer and three who deal damage.
Heroes BestTeam() {
    using enum CharacterCsvData::Rule;
    // Members stand before the bench, and max_element returns the first of equals, so a tie keeps
    // the present team.
    Heroes team = Team(), left = Bench(), best;
    left.insert(left.begin(), team.begin(), team.end());
    // The role multiplies a claim by ten but excludes nobody: without a healer, the best remaining
    // hero of another role takes that place. With fewer than five heroes the list simply ends
    // early.
    for (auto role : {tanker, dealer, healer, dealer, dealer}) {
        auto pick = std::ranges::max_element(left, {}, [&](AttributeContainer* hero) {
            return Claim(*hero, team) * (hero->csvData->rule == role ? 10 : 1);
        });
        if (pick == left.end())
            break;
        // The hero is copied out before the erase, which makes the iterator invalid.
        best.push_back(*pick);
        left.erase(pick);
    }
    return best;
}

// Clears the occupied places with a long press, then taps the face of each wanted hero, and
// finally confirms with the button that fits the popup's mode. The list is taken by value, so it
// lives in the coroutine across its waits.
Routine FillPlaces(Heroes heroes) {
    Ref<PopupOrganizeTeam> popup = PopupOrganizeTeam::instance;
    for (Ref<CharacterButton> place : popup->teamCharacters)
        if (place->attributeContainer)
            co_await Press(place->button, held);
    for (AttributeContainer* hero : heroes)
        for (Ref<CharacterButton> face : AllShown<CharacterButton>(*popup->selectCharacterParent))
            if (face->attributeContainer.Get() == hero)
                co_await Press(face->button);
    co_await Press(popup->IsAdventure() ? popup->buttonAdventure : popup->buttonConfirm);
}

// Leaves the player at the start popup, which Fight and Sweep expect to find open. The boss needs
// one more press to get there.
Routine Knock(BattleType type, std::string door) {
    co_await Enter("Main/Row/Dungeon");
    co_await Press("//" + door);
    if (type == BattleType::boss)
        co_await Press("//Boss/Start");
}

Routine Sweep(BattleType type) {
    co_await Press(Shown<PopupBattleStart>().buttonSweep);
    // The number of tickets is read once, before the first sweep uses one up, so the loop runs
    // exactly that many times.
    for (int left = BattleMode::TicketsOf(type); left > 0; --left)
        co_await Take("//Offer0/Sweep");
}

// Looks once a second and closes the result when it shows. Outside a dungeon it returns at once,
// so it can be called without checking first.
Routine SitOutDungeon() {
    while (Stage().currentChapterData->IsChapterDungeon()) {
        if (Sees("//PopupBattleResult"))
            co_await BackTo(0);
        co_await Wait(1);
    }
}

// Well above what the next level recommends, and grown since it was lost.
std::map<BattleType, double> lostWith;
bool IsUpToNextLevel(BattleType type) {
    // Without an earlier loss the map gives 0 and the recommendation alone counts. With 1000
    // recommended and a loss at 1500, the team needs 1800.
    auto limits =
        PowerLimits::Of(*ChapterCsvData::dict.at(EnumName(type)), BattleMode::ClearedOf(type) + 1);
    return Power() >= 1.2 * std::max(limits.recommended, lostWith[type]);
}
}  // namespace

// Needs the start popup to be open. A dungeon keeps its own team, so it is brought in line with
// the chapter team first; the order of the heroes doesn't matter.
Routine Fight(BattleType type) {
    Ref<PopupBattleStart> popup = &Shown<PopupBattleStart>();
    if (!std::ranges::is_permutation(HeroesOf(Record().GetTeamCharacters(EnumName(type))),
                                     Team())) {
        co_await Press(popup->buttonTeam);
        co_await FillPlaces(Team());
    }
    co_await Press(popup->buttonStartNormal, 3);
}

UserInfo& Record() { return *User::instance->userInfo; }
bool HasCleared(int chapterNum) { return Record().clearedChapterNum >= chapterNum; }

// False once the count is reached, even if the quest is still the current one, and false when the
// main quests have run out.
bool MainQuestAsksFor(QuestMission mission) {
    const QuestCsvData* quest = Curve::MainQuest();
    return quest && quest->mission == mission &&
           User::instance->GetQuestCount(quest->uniqueId) < quest->count;
}

Heroes Team() { return HeroesOf(Record().GetTeamCharacters("chapter")); }

// Everyone outside the chapter team, best gift first. SendAdventurers relies on this order when it
// takes from the back, and the stable sort keeps equals in the order of attrList, so runs can be
// repeated.
Heroes Bench() {
    Heroes bench, team = Team();
    for (AttributeContainer* hero : User::instance->attrList)
        if (!std::ranges::count(team, hero))
            bench.push_back(hero);
    std::ranges::stable_sort(bench, std::greater(), [](auto* hero) { return Gift(*hero); });
    return bench;
}

// Leaves the level out, so a strong hero who was never raised can still be recognised. Life weighs
// a tenth: 1000 life counts as much as 100 attack.
double Gift(const AttributeContainer& hero) {
    const CharacterCsvData& row = *hero.csvData;
    return (row.attack + 0.1 * row.life + row.physicalArmor + row.magicalArmor) *
           GameConst::GradeIncreaseRates[size_t(hero.Grade())];
}

Routine FollowGuide() {
    constexpr double reading = 4;
    // Both are noted before the first touch, because the lesson index may have moved on by the
    // time the cost is checked.
    const int gems = Record().AllDia(), lesson = Record().guideQuestIdx;
    while (GuideManager::instance->IsIng()) {
        co_await Wait(reading);
        // There may be no current step, or one without a button, so both are tested before the
        // path is used.
        const GuideItem* step = GuideManager::instance->currentGuideItem;
        if (step && step->buttonTarget && !PlayerSight::Shown(*step->buttonTarget->object))
            Log::Error("The guide points at " + step->buttonTarget->object->Path() +
                       ", which is out of sight");
        if (Sees("//Guide/Dark/InputHighlight")) {
            co_await Touch("//Guide/Dark/InputHighlight");
            Type("Seafox");
            co_await Wait(reading);
        }
        if (Sees("//Guide/Dark/RoundHighlight"))
            co_await Touch("//Guide/Dark/RoundHighlight",
                           {GuideManager::instance->IsPadGuide() ? 60.f : 0.f, 0});
        else
            co_await Touch("//Guide/Dark/Highlight");
    }
    co_await Wait(reading);
    if (Record().AllDia() < gems)
        Log::Error("Lesson " + std::to_string(lesson) + " cost gems");
    // The last lesson leaves the player before the team's empty places.
    if (Sees("//PopupOrganizeTeam"))
        co_await FillPlaces(BestTeam());
    // Checked separately from the team popup, since confirming the team can lead to this one.
    if (Sees("//PopupBattleStart"))
        co_await Press("//PopupBattleStart/Board/ButtonBattleStart", 3);
    co_await SitOutDungeon();
}

Routine SwitchToAutomatic() {
    co_await BackTo(0);
    // Only buttons in manual mode are pressed; another press on an automatic one could switch it
    // back.
    for (Ref<ButtonAuto> automatic : AllShown<ButtonAuto>())
        if (automatic->IsManual())
            co_await Press(automatic->button);
    if (!AutoSwitch::skill.IsOn() && !AutoSwitch::IsSkillLocked())
        co_await Press("//AutoSkill");
}

Routine ChooseTeam() {
    Heroes best = BestTeam();
    if (!GuideManager::instance->IsCompleteAll() || std::ranges::is_permutation(best, Team()))
        co_return;
    co_await Enter("Battle/Team");
    co_await FillPlaces(best);
    co_await Press(Shown<PopupBattleStart>().buttonStartNormal, 2);
}

Routine SendAdventurers() {
    Heroes bench = Bench();
    if (!HasCleared(AdventureItem::needChapterNum))
        co_return;
    // Takes out heroes who already serve in some team, so nobody is pulled away from one party to
    // fill another.
    std::erase_if(bench,
                  [](auto* hero) { return !Record().GetAttrChapterTeam(*hero, false).empty(); });
    if (bench.empty())
        co_return;
    co_await Enter("Menu/Adventure");
    for (Ref<AdventureItem> row : AllShown<AdventureItem>()) {
        // Null when no party is out, in which case the list starts empty. Otherwise the present
        // members are kept and only the gaps are filled.
        const UserInfo::Team* out = Record().GetAdventure(row->num);
        Heroes party = out ? HeroesOf(*out) : Heroes();
        if (bench.empty() || party.size() == fullTeam)
            continue;
        // Takes the weakest first and removes them from the bench, so no hero is offered to two
        // rows.
        for (; !bench.empty() && party.size() < fullTeam; bench.pop_back())
            party.push_back(bench.back());
        co_await Press(row->buttonAdventure);
        co_await FillPlaces(party);
    }
}

// One fight at a time. Keys of a dungeon whose next level is too hard go into sweeps.
Routine RunDungeons() {
    using enum BattleType;
    if (!GuideManager::instance->IsCompleteAll())
        co_return;
    // The order sets the priority. A sweep goes on to the next dungeon, while a fight ends the
    // routine.
    for (auto [type, door, opens] :
         {std::tuple(arcade, "ArcadeEntry", 10300), std::tuple(vr, "VrEntry", 11000),
          std::tuple(labyrinth, "LabyrinthEntry", 20500),
          std::tuple(defense, "DefenseEntry", 21500), std::tuple(boss, "BossEntry", 30500)}) {
        // Kept for comparison after the fight: if the number hasn't moved, the fight was lost and
        // the present power becomes the bar for the next try.
        int cleared = BattleMode::ClearedOf(type);
        bool fights = IsUpToNextLevel(type);
        // A dungeon that is too hard and has no cleared level has nothing to sweep, and a full bag
        // rules out both ways.
        if (!HasCleared(opens) || BattleMode::TicketsOf(type) == 0 || (!fights && cleared == 0) ||
            Record().GetUnequippedEquipmentCount() >= GameConst::MaxEquipmentCount)
            continue;
        co_await Knock(type, door);
        if (!fights) {
            co_await Sweep(type);
            continue;
        }
        co_await Fight(type);
        co_await SitOutDungeon();
        if (BattleMode::ClearedOf(type) == cleared)
            lostWith[type] = Power();
        co_return;
    }
}

// After a defeat the team stays where it is until it has grown, or until the player has waited long
// enough to try anyway.
Routine PushOn() {
    // After a loss at power 1000 the player waits for 1050 or for ten minutes, whichever comes
    // first. Nothing is pressed if the switch is already on or still locked.
    const Curve::Defeat& last = Curve::LastDefeat();
    if (AutoSwitch::next.IsOn() || AutoSwitch::next.IsLocked() ||
        (Power() < 1.05 * last.power && Clock::RealTime() < last.time + 600))
        co_return;
    co_await BackTo(0);
    co_await Press("//Keys/AutoNext");
}
}  // namespace Errands
