/*
 * Checks the texts and numbers that the battle widgets show, by calling their static functions
 * directly with plain values, so no scene or widget is built. Most tests walk a table of inputs
 * and expected results and stream the input into the failure message. The party meter formats
 * through the locale, which therefore has to be started first.
 */
#include <gmock/gmock.h>

#include "data/DataTables.h"
#include "data/text/LocalizeManager.h"
#include "ui/battle/CombatRewardPanel.h"
#include "ui/battle/DPSFrame.h"
#include "ui/battle/PadComponent.h"
#include "ui/battle/SkillButton.h"
#include "ui/battle/StageInfoUI.h"

using testing::ElementsAre;
using testing::FieldsAre;

TEST(StageHeader, SaysWhetherAChangeIsGood) {
    using enum AttributeType;
    // Attack is an added amount, neutral at 0, while the damage types are factors, neutral at 1.
    // For received damage the colours turn round: x0.80 is green because less is better.
    for (auto [type, value, text] :
         std::initializer_list<std::tuple<AttributeType, double, const char*>>{
             {attack, 120, "<color=green>+120.0</color>"},
             {attack, 12.34, "<color=green>+12.3</color>"},
             {attack, -5, "<color=red>-5.0</color>"},
             {attack, 0, "0.0"},
             {damage, 1.25, "<color=green>x1.25</color>"},
             {damage, 0.5, "<color=red>x0.50</color>"},
             {damage, 1, "x1"},
             {receivedDamage, 0.8, "<color=green>x0.80</color>"},
             {receivedDamage, 1.2, "<color=red>x1.20</color>"}})
        EXPECT_EQ(StageInfoUI::GetColoredValue(type, value), text) << int(type) << " " << value;
}

TEST(StageHeader, AStageLevelThatNeedsNothingHasAnEmptyBar) {
    EXPECT_FLOAT_EQ(StageInfoUI::GetExpRate(5, 20), 0.25f);
    // With nothing needed the rate is 0 instead of a division by zero.
    EXPECT_EQ(StageInfoUI::GetExpRate(5, 0), 0);
}

TEST(RollKey, CountsUsesAndSeconds) {
    using Look = SkillButton::Look;
    // Seconds show as the whole part plus one, so 2.3 gives 3 and exactly 3 gives 4. They appear
    // only with no use left. The count of uses appears only when more than one can be stored.
    for (auto [remain, cool, stacks, most, look] :
         std::initializer_list<std::tuple<float, float, int, int, Look>>{
             {0, 10, 2, 2, {0, "", "2/2", true}},
             {5, 10, 1, 2, {0.5f, "", "1/2", true}},
             {2.3f, 10, 0, 2, {0.23f, "3", "", false}},
             {0.4f, 10, 0, 1, {0.04f, "1", "", false}},
             {3, 10, 0, 1, {0.3f, "4", "", false}},
             {0, 10, 1, 1, {0, "", "", true}},
             {2, 0, 0, 1, {1, "3", "", false}}}) {
        Look seen = SkillButton::GetLook(remain, cool, stacks, most);
        EXPECT_NEAR(seen.gauge, look.gauge, 1e-6) << remain;
        // The gauge was compared with a tolerance above; copying it lets the exact comparison
        // below cover the remaining fields.
        seen.gauge = look.gauge;
        EXPECT_EQ(seen, look) << remain << " of " << cool << ", " << stacks << "/" << most;
    }
}

TEST(Stick, SteersBeyondItsDeadZoneWithOneStrength) {
    // A pull of 10 moves nothing, though the knob follows it. From 12 on the movement is 22
    // whatever the distance, and the knob is held between 22 and 50.
    for (auto [pulled, moves, knob] : {std::tuple{10.f, 0.f, 10.f},
                                       {12.f, 22.f, 22.f},
                                       {30.f, 22.f, 30.f},
                                       {80.f, 22.f, 50.f}}) {
        PadComponent::Pull pull = PadComponent::GetPull({0, pulled});
        EXPECT_NEAR(pull.movement.y, moves, 1e-4) << pulled;
        EXPECT_NEAR(pull.knob.y, knob, 1e-4) << pulled;
    }
}

TEST(DamageMeter, SharesWhatThePartyDealt) {
    LocalizeManager::Start("ko_KR");
    // A total of zero gives shares of 0, not NaN. Slots past the party size of 2 have blank text.
    EXPECT_THAT(DPSFrame::GetRows({0, 0, 0, 0, 0}, 2),
                ElementsAre(FieldsAre(0, "0 (0.0%)"), FieldsAre(0, "0 (0.0%)"), FieldsAre(0, ""),
                            FieldsAre(0, ""), FieldsAre(0, "")));
    // 30000 of 40000 is 0.75, and 만 stands for ten thousand.
    EXPECT_THAT(DPSFrame::GetRows({30000, 10000, 0, 0, 0}, 2),
                ElementsAre(FieldsAre(0.75f, "3만 (75.0%)"), FieldsAre(0.25f, "1만 (25.0%)"),
                            FieldsAre(0, ""), FieldsAre(0, ""), FieldsAre(0, "")));
}

TEST(LootPanel, SumsThingsByIdAndMoneyByKind) {
    using Type = VEKReward::Type;
    EXPECT_EQ(CombatRewardPanel::GetKey(VEKReward(Type::equipment, 1, "sword3")), "sword3");
    EXPECT_EQ(CombatRewardPanel::GetKey(VEKReward(Type::ingot, 5)), "ingot");
}
