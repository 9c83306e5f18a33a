#include "core/math/Saturating.h"
#include "data/rules/ResearchRules.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "server/actions/Action.h"
#include "server/actions/Payments.h"

// A running research is its start in the player's `myDateTimes`. The game raises the level itself,
// and the save of that level ends the research.
namespace server {
namespace {
constexpr Time longestResearch = Time(GameConst::ResearchDungeonMaxTime);

const CharacterUpgradeCsvData& ResearchOf(const Call& call) {
    auto row = CharacterUpgradeCsvData::dict.Find(call.Text("uniqueId"));
    Require(row && (*row)->type == CharacterUpgradeCsvData::Type::dungeon, reasons::bad);
    return **row;
}

bool IsDue(const Call& call, const std::string& id, Time start) {
    constexpr Time leeway = 2;  // the game's clock may be a little ahead
    int level = call.PossessionsOf(call.player).UpgradeLevel(id);
    return call.now >= start + Time(ResearchRules::Seconds(level)) - leeway;
}

void Start(Call& call) {
    const CharacterUpgradeCsvData& row = ResearchOf(call);
    if (const Time* start = call.player.myDateTimes.Find(row.uniqueId)) {
        // The last one waits for its level, and another would end with it.
        Require(call.repeated || !IsDue(call, row.uniqueId, *start), reasons::tooEarly);
    } else {
        int level = call.PossessionsOf(call.player).UpgradeLevel(row.uniqueId);
        Require(!row.IsMaxUpgrade(level), reasons::researchMax);
        call.player.myDateTimes[row.uniqueId] = call.now;
        payments::TakeMaterial(call, row.uniqueId, row.GetBatchPrice(level, 1).second);
    }
    call.TellDateTime(row.uniqueId);
}

void Complete(Call& call) {
    const CharacterUpgradeCsvData& row = ResearchOf(call);
    const std::string& id = row.uniqueId;
    const double unit = call.body["unit"].AsNumber();
    Time* start = call.player.myDateTimes.Find(id);
    Require(start, reasons::bad);
    if (unit <= 0 && !IsDue(call, id, *start)) {
        // The game has dropped the entry already; this brings it back.
        call.TellDateTime(id);
        throw Refusal{reasons::tooEarly, call.reply};
    }
    if (unit > 0 && !call.repeated) {
        int level = call.PossessionsOf(call.player).UpgradeLevel(id);
        payments::TakeMaterial(call, id,
                               Truncated<int64_t>(ResearchRules::CompleteNowPrice(
                                   unit, row.GetBatchPrice(level, 1).second)));
    }
    // One that was paid for stays due from now on, also after a crash.
    *start = std::min(*start, call.now - longestResearch);
}

void Rewarded(Call& call) {
    const std::string& id = ResearchOf(call).uniqueId;
    if (const Time* start = call.player.myDateTimes.Find(id); start && IsDue(call, id, *start))
        call.player.myDateTimes.erase(id);
}

constexpr Action actions[] = {{"/startResearchDungeon", Start, Action::Kind::counting},
                              {"/completeResearchDungeon", Complete, Action::Kind::counting},
                              {"/rewardedResearchDungeon", Rewarded}};
}  // namespace

Actions ResearchActions() { return actions; }

}  // namespace server
