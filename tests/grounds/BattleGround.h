#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

class AttributeContainer;
class CharacterCsvData;
class Skill;

// An empty field to fight on: a stage's worth of systems without the stage.
class BattleGround {
public:
    // Everything at its first moment; `halfSize` is how far the field reaches from its middle.
    explicit BattleGround(int seed = 1, float halfSize = 20);
    ~BattleGround();

    // Fighters of the tables, with the template of their name or the given one.
    AttributeContainer& AddHero(const std::string& id, int level, Vec3 position,
                                SceneObject* pref = nullptr);
    AttributeContainer& AddMonster(const std::string& id, int level, Vec3 position,
                                   SceneObject* pref = nullptr);
    // One of no table: attack 10, life 100, no armour unless its row is changed.
    AttributeContainer& Add(int teamIdx, Vec3 position, const std::string& pref = "");

    // Steps until one side has nobody left alive; seconds it took, or `limit`.
    double Fight(double limit);
    static int Living(int teamIdx);

    // A row that lives as long as this field.
    CharacterCsvData& NewRow(const std::string& id);

private:
    AttributeContainer& Place(SceneObject& pref, const CharacterCsvData& row, int teamIdx,
                              int level, Vec3 position);

    std::vector<std::unique_ptr<CharacterCsvData>> rows;
};
