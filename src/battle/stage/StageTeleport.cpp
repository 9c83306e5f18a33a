// Every change of place: the dark falls, the stage is cleared and built anew, the light returns.

#include <algorithm>
#include <limits>
#include <utility>

#include "battle/Prefabs.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/skills/Projectile.h"
#include "battle/skills/SectorSystem.h"
#include "battle/stage/BackgroundItem.h"
#include "battle/stage/SpreadSystem.h"
#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "battle/units/CharacterCreator.h"
#include "battle/units/Effect.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "core/present/TweenShortcuts.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/text/Format.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/world/Camera.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

// Carries the party from one place to another in a fixed order: darkness falls, the old stage is
// emptied, the new one is built, and the light returns. The destination lives in `reservedId` and
// `battleNum` and is read only once it is dark. RestartStageInternal then calls Reset, which
// empties the lists, and RestartChapterInternal, which fills them and ends in StartChapter. Two
// counters guard the timing: `run` voids follow-ups of the fight, and `departures` voids what is
// left of an earlier arrival.
void StageSystem::TeleportByUI(const ChapterCsvData& chapter, int newBattleNum) {
    reservedId = chapter.uniqueId;
    battleNum = newBattleNum;
    enteredInHotTime = User::instance->IsHotTime(ToLower(chapter.uniqueId));
    RestartStage();
}

void StageSystem::RestartStage() {
    // A second request needs no fade of its own: the departure under way looks up `reservedId` at
    // its end and so finds the newer destination.
    if (!teleporting)
        ShowTeleportEffectAni(true, teleportTime);
}

bool StageSystem::IsDungeonRun() const {
    // Until StartChapter runs, the current chapter is still the one being left. Testing both ends
    // therefore covers the way there as well as the way back. An id that isn't in the table counts
    // as no destination.
    ChapterCsvData** next = ChapterCsvData::dict.Find(reservedId);
    return (currentChapterData && currentChapterData->IsChapterDungeon()) ||
           (next && (*next)->IsChapterDungeon());
}

void StageSystem::ShowTeleportEffectAni(bool start, float seconds) {
    if (start) {
        // Voids the follow-ups booked with After, so none of them acts on the stage while it goes
        // dark or after it is rebuilt.
        ++run;
        ++departures;
        teleporting = true;
        Clock::Resume("battle result");
        CloseExit();
        StageView::eventSound("teleportSound");
        FadeOut(seconds);
        eventTeleportStart_FadeStart();
        ShowTeleportEffectForPlayer(true);
        // Runs on real time, like the fades, so a paused or slowed game clock can't hold up the
        // departure.
        Tween::Call(seconds, ClockKind::real, [this] {
            eventTeleportStart_FadeEnd();
            RestartStageInternal();
        }).SetTarget(this);
        return;
    }
    // Released before the light returns, so the player may leave again during the fade. That is
    // why the two callbacks below compare `departures`: if this arrival holds 3 and a new
    // departure makes it 4, they stop, instead of hiding the dark panel and showing the title in
    // the middle of the new fade.
    teleporting = false;
    Tween::Call(0, ClockKind::real, [this, seconds, of = departures] {
        if (of != departures)
            return;
        FadeIn(seconds);
        eventTeleportEnd_FadeStart();
        Tween::Call(seconds, ClockKind::real, [this, of] {
            if (of != departures)
                return;
            if (darkPanelForTeleport)
                darkPanelForTeleport->object->SetActive(false);
            ShowMapTitle();
            eventTeleportEnd_FadeEnd();
        }).SetTarget(this);
    }).SetTarget(this);
}

void StageSystem::ShowTeleportEffectForPlayer(bool start) {
    for (const auto& hero : battleCharacters[0])
        StageView::eventTeleportLook(*hero, start);
}

void StageSystem::RestartStageInternal() {
    User& user = *User::instance;
    ChapterCsvData** chapter = ChapterCsvData::dict.Find(reservedId);
    // Must be settled before RestartChapterInternal, where IsResumed reads it. With field 12
    // current, a trip to a content mode and back to 12 gives false both times, so progress can
    // return; going to 13 gives true and stores 13.
    entersAnotherField = chapter && (*chapter)->IsChapterField() &&
                         (*chapter)->chapterNum != user.userInfo->currentChapterNum;
    if (entersAnotherField) {
        user.userInfo->currentChapterNum = (*chapter)->chapterNum;
        SavePort::setInt("currentChapterNum", (*chapter)->chapterNum);
        SavePort::setRemainSaveTime(1);
    }
    Reset();
    RestartChapterInternal();
    ShowTeleportEffectAni(false, teleportTime);
}

void StageSystem::RestartChapterInternal() {
    // Also the path of the first start after login, which comes here without a fade or a Reset.
    // With nothing reserved, the saved field is taken at level 1.
    if (reservedId.empty()) {
        reservedId = ChapterCsvData::chapterNumDict.at(User::instance->userInfo->currentChapterNum)
                         ->uniqueId;
        battleNum = 1;
    }
    const ChapterCsvData& chapter = *ChapterCsvData::dict.at(reservedId);
    // The order matters: StartChapter reads the ground of the active background and walks through
    // the party, so both must be in place before it.
    SetBackground(chapter.prefab);
    SectorSystem::instance->Init();
    PlaceHeroes(chapter);
    StageView::eventClearSpeechBubbles();
    CharacterCreator::ClearPetPools();
    PrepareMonsters(chapter);
    StartChapter();
}

void StageSystem::SetBackground(const std::string& prefab) {
    // A background of the same name is kept, so restarting in the same place doesn't build it
    // again.
    if (currentBackground && currentBackground->Name() != prefab) {
        currentBackground->object->Destroy();
        currentBackground = nullptr;
    }
    if (currentBackground)
        return;
    SceneObject* pref = Prefabs::Load("Prefab/Background/" + prefab);
    SceneObject* backgrounds = Scenes::Find("Backgrounds");
    if (!pref || !backgrounds) {
        Log::Error("the place \"" + prefab + "\" can't be shown: " +
                   (pref ? "the scene has no \"Backgrounds\"" : "it has no template"));
        // The run goes on without a place; ReadGround copes with having none.
        return;
    }
    SceneObject& place = Instantiate(*pref, backgrounds);
    // The comparison at the top looks for the bare prefab name, so the copy has to carry it.
    place.name = prefab;
    currentBackground = place.GetComponent<BackgroundItem>();
}

void StageSystem::PlaceHeroes(const ChapterCsvData& chapter) {
    SceneObject* poses = Scenes::Find("StartPoses");
    if (!poses)
        return;
    // Stands in as the team when there is no user info to ask.
    UserInfo::Team team{"ArcherR"};
    if (User::staticUserInfo)
        team = User::instance->userInfo->GetTeamCharacters(chapter.IsChapterField() ? "chapter"
                                                                                    : reservedId);
    // A slot without a hero leaves its pose empty but no gap in the party: if the second of three
    // is missing, the third hero stands on the third pose with battle index 1.
    for (size_t slot = 0; slot < std::min(team.size(), poses->Children().size()); ++slot)
        if (AttributeContainer* hero = User::instance->GetAttrByUniqueId(team[slot]))
            AddHero(*hero, *poses->Child(int(slot)));
}

void StageSystem::AddHero(AttributeContainer& hero, const SceneObject& place) {
    hero.object->SetPosition(place.Position());
    hero.object->SetRotation(place.Rotation());
    hero.object->SetActive(true);
    hero.life->eventDie.Add(this, &StageSystem::OnDieTeam0);
    hero.life->eventResurrect.Add(this, &StageSystem::OnResurrectTeam0);
    ++currentTeamMemberCount[0];
    auto& party = battleCharacters[0];
    // Taken before the hero is added, so it equals the hero's own place in the list.
    hero.battleCharacterIdx = int(party.size());
    party.push_back(&hero);
    // The first hero leads, which also ensures that the offset below has a leader to measure from.
    // It points from the hero to the leader: leader at x 10 and hero at x 8 gives 2, and the
    // leader's own is zero. The position must be set by then.
    if (party.size() == 1)
        SetLeader(hero);
    hero.offsetFromLeader = leaderCharacter->Position() - hero.Position();
}

void StageSystem::Reset() {
    Projectile::DisableAll();
    CharacterCreator::RemoveAll();
    // The current chapter is still the one being left here. StartChapter sets level and experience
    // again for the new one.
    SetStageExp(IsFirstGuideChapter() ? guidedExp : 0);
    SetStageLevel(1, false);
    for (const auto& monster : battleCharacters[1])
        if (monster) {
            monster->life->eventDie.Remove(this, &StageSystem::OnDieTeam1);
            monster->life->eventResurrect.Remove(this, &StageSystem::OnResurrectTeam1);
            monster->object->SetActive(false);
        }
    for (const auto& hero : battleCharacters[0])
        if (hero) {
            // AddHero adds both handlers at every placing, so they are taken off here to keep a
            // single pair on a hero who fights again.
            hero->life->eventDie.Remove(this, &StageSystem::OnDieTeam0);
            hero->life->eventResurrect.Remove(this, &StageSystem::OnResurrectTeam0);
            hero->mover->SetPosition({}, false);
            hero->object->SetRotation(Quat::Yaw(hero->teamIdx == 0 ? 90 : 270));
            hero->Reset(true, false);
        }
    // Goes through all of the user's heroes, not just the party. PlaceHeroes switches the chosen
    // ones on again.
    for (const auto& hero : User::instance->attrList)
        if (hero) {
            hero->isMoveInput = false;
            hero->object->SetActive(false);
        }
    // Counts and lists must be emptied together, and after the loops above, which still need the
    // lists. AddHero counts up from zero again.
    currentTeamMemberCount = {};
    for (auto& team : battleCharacters)
        team.clear();
    SkillEffectSystem::instance->RemoveAll();
    StageView::eventDisableFloatingTexts();
    Effect::DisableAll();
    SpreadSystem::instance->RemoveBattleCharacters();
    // Raised last, so listeners find the stage already empty.
    eventStageReset();
}

// --- what the player sees of it

namespace {
// Pulls the colours of the picture apart, as if the place itself gave way.
void TweenColorShift(Camera* camera, float pixels, float seconds, float afterwards) {
    if (!camera)
        return;
    // Ends a shift still running on this camera, which would otherwise pull at the same value.
    Tweens::Kill(camera);
    Tween::To([camera] { return camera->colorShift; },
              [camera](float shift) { camera->colorShift = shift; }, pixels, seconds,
              ClockKind::real)
        .SetTarget(camera)
        .OnComplete([camera, afterwards] { camera->colorShift = afterwards; });
}

void Fade(Image& panel, float from, float to, float seconds, Ease ease) {
    // A fade still running on the panel would fight over its alpha, so it goes before the starting
    // value is set.
    Tweens::Kill(&panel);
    panel.object->SetActive(true);
    panel.color = {0, 0, 0, from};
    TweenVnExtension::DOFade(&panel, to, seconds, ClockKind::real).SetEase(ease);
}
}  // namespace

void StageSystem::FadeOut(float seconds) {
    constexpr float fullShift = 100;
    // The camera is remembered because the main one may be another at the arrival. It stays at the
    // full shift until FadeIn takes it back.
    TweenColorShift(shiftedCameras.emplace_back(Camera::Main()), fullShift, seconds, fullShift);
    // The panel needs four fifths of the time: with 0.6 seconds it is black after 0.48, which
    // leaves 0.12 before the stage is rebuilt behind it.
    if (darkPanelForTeleport)
        Fade(*darkPanelForTeleport, 0, 1, seconds * 0.8f, Ease::OutCubic);
    if (!mapTitleForUI || !mapTitleForUI->object->ActiveSelf())
        return;
    CanvasGroup& title = *mapTitleForUI->GetComponent<CanvasGroup>();
    // Also stops the delayed fade that ShowMapTitle may still have waiting.
    Tweens::Kill(&title);
    TweenVnExtension::DOFade(&title, 0, seconds, ClockKind::real).OnComplete([this] {
        mapTitleForUI->object->SetActive(false);
        if (objectMapLoading)
            objectMapLoading->SetActive(false);
    });
}

void StageSystem::FadeIn(float seconds) {
    // The list is emptied as it is read, so the next departure begins with a fresh one. The shift
    // glides down to 0.2 and is then set to 0.
    for (const auto& camera : std::exchange(shiftedCameras, {}))
        TweenColorShift(camera, 0.2f, seconds, 0);
    if (darkPanelForTeleport)
        Fade(*darkPanelForTeleport, 1, 0, seconds * 0.8f, Ease::InCubic);
}

void StageSystem::ShowMapTitle() {
    if (objectMapLoading)
        objectMapLoading->SetActive(false);
    if (!mapTitleForUI || !currentChapterData)
        return;
    constexpr float fade = 0.5f, shown = 1.5f;
    CanvasGroup& title = *mapTitleForUI->GetComponent<CanvasGroup>();
    Tweens::Kill(&title);
    mapTitleForUI->object->SetActive(true);
    mapTitleForUI->text = currentChapterData->IsChapterDungeon()
                              ? Format("{0} {1}", currentChapterData->name, battleNum)
                              : currentChapterData->name;
    title.alpha = 0;
    // Both fades are booked at once and the delay counts from now: the title is full at 0.5
    // seconds, begins to go at 1.5 and is gone at 2.
    TweenVnExtension::DOFade(&title, 1, fade, ClockKind::real);
    TweenVnExtension::DOFade(&title, 0, fade, ClockKind::real).SetDelay(shown);
}
