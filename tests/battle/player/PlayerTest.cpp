/*
 * Checks the player's record and the User component that holds it, without the larger fixture of
 * the neighbouring tests. The fixture puts a bare User into a scene and replaces the ports for
 * logging and saving, so that each test can see what leaves the record. The tests cover spending
 * gems, reading a record from JSON and writing it back, teams, announced numbers and the end of
 * the instance.
 */
#include <gtest/gtest.h>

#include "core/io/FJson.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "player/User.h"

namespace {
class Player : public testing::Test {
protected:
    Player() {
        // The loop is shared by the tests of a program, so each one starts it afresh before
        // creating the scene.
        Loop::Restart();
        SceneObject::Create("User").AddComponent<User>();
        SavePort::log = [this](const UserLogRow& row) { logged.push_back(row); };
        SavePort::setInt = [this](const std::string& key, int value) { saved[key] = value; };
    }
    ~Player() override {
        // The ports are static and outlive this object, while the recorders hold a pointer to it.
        // Without this step, a save in a later test would write into a fixture that is gone.
        SavePort::log = [](const UserLogRow&) {};
        SavePort::setInt = [](const std::string&, int) {};
        Scenes::Clear();
    }
    std::vector<UserLogRow> logged;
    std::map<std::string, int> saved;
};
}  // namespace

TEST_F(Player, FreeGemsGoFirst) {
    struct Case {
        int dia, cashDia, price, diaLeft, cashLeft, rows;
    };
    // Free gems are dia, bought ones cashDia. A price of 30 takes the 10 free ones and 20 of the
    // 50 bought, with a log row for each purse. A price of 10 is met exactly by the free ones, and
    // a purse that gives nothing gets no row.
    for (auto [dia, cashDia, price, diaLeft, cashLeft, rows] : std::initializer_list<Case>{
             {10, 50, 30, 0, 30, 2}, {10, 50, 10, 0, 50, 1}, {0, 50, 5, 0, 45, 1}}) {
        UserInfo& info = *User::instance->userInfo;
        info.dia = dia;
        info.cashDia = cashDia;
        // Each case counts its own rows; the checks after the loop then see only those of the last
        // case.
        logged.clear();
        UserLogRow row;
        row.eventName = "summon";
        info.SubtractDia(price, row);
        EXPECT_EQ(info.dia, diaLeft);
        EXPECT_EQ(info.cashDia, cashLeft);
        ASSERT_EQ(int(logged.size()), rows);
        EXPECT_EQ(logged[0].eventName, "summon");
        // "allDia" is no field of its own but the sum of both purses.
        EXPECT_EQ(info.GetIntValue("allDia"), diaLeft + cashLeft);
    }
    EXPECT_EQ(logged[0].resourceDelta, -5);
    EXPECT_EQ(saved["cashDia"], 45);
}

TEST_F(Player, ARecordComesBackFromItsText) {
    // The gold is 2^53 + 1, the first whole number that a double cannot hold, so it must be read
    // as an integer. The field "unknown" has to be skipped without an error.
    auto info = FJson::Deserialize<UserInfo>(R"({
        "userNickName": "Tobi", "gold": 9007199254740993, "unknown": {},
        "myCharacters": [{"characterIdx": 5, "uniqueId": "ArcherR", "level": 12,
                          "abilities": {"a1": 1.1}}],
        "equipments": [{"uniqueId": "sword", "count": 1, "modifies": [0.5]}],
        "teamCharacters": {"chapter": ["ArcherR", null, null, null, null]},
        "myUpgrades": {"attack": {"level": 3}},
        "serverEventDict": {"dice": {"num": 4}},
        "lastAttendanceDate": "2026-01-05 12:00:00"})");
    EXPECT_EQ(info.gold, 9007199254740993);
    EXPECT_EQ(info.myCharacters.at(0)->abilities.at("a1"), 1.1);
    // An empty place is null in the text and an empty string in the record.
    EXPECT_EQ(info.GetTeamCharacters("chapter").at(1), "");
    EXPECT_EQ(info.GetUpgrade("attack"), 3);
    EXPECT_EQ(info.serverEventDict.at(ServerEventType::dice).num, 4);
    EXPECT_EQ(info.lastAttendanceDate, DateTimeOffset(2026, 1, 5, 12));
    std::string text = FJson::Serialize(info);
    // The text is compared after a second reading, so a field that is written but not read back
    // the same would show here.
    EXPECT_EQ(FJson::Serialize(FJson::Deserialize<UserInfo>(text)), text);
}

TEST_F(Player, TeamsBeginWithTheMainOne) {
    UserInfo& info = *User::instance->userInfo;
    // A team that does not exist yet starts as a copy of the chapter's, which is itself created
    // with the first hero if needed.
    EXPECT_EQ(info.GetTeamCharacters("boss"), (UserInfo::Team{"ArcherR", "", "", "", ""}));
    EXPECT_TRUE(info.teamCharacters.contains("chapter"));
    info.teamCharacters["chapter"][0] = "WitchR";
    // The boss team was stored when first asked for, so later changes to the main team do not
    // reach it.
    EXPECT_EQ(info.GetTeamCharacters("boss")[0], "ArcherR");
}

TEST_F(Player, NumbersAreAnnouncedByNameAndSavedWhenAsked) {
    std::string heard;
    User& user = *User::instance;
    user.EventUpdateUserInfoInt.Add(&user, [&](const std::string& name, int value) {
        heard += name + std::to_string(value) + " ";
    });
    // Listeners hear the number either way; the last argument only decides whether it is also
    // saved.
    user.InvokeEventUpdateUserInfoInt("dia", 5, false);
    EXPECT_TRUE(saved.empty());
    user.InvokeEventUpdateUserInfoInt("dia", 6, true);
    EXPECT_EQ(saved["dia"], 6);
    EXPECT_EQ(heard, "dia5 dia6 ");
}

TEST_F(Player, TheInstanceGoesWithItsScene) {
    User::instance->object->Destroy();
    EXPECT_FALSE(User::instance);
    // Callers may ask for the bonus with no player in the scene. They get the neutral factor 1 and
    // the missing instance is not touched.
    EXPECT_EQ(User::MonsterBonusOf("Goblin"), 1);
}

TEST(CharacterInfo, StarsAtTheStartFollowTheRank) {
    CharacterCsvData row;
    // Ranks 0 to 4 begin with one star more than their number, here checked at 0, 1 and 4. Rank 5
    // does not continue the row but begins at 1.
    for (auto [rank, grade] : {std::pair{0, 1}, {1, 2}, {4, 5}, {5, 1}}) {
        row.rank = Rank(rank);
        EXPECT_EQ(CharacterInfo::GetBaseGrade(row), grade);
    }
}
