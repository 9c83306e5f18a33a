/*
 * Plays the game through its own buttons, in rounds written as coroutines. An obedient round lets
 * the lesson index in the record decide which errands it runs; a curious round draws its errand
 * from one random generator that the whole namespace shares. Both begin and end their errands at
 * BackTo(0), because the caller may stop a round at any wait when the guide speaks, and the next
 * one must not depend on the screen left open. The guide's watch stands apart: it hangs on the
 * user's event and logs lessons that lag behind the cleared stages.
 */
#include "balance/Newcomers.h"

#include <climits>
#include <random>

#include "balance/Errands.h"
#include "balance/Hands.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/GuideCsvData.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/battle/BattleMode.h"
#include "ui/battle/PopupBattleStart.h"
#include "ui/guide/GuideManager.h"
#include "ui/heroes/CharacterButton.h"
#include "ui/heroes/CharacterPanel.h"
#include "ui/heroes/HeroGrowth.h"
#include "ui/heroes/PopupOrganizeTeam.h"
#include "ui/heroes/research/ResearchDungeonItem.h"
#include "ui/items/InventoryPanel.h"
#include "ui/quests/QuestPanel.h"
#include "ui/summon/SummonPanel.h"

using namespace Hands;
using Errands::HasCleared, Errands::Record, Errands::Team;

namespace Newcomers {
namespace {
// Every random choice here draws from this one generator, so an extra draw anywhere shifts all the
// later ones of the same seed.
std::mt19937 whim;

// Gives 0 to count - 1. The count must be at least 1, since 0 - 1 would wrap around to the largest
// size_t.
size_t OneOf(size_t count) { return std::uniform_int_distribution<size_t>(0, count - 1)(whim); }

// --- what lessons have taught

enum Lesson { levels = 4, stars = 6, arcade = 7, cubes = 8, clothes = 10, keys = 11, friends = 12 };
// Strictly greater: the lesson with index 4 counts as learnt once the record stands at 5, not
// while it is still the current one.
bool Knows(Lesson lesson) { return Record().guideQuestIdx > lesson; }

CharacterPanel& HeroScreen() { return *CharacterPanel::instance; }

// Stars and equipment come first, hero by hero, then levels for the team as a whole. The team must
// not be empty, because the lowest hero is taken from it without a check.
Routine RaiseHeroes() {
    co_await Enter("Main/Row/Heroes");
    for (Ref<AttributeContainer> hero : Team()) {
        co_await Press(HeroScreen().FindButton(hero->UniqueId())->button);
        while (Knows(stars) && HeroGrowth::CanRaiseStar(*hero->characterInfo))
            co_await Press(HeroScreen().buttonUpgradeStar, held);
        if (const auto& dress = HeroScreen().inventoryPanel->buttonAutoEquip;
            Knows(clothes) && PlayerSight::Shown(*dress->object))
            co_await Press(dress);
    }
    // The lowest first.
    while (true) {
        // Chosen anew after every press. With levels 3, 3 and 5 the first hero goes to 4, then the
        // second, and so the team rises evenly. When the lowest cannot be levelled the loop ends,
        // even if a higher one could.
        AttributeContainer* least = std::ranges::min(Team(), {}, &AttributeContainer::Level);
        if (!HeroGrowth::CanLevelUp(*least->characterInfo))
            break;
        if (HeroScreen().currentAttr.Get() != least)
            co_await Press(HeroScreen().FindButton(least->UniqueId())->button, held);
        co_await Press(HeroGrowth::UsesSecondButton(least->Level()) ? HeroScreen().buttonLevelUp2
                                                                    : HeroScreen().buttonLevelUp,
                       held);
    }
}

// Ten at once, as it was shown: from a box, or for gems while these last.
Routine PullTens(std::string door, int price) {
    // The door is passed by value, so the coroutine's frame owns the text across its waits.
    co_await Enter(door);
    Ref<SummonPanel> panel = &Shown<SummonPanel>();
    while (panel->GetSummonBox(1) > 0 || Record().AllDia() >= price)
        co_await Take(panel->buttonSummon11);
}

Routine ResearchArcade() {
    co_await Enter("Main/Row/Research");
    co_await Press("//ResearchFrame/Content/TabButtons/Dungeon");
    Ref<ResearchDungeonItem> line = AllShown<ResearchDungeonItem>().front();
    // Only the first dungeon line on the screen is looked at, and it is left alone while it is
    // already running.
    if (!line->IsRunning() && line->IsNotice())
        co_await Take(line->buttonStart);
}

Routine ClaimQuests() {
    co_await Enter("Side/Quests");
    // The mark is looked for again after each reward, so rows that are ready are taken one by one
    // until none shows it.
    while (Sees("//Daily/Main/Row/Ready"))
        co_await Take("//Daily/Main/Row/Get");
    if (Sees("//Daily/GetAll/Dot"))
        co_await Take("//Daily/GetAll");
}

Routine RunArcade() {
    auto limits = PowerLimits::Of(*ChapterCsvData::dict.at("arcade"), Record().arcadeNum + 1);
    // The limits are those of the next arcade level, one above the record. Without a ticket, or
    // with less than the recommended power, no screen is opened at all.
    if (Record().arcadeTicket < 1 || User::instance->GetTeamPower("chapter") < limits.recommended)
        co_return;
    co_await Enter("Main/Row/Dungeon");
    co_await Press("//ArcadeEntry");
    co_await Errands::Fight(BattleType::arcade);
    // Holds the round back until the stage has returned to an ordinary chapter, looking once per
    // wait and leaving the result popup when it appears.
    while (StageSystem::instance->currentChapterData->IsChapterDungeon()) {
        if (Sees("//PopupBattleResult"))
            co_await BackTo(0);
        co_await Wait(1);
    }
}

// --- what comes to mind

Routine LookAround() {
    static const std::vector<std::string> doors{
        "Main/Row/Heroes", "Main/Row/Chapter",  "Main/Row/Shop",  "Main/Row/Dungeon",
        "Main/Row/Summon", "Main/Row/Research", "Main/Row/Scout", "Side/Mail",
        "Side/Quests",     "Side/Events",       "Menu/Bag",       "Menu/Library",
        "Menu/Attendance", "Menu/Notices",      "Menu/Ranking"};
    co_await BackTo(0);
    std::string door = doors[OneOf(doors.size())];
    // Doors under Menu may be out of sight until the menu is unfolded. A door that still cannot be
    // seen ends this errand.
    if (door.starts_with("Menu/") && !Sees("//" + door))
        co_await Press("//Side/Menu");
    if (!Sees("//" + door))
        co_return;
    co_await Press("//" + door);
    // One that is locked says so. Behind the others some tab is left open.
    auto shown =
        TopFrame().GetComponent<BaseFrame>() ? AllShown<TabItem>() : std::vector<Ref<TabItem>>();
    // Locked tabs and tabs without a button are dropped before the draw, since the chosen one's
    // button is pressed unasked.
    std::erase_if(shown, [](TabItem* tab) { return tab->IsLocked() || !tab->button; });
    if (!shown.empty())
        co_await Press(shown[OneOf(shown.size())]->button);
    co_await Wait(double(OneOf(8)));
    co_await BackTo(0);
}

Routine SpendGems() {
    // The coin is tossed only after 10700 is cleared, so progress in the game also changes how
    // many numbers are drawn.
    bool heroes = HasCleared(10700) && OneOf(2) == 0;
    if (!HasCleared(10300))
        co_return;
    co_await Enter(heroes ? "Main/Row/Scout" : "Main/Row/Summon");
    Ref<SummonPanel> panel = &Shown<SummonPanel>();
    for (Button* pull : {panel->buttonSummon11.Get(), panel->buttonSummon1.Get()})
        co_await Take(pull);
}

// All alone, and as far ahead as it goes.
Routine Lose() {
    if (!HasCleared(10300) || GuideManager::instance->IsIng())
        co_return;
    co_await Enter("Battle/Team");
    Ref<PopupOrganizeTeam> popup = PopupOrganizeTeam::instance;
    // Takes the last face in the list, while GatherTeam fills the team from the front.
    co_await Press(AllShown<CharacterButton>(*popup->selectCharacterParent).back()->button);
    co_await Press(popup->buttonConfirm);
    if (Sees("//PopupBattleStart"))
        co_await Press(Shown<PopupBattleStart>().buttonStartNormal, 20);
}

// Everybody again, the strongest first.
Routine GatherTeam() {
    co_await Enter("Battle/Team");
    Ref<PopupOrganizeTeam> popup = PopupOrganizeTeam::instance;
    auto faces = AllShown<CharacterButton>(*popup->selectCharacterParent);
    // Stops at the team's limit or at the end of the list, whichever comes first.
    for (size_t i = 0; i < std::min<size_t>(faces.size(), GameConst::MaxTeamCharacterCount); ++i)
        co_await Press(faces[i]->button);
    co_await Press(popup->buttonConfirm);
    co_await Press(Shown<PopupBattleStart>().buttonStartNormal, 3);
}

// --- the guide's word

void CheckProgress(int cleared) {
    // A lesson waiting for 10300 is tolerated up to 10400; the next higher number logs an error.
    // An index that the table doesn't have is passed over.
    constexpr int stage = 100;
    auto lesson = GuideCsvData::dictList.Find(std::to_string(Record().guideQuestIdx));
    if (lesson && cleared > lesson->front()->eventValue + stage)
        Log::Error("Lesson " + std::to_string(Record().guideQuestIdx) + " still waits after " +
                   std::to_string(cleared));
}
}  // namespace

// Each call adds one more listener, so it should be made once per session.
void WatchGuide() {
    User& user = *User::instance;
    user.eventClearedChapter.Add(&user, [] { CheckProgress(Record().clearedChapterNum); });
}

Routine Obey() {
    co_await BackTo(0);
    if (Knows(arcade) && !AutoSwitch::skill.IsOn())
        co_await Press("//AutoSkill");
    if (Knows(levels))
        co_await RaiseHeroes();
    // Friends come first; what is left buys equipment.
    constexpr int friendsPrice = GameConst::SummonCharacterPrices[1];
    if (Knows(friends) && Record().summonBox11Character + Record().AllDia() / friendsPrice > 0)
        co_await PullTens("Main/Row/Scout", friendsPrice);
    // With INT_MAX as the price the gems are never enough, so equipment is pulled from boxes
    // alone.
    if (Knows(cubes) && Record().summonBox11Equipment > 0)
        co_await PullTens("Main/Row/Summon", INT_MAX);
    if (GuideManager::instance->IsCompleteAll()) {
        co_await Errands::ChooseTeam();
        co_await ResearchArcade();
        co_await ClaimQuests();
        co_await RunArcade();
    }
    co_await BackTo(0);
    if (Knows(keys) && !AutoSwitch::next.IsOn())
        co_await Press("//Keys/AutoNext");
    co_await Wait(30);
}

void BeCurious(unsigned seed) { whim.seed(seed); }

Routine Explore() {
    // Static, because each round is a new coroutine and the next one has to know whether the team
    // was last sent out alone.
    static bool alone = false;
    co_await BackTo(0);
    // Five numbers have an errand of their own; 5, 6 and 7 all fall to LookAround, which makes it
    // three rounds in eight.
    switch (OneOf(8)) {
        case 0:
            co_await SpendGems();
            break;
        case 1:
            co_await Errands::ClaimMainQuests();
            break;
        case 2:
            co_await ClaimQuests();
            break;
        case 3:
            co_await (alone ? GatherTeam() : Lose());
            // Flipped only after the errand has run to its end, so a round stopped halfway tries
            // the same one again.
            alone = !alone;
            break;
        case 4:
            if (Knows(levels))
                co_await RaiseHeroes();
            break;
        default:
            co_await LookAround();
    }
    co_await BackTo(0);
    // Whoever has lost goes on sooner or later.
    if (!AutoSwitch::next.IsOn() && !AutoSwitch::next.IsLocked() && OneOf(2) == 0)
        co_await Press("//Keys/AutoNext");
    co_await Wait(double(2 + OneOf(15)));
}
}  // namespace Newcomers
