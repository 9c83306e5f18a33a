// The game with more steps for its played sessions, in which a scripted player takes over:
//
//     sensibly 30 "1 h"    plays for so many minutes, then prints a row of the curve with this name
//     obediently 60        the same player, who has only learnt what the guide teaches; no row
//     curiously 25 7       one who tries this and that, by the seed 7, until the guide is through;
//                          it has to be after so many minutes
//     purse                prints what came in and went out since the game was started
//     wall "1 h" 0.85      what a team earns after a defeat, here with 0.85 of its levels
//     rest                 after a restart, before anything else: what the time away has paid
//     stages               from now on every first clear and every defeat is printed too
//
// The steps `monkey` and `newcomer` of played sessions are here too, and not in what players run.

#include "app/Game.h"
#include "balance/Curve.h"
#include "balance/Errands.h"
#include "balance/Hands.h"
#include "balance/Newcomers.h"
#include "engine/app/PlayedSession.h"
#include "played/steps/Mishaps.h"
#include "played/steps/Monkey.h"
#include "played/steps/Newcomer.h"
#include "player/User.h"
#include "ui/guide/GuideManager.h"

namespace {
using Words = std::vector<std::string>;

// A newcomer looks after the heroes all the time; later the fight is left alone for longer.
Routine PlayOn() {
    using namespace Errands;
    constexpr double shoppingPause = 1200;
    static double nextShopping = 0;
    co_await SwitchToAutomatic();
    // The first stages are all lessons.
    if (HasCleared(10300)) {
        for (auto errand : {ClaimMainQuests, ClaimGifts, JoinGuild})
            co_await errand();
        if (HasCleared(11100) && Clock::RealTime() >= nextShopping) {
            nextShopping = Clock::RealTime() + shoppingPause;
            co_await Shop();
        }
        for (auto errand : {Summon, Awaken, ChooseTeam, Equip, Enchant, Research, LevelUp,
                            Specialize, SendAdventurers, RunDungeons, PushOn})
            co_await errand();
    }
    co_await Hands::BackTo(0);
    co_await Hands::Wait(HasCleared(22100) ? 60 : 30);
}

// The guide interrupts whatever the player is about.
void Act(Routine (*round)()) {
    static RoutineHandle errands, lesson;
    SceneObject& owner = *User::instance->object;
    if (lesson)
        return;
    if (GuideManager::instance->IsIng()) {
        errands.Stop();
        lesson = Routines::Start(owner, nullptr, Errands::FollowGuide());
    } else if (!errands) {
        errands = Routines::Start(owner, nullptr, round());
    }
}

void Watch() {
    static bool watching = false;
    if (!std::exchange(watching, true))
        Curve::Begin();
    Curve::Watch();
}

bool PlaySensibly(const Words& words) {
    static std::optional<double> end;
    if (!end)
        end = Clock::RealTime() + 60 * std::stod(words.at(0));
    Watch();
    Act(PlayOn);
    if (Clock::RealTime() < *end)
        return false;
    Curve::PrintRow(words.at(1).c_str());
    end.reset();
    return true;
}

bool MeetWall(const Words& words) {
    Watch();
    return Curve::MeasureWall(words.at(0), words.size() > 1 ? std::stod(words[1]) : 1);
}

bool PlayObediently(const Words& words) {
    static double end = Clock::RealTime() + 60 * std::stod(words.at(0));
    Watch();
    Act(Newcomers::Obey);
    return Clock::RealTime() >= end;
}

bool PlayCuriously(const Words& words) {
    static double end = 0;
    if (end == 0) {
        end = Clock::RealTime() + 60 * std::stod(words.at(0));
        Newcomers::BeCurious(unsigned(std::stoi(words.at(1))));
        Newcomers::WatchGuide();
        Watch();
    }
    Act(Newcomers::Explore);
    const GuideManager& guide = *GuideManager::instance;
    return (guide.IsCompleteAll() && !guide.currentGuide) || Clock::RealTime() >= end;
}
}  // namespace

int main(int count, char** arguments) {
    Curve::OfferStates();
    Monkey::Offer();
    Mishaps::OfferStep();
    Newcomer::OfferStep();
    PlayedSession::OfferStep("sensibly", PlaySensibly);
    PlayedSession::OfferStep("wall", MeetWall);
    PlayedSession::OfferStep("rest", [](const Words&) { return Curve::PrintRest(); });
    PlayedSession::OfferStep("obediently", PlayObediently);
    PlayedSession::OfferStep("curiously", PlayCuriously);
    PlayedSession::OfferStep("purse", [](const Words&) { return Curve::PrintPurse(), true; });
    PlayedSession::OfferStep("stages", [](const Words&) { return Curve::printsStages = true; });
    return Game::Main({arguments + 1, arguments + count});
}
