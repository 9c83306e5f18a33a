// The game with more steps for its played sessions, in which a scripted player takes over:
//
//     sensibly 30 "1 h"    plays for so many minutes, then prints a row of the curve with this name
//     purse                prints what came in and went out since the game was started
//     stages               from now on every first clear and every defeat is printed too

#include "app/Game.h"
#include "balance/Curve.h"
#include "balance/Errands.h"
#include "balance/Hands.h"
#include "engine/app/PlayedSession.h"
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
void Act() {
    static RoutineHandle errands, lesson;
    SceneObject& owner = *User::instance->object;
    if (lesson)
        return;
    if (GuideManager::instance->IsIng()) {
        errands.Stop();
        lesson = Routines::Start(owner, nullptr, Errands::FollowGuide());
    } else if (!errands) {
        errands = Routines::Start(owner, nullptr, PlayOn());
    }
}

bool PlaySensibly(const Words& words) {
    static bool watching = false;
    static std::optional<double> end;
    if (!std::exchange(watching, true))
        Curve::Begin();
    if (!end)
        end = Clock::RealTime() + 60 * std::stod(words.at(0));
    Curve::Watch();
    Act();
    if (Clock::RealTime() < *end)
        return false;
    Curve::PrintRow(words.at(1).c_str());
    end.reset();
    return true;
}
}  // namespace

int main(int count, char** arguments) {
    Curve::OfferStates();
    PlayedSession::OfferStep("sensibly", PlaySensibly);
    PlayedSession::OfferStep("purse", [](const Words&) { return Curve::PrintPurse(), true; });
    PlayedSession::OfferStep("stages", [](const Words&) { return Curve::printsStages = true; });
    return Game::Main({arguments + 1, arguments + count});
}
