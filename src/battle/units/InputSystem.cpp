/*
 * Turns touches, pad and keys into movement of the party. In each frame OnFrame handles the touch
 * and the idle time, reads the keys, and then lets SteerLeader set the leader's direction and
 * FollowLeader send the others to their places. The flag isMoveInput on each unit tells whether
 * the player is leading it; StopFollowers clears it for the others when the leader stops. Pad
 * state, key state and events are static and are reset at program load.
 */
#include "battle/units/InputSystem.h"

#include "battle/BattleView.h"
#include "battle/skills/Skill.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Forcer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "data/GameConst.h"
#include "data/tables/GuideCsvData.h"
#include "engine/base/ProgramLoad.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"
#include "player/RemoteConfig.h"
#include "player/User.h"

REGISTER_COMPONENT(InputSystem)

namespace {
constexpr int partySize = 5;
constexpr float nearPlace = 0.1f;  // squared way to a place in the formation that counts as there

const AtProgramLoad reset(100, [] {
    InputSystem::moveKeyDowns = {};
    InputSystem::hasPad = InputSystem::isPadDown = false;
    InputSystem::eventTouch.Clear();
    InputSystem::eventInactive.Clear();
});

// Accepts null, so callers can pass empty places of the party.
bool CanAct(const AttributeContainer* unit) {
    return unit && !unit->life->IsDead() && !unit->forcer->IsAppliedCantMoveForce();
}
}  // namespace

void InputSystem::OnCreated() { instance = this; }

void InputSystem::SetTouch(Vec3 position) {
    if (touchObject) {
        // Switching off and on again restarts a marker that is still showing from an earlier
        // touch.
        touchObject->SetActive(false);
        touchObject->SetActive(true);
        touchObject->SetPosition(position);
    }
    elaspsedTimeFromTouch = 0;
    eventTouch();
}

void InputSystem::CountInactivity() {
    elaspsedTimeFromTouch += Clock::RealDelta();
    // Without a started user, or before the last guide quest is passed, eventInactive is not
    // raised, though the time goes on counting.
    bool guided = !User::instance || !User::instance->started ||
                  !GuideCsvData::IsPastLast(User::instance->userInfo->guideQuestIdx);
    if (!Input::Events().empty())
        elaspsedTimeFromTouch = 0;  // who plays with the keys is there too
    // The setting is in minutes and the timer in seconds: a value of 10 means 600 seconds.
    if (!guided && elaspsedTimeFromTouch > RemoteConfig::current.autoPowerSaving * 60)
        eventInactive();
}

void InputSystem::ReadKeys() {
    // Letters of a message lead nobody about.
    auto held = [&](int key, int other) {
        return !stopMoving && !Input::textActive && (Input::KeyHeld(key) || Input::KeyHeld(other));
    };
    moveKeyDowns = {held(Key::A, Key::Left), held(Key::D, Key::Right), held(Key::W, Key::Up),
                    held(Key::S, Key::Down)};
}

void InputSystem::RollParty() {
    const BattleContext& battle = BattleContext::Get();
    const auto& party = battle.battleCharacters[0];
    for (size_t i = 0; i < party.size() && i < partySize; ++i)
        if (CanAct(party[i]))
            party[i]->skillUser->RollFrontByInput(i == 0 ? nullptr : battle.leaderCharacter.Get());
}

void InputSystem::UseTestKeys() {
    const auto& party = BattleContext::Get().battleCharacters[0];
    for (auto [key, slot] : {std::pair{Key::Semicolon, 1}, {Key::Quote, 2}}) {
        // These keys act on the first of the party, who need not be the current leader.
        if (!Input::KeyReleased(key) || party.empty() || !CanAct(party[0]) ||
            party[0]->mover->isSkillMoving)
            continue;
        SkillUser& user = *party[0]->skillUser;
        if (Skill* skill = user.skillContainer.At(slot)) {
            skill->ResetCool(99999);
            user.UseSkillByInput(slot, true, false);
        }
    }
}

void InputSystem::OnFrame() {
    const BattleContext& battle = BattleContext::Get();
    if (battle.teleporting)
        return;
    const Input::Pointer* pointer = Input::Primary();
    if (touchObject && pointer && pointer->pressed)
        SetTouch({pointer->position.x, pointer->position.y, 0});
    // Comes before the chapter check, so idle time also counts outside a chapter; during a
    // teleport it stands still.
    CountInactivity();
    if (!battle.currentChapterData)
        return;
    ReadKeys();
    if (Input::KeyReleased(Key::L) && !Input::textActive)
        RollParty();
    if (GameConst::cheatUseTestChar)
        UseTestKeys();
    AttributeContainer* leader = battle.leaderCharacter;
    // A leader who can't act, teleports or is moved by a skill is not steered, and the followers
    // get no new places either.
    if (!CanAct(leader) || leader->mover->isTeleporting || leader->mover->isSkillMoving)
        return;
    SteerLeader(*leader);
    if (leader->isMoveInput)
        FollowLeader(*leader);
}

void InputSystem::SteerLeader(AttributeContainer& leader) {
    bool padDown = hasPad && isPadDown;
    if (!padDown) {
        auto [left, right, up, down] = moveKeyDowns;
        // Opposite keys cancel out: left and right together give 0. With the pad down, the
        // direction from SetPadMovement is kept instead.
        moveDirection.x = float(right) - float(left);
        moveDirection.z = float(up) - float(down);
    }
    bool moves = !Near(moveDirection, {});
    // The pad is compared too, because a finger can go down or up without changing the direction.
    bool changed = !Near(moveDirection, prevMoveDirection) || (hasPad && padDown != prevPadDown);
    if (!moves && !changed && !stopMoving) {
        // Reached when nothing is pressed and nothing changed. It clears what stopMoving left
        // behind, as that sets isMoveInput without any movement, and it returns without touching
        // the mover, so movement ordered elsewhere goes on.
        if (!prevPadDown && leader.isMoveInput) {
            leader.isMoveInput = false;
            StopFollowers(leader);
        }
        return;
    }
    prevMoveDirection = moveDirection;
    leader.mover->SetTargetDirection(Quat::Yaw(moveRotationMod) * moveDirection);
    leader.mover->enabled = moves;
    // A pad held at its centre still counts as input, so the leader stays under the player's hand
    // while standing.
    leader.isMoveInput = stopMoving || moves || padDown;
    prevPadDown = padDown;
    if (!leader.isMoveInput)
        StopFollowers(leader);
}

void InputSystem::StopFollowers(AttributeContainer& leader) {
    for (const auto& unit : BattleContext::Get().battleCharacters[0])
        if (unit && unit.Get() != &leader)
            unit->isMoveInput = false;
}

void InputSystem::FollowLeader(AttributeContainer& leader) {
    // Offsets are given for a leader with a yaw of 90, where this turn is none: with the leader at
    // x 10 and an offset of x 2, the place is at x 8.
    Quat turn = Quat::Yaw(leader.object->Rotation().Euler().y - 90);
    for (const auto& unit : BattleContext::Get().battleCharacters[0]) {
        if (!unit || unit.Get() == &leader)
            continue;
        Mover& mover = *unit->mover;
        // Must come before the distance check, which switches the mover off again for those who
        // have arrived.
        if (CanAct(unit) && !mover.isSkillMoving)
            mover.enabled = true;
        Vec3 place = Mover::ClampWorldPos(leader.Position() - turn * unit->offsetFromLeader);
        // Compared as squares: 0.1 is a distance of about 0.32. Within it the unit stops and looks
        // where the leader looks.
        if ((unit->Position() - place).SquaredLength() < nearPlace) {
            mover.SetTargetDirection({});
            mover.enabled = false;
            unit->object->SetRotation(leader.object->Rotation());
        } else {
            mover.SetDestination(place);
        }
        unit->isMoveInput = true;
    }
}
