#include "app/RecordStates.h"

#include <ranges>
#include <stdexcept>

#include "app/HandMadeRequests.h"
#include "core/io/FJson.h"
#include "engine/app/PlayedSession.h"
#include "engine/loop/SimulatedDate.h"
#include "engine/res/Preferences.h"
#include "player/User.h"

namespace {
// A field of an object; of a list, the item at a place or the first with that "uniqueId".
Json Step(const Json& from, const std::string& name) {
    if (name == "size")
        return from.Count();
    if (!from.IsArray())
        return from[name];
    for (size_t i = 0; i < from.Count(); ++i)
        if (name == std::to_string(i) || name == GetFieldString(from[i], "uniqueId"))
            return from[i];
    return {};
}

std::string Read(const UserInfo& record, const std::string& path) {
    Json value = FJson::Write(record);
    if (!value.Has(path.substr(0, path.find('.'))))
        throw std::runtime_error("the player's record has no \"" + path + "\"");
    for (auto name : std::views::split(path, '.'))
        value = Step(value, std::string(name.begin(), name.end()));
    return value.IsText() ? value.AsText() : value.Text();
}

UserInfo SavedRecord() {
    Json reply = HandMadeRequests::Ask("/getRecord");
    if (!reply.Has("userInfo"))
        throw std::runtime_error("the server does not show its record: " +
                                 GetFieldString(reply, "failReason"));
    UserInfo record;
    FJson::Read(reply["userInfo"], record);
    return record;
}

void TakeOverWhatIsNeverSaved(const UserInfo& game, UserInfo& server) {
    // The server keeps no token in the clear, and works this date out whenever it is asked.
    server.httpToken = game.httpToken;
    server.savedCombatDateTime = game.savedCombatDateTime;
    // The game reads these at the login only, and then works with maps made of the lists.
    server.firebaseId = game.firebaseId;
    server.serverEventDict = game.serverEventDict;
    // A consent that was given since then may still be on its way.
    if (Preferences::HasKey("__gdprAgree__"))
        server.gdprAgree = game.gdprAgree;
    // The server no longer names a gift that was paid; the game shows it until its hours are over.
    server.hotTimes = game.hotTimes;
    // A clock that ran ahead has been put right: the server has pulled its dates back too, without
    // a word, or the game would begin that day anew.
    for (auto date : {&UserInfo::createdDate, &UserInfo::lastAttendanceDate,
                      &UserInfo::lastAttendanceClientDate, &UserInfo::lastVillageRewardDate,
                      &UserInfo::lastRewardAdTime, &UserInfo::lastGetHotTime})
        if (SimulatedDate::isPutBack)
            server.*date = std::max(server.*date, game.*date);
    // Until its next login the game shows the blocked under the names that they had; the server may
    // know newer ones.
    for (const ChatBlockInfo& block : std::exchange(server.chatBlocks, game.chatBlocks)) {
        auto shown = game.chatBlockUsers.find(block.blockUserIdx);
        server.chatBlockUsers[block.blockUserIdx] =
            shown != game.chatBlockUsers.end() ? shown->second : block.userNickName;
    }
    if (server.currentChapterNum == 0)
        server.currentChapterNum = 10100;
    // A mode's team is a copy of the main one until the player changes it.
    for (const auto& [mode, team] : game.teamCharacters)
        if (!server.teamCharacters.contains(mode))
            server.teamCharacters[mode] = team;
    // The game learns an item's number at the next login.
    for (size_t i = 0; i < std::min(game.equipments.size(), server.equipments.size()); ++i)
        server.equipments[i]->idx = game.equipments[i]->idx;
}

// A team is the same with and without its empty places at the end.
size_t Length(const Json& list) {
    size_t length = list.Count();
    while (length > 0 && list[length - 1].IsText() && list[length - 1].AsText().empty())
        --length;
    return length;
}

void Compare(const std::string& path, const Json& game, const Json& server, std::string& found) {
    if (game == server)
        return;
    if (game.IsObject() && server.IsObject()) {
        for (const auto& [name, value] : game.GetFields())
            Compare(path + "." + name, value, server[name], found);
        for (const auto& [name, value] : server.GetFields())
            if (!game.Has(name))
                Compare(path + "." + name, {}, value, found);
    } else if (game.IsArray() && server.IsArray() && Length(game) == Length(server)) {
        for (size_t i = 0; i < Length(game); ++i)
            Compare(path + "." + std::to_string(i), game[i], server[i], found);
    } else {
        found += "\n" + path + " is " + game.Text() + ", the server has " + server.Text();
    }
}
}  // namespace

std::string RecordStates::Differences() {
    const UserInfo& game = *User::instance->userInfo;
    UserInfo server = SavedRecord();
    TakeOverWhatIsNeverSaved(game, server);
    std::string found;
    Compare("user", FJson::Write(game), FJson::Write(server), found);
    return found;
}

void RecordStates::Offer() {
    PlayedSession::OfferFamily(
        "user", [](const std::string& path) { return Read(*User::instance->userInfo, path); });
    PlayedSession::OfferFamily("saved",
                               [](const std::string& path) { return Read(SavedRecord(), path); });
}
