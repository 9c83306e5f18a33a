/*
 * Fires one part of a skill. Create asks SetTargetList for targets, shows the effects at caster
 * and sender on the first firing, then has the virtual Create make a thing for each target and
 * places the remaining effects by CreateAfterEffects. Each thing made is taken in by
 * OnCreateStuff, which also listens to the creators on that thing, so whatever they make later is
 * reported up the chain and can be ended from here. EndStuffs ends the things and the linked
 * effects, while OnDisabled only lets go of the creators further down.
 */
#include "battle/units/ObjectCreator.h"

#include <algorithm>

#include "battle/BattleView.h"
#include "battle/effects/SkillEffectDuration.h"
#include "battle/skills/SectorEntity.h"
#include "battle/skills/SkillUseInfo.h"
#include "battle/units/CapsuleCollider.h"
#include "engine/world/EffectPlayer.h"

REGISTER_COMPONENT(ObjectCreator)

void ObjectCreator::SetTargetList(SceneObject&, SceneObject* target, SceneObject*, Vec3, bool) {
    targetList.clear();
    // A target without a SectorEntity still puts an empty entry in the list. The list is then not
    // empty, so Create skips that entry and does not fall back to CreateForEmptyTarget.
    if (target)
        targetList.push_back(target->GetComponent<SectorEntity>());
}

void ObjectCreator::Create(SceneObject& creator, SceneObject* target, SceneObject* sender,
                           Vec3 targetPosition, std::vector<Ref<SectorEntity>>* exceptTargets,
                           SkillUseInfo& info, int createCount) {
    SetTargetList(creator, target, sender, targetPosition, info.rangeType == RangeType::Melee);
    // Later firings of the same use have a createCount above 0 and skip the effects and sounds
    // shown here, but still make their things.
    if (createCount == 0 && BattleView::fxOn && !ShowEffects(creator, target, sender, info))
        return;
    if (targetList.empty()) {
        CreatedStuff* stuff = CreateForEmptyTarget(creator, sender, targetPosition, info);
        if (stuff)
            OnCreateStuff(*stuff);
        CreateAfterEffects(0, stuff, creator, target, nullptr, targetPosition, info);
        return;
    }
    // What is made may set this creator off again; the targets of this firing stay the same.
    std::vector<Ref<SectorEntity>> served = std::move(targetList);
    // The move left the member empty, so it is filled again for code that reads targetList while
    // the things are made.
    targetList = served;
    for (size_t i = 0; i < served.size(); ++i) {
        SectorEntity* entity = served[i];
        // A target may be gone by its turn, as making things for earlier ones can change the
        // world.
        if (!entity)
            continue;
        if (exceptTargets) {
            if (std::find(exceptTargets->begin(), exceptTargets->end(), entity) !=
                exceptTargets->end())
                continue;
            // Joins the list before its thing is made, so a firing set off meanwhile with the same
            // list passes it over. It also means that a target found twice is served once.
            exceptTargets->push_back(entity);
        }
        SceneObject* unit = entity->object;
        CreatedStuff* stuff = Create(creator, unit, sender, targetPosition, info);
        if (stuff)
            OnCreateStuff(*stuff);
        CreateAfterEffects(int(i), stuff, creator, target, unit, targetPosition, info);
    }
}

// Handles only the entries placed at the creator or the sender; the others get no body here and
// wait for CreateAfterEffects.
bool ObjectCreator::ShowEffects(SceneObject& creator, SceneObject* target, SceneObject* sender,
                                SkillUseInfo& info) {
    for (const EffectCreator& entry : effectCreators) {
        if (!entry.effectPref) {
            // The skill's name is shown in place of an effect. Entries after this one and the
            // sounds are dropped, and Create makes nothing.
            BattleView::eventNumber(
                *object, {BattleView::Number::Normal, 0, info.isCritical, info.skillName});
            return false;
        }
        bool atCreator = entry.positionType == EffectPositionType::Creator;
        SceneObject* body = atCreator                                          ? &creator
                            : entry.positionType == EffectPositionType::Sender ? sender
                                                                               : nullptr;
        // Also covers a use that has no sender.
        if (!body)
            continue;
        EffectCreator::Turn turn = entry.TurnFor(creator, target);
        Effect* effect = SpawnEffect(entry, GetEffectBodyPos(entry, *body) + turn.offSet, turn);
        if (atCreator)
            effect->object->SetLocalScale(entry.effectPref->object->LocalScale() *
                                          info.radiusRateForFx);
        if (entry.isLink) {
            // Records of effects that ended or went to another use are swept here, so the list
            // does not grow with each firing.
            std::erase_if(linkedEffects,
                          [](const LinkedEffect& linked) { return !linked.IsOurs(); });
            // The use count tells copies apart later: stored with 3, an effect whose count reads 4
            // belongs to someone else and is not ended by EndStuffs.
            linkedEffects.push_back({effect, effect->uses});
        }
    }
    PlayAudio();
    return true;
}

void ObjectCreator::CreateAfterEffects(int index, CreatedStuff* stuff, SceneObject& creator,
                                       SceneObject* target, SceneObject* calcTarget,
                                       Vec3 targetPosition, SkillUseInfo& info) {
    if (!BattleView::fxOn)
        return;
    using enum EffectPositionType;
    for (const EffectCreator& entry : effectCreators) {
        // These two kinds are placed for each target. The rest appear only with index 0, so three
        // targets do not give three effects at the same spot.
        bool forEach =
            entry.positionType == AllSplashed || entry.positionType == CurTargetFromCreator;
        if (!entry.effectPref || (index != 0 && !forEach))
            continue;
        EffectCreator::Turn turn = entry.TurnFor(creator, target);
        auto spawnAt = [&](SceneObject& body) {
            SpawnEffect(entry, GetEffectBodyPos(entry, body) + turn.offSet, turn);
        };
        switch (entry.positionType) {
            case CurTarget:
                if (stuff && target)
                    spawnAt(*target);
                break;
            case AllSplashed:
                if (stuff && calcTarget)
                    spawnAt(*calcTarget);
                break;
            case TargetPosition:
                // The only kind here that needs neither a made thing nor a target, so it shows
                // even when the firing hit nobody.
                SpawnEffect(entry, targetPosition + turn.offSet, turn);
                break;
            case EffectPositionType::CreatedStuff:
                if (stuff)
                    spawnAt(*stuff->object);
                break;
            case CurTargetFromCreator: {
                // A beam from the hand to the target.
                if (!stuff || !calcTarget || !entry.shootPosForCurTargetFromCreator)
                    break;
                Vec3 end = GetEffectBodyPos(entry, *calcTarget) + turn.offSet;
                Vec3 hand = entry.shootPosForCurTargetFromCreator->Position();
                Vec3 start{hand.x, hand.y - end.y + 0.1f, hand.z};
                turn.rotation = Quat::Look(start - calcTarget->Position());
                // Placed at 95% of the way and stretched by distance: for a length of 10 it sits
                // 0.5 before the end and gets a z scale of 0.8.
                Effect* beam = SpawnEffect(entry, start + (end - start) * 0.95f, turn);
                beam->object->SetLocalScale({1, 1, 0.08f * Distance(start, end)});
                break;
            }
            case Creator:
            case Sender:
                break;
        }
    }
}

Effect* ObjectCreator::SpawnEffect(const EffectCreator& entry, Vec3 position,
                                   const EffectCreator::Turn& turn) {
    if (!entry.effectPref)
        return nullptr;
    Effect& effect = Effect::Spawn(*entry.effectPref, position, turn.rotation);
    if (entry.effectPref->rotationType == EffectRotationType::CreatorFoward)
        for (EffectPlayer* player : effect.object->GetComponentsInChildren<EffectPlayer>(true))
            player->flipX = turn.flip;
    return &effect;
}

Vec3 ObjectCreator::GetEffectBodyPos(const EffectCreator& entry, const SceneObject& body) {
    auto* capsule = body.GetComponent<CapsuleCollider>();
    // A body of height 2 has its center at 1 and its top at 2 above its position. Without a
    // capsule all three places fall together at the bottom.
    float height = capsule ? capsule->height : 0;
    switch (entry.bodyType) {
        case EffectBodyType::Bottom:
            return body.Position();
        case EffectBodyType::Center:
            return body.Position() + Vec3{0, height / 2, 0};
        case EffectBodyType::Top:
            return body.Position() + Vec3{0, height, 0};
        default:
            return {};
    }
}

void ObjectCreator::PlayAudio() const {
    for (const std::string& sound : audioCreators)
        BattleView::PlaySound(*object, sound);
}

void ObjectCreator::OnCreateStuff(CreatedStuff& stuff) {
    bool known =
        std::find(createdStuffs.begin(), createdStuffs.end(), &stuff) != createdStuffs.end();
    // A pooled thing comes back to a creator that knows it already.
    if (!known) {
        createdStuffs.push_back(&stuff);
        stuff.eventOnDestroyCreatedStuff.Add(this, &ObjectCreator::OnDestroyCreatedStuff);
    }
    // OnDisableCreatedStuff takes this handler off each time, so a thing that returns needs it
    // again, while the one for destruction stays on.
    if (!stuff.eventOnDisableCreatedStuff.Has(this, &ObjectCreator::OnDisableCreatedStuff))
        stuff.eventOnDisableCreatedStuff.Add(this, &ObjectCreator::OnDisableCreatedStuff);
    eventCreateStuff(stuff);
    for (ObjectCreator* creator : stuff.object->GetComponents<ObjectCreator>()) {
        // Taken off before being added, as a returning thing brings the same creators and would
        // otherwise report twice.
        Forget(*creator);
        // The same method serves as handler, so a thing made by a made thing joins createdStuffs
        // here and is passed on to whoever listens to this creator.
        creator->eventCreateStuff.Add(this, &ObjectCreator::OnCreateStuff);
        creator->eventOnDisableCreatedStuff.Add(this, &ObjectCreator::OnDisableCreatedStuff);
        creator->eventOnDisableCreator.Add(this, &ObjectCreator::OnDisableCreator);
        createdStuffCreators.push_back(creator);
    }
}

void ObjectCreator::Forget(ObjectCreator& creator) {
    std::erase_if(createdStuffCreators,
                  [&](const auto& entry) { return !entry || entry.Get() == &creator; });
    creator.eventCreateStuff.Remove(this, &ObjectCreator::OnCreateStuff);
    creator.eventOnDisableCreatedStuff.Remove(this, &ObjectCreator::OnDisableCreatedStuff);
    creator.eventOnDisableCreator.Remove(this, &ObjectCreator::OnDisableCreator);
}

void ObjectCreator::OnDisableCreator(ObjectCreator& creator) { Forget(creator); }

void ObjectCreator::OnDisableCreatedStuff(CreatedStuff& stuff) {
    eventOnDisableCreatedStuff(stuff);
    // The thing stays in createdStuffs, which is how OnCreateStuff knows it when it comes back.
    stuff.eventOnDisableCreatedStuff.Remove(this, &ObjectCreator::OnDisableCreatedStuff);
}

void ObjectCreator::OnDestroyCreatedStuff(CreatedStuff& stuff) {
    stuff.eventOnDestroyCreatedStuff.Remove(this, &ObjectCreator::OnDestroyCreatedStuff);
    std::erase_if(createdStuffs,
                  [&](const auto& entry) { return !entry || entry.Get() == &stuff; });
}

void ObjectCreator::OnDisabled() {
    // Forget erases from createdStuffCreators, so the loop runs over a copy.
    auto creators = createdStuffCreators;
    for (const auto& creator : creators)
        if (creator)
            Forget(*creator);
    createdStuffCreators.clear();
    eventOnDisableCreator(*this);
}

void ObjectCreator::EndStuffs() {
    // Emptied first, so handlers that run during End can change createdStuffs without upsetting
    // this loop.
    auto stuffs = std::exchange(createdStuffs, {});
    for (const auto& stuff : stuffs) {
        if (!stuff)
            continue;
        for (SkillEffectDuration* duration : stuff->object->GetComponents<SkillEffectDuration>())
            duration->End();
        // Ending its effects may have destroyed the thing itself.
        if (!stuff)
            continue;
        stuff->eventOnDisableCreatedStuff.Remove(this, &ObjectCreator::OnDisableCreatedStuff);
        stuff->eventOnDestroyCreatedStuff.Remove(this, &ObjectCreator::OnDestroyCreatedStuff);
    }
    for (const LinkedEffect& linked : std::exchange(linkedEffects, {}))
        if (linked.IsOurs())
            linked.effect->End();
}
