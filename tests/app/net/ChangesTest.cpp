// What replies and pushes do to the player.

#include <gmock/gmock.h>

#include "app/net/NetworkGround.h"
#include "data/GameConst.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "data/tables/ShopCsvData.h"
#include "data/text/BigDouble.h"
#include "net/ChatStore.h"
#include "net/requests/ReplySections.h"
#include "player/AttributeContainer.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
// Feeds server replies and socket pushes into the running game and checks what they leave on the
// player, the record and the screen. A reply travels through a scripted request and needs a short
// run to land, while a push is handled within the call, apart from what it asks the server for in
// turn. Two tests go below the network, to the setter of single fields and to the chat store.
// Events are counted to tell a real change from a repeat.
class Changes : public NetworkGround {
protected:
    // A push without data still passes one argument, a Json null.
    static void Push(const char* name, const std::string& data = "null") {
        SocketIOManager::instance->OnPush(name, {Json::Parse(data)});
    }
};

// Has the kinds of field that the player's record lacks today.
struct RareFields {
    // Fields are looked up by name through this list, and the test dereferences the result of Find
    // unchecked, so a name it sets must stand here.
    FIELDS(RareFields, huge, letter, flag, mood)
    ENUM_MEMBER(Mood, calm, Angry)

    BigDouble huge = 1;
    char letter = '-';
    bool flag = false;
    Mood mood = Mood::calm;
};
}  // namespace

TEST_F(Changes, FieldsAreSetWithoutSavingAndAmountsAddedAndSaved) {
    int cleared = 0;
    Player().eventClearedChapter.Add(&Player(), [&] { ++cleared; });
    // The gold exceeds 32 bits. A number for myQuests and an unknown name are passed over without
    // an error: TakeError below accepts exactly one, and that belongs to the second reply.
    AskAndGet(R"({"updateUserInfo":{"memoryMarbles":10.9,"gold":5000000000,"bossBestDamage":1.5,
        "userNickName":"Pip","lastGetHotTime":"2026-01-05T03:00:00Z","clearedChapterNum":10200,
        "myQuests":5,"noSuchField":1,"chapterStageExp":1.5,"chapterStageLevel":4,
        "feverValue":3,"remainFeverTime":0.5}})");
    EXPECT_EQ(Record().chapterStageExp, 1.5f) << "the device alone keeps this one";
    EXPECT_EQ(Record().feverValue, 3);
    EXPECT_EQ(Record().remainFeverTime, 0.5f);
    EXPECT_EQ(Record().chapterStageLevel, 4);
    EXPECT_EQ(Record().gold, 5'000'000'000);
    EXPECT_EQ(Record().userNickName, "Pip");
    // 03:00 UTC reads as 12 o'clock, because the record keeps times nine hours ahead of UTC.
    EXPECT_EQ(Record().lastGetHotTime.Hour(), 12);
    EXPECT_EQ(cleared, 1);
    // Values that the server has set are known to it already, so they must not count as something
    // to save.
    EXPECT_FALSE(Saves().CheckSaveDataForServer());

    // The marbles end at 12 and the damage at 1.5 + 2 = 3.5. Amounts added here are changes of the
    // device's own and have to go back to the server.
    AskAndGet(R"({"addValues":{"memoryMarbles":2,"bossBestDamage":2,"gold":1,"noSuchField":1}})");
    EXPECT_THAT(TakeError(), HasSubstr("Not support type : "));
    Saves().SaveToServerNow();
    Run(0.1);
    // The save is the last request taken, and it must have reached the server first, hence the run
    // before it.
    Json saved = server.Take().back().body;
    EXPECT_EQ(saved["memoryMarbles"].AsInt(), 12);
    EXPECT_EQ(saved["bossBestDamage"].AsNumber(), 3.5);
    // Gold was set by the first reply but not added to by the second, so it is no part of the
    // save.
    EXPECT_FALSE(saved.Has("gold"));
}

TEST_F(Changes, BigNumbersLettersFlagsAndMembersAreSetToo) {
    RareFields record;
    auto set = [&](const char* name, const Json& value) {
        ReplySections::SetField(*RecordOf<RareFields>().Find(name), &record, value);
    };
    // 1.5E+400 lies beyond the range of a double, so it must not pass through one. NaN turns into
    // 0, and the suffix B stands for a million: 2B is 2,000,000.
    for (auto [text, number] :
         {std::pair("1.5E+400", BigDouble(1.5, 400)), {"NaN", 0}, {"2B", 2e6}}) {
        set("huge", text);
        EXPECT_EQ(record.huge, number) << text;
    }
    set("letter", "xy");
    set("flag", true);
    set("mood", "angry");
    set("mood", "");
    // An empty text is an error for a letter but not for an enum member, where it leaves the value
    // alone: the mood is still Angry below. Members match regardless of case, yet an unknown one
    // throws.
    EXPECT_ANY_THROW(set("letter", ""));
    EXPECT_ANY_THROW(set("mood", "sleepy"));
    EXPECT_EQ(record.letter, 'x');
    EXPECT_TRUE(record.flag);
    EXPECT_EQ(record.mood, RareFields::Mood::Angry);
}

TEST_F(Changes, SectionsApplyInTheirOwnOrderAndOnlyWhenSomethingDiffers) {
    int eventChanges = 0;
    Player().eventServerEvents.Add(&Player(), [&] { ++eventChanges; });
    // The same reply comes twice, so whatever is appended blindly or announced without a
    // difference shows up in the counts below.
    for (int i = 0; i < 2; ++i)
        AskAndGet(R"({"mail":{"mailIdx":3},"mails":[{"mailIdx":2}],"allMails":[{"mailIdx":1}],
            "maintenanceNotice":{"message":"soon"},
            "notices":[{"message":"a\\nb","untilDate":"2026-02-01T00:00:00Z"}],
            "serverEvents":[{"type":"dice","fromDate":"2026-01-05","toDate":"2026-01-19"}],
            "myDateTime":{"attack":"2026-01-05T04:00:00Z"},
            "characters":[{"uniqueId":"PriestR","characterIdx":77},{"uniqueId":"RogueR"}]})");
    ASSERT_EQ(Player().mails.size(), 3u);
    EXPECT_EQ(Player().mails[0].mailIdx, 3);
    // The raw string holds an escaped backslash, so the parsed message has a backslash and an n,
    // which become a real line break.
    EXPECT_EQ(Record().notices.at(0).message, "a\nb");
    EXPECT_FALSE(Player().maintenanceNotice);
    EXPECT_EQ(eventChanges, 1);
    EXPECT_EQ(Record().myDateTimes.at("attack").Hour(), 13);
    EXPECT_EQ(Record().myCharacters.size(), 3u);
    // The index 77 came with PriestR, the first of the two heroes in the reply, yet it is found in
    // the third place.
    EXPECT_EQ(Record().myCharacters[2]->characterIdx, 77);
}

// No frame runs between the push and the check, so the dot has to light within the push.
TEST_F(Changes, ANewMailLightsTheDotOfTheMailbox) {
    Push("mail", R"({"mailIdx":3,"state":1})");
    EXPECT_TRUE(IsOpen("SafeArea/Battle/Side/Mail/Dot"));
}

TEST_F(Changes, NewsOfTheGuildAreToldToWhomTheyConcern) {
    // The player is in no guild yet, so news of guild 4 must not give him one.
    Push("guildInfoChanged", R"({"guildInfo":{"guildIdx":4}})");
    EXPECT_FALSE(Player().guildInfo);
    server.Script("/getGuildInfo", {Json::Parse(R"({"updateUserInfo":{"guildIdx":4},
        "guildInfo":{"guildIdx":4,"level":1,"buffs":[0,0]}})")});
    Push("reservedGuildInfos", R"({"approve":"Owls"})");
    Run(0.1);
    // The numbers arrive as text. The buff is a pair of index and level: "1,40" turns the buffs 0,
    // 0 into 0, 40.
    Push("reservedGuildInfos", R"({"changeRank":"1","changeRankUserIdx":"2","changeLevel":"3",
                                   "changeGuildBuff":"1,40"})");
    // The rank that changed belongs to user 2, so the toast is still the one about joining. The
    // same push for user 1, the player, brings up the rank below.
    EXPECT_THAT(Toast(), HasSubstr("[Owls] 길드에 가입"));
    EXPECT_EQ(Player().guildInfo->level, 3);
    EXPECT_EQ(Player().guildInfo->buffs.at(1), 40);
    Push("reservedGuildInfos", R"({"changeRank":"1","changeRankUserIdx":"1"})");
    EXPECT_THAT(Toast(), HasSubstr("[" + GameConst::GuildRankStrs[1] + "]"));
    Push("reservedGuildInfos", R"({"kickOut":"Owls"})");
    EXPECT_THAT(Toast(), HasSubstr("추방"));
    EXPECT_FALSE(Player().guildInfo);
    Run(0.2);
    // Five pushes lead to three requests, and nothing else is asked.
    EXPECT_EQ(server.TakePaths(), "/getGuildInfo /getGuildInfo /getGuildInfo");
}

TEST_F(Changes, PushesReachHeroesUpgradesQuestsAndTheShop) {
    Push("setCharacters",
         R"({"uniqueId":"ArcherR","infoToUpdate":{"updateCharacters":{"ArcherR":{"level":9}}}})");
    EXPECT_EQ(Player().GetAttrByUniqueId("ArcherR")->Level(), 9);
    // The inserted hero is an empty object, so its name can only come from the uniqueId beside it.
    Push("setCharacters",
         R"({"uniqueId":"RogueR","infoToUpdate":{"updateCharacters":{},"insertCharacters":[{}]}})");
    EXPECT_EQ(Record().myCharacters.back()->uniqueId, "RogueR");

    std::string upgrade = CharacterUpgradeCsvData::dict.begin()->first;
    Push("setUpgrades",
         R"({"updateUpgrades":{},"insertUpgrades":{")" + upgrade + R"(":{"level":2}}})");
    EXPECT_EQ(Record().GetUpgrade(upgrade), 2);

    // What lacks a part is applied up to there.
    std::string quest = QuestCsvData::dict.begin()->second->uniqueIdStr;
    // The quest's level is applied before the throw, while mainQuestIdx would have come after it.
    EXPECT_ANY_THROW(
        Push("setQuests", R"({"updateQuests":{")" + quest + R"(":{"level":1}},"mainQuestIdx":5})"));
    EXPECT_EQ(Player().GetQuestLevel(quest), 1);
    EXPECT_NE(Record().mainQuestIdx, 5);

    int resets = 0;
    Player().eventChangePackageSkill.Add(&Player(), [&] { ++resets; });
    // Each pack counts as bought once, so the first push has something to reset. The second finds
    // nothing left and must not raise the event again.
    for (const ShopCsvData* pack : ShopCsvData::categoryListDict.at(ShopCsvData::Category::dia))
        Record().myQuests[pack->productId].count = 1;
    Push("resetShopDia");
    Push("resetShopDia");
    EXPECT_EQ(resets, 1);
}

TEST_F(Changes, ChatLinesOfPlayersLoseTheirTagsAndOneBadRecordCostsOnlyItself) {
    ChatStore& store = *ChatStore::instance;
    // Taking <b> out of "<<b>b>Owls" once leaves "<b>Owls", so the stripping has to go on until no
    // tag is left. Of the message's tags the leading colour and its end survive. The records b and
    // c are malformed and are dropped alone.
    store.OnValueChanged(ChatType::guild, Json::Parse(R"({
        "a":{"userNickName":"<size=90>Pip","guildName":"<<b>b>Owls","time":3,
             "message":"<color=#ACFFA0></color><size=90>hi</color>"},
        "b":7, "c":{"message":{}, "time":1}})"));
    store.OnValueChanged(ChatType::system,
                         Json::Parse(R"({"a":{"userNickName":"","message":"<b>news","time":2}})"));
    std::vector<std::string> lines;
    for (const Chat& chat : store.chats[int(ChatType::all)])
        lines.push_back(chat.guildName + "|" + chat.userNickName + "|" + chat.message);
    // The news came second but has the time 2, before Pip's 3, so lines are ordered by time and
    // not by arrival. A system line keeps its tags.
    EXPECT_THAT(lines, ElementsAre("||<b>news", "Owls|Pip|<color=#ACFFA0>hi</color>"));
}
