#pragma once

#include <functional>
#include <string>

#include "battle/BattleView.h"
#include "engine/scene/SceneObject.h"

class AttributeContainer;
class ChapterCsvData;
class CharacterCsvData;
class Skill;
class VEKAnimatorTrigger;

// Gives the battle its looks and its voice: bodies for the fighters, numbers over them, sounds,
// music, and an entrance for bosses. The fight tells what happens and never waits for an answer.
class BattleSights : public Component {
    COMPONENT(BattleSights, Component, bodyPref, dusk)
    REQUIRED(bodyPref)

    Ref<SceneObject> bodyPref;
    Ref<SceneObject> dusk;  // optional: lies over the field after a defeat

    // "heroes/archer" for ArcherR, "monsters/wolf" for Wolf.
    static std::string FigureOf(const CharacterCsvData& row);
    static bool IsBoss(const AttributeContainer& unit);

    void OnCreated() override;
    void OnFirstRun() override;
    void OnLateFrame() override;

private:
    static void OfferStates();  // for played sessions
    void OnUnit(AttributeContainer& unit);
    void GiveBody(AttributeContainer& unit);
    // Falls out of the sky; `land` follows if it still lives then.
    void DropIn(AttributeContainer& unit, float height, float seconds, std::function<void()> land);
    void Announce(AttributeContainer& boss);
    void OnNumber(SceneObject& at, const BattleView::FloatingNumber& number);
    void OnSound(SceneObject& at, const std::string& sound, float pitch);
    void OnMusic(const std::string& music);
    void OnFirstClear(const ChapterCsvData& chapter);
    void OnDefeat();
    void OnSkillGrown(Skill& skill);
    void OnTeleport(AttributeContainer& hero, bool leaves);
};
