/*
 * Checks what the ad buffs and the hot time do to stats, gold and dungeon pieces, and how the buff
 * popup behaves. A buff is an end time in the player's record, which Give writes before it raises
 * the event for it. The tests of rewards compare with the same reward without the bonus, so they
 * do not depend on the amounts in the tables. Those of the popup push its keys and read the toast,
 * the notice and the wait panel.
 */
#include <gmock/gmock.h>

#include "app/battle/DungeonGround.h"
#include "engine/ui/Canvas.h"
#include "player/AdBuff.h"
#include "player/AttributeContainer.h"
#include "ui/battle/PopupBuffs.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/PopupWaitPanel.h"

namespace {
class AdBuffs : public DungeonGround {
protected:
    PopupBuffs& Popup() { return Get<PopupBuffs>("Popups/PopupBuffs"); }
    // The end counts from the server's time and replaces an earlier end instead of adding to it.
    static void Give(const AdBuff& buff, double seconds) {
        Record().myDateTimes[buff.name] = Player().modServerTime + TimeSpan::FromSeconds(seconds);
        Player().eventChangeMyDateTimes(buff.name);
    }
};
}  // namespace

TEST_F(AdBuffs, KeepTheirPromiseUntilTheyEndEvenBehindAFullScreen) {
    AttributeContainer& hero = *Player().GetAttrByUniqueId("WarriorR");
    auto stats = [&] {
        return std::tuple(hero.GetStatValue(AttributeType::damage),
                          hero.GetStatValue(AttributeType::receivedDamage),
                          hero.GetStatValue(AttributeType::coolBonusRate), hero.GetPower());
    };
    auto [dealt, taken, cooldown, power] = stats();
    for (const AdBuff* buff : AdBuff::all)
        Give(*buff, 3);
    // Doubling and halving are exact in binary floating point, so plain equality can be asked for.
    // The power is expected unchanged, as a borrowed strength does not count.
    EXPECT_EQ(stats(), std::tuple(dealt * 2, taken / 2, cooldown / 2, power));

    GotoUtil::Instance->Goto_MailFrame();
    Clock::SetFactor("test", 1);
    // Outlasts the 3 seconds while MailFrame covers the battle, so the stats must fall back
    // without the battle being seen.
    Run(5);
    EXPECT_DOUBLE_EQ(hero.GetStatBaseValue(AttributeType::receivedDamage), taken);
    EXPECT_DOUBLE_EQ(std::get<2>(stats()), cooldown);
}

TEST_F(AdBuffs, TheGoldOfKillsAndOfDungeonsDoubles) {
    auto sweep = [&] {
        // The gold is measured as a difference, so what the first sweep has paid does not disturb
        // the second.
        int64_t before = Record().gold;
        std::vector<VEKReward> gained;
        Stage().dungeonMonsterKillCounts = SweepKills(BattleType::arcade, 2);
        Stage().GetDungeonRewards(*ChapterCsvData::dict.at("arcade"), 2, 10, gained, true);
        return Record().gold - before;
    };
    int64_t plain = sweep();
    Give(AdBuff::reward, 60);
    EXPECT_EQ(sweep(), 2 * plain);
}

// The badge says so at the mode's entry, and its rules except sweeps.
TEST_F(AdBuffs, AHotTimeDoublesThePiecesOfItsModeButNotOfSweeps) {
    auto pieces = [&](const char* mode, bool sweep) {
        std::vector<VEKReward> gained;
        Stage().GetDungeonRewards(*ChapterCsvData::dict.at(mode), 2, 1, gained, sweep);
        // The pieces carry the name of their mode as id. A reward without them gives 0, which the
        // assertion on the plain amount catches.
        auto found = std::ranges::find(gained, mode, &VEKReward::id);
        return found == gained.end() ? 0 : found->amount;
    };
    for (const char* mode : {"arcade", "vr", "labyrinth", "defense", "boss"}) {
        Player().lastHotTimeBuff = false;
        double plain = pieces(mode, false);
        ASSERT_GT(plain, 0) << mode;
        Player().lastHotTimeBuff = true;
        Player().hotTimeBuffs = {mode};
        EXPECT_EQ(pieces(mode, false), 2 * plain) << mode;
        EXPECT_EQ(pieces(mode, true), plain) << mode;
        // The hot time is on but names another mode, so the flag alone must not double anything.
        Player().hotTimeBuffs = {"another"};
        EXPECT_EQ(pieces(mode, false), plain) << mode;

        // Who has entered in it is paid so, even if it ends before the run.
        for (bool active : {true, false}) {
            Player().hotTimeBuffs = {mode};
            Player().lastHotTimeBuff = active;
            // The flag is switched off after entering and before the reward, so only what was
            // noted at the entry can explain a doubling. The round that enters without a hot time
            // shows that the list alone does not count.
            Stage().TeleportByUI(*ChapterCsvData::dict.at(mode), 2);
            Player().lastHotTimeBuff = false;
            EXPECT_EQ(pieces(mode, false), active ? 2 * plain : plain) << mode;
        }
    }
}

TEST_F(AdBuffs, TheDiscsTakeTapsOverTheirOwnPopupOnly) {
    const SceneObject& disc = At("SafeArea/Buffs/Attack");
    auto takesTaps = [&] {
        // Popups come and go with a movement, so the hit is tested only after it.
        Run(0.5);
        const SceneObject* hit = Canvas::Hit(disc.rect->WorldBox().Center());
        return hit && hit->IsChildOf(disc);
    };
    Popup().SetOn();
    EXPECT_TRUE(takesTaps());
    // A second popup lies over the first and has to cover the discs as well.
    PopupSimpleConfirm::instance->SetTitleAndDesc("", "");
    EXPECT_FALSE(takesTaps());
    PopupSimpleConfirm::instance->SetOff();
    EXPECT_TRUE(takesTaps());
}

TEST_F(AdBuffs, AFullBuffAndARefusalLeaveThePopupAtRest) {
    Popup().SetOn();
    // 24 hours are 86400 seconds, so only 500 are left and another helping does not fit.
    Give(AdBuff::attack, 85900);
    Push(Popup().buttonAttack);
    EXPECT_EQ(Toast(), "버프 시간은 최대 24시간 까지만 채울 수 있습니다.");

    server.Script("/getBuff", {Json::Parse(R"({"success":false,"failReason":"No."})")});
    Push(Popup().buttonReward);
    EXPECT_EQ(Toast(), "No.");
    Run(0.6);
    // After a refusal the key must be free again and the wait panel gone, or the player would be
    // stuck.
    EXPECT_TRUE(Popup().buttonReward->interactable);
    EXPECT_TRUE(PopupWaitPanel::instance->IsHidden());
}

TEST_F(AdBuffs, ThePopupsKeysCanBeReadAfterItWasClosedAtOnce) {
    Popup().SetOn();
    Push(Popup().buttonReward);
    // Closing at once interrupts whatever the key's labels were doing. They must be fully opaque
    // when the popup comes back.
    Popup().SetOff();
    Run(1);
    Popup().SetOn();
    Run(.1);
    for (const Label* label : Popup().buttonReward->object->GetComponentsInChildren<Label>())
        EXPECT_EQ(label->color.a, 1) << label->text;
}

TEST_F(AdBuffs, TheMailboxNoticeMayBeClosedInAnyWay) {
    MailInfo& mail = Player().mails.emplace_back();
    mail.state = 1;
    // With this reward in the mailbox the buff's key brings up a notice first.
    mail.rewards = {VEKReward(VEKReward::Type::adRemove, 1)};
    Give(AdBuff::attack, 60);
    Popup().SetOn();
    PopupSimpleConfirm& notice = *PopupSimpleConfirm::instance;
    Push(Popup().buttonAttack);
    ASSERT_FALSE(notice.IsHidden());
    Push(notice.buttonClose);

    // The second push shows that closing the notice left the key usable.
    Push(Popup().buttonAttack);
    ASSERT_FALSE(notice.IsHidden());
    Push(notice.buttonConfirm);
    EXPECT_TRUE(IsOpen("FrameGroup/MailFrame"));
    EXPECT_TRUE(Popup().IsHidden() && PopupWaitPanel::instance->IsHidden());
}
