/*
 * Checks how rewards reach the player's eye: in a single cell, merged into a list, laid out in the
 * popup, and as an icon flying to its counter. The fixture loads the data tables, the tests build
 * their objects from XML with Show, and then read labels, sprites and boxes back. Where something
 * is animated, Run moves time on before the result is read, so those numbers are tied to the
 * length of the animations. The colour test at the end needs none of this and stands without the
 * fixture.
 */
#include "battle/units/CharacterIconSystem.h"
#include "data/DataTables.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/NumberHelper.h"
#include "grounds/InterfaceGround.h"
#include "presentation/view/VfxUtil.h"
#include "ui/framework/RankHelper.h"
#include "ui/items/PopupReward.h"

namespace {
using Kind = VEKReward::Type;

class ItemTest : public InterfaceGround {
protected:
    ItemTest() { DataTables::LoadAll(); }

    // Takes the last piece listed for the type, so the list must not be empty. The first test
    // relies on the last sword having the rank SSS+.
    static std::string IdOf(EquipmentCsvData::Type type) {
        return EquipmentCsvData::typeListDict.at(type).back()->uniqueId;
    }
    // Folds a hidden label into "-", so that one string per case checks both visibility and text.
    static std::string Shown(const Label* label) {
        return label->object->ActiveSelf() ? label->text : "-";
    }
    PopupReward& Popup() {
        Show(R"(<object name="PopupReward" template="ui/items/reward" active="true"/>)");
        return Get<PopupReward>("PopupReward");
    }
};
}  // namespace

TEST_F(ItemTest, OneCellShowsEachRewardWithoutLeftoversOfTheLast) {
    Show(R"(<object name="Item" template="ui/Item"/>)");
    Item& item = Get<Item>("Item");
    std::string sword = IdOf(EquipmentCsvData::Type::sword);
    // With doubleAmount cleared only the whole amount is left, and the cell has to show that:
    // "x1,000".
    VEKReward wholeGold(Kind::gold, 1000);
    wholeGold.doubleAmount = 0;
    struct Case {
        VEKReward reward;
        std::string count, level, rank;
    };
    // One cell goes through all the cases, so their order matters: the sword's level and rank must
    // be gone once gold follows, and gold's count once its amount is 0. The sword shows no count
    // in spite of its amount of 5, and the negative gems come without the "x".
    for (const Case& c : std::initializer_list<Case>{
             {{Kind::equipment, 5, sword}, "-", "<size=70%>Lv.</size>1", "SSS+"},
             {wholeGold, "x1,000", "-", "-"},
             {{Kind::gold, 2.5e12}, "x" + NumberHelper::GetNumString(2.5e12), "-", "-"},
             {{Kind::gold, 0}, "-", "-", "-"},
             {{Kind::dia, -1200}, "-1,200", "-", "-"},
             {{Kind::equipment, 0, "AAA+"}, "0", "-", "-"}}) {
        item.SetReward(c.reward, "x");
        EXPECT_EQ(Shown(item.textCount), c.count);
        EXPECT_EQ(Shown(item.textLevel), c.level);
        EXPECT_EQ(Shown(item.textSubRank), c.rank);
        EXPECT_TRUE(item.imageIcon->sprite);
    }
    // The gem goes in first, so that an unknown id which left the sprite alone would be caught
    // with the gem's icon.
    for (Kind kind : {Kind::equipment, Kind::skill, Kind::costume}) {
        item.SetReward(VEKReward(Kind::dia, 1));
        item.SetReward(VEKReward(kind, 1, "nobody knows"));
        // Without this, two missing sprites would pass as equal.
        ASSERT_TRUE(item.imageIcon->sprite);
        EXPECT_EQ(item.imageIcon->sprite, CharacterIconSystem::GetEquipmentIcon("none"));
    }
}

TEST_F(ItemTest, RewardsMergeByKindButPiecesToWearStayApart) {
    std::string sword = IdOf(EquipmentCsvData::Type::sword);
    std::string stuff = IdOf(EquipmentCsvData::Type::material);
    // Merged rewards stand where their kind first appeared: gems 100 + 50 at 0, gold at 1, the
    // first sword at 2, material 2 + 3 at 3, the second sword at 4.
    std::vector<VEKReward> merged = MergeRewards({{Kind::dia, 100},
                                                  {Kind::gold, 3e12},
                                                  {Kind::equipment, 1, sword},
                                                  {Kind::equipment, 2, stuff},
                                                  {Kind::dia, 50},
                                                  {Kind::equipment, 1, sword},
                                                  {Kind::gold, 7},
                                                  {Kind::equipment, 3, stuff},
                                                  {Kind::gold, 1e12}});
    ASSERT_EQ(merged.size(), 5u);
    EXPECT_EQ(merged[0].amount, 150);
    // Exact comparison holds because whole numbers of this size fit a double without rounding.
    EXPECT_EQ(merged[1].doubleAmount, 4e12 + 7);
    EXPECT_EQ(merged[3].amount, 5);
    EXPECT_EQ(merged[4].id, sword);
}

TEST_F(ItemTest, ThePopupKeepsManyRewardsOnItsBoardAndFlashesThemEachTime) {
    PopupReward& popup = Popup();
    VEKReward sword(Kind::equipment, 1, IdOf(EquipmentCsvData::Type::sword));
    // The large count comes first, so that cells left over from it would be counted among the
    // three. Index 2 is the last one that both counts fill.
    for (size_t count : {60u, 3u}) {
        popup.SetRewards(std::vector(count, sword));
        Run(.06);
        EXPECT_GT(popup.rewardItems[2]->imageIcon->color.r, .9f);
        Run(3);
        Rect board = At("PopupReward/All/Board").rect->WorldBox();
        size_t shown = 0;
        for (Item* item : popup.rewardItems)
            if (item->object->ActiveInHierarchy()) {
                ++shown;
                EXPECT_TRUE(board.Contains(item->object->rect->WorldBox().Min()));
                EXPECT_EQ(item->imageIcon->color, (Color{0, 0, 0, 1}));
            }
        // Rewards beyond the number of cells are not shown, so 60 is capped by that number.
        EXPECT_EQ(shown, std::min(count, popup.rewardItems.size()));
    }
}

TEST_F(ItemTest, FewRewardsStandLargeInOneRowAndASingleOneWithItsName) {
    PopupReward& popup = Popup();
    const VEKReward coins(Kind::guildCoin, 50);
    const VEKReward sword(Kind::equipment, 1, IdOf(EquipmentCsvData::Type::sword));
    struct Case {
        std::vector<VEKReward> rewards;
        float side;
    };
    // A lone reward gets a side of 200, two or five get 140. Equal heights of the first and last
    // cell prove the single row.
    for (const Case& c : std::initializer_list<Case>{
             {{coins}, 200}, {{sword, coins}, 140}, {{sword, sword, sword, sword, coins}, 140}}) {
        popup.SetRewards(c.rewards);
        Run(1.5);
        Rect first = popup.rewardItems[0]->object->rect->WorldBox();
        Rect last = popup.rewardItems[c.rewards.size() - 1]->object->rect->WorldBox();
        // World boxes include the popup's scale, so the side from the layout is multiplied by it.
        float pixels = At("PopupReward").WorldScale().x;
        EXPECT_NEAR(first.width, c.side * pixels, 1);
        EXPECT_NEAR(first.y, last.y, 1);
        EXPECT_EQ(popup.board->textName->object->ActiveSelf(), c.rewards.size() == 1);
    }
    popup.SetRewards({sword});
    EXPECT_EQ(popup.board->textName->text, popup.rewardItems[0]->Name());
    EXPECT_FALSE(popup.board->textName->text.empty());
}

TEST_F(ItemTest, AFlyingIconEndsOnItsCounter) {
    Show(R"(<object name="Icon" place="left top 0 0 40 40"><Image/></object>
            <object name="Counter" place="right bottom 0 0 40 40"><Image/></object>)");
    VfxUtil::ShowFlyAni(At("Counter").Position(), &At("Icon"), &At("Counter"));
    // This moment has to lie after the icon's arrival, when it is hidden, but while the counter is
    // still enlarged by it.
    Run(.74);
    EXPECT_FALSE(At("Icon").ActiveSelf());
    EXPECT_NEAR(At("Icon").Position().x, At("Counter").Position().x, .1);
    EXPECT_GT(At("Counter").LocalScale().x, 1);
}

TEST(RankHelper, ReadsColoursAndFallsBack) {
    EXPECT_EQ(RankHelper::HexToColor("AADB00"), RankHelper::GetColor32(Rank::uncommon));
    // The sign in front is optional, and a fourth pair of digits is the alpha: 80 gives 128.
    EXPECT_EQ(RankHelper::HexToColor("#3EA8FF80"), (Color32{62, 168, 255, 128}));
    // Too few digits, a second sign and letters that are no hex digits all end in magenta.
    for (const char* wrong : {"FFF", "##ABCD", "GGGGGG"})
        EXPECT_EQ(RankHelper::HexToColor(wrong), (Color32{255, 0, 255, 255}));
    EXPECT_EQ(RankHelper::GetColor(Rank(6)), Color());
}
