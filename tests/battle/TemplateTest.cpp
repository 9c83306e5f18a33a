/*
 * Checks the battle templates as data, without running a fight. The rules are first run over the
 * templates as a whole, then a handful of deliberately broken snippets show that a broken rule is
 * reported under the template's path. Last comes a search through the unit templates for effect
 * types that none of them contains.
 */
#include <gmock/gmock.h>

#include <set>

#include "battle/effects/SkillEffect.h"
#include "battle/skills/TemplateRules.h"
#include "engine/scene/SceneFile.h"

using testing::IsEmpty;

TEST(BattleTemplates, KeepTheRules) { EXPECT_THAT(TemplateRules::CheckAll(), IsEmpty()); }

TEST(BattleTemplates, BreakingARuleNamesTheTemplate) {
    // ElementsAre with one matcher demands exactly one complaint, so a snippet may break just one
    // rule. A new rule that also hits one of these snippets makes its case fail.
    for (
        auto [content, complaint] : std::initializer_list<std::pair<const char*, const char*>>{
            {R"(<Skill rangeType="Melee" targetSearcher.radius="1.5"/>
                 <SkillStateCasting channelingTime="0"/>)",
             "stops before the target"},
            {R"(<Skill rangeType="Range"/><SkillStateCasting/>)", "channelingTime"},
            {R"(<Skill rangeType="Range"/><SkillStateWithSkillMover/><SkillMover/><SkillMover/>)",
             "startTime"},
            {R"(<Skill rangeType="Melee"/><SkillStateWithSkillMover/><SkillMover type="ToTarget"/>)",
             "endTime"},
            {R"(<Skill rangeType="Range" randomUpgradeTypes="radius"/>
                 <SkillStateCasting channelingTime="0"/>)",
             "radius needs"},
            {R"(<SkillEffectCreator/>)", "damageRates"},
            {R"(<SkillEffectCreator damageRates="1"><effectCreators/></SkillEffectCreator>)",
             "visual effect without"},
            {R"(<SkillEffectCharacterEvent characterEvent="Healed"/>)", "answers itself"},
            {R"(<SkillEffectCharacterInstant type="AddLevel"/>)", "AddLevel"},
            {R"(<SkillEffectDamage valueUpgrade="x2"/>)", "valueUpgrade"},
            {R"(<CharacterCreator/>)", "clones"}}) {
        SceneObject* pref = Templates::Define(
            "test/broken", "<object name=\"Broken\">" + std::string(content) + "</object>");
        EXPECT_THAT(TemplateRules::Check("test/broken", *pref),
                    testing::ElementsAre(testing::AllOf(testing::StartsWith("test/broken: "),
                                                        testing::HasSubstr(complaint))))
            << content;
    }
}

// Whatever an effect can do, somebody in the game does it.
TEST(BattleTemplates, UseEveryKindOfEffect) {
    std::set<std::string_view> used;
    // The walk up the base chain counts a base type as used when a unit carries a type derived
    // from it. Inactive parts count too.
    for (const std::string& path : Templates::All())
        if (path.starts_with("units/"))
            for (Component* part : Templates::Get(path)->GetComponentsInChildren<Component>(true))
                for (const ComponentType* type = &part->ClassType(); type; type = type->base)
                    used.insert(type->Name());
    // Types without a create function cannot be put on an object, so they are skipped.
    for (ComponentType* type : ComponentType::All())
        if (type->create && type->IsA(SkillEffect::StaticType()))
            EXPECT_TRUE(used.contains(type->Name())) << type->Name();
}
