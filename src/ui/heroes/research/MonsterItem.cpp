/*
 * Draws the card of one monster and, on a tap, opens the monster research and shows that monster
 * there.
 */
#include "ui/heroes/research/MonsterItem.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/async/DelayCall.h"
#include "engine/text/Format.h"
#include "ui/heroes/research/CharacterMonsterPanel.h"
#include "ui/navigation/GotoUtil.h"

REGISTER_COMPONENT(MonsterItem)

void MonsterItem::OnCreated() {
    GetComponent<Button>()->eventClick.Add(this, &MonsterItem::OnClick);
}

void MonsterItem::SetMonster(const std::string& uniqueId, int level, bool locked) {
    _uniqueId = uniqueId;
    object->SetActive(!uniqueId.empty());
    // A hidden card keeps its old picture and level, which the next call with an id replaces.
    if (uniqueId.empty())
        return;
    imageIcon->sprite = CharacterIconSystem::GetMonster(uniqueId);
    textLevel->text = Format("Lv.{0}", level);
    objectLock->SetActive(locked);
}

void MonsterItem::OnClick() {
    GotoUtil::Instance->Goto_ResearchFrame_Monster();
    // Its list is laid out by the next frame.
    vn::delayCallIgnoreTimeScale(0, [id = _uniqueId] {
        // The id was copied into the callback, so the card may change or go before it runs; the
        // panel is tested because it may not exist.
        if (CharacterMonsterPanel::Instance)
            CharacterMonsterPanel::Instance->ShowMonster(id);
    });
}
