#include "played/steps/Monkey.h"

#include <algorithm>
#include <numeric>
#include <optional>
#include <stdexcept>

#include "app/RecordStates.h"
#include "engine/app/PlayedSession.h"
#include "engine/app/PlayerSight.h"
#include "engine/app/Screen.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/scene/Scene.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "played/steps/Mishaps.h"
#include "player/User.h"
#include "services/local/SystemPage.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/BaseFrame.h"
#include "ui/navigation/Door.h"

namespace {
constexpr int actsBetweenChecks = 125, turnsToLeave = 1000, turnsToSave = 500;

std::optional<Monkey> monkey;

void Dismiss() {
    if (monkey)
        monkey->Report();
    monkey.reset();
}

template <class Handler>
bool Handles(const SceneObject& object) {
    return std::ranges::any_of(object.Components(), [](Component* component) {
        return component->enabled && dynamic_cast<Handler*>(component);
    });
}

// What takes the party elsewhere, or ends where it is. Two of these at once are the worst that can
// happen to the stage, and the least likely by chance.
bool IsFateful(const std::string& path) {
    return std::ranges::any_of(
        std::initializer_list<std::string_view>{
            "/ButtonBattleStart", "/Enter", "/Sweep", "/Keys/AutoNext", "/AutoNextDungeon",
            "/AutoNextDungeon/Exit", "/PopupConfirm/Board/ButtonConfirm",
            "/PopupBattleResult/All/Board/Frame/ButtonConfirm", "/ButtonCancel", "/ButtonClose",
            "/Main/Row/Dungeon", "/Main/Row/Chapter", "/ButtonAdventure", "/ButtonPowerSaving",
            "/Logout", "/Boss/Start"},
        [&](std::string_view end) { return path.ends_with(end); });
}

// The menu and the doors lead on. Ways back, the purses that every screen shows and buttons that
// are off are only tried now and then.
float Appeal(const SceneObject& object, const std::string& path) {
    Selectable* button = object.GetComponent<Selectable>();
    if ((button && !button->IsInteractable()) || object.GetComponent<BaseFrame>() ||
        object.name == "ButtonClose" || path.find("/Resources/") != path.npos)
        return 0.2f;
    return object.name == "Menu" ? 30 : object.GetComponent<Door>() ? 4 : 1;
}

// In the units of a session's places.
std::string PlaceOf(Vec2 pixel) {
    Vec2 place = pixel * (720 / Screen::size.y);
    return std::to_string(int(place.x)) + " " + std::to_string(int(720 - place.y));
}

bool IsPlaying() {
    return User::instance && User::instance->started &&
           !HttpNetworkManager::instance->isFinishedNetwork;
}

bool IsAnythingOpen() {
    return Input::textActive || SystemPage::IsOpen() ||
           (BackButtonManager::instance && !BackButtonManager::instance->IsClear());
}

bool IsBackInTheFight() {
    if (!IsPlaying() || IsAnythingOpen() || Clock::Scale() == 0)
        return false;
    SceneObject* menu = Scenes::Find("/MasterCanvas/SafeArea/Battle/Side/Menu");
    return menu && PlayerSight::Shown(*menu) && PlayerSight::InReach(*menu);
}

void CheckBalances() {
    if (!IsPlaying())
        return;
    auto check = [](const std::string& name, int64_t balance) {
        if (balance < 0)
            throw std::runtime_error(name + " has come to " + std::to_string(balance));
    };
    const UserInfo& record = *User::instance->userInfo;
    EachField<UserInfo>([&](std::string_view name, auto member) {
        // These two say "none yet" with -1.
        if constexpr (std::is_integral_v<std::remove_cvref_t<decltype(record.*member)>>)
            if (name != "sevenDayNum" && name != "guildIdx")
                check(std::string(name), record.*member);
    });
    for (const auto& item : record.equipments)
        check(item->uniqueId, item->count);
}
}  // namespace

void Monkey::Offer() {
    AppEvents::eventQuit.Add(Dismiss);
    PlayedSession::OfferImproviser("monkey", [](const std::vector<std::string>& words) {
        if (!monkey)
            monkey.emplace(std::stoi(words.at(0)), words.size() > 1, Random::sights.Bits());
        std::string step = monkey->Next();
        if (step.empty())
            Dismiss();
        return step;
    });
}

Monkey::Monkey(int acts, bool unlucky, uint64_t seed) : acts(acts), unlucky(unlucky), dice(seed) {}

std::string Monkey::Next() {
    CheckBalances();
    while (planned.empty() && phase != Phase::finished) {
        NoteScreens();
        phase == Phase::roaming ? Roam() : phase == Phase::leaving ? Leave() : Save();
    }
    if (planned.empty())
        return "";
    std::string step = std::move(planned.front());
    planned.pop_front();
    return step;
}

void Monkey::Report() const {
    std::string seen, unseen;
    for (const std::string& name : reached)
        seen += " " + name;
    for (BaseFrame* frame : Scenes::FindComponents<BaseFrame>(true))
        if (!reached.contains(frame->Name()))
            unseen += " " + frame->Name();
    Log::Info("monkey acts: " + std::to_string(done));
    Log::Info("monkey reached:" + seen);
    Log::Info("monkey missed:" + unseen);
}

void Monkey::Begin(Phase next) {
    phase = next;
    // While every answer is late, the fight always has something new to save.
    ServerLink::lag.least = next == Phase::saving ? 0 : lag.least;
    ServerLink::lag.most = next == Phase::saving ? 0 : lag.most;
    turns = 0;
    pressesToLeave.clear();
}

void Monkey::Roam() {
    if (done == acts && unlucky)
        return Begin(Phase::finished);
    if (done == acts || turns++ == actsBetweenChecks)
        return Begin(Phase::leaving);
    ++done;
    Act();
    // Often too soon for whatever has begun to move, sometimes late enough for a timer.
    int pause = dice.Range(0, 200);
    if (pause >= 80)
        planned.push_back(pause == 80 ? "wait 5" : pause < 165 ? "wait 0.1" : "wait 0.3");
}

// In turns by the back key and by whatever can be pressed: a lesson of the guide has to be followed
// to its end, and one of them asks for a name.
void Monkey::Leave() {
    if (IsBackInTheFight())
        return Begin(Phase::saving);
    if (++turns > turnsToLeave)
        throw std::runtime_error("no way leads back to the fight from here:\n" +
                                 PlayerSight::Describe());
    if (IsAnythingOpen() && turns % 16 < 6)
        planned.push_back("key escape");
    else if (Input::textActive && turns % 2 == 0)
        planned.push_back("type \"m" + std::to_string(dice.Range(0, 100)) + "\"");
    else if (turns % 5 == 0)
        Drag();
    else
        Press("tap");
    planned.push_back("wait 0.3");
}

// The fight goes on earning, so the records are compared in a frame in which nothing is on its way.
void Monkey::Save() {
    if (!IsPlaying())
        return Begin(Phase::leaving);
    if (++turns > turnsToSave)
        throw std::runtime_error("the game never gets everything saved");
    if (HttpNetworkManager::instance->WaitingRequests() > 0)
        return planned.push_back("wait 0");
    if (GameSaveDataManager::instance->CheckSaveDataForServer()) {
        GameSaveDataManager::instance->SaveToServer();
        return planned.push_back("wait 0");
    }
    // After a login elsewhere the server has no record for this game, which hears of that with its
    // next request.
    std::string differences;
    try {
        differences = RecordStates::Differences();
    } catch (const std::exception& error) {
        differences = error.what();
    }
    // The news of a guild may be on its way, and a new day is counted here first.
    if (!differences.empty() && turns < 100)
        return planned.push_back(unlucky ? "wait 0.3" : "wait 0.1");
    if (!differences.empty())
        throw std::runtime_error("the server has another record:" + differences);
    Begin(done == acts ? Phase::finished : Phase::roaming);
}

void Monkey::Act() {
    if (Input::textActive && dice.Range(0, 2) == 0) {
        planned.push_back(OneOf({"type \"Monkey\"", "type \"원숭이 7\"", "type \"<b>{0}%s\\'\"",
                                 "type \"🐒\"", "type \" \"", "type \"-99999999999999999999\"",
                                 "compose \"하\"", "key backspace", "key enter"}));
        return;
    }
    if (unlucky && dice.Range(0, 20) == 0)
        return planned.push_back(Mishaps::Draw(dice));
    int roll = dice.Range(0, 100);
    if (roll < 62) {
        Press("tap");
    } else if (roll < 70) {
        Rush();
    } else if (roll < 76) {
        Press("taps");
    } else if (roll < 79) {
        Press("tap");
        planned.push_back(planned.back());
    } else if (roll < 82) {
        planned.push_back("tap " + AnyPlace());
    } else if (roll < 85) {
        Press("hold", OneOf({" 0.3", " 0.7", " 1.3"}));
    } else if (roll < 90) {
        Drag();
    } else if (roll < 92) {
        planned.push_back("wheel " + AnyPlace() + OneOf({" -5", " 3", " 20"}));
    } else if (roll < 95) {
        planned.push_back("key escape");
    } else if (roll < 98) {
        planned.push_back(std::string("key ") +
                          OneOf({"w", "a 0.3", "s", "d 0.3", "left", "right", "up", "down", "space",
                                 "enter", "tab", "home", "end", "delete", "1", "2", "3"}));
    } else {
        Disturb();
    }
}

void Monkey::Press(const std::string& step, const std::string& more) {
    SceneObject* target = ChooseTarget(false);
    if (!target)
        return planned.push_back(step + " " + AnyPlace() + more);
    planned.push_back(step + " " + PlaceOf(PlayerSight::Middle(*target)) + more + "  # " +
                      target->Path());
    if (BaseFrame* frame = target->GetComponentInParent<BaseFrame>();
        frame && target->GetComponent<TabItem>() && !target->GetComponent<Door>())
        reached.insert(frame->Name() + "/" + target->name);
}

// Two or three that change the stage, within a few frames.
void Monkey::Rush() {
    auto place = [this] {
        SceneObject* target = ChooseTarget(false, true);
        return target ? PlaceOf(PlayerSight::Middle(*target)) : AnyPlace();
    };
    planned.push_back("taps " + place() + " " + place());
    if (dice.Range(0, 2) == 0)
        planned.push_back("taps " + place());
    if (unlucky && dice.Range(0, 3) == 0)
        planned.push_back(Mishaps::Draw(dice));
}

// Half of the drags go straight to the right, the way of a slider.
void Monkey::Drag() {
    SceneObject* target = ChooseTarget(true);
    if (!target)
        return planned.push_back("drag " + AnyPlace() + " " + AnyPlace() + " 0.1");
    // It may have to be gripped by a handle somewhere inside.
    while (target->ChildCount() > 0 && dice.Range(0, 4) > 0) {
        SceneObject* part = target->Child(dice.Range(0, target->ChildCount()));
        if (!part->rect || !PlayerSight::Shown(*part))
            break;
        target = part;
    }
    Vec2 from = PlayerSight::Middle(*target);
    std::string to = dice.Range(0, 2) ? AnyPlace() : PlaceOf({Screen::size.x - 1, from.y});
    planned.push_back("drag " + PlaceOf(from) + " " + to + OneOf({" 0.06", " 0.2"}) + "  # " +
                      target->Path());
}

void Monkey::Disturb() {
    int roll = dice.Range(0, 20);
    if (roll < 8)
        planned.push_back(std::string("resize ") + OneOf({"1280x720", "1280x720", "960x720",
                                                          "1680x720", "640x360", "2560x1440"}));
    else if (roll < 18)
        planned.push_back(OneOf({"with finger", "with mouse"}));
    else
        planned.push_back(OneOf({"later 10m", "later 3h", "later 1d"}));
}

SceneObject* Monkey::ChooseTarget(bool draggable, bool fateful) {
    // The one way out may be a switch among fifty cells, and may have been pressed often before.
    auto& pressed = phase == Phase::leaving ? pressesToLeave : presses;
    std::vector<SceneObject*> targets;
    std::vector<float> weights;
    PlayerSight::VisitShown([&](SceneObject& object) {
        if (!object.rect || !(draggable ? Handles<DragHandler>(object)
                                        : Handles<PointerDownHandler>(object) ||
                                              Handles<PointerClickHandler>(object)))
            return;
        // The back key brings this question up all the time; lives would be short.
        std::string path = object.Path();
        if (path.ends_with("PopupTerminate/Board/ButtonConfirm") || (fateful && !IsFateful(path)))
            return;
        targets.push_back(&object);
        weights.push_back(Appeal(object, path) / float(1 + pressed[path]));
    });
    // Most of what is shown may lie under a popup; only what was drawn is tried.
    while (!targets.empty()) {
        float lot = dice.Value() * std::accumulate(weights.begin(), weights.end(), 0.f);
        size_t i = 0;
        while (i + 1 < targets.size() && (lot -= weights[i]) > 0)
            ++i;
        if (PlayerSight::InReach(*targets[i])) {
            ++pressed[targets[i]->Path()];
            return targets[i];
        }
        targets.erase(targets.begin() + i);
        weights.erase(weights.begin() + i);
    }
    return nullptr;
}

std::string Monkey::AnyPlace() {
    return PlaceOf({dice.Value() * Screen::size.x, dice.Value() * Screen::size.y});
}

template <class T>
T Monkey::OneOf(std::initializer_list<T> choices) {
    return choices.begin()[dice.Range(0, int(choices.size()))];
}

void Monkey::NoteScreens() {
    PlayerSight::VisitShown([this](SceneObject& object) {
        if (object.GetComponent<BaseFrame>())
            reached.insert(object.name);
    });
}
