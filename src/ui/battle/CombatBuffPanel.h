#pragma once

#include <string>
#include <vector>

#include "engine/ui/GridLayoutGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class ChapterCsvData;
class SkillEffectDuration;

// One lasting effect on a hero, with the seconds it has left.
class CombatBuffItem : public Component {
    COMPONENT(CombatBuffItem, Component, imageIcon, textRemainTime)
    REQUIRED(imageIcon, textRemainTime)

    Ref<Image> imageIcon;
    Ref<Label> textRemainTime;
    Ref<SkillEffectDuration> skillEffectDuration;
    int intRemainTime = -1;  // as shown

    void StartBuff(SkillEffectDuration& effect, const std::string& icon);
    void EndBuff();
    bool IsOver() const;
    void UpdateByCombatBuffPanel();
};

// All lasting effects on the party. It has to stay active; what it shows may be hidden.
class CombatBuffPanel : public Component {
    COMPONENT(CombatBuffPanel, Component, gridLayoutGroup, buffItemParent, textCount, objectEmpty)
    REQUIRED(gridLayoutGroup, buffItemParent, textCount, objectEmpty)

    Ref<GridLayoutGroup> gridLayoutGroup;
    Ref<SceneObject> buffItemParent;
    Ref<Label> textCount;  // on a badge of its own
    Ref<SceneObject> objectEmpty;
    std::vector<Ref<CombatBuffItem>> buffItems;

    void OnStartPlayerBuffIcon(SkillEffectDuration& effect, const std::string& icon);
    void OnStartChapterOrBattle();

    void OnCreated() override;
    void OnFrame() override { OnStartChapterOrBattle(); }

    // --- no caller in the game yet
    void OnEndPlayerBuffIcon(SkillEffectDuration& effect);

private:
    void OnStartStage(const ChapterCsvData& chapter);
    void TakeNewBuffs();
    void RefreshCount();
};
