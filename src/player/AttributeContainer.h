#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/enums/AttributeType.h"
#include "data/enums/Element.h"
#include "data/enums/ValueType.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class CapsuleCollider;
class CharacterCsvData;
class Eyer;
class Forcer;
class Life;
class Mover;
class Skill;
class SkillUser;
struct BattleUserInfo;
struct CharacterInfo;
struct EquipmentInfo;
struct ItemInfo;
class UserInfo;

// The stats of a fighter, and the way to its other parts. Each stat is a column of rows, one row
// for each kind of source; its value is a fixed product of them.
class AttributeContainer : public Component {
    COMPONENT(AttributeContainer, Component, groundAirType, shadow, fxFever)

    Element currentElement = Element::none;
    int myCharacterIdx = -1;      // place among the player's heroes; -1: no hero of his
    int battleCharacterIdx = -1;  // place in the party
    int teamIdx = 0;              // 0 the player's side, 1 the enemy
    bool isMoveInput = false;     // the player steers it
    Vec3 offsetFromLeader;
    std::array<std::array<double, attributeTypeCount>, 10> stats{};
    const CharacterCsvData* csvData = nullptr;
    bool isMonster = false;
    Ref<Life> life;
    GroundAirType groundAirType = GroundAirType::Ground;

    Event<SceneObject*> eventRegenLife;
    Event<AttributeContainer&> eventAddedStage, eventRemovedStage;
    Event<> eventChangeLevel, eventChangeExp, eventChangeEquipment, eventChangeGrade,
        eventChangeUpgrade, eventDeleteMemorizedEquipment, eventChangeCharacterInfo,
        eventChangeEquipSkill, eventReset;

    std::array<std::shared_ptr<EquipmentInfo>, 3> equippedEquipments;  // by slot
    Ref<SkillUser> skillUser;
    Ref<Mover> mover;
    Ref<Eyer> eyer;
    Ref<AttributeContainer> summoner;
    Vec3 offsetBySummoner;
    Vec3 startPos;
    Ref<CapsuleCollider> attrCollider;
    Ref<Forcer> forcer;
    Ref<SceneObject> shadow, fxFever;
    bool reused = false;
    bool addBaseImmune = false;
    std::shared_ptr<UserInfo> curUserInfo;  // whose upgrades count for this hero
    std::shared_ptr<BattleUserInfo> curBattleUserInfo;
    std::shared_ptr<CharacterInfo> characterInfo;  // level, stars, abilities

    // Kinds that are factors around 1, and those of them of which less is better.
    static bool IsOneBaseAttribute(AttributeType attribute);
    static bool IsOneBaseReduceAttribute(AttributeType attribute);
    static bool IsMainStat(AttributeType attribute);

    // --- the sheet
    double SimpleCalcStatValue(AttributeType attribute);
    double CalcStatValue(AttributeType attribute);  // and tells life and mover
    double GetStatValue(AttributeType attribute) const {
        return stats[int(ValueType::CalcValue)][int(attribute)];
    }
    double GetStatBaseValue(AttributeType attribute) const;  // without buffs and fever
    double GetStatBuffValue(AttributeType attribute) const;
    void SetStatValue(ValueType row, AttributeType attribute, double value);
    // A change is taken back by its opposite: what was added is subtracted, what was multiplied is
    // divided.
    void AddStatValue(ValueType row, AttributeType attribute, double value, bool calc = true);
    void SubtractStatValue(ValueType row, AttributeType attribute, double value, bool calc = true);
    void MultiplyStatValue(ValueType row, AttributeType attribute, double value, bool calc = true);
    void DivideStatValue(ValueType row, AttributeType attribute, double value, bool calc = true);
    void ResetBaseStatValue();
    double GetRate(AttributeType attribute) const;
    double GetRegenLife() const;
    void RegenLife();

    // --- what the sheet is filled from
    void SetCharacterInfo(std::shared_ptr<CharacterInfo> info);
    void SetCsvData(const CharacterCsvData& row, bool applyMonster);
    void UpdateAttributes();
    double GetBaseStat(AttributeType attribute, int level, int grade) const;
    void SetUserInfo(std::shared_ptr<UserInfo> info);  // the first one stays
    void CopyUserInfo(const AttributeContainer& other);
    void SetBattleUserInfo(std::shared_ptr<BattleUserInfo> info);

    void SetLevel(int level);
    void ResetLevel() { SetLevel(1); }
    void AddLevel(int addLevel);
    void AddGrade(int addGrade);
    void SetGrade(int grade);
    static int64_t GetNeedExp(int level);
    float GetExpRatio() const;  // how far it is towards its next level

    void SetEquipmentStats(EquipmentInfo& item, bool apply, bool calc);
    void SetItemAttributes(const ItemInfo& item, bool apply);
    void ResetEquipmentValues(EquipmentInfo& item);
    void InitEquipEquipments();
    bool CanEquipEquipment(const EquipmentInfo&) const { return true; }  // anybody wears anything
    // Returns the slot, -3 for a hero without a star, and -4 for one who does not belong to the
    // player.
    int EquipEquipment(const std::shared_ptr<EquipmentInfo>& item,
                       std::shared_ptr<EquipmentInfo>& unequipped);
    // Returns the slot, -1 when the hero does not wear the item, and -4 as above.
    int UnequipEquipment(EquipmentInfo& item);
    void EventChangeEquipment() { eventChangeEquipment(); }

    void ChangeEquipSkill(int equipSlotNum, int skillNum);
    bool IsLearnedSkill(const Skill&) const { return true; }  // heroes are born with their skills
    void SetSkillUser();
    void SetFeverMode(double rate);
    void RecalcStatWithUpgradeEvent();
    void OnChangeCharacterStat();

    // How strong it is, from base stats and skills.
    double GetPower() const;
    double GetPowerWith(EquipmentInfo& piece);  // in place of what it wears there

    // --- in battle
    bool CanAutoMoveForSkillTarget() const;
    void Reset(bool enableSkillUser, bool reuse);
    const std::string& UniqueId() const;  // of its row; empty without one
    int Level() const;
    int Grade() const;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    void OnStartFever();  // shows fxFever
    void OnEndFever();
    // Of a table that holds sums in its first row and factors in its second.
    using CharacterStat = std::vector<std::vector<std::vector<double>>>;
    static double GetCharacterAddStatValue(const CharacterStat& characterStat, int idx) {
        return characterStat[0][0][idx];
    }
    static double GetCharacterMultiplyStatValue(const CharacterStat& characterStat, int idx) {
        return characterStat[0][1][idx];
    }

private:
    template <class Operation>
    void ChangeStat(ValueType row, AttributeType attribute, bool calc, Operation&& operation);
    void SetHeroBaseStats(int level, int grade);
    void ApplyAbilities();
    void ApplyItems();
    void ApplyUpgrades();
    void AddBaseImmunes();
    std::vector<std::pair<AttributeType, double>> ReportedStats() const;
    void ReportStatChange(const std::vector<std::pair<AttributeType, double>>& before,
                          const std::vector<std::string>* skills);
    void ChangeGrade(int grade, bool keepRandomLevels);
};
