// The guild screen in front of a server that says what the game's own would not.

#include "app/net/NetworkGround.h"
#include "engine/loop/SimulatedDate.h"
#include "ui/framework/BaseFrame.h"
#include "ui/guild/GuildBonusPanel.h"
#include "ui/guild/GuildInfoPanel.h"
#include "ui/guild/GuildMemberItem.h"
#include "ui/guild/GuildRankingPanel.h"
#include "ui/guild/GuildSetUpPanel.h"
#include "ui/guild/GuildTabManager.h"
#include "ui/guild/PopupGuildManageGuild.h"
#include "ui/guild/PopupGuildManageMember.h"
#include "ui/shop/PopupShopConfirm.h"
#include "ui/social/GuildBattleMemberItem.h"

namespace {
// The fixture plays both sides: BeMember puts a guild straight into the player's data,
// server.Script decides what the server answers, and Run lets the screen catch up before its
// labels and buttons are read. A test starts without a guild, so one that needs it calls BeMember,
// before or after OpenFrame. Popups lie outside GuildFrame and are reached through their static
// instances.
class GuildScreen : public NetworkGround {
protected:
    GuildScreen() : NetworkGround("guildless") {}
    // The bonus table is static and outlives a test. The voting test loads it, yet expects a panel
    // without bonus items at its start, so StaticInit runs after each test.
    ~GuildScreen() override { GuildBonusCsvData::StaticInit(); }

    template <class T>
    T& Part() {
        return *At("FrameGroup/GuildFrame").GetComponentInChildren<T>(true);
    }
    void OpenFrame() {
        Get<BaseFrame>("FrameGroup/GuildFrame").SetOn();
        Run(0.6);
    }
    // The player comes first, then a master, a vice master and a member. Rank -1 leaves it out.
    static void BeMember(int rank, int level = 3) {
        // Entry 0 is the player; entries 1 to 3 get userIdx 501 to 503 and ranks 0 to 2, where 0
        // is the master.
        std::vector<GuildMemberInfo> members(4);
        for (int i = 0; i < 4; ++i) {
            members[i].userNickName = "<size=90>Mallory";
            members[i].userIdx = i == 0 ? Record().userIdx : 500 + i;
            members[i].rank = i == 0 ? rank : i - 1;
        }
        if (rank < 0)
            members.erase(members.begin());
        auto guild = std::make_shared<GuildInfo>();
        guild->guildName = "<color=#ff0000>Owls</color>";
        guild->notice = guild->guildDesc = "<b>Hoot</b>";
        guild->guildMarkIdx = 7;
        guild->level = level;
        guild->exp = 1500;
        guild->buffs = {59995};
        Record().guildIdx = guild->guildIdx = 9;
        Player().SetGuildMemberInfos(members);
        Player().SetGuildInfo(guild);
    }
    std::vector<GuildMemberItem*> Rows() {
        return Part<GuildMemberPanel>().object->GetComponentsInChildren<GuildMemberItem>();
    }
    bool IsApprovalOffered() {
        return Part<GuildTabManager>().guildInfoSubTab->tabItems[1]->object->ActiveSelf();
    }
};
}  // namespace

TEST_F(GuildScreen, OtherPlayersTextsLoseTheirTags) {
    BeMember(2);
    OpenFrame();
    GuildInfoPanel& panel = Part<GuildInfoPanel>();
    // The sprite tag in front is the game's own, made from guildMarkIdx 7, and has to stay; the
    // color tag inside the guild's name must go.
    EXPECT_EQ(panel.textGuildName->text, "<sprite name=\"GuildMarks_7\">Owls");
    EXPECT_EQ(panel.textNotice->text, "Hoot");
    EXPECT_EQ(panel.textGuildDesc->text, "Hoot");
    EXPECT_EQ(Rows().at(1)->textUserNickName->text, "Mallory");
    EXPECT_EQ(panel.textExp->text, "1500/3000");
    EXPECT_FLOAT_EQ(panel.imageExp->fillAmount, .5f);

    Part<GuildBattleMemberItem>().SetGuildMember("<size=90>Mallory", -1, -1);
    EXPECT_EQ(Part<GuildBattleMemberItem>().textName->text, "Mallory");

    // With the player's entry erased no rank can be found, hence the dash. Level 0 has to give an
    // exactly empty bar although exp is still 1500.
    BeMember(-1, 0);
    EXPECT_TRUE(panel.textMyRank->text.ends_with("-"));
    EXPECT_EQ(float(panel.imageExp->fillAmount), 0);
}

TEST_F(GuildScreen, WhatIsOfferedFollowsTheGrade) {
    OpenFrame();
    // For each row: s where the grade can be saved too, x where it can be expelled.
    for (auto [rank, expected] : {std::pair{0, "-sss"}, {1, "---x"}, {2, "----"}}) {
        BeMember(rank);
        Run(0.2);
        std::string offered;
        for (GuildMemberItem* row : Rows()) {
            row->OnClickManage();
            const PopupGuildManageMember& popup = *PopupGuildManageMember::instance;
            bool expels = popup.buttonOut->object->ActiveSelf();
            // Save is looked at first, so x means expulsion without saving. Rank 0 reads -sss:
            // nothing on the player's own row, saving on the other three. For rank 1 just the
            // plain member in the last row gives x.
            offered += popup.buttonSave->object->ActiveSelf() ? 's' : expels ? 'x' : '-';
            EXPECT_EQ(row->textManage->text, expels ? "관리" : "보기");
        }
        EXPECT_EQ(offered, expected);
        EXPECT_EQ(IsApprovalOffered(), rank < 2);
    }

    // The reply names the guild that threw the player out. The popup left from the last row has to
    // close and the frame has to turn to the join page.
    AskAndGet(R"({"success": true, "reservedGuildInfos": {"kickOut": "Owls"}})");
    Run(0.6);
    EXPECT_FALSE(IsOpen("Popups/PopupGuildManageMember"));
    EXPECT_TRUE(IsOpen("FrameGroup/GuildFrame/Content/Join"));
}

TEST_F(GuildScreen, ASaveSendsWhatThePlayerHasChangedAndNotWhatAnotherHas) {
    BeMember(0);
    OpenFrame();
    PopupGuildManageGuild& popup = *PopupGuildManageGuild::instance;
    popup.SetGuildInfo(*Player().guildInfo);
    Run(0.6);
    popup.inputNotice->SetText("Mine");
    // The other player's changes go into a copy, because the popup was filled from the object that
    // the player holds now.
    auto changed = std::make_shared<GuildInfo>(*Player().guildInfo);
    changed->guildName = "Owls";
    changed->guildDesc = changed->notice = "Theirs";
    changed->joinType = 1;
    Player().SetGuildInfo(changed);
    EXPECT_EQ(popup.inputDesc->Text(), "Theirs");
    // Drops the requests made so far, so that the search below cannot find an earlier save.
    server.Take();
    popup.OnClickSave();
    Run(0.2);
    Json body;
    for (const ScriptedServer::Request& request : server.Take())
        if (request.path == "/saveGuildInfo")
            body = request.body;
    EXPECT_EQ(body["notice"].AsText(), "Mine");
    for (const char* theirs : {"guildName", "guildDesc", "joinType", "guildMarkIdx"})
        EXPECT_FALSE(body.Has(theirs)) << theirs;
}

TEST_F(GuildScreen, OfficersSeeThatSomebodyWantsToJoin) {
    // ActiveSelf asks for a dot's own switch, so the dots can be read though this test does not
    // open the frame.
    auto dots = [&] {
        std::string lit;
        for (const char* path :
             {"FrameGroup/GuildFrame/Notice", "FrameGroup/GuildFrame/Content/TabButtons/Info/Dot",
              "FrameGroup/GuildFrame/Content/Info/Lists/Tabs/Applicants/Dot"})
            lit += At(path).ActiveSelf() ? '!' : '-';
        return lit;
    };
    // The answer is scripted before the rank changes, because the request for applicants goes out
    // afterwards, during Run.
    auto somebodyAsks = [&](int rank) {
        server.Script(
            "/getRequestMembers",
            {Json::Parse(
                R"({"success": true, "requestMembers": [{"userNickName": "Abe", "userIdx": 7}]})")});
        BeMember(rank);
        Run(0.3);
    };
    somebodyAsks(1);
    EXPECT_EQ(dots(), "!!!");
    BeMember(2);
    EXPECT_EQ(dots(), "---");
}

TEST_F(GuildScreen, TheListCanBeRefreshedAfterTheClockWasPutBack) {
    OpenFrame();
    server.TakePaths();
    Tap("FrameGroup/GuildFrame/Content/Join/Now/Head/Refresh");
    Run(0.1);
    EXPECT_EQ(server.TakePaths(), "");
    // Three hours back puts the last refresh into the future. A wait counted from it would refuse
    // the button for that long, so this tap has to go through.
    SimulatedDate::skipped = -3 * 3600;
    Run(0.3);
    Tap("FrameGroup/GuildFrame/Content/Join/Now/Head/Refresh");
    Run(0.1);
    EXPECT_EQ(server.TakePaths(), "/getGuildsForJoin");
}

TEST_F(GuildScreen, ARefusedFoundingCostsNothing) {
    OpenFrame();
    GuildSetUpPanel& form = Part<GuildSetUpPanel>();
    form.inputGuildName->SetText("Owls");
    form.inputDesc->SetText("Hoot");
    server.Script("/setUpGuild", {Json::Parse(R"({"success": false, "failReason": "Taken"})")});
    form.OnClickSetUp();
    Confirm("Popups/PopupConfirm/Board/ButtonConfirm");
    Run(0.2);
    EXPECT_EQ(Toast(), "Taken");
    EXPECT_EQ(Record().AllDia(), 11000);
}

TEST_F(GuildScreen, OnlyTheFirstThreeWearMedals) {
    OpenFrame();
    // Ranks 3 and 4 lie on both sides of the medal limit. Rank -1 is below it too, but means no
    // rank and must get neither medal nor number.
    server.Script(
        "/guildRanking",
        {Json::Parse(
            R"({"success": true, "rankings": [{"rank": 3}, {"rank": 4}, {"rank": -1}]})")});
    Tap("FrameGroup/GuildFrame/Content/TabButtons/Ranking");
    Run(0.3);
    auto rows = Part<GuildRankingPanel>().itemParent->GetComponentsInChildren<GuildRankingItem>();
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_TRUE(rows[0]->imageRank->object->ActiveSelf() && rows[0]->imageRank->sprite);
    EXPECT_FALSE(rows[1]->imageRank->object->ActiveSelf());
    EXPECT_FALSE(rows[2]->imageRank->object->ActiveSelf());
    EXPECT_EQ(rows[2]->textRank->text, "-");
}

TEST_F(GuildScreen, VotesArePaidWhenTheServerTakesThem) {
    BeMember(2);
    OpenFrame();
    GuildBonusPanel& panel = Part<GuildBonusPanel>();
    ASSERT_TRUE(panel.bonusItems.empty());
    GuildBonusCsvData::Load();
    panel.RefreshInfo();
    GuildBonusItem& first = *panel.bonusItems.at(0);
    EXPECT_EQ(panel.bonusItems.at(5)->textVoteCount->text, "0/120000");
    // The coins are short as well, but the guild's level is looked at first.
    panel.bonusItems[5]->OnClickVote();
    EXPECT_EQ(Toast(), "길드 레벨이 부족합니다.");
    first.OnClickVote();
    EXPECT_EQ(Toast(), "길드 코인이 부족합니다.");

    Record().guildCoin = 10;
    server.Script("/voteGuildBuff", {Json::Parse(R"({"success": false, "failReason": "No"})")});
    // The script holds a single refusal. The first vote meets it and keeps all 10 coins; the
    // second is accepted and leaves 9.
    for (int coinsLeft : {10, 9}) {
        first.OnClickVote();
        Run(0.6);
        PopupShopConfirm::instance->buttonConfirm->eventClick();
        Run(0.6);
        EXPECT_EQ(Record().guildCoin, coinsLeft);
    }

    // 30000 milliseconds are half a minute, which the label shows as 0.5.
    Player().SetMyDateTime("gbuff_0", Player().modServerTime + TimeSpan::FromMilliseconds(30000));
    EXPECT_EQ(first.textVoteBonusTime->text, "(남은 시간 : 0.5분)");
    Player().ChangeGuildBuff(0, 60000);
    EXPECT_FALSE(first.textVoteBonus->object->ActiveSelf());
    first.OnClickVote();
    EXPECT_EQ(Toast(), "더 이상 투표할 수 없습니다.");
}
