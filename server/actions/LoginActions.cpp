#include <algorithm>

#include "engine/base/Log.h"
#include "engine/text/Utf.h"
#include "server/actions/Accounts.h"
#include "server/actions/Action.h"
#include "server/base/Input.h"
#include "server/rules/Access.h"
#include "server/rules/GameTables.h"
#include "server/store/Players.h"
#include "server/world/World.h"

namespace server {
namespace {
constexpr size_t keyTriesAMinute = 5;

bool HoldsKey(const Call& call, const Player& player, const Json& account) {
    return SameSecret(account["loginKey"].AsText(),
                      call.secrets.LoginKey(player.userIdx, player.loginKeyNum));
}

// An account whose days of grace are over lies in the database until that is certain. Its owner can
// still take the removal back until then, but not under the European rules.
bool IsGone(const Player& player, Time now) {
    return player.IsLeaving() && player.dropAt <= now && player.Counter("gdprAgree") == 1;
}

void Link(Call& call, Player& player) {
    const std::string& firebaseId = call.Text("firebaseId");
    Require(!firebaseId.empty() && firebaseId.size() <= 128, reasons::bad);
    auto owner = players::FindByFirebaseId(call.db, firebaseId);
    if (owner && IsGone(*owner, call.now)) {
        owner->firebaseId.clear();
        players::Save(call.db, *std::exchange(owner, std::nullopt));
    }
    Require(!owner || owner->userIdx == player.userIdx, reasons::linked);
    player.firebaseId = firebaseId;
    player.loginType = call.Text("loginType") == "AppleId" ? "AppleId" : "GoogleId";
}

std::optional<Player> FindSignedIn(const Call& call) {
    auto player = players::FindByFirebaseId(call.db, call.Text("firebaseId"));
    return player && IsGone(*player, call.now) ? std::nullopt : player;
}

// The clock alone takes no character: while the account is here, its game offers the way back,
// though the clock says that the days of grace are over. It goes no later for that, or who tries
// every day to begin anew with the same sign-in never could.
void ShowALastDay(Player& player, Time now) {
    if (player.IsLeaving() && accounts::EndOfGrace(player, player.removeAccountTime) <= now)
        player.removeAccountTime = now - (accounts::DaysOfGrace(player) - 1) * day;
}

// The accounts that the game had here before this one, the latest first. They are back when an old
// copy of the database has been replaced by the newer one.
std::optional<Player> FormerAccount(const Call& call) {
    constexpr size_t most = 8;
    const Json::List& former = call.body["formerAccounts"].Items();
    for (const Json& account : std::span(former).first(std::min(former.size(), most)))
        if (auto player = players::FindByUserId(call.db, account["userId"].AsText());
            player && !IsGone(*player, call.now) && HoldsKey(call, *player, account))
            return player;
    return std::nullopt;
}

// An id that has never been seen here counts as none: the server's data may have been deleted.
std::optional<Player> KnownAccount(Call& call) {
    if (auto player = players::FindByUserId(call.db, call.Text("userId"))) {
        Require(HoldsKey(call, *player, call.body), reasons::loginBad);
        if (!IsGone(*player, call.now))
            return player;
    }
    if (auto player = FindSignedIn(call))
        return player;
    return FormerAccount(call);
}

// The player has given a guest's game up. Nobody could ever come back to it, and a guild would keep
// it as its master.
void RemoveGivenUpGuest(Call& call) {
    const Json& account = call.body["givenUpGuest"];
    auto guest = players::FindByUserId(call.db, account["userId"].AsText());
    if (guest && guest->userIdx != call.player.userIdx && guest->firebaseId.empty() &&
        HoldsKey(call, *guest, account))
        accounts::Remove(call, guest->userIdx);
}

// A chapter has become shorter, or settings of earlier versions put a newcomer on a stage that
// doesn't exist. What was cleared before it stays cleared, and nobody lands beyond that.
void LeaveUnknownStages(Player& player) {
    for (auto& [counter, number] : player.counters)
        if (!IsPossible(counter, number))
            number = LastStageBefore(std::min(number, player.Counter("clearedChapterNum") + 1));
}

// Returns the token of the new session; the old one is over.
std::string BeginSession(Call& call) {
    Player& player = call.player;
    std::string token = RandomHex(16);
    player.tokenHash = Sha256Hex(token);
    player.loggedOut = false;
    player.actHash.clear();
    player.sentAwayBy.clear();
    player.payments.clear();
    player.newestRequest = call.number;
    player.requestsBefore = player.overtakenAfter = player.leftWith = 0;
    player.awayAnswered = 0;
    player.answeredAttendance = never;
    call.Push(player.userIdx, "duplicateConnect");
    call.outbox.dismissed.push_back(player.userIdx);
    return token;
}

void NewLogin(Call& call) {
    world::MakeFor(call, call.Text("language"));
    std::optional<Player> known = KnownAccount(call);
    Player& player = call.player = known ? *known : accounts::Create(call);
    accounts::TakeLanguage(player, call.body);
    if (auto barrier = Barrier(call.db, call.settings, player, call.now, Bans::lasting))
        throw *barrier;
    if (!known && !call.Text("userId").empty() &&
        !players::FindByUserId(call.db, call.Text("userId")))
        Log::Warning("A game's account is not in the database, and it begins anew as player " +
                     std::to_string(player.userIdx) + ": is server.db an old copy?");
    if (!known && !call.Text("firebaseId").empty())
        Link(call, player);
    RemoveGivenUpGuest(call);
    if (known && !player.IsLeaving())
        player.dropAt = 0;
    LeaveUnknownStages(player);
    accounts::TakeConsents(player, call.body);
    accounts::RenewGemBonus(call, player);
    accounts::NoteRequest(player, call.now);
    call.PossessionsOf(player).RaiseStars();
    accounts::PullBackStamps(player, call.now);
    ShowALastDay(player, call.now);

    Json record = accounts::UserInfo(call, player).Set("httpToken", BeginSession(call));
    for (const char* list : {"serverEvents", "hotTimes", "notices"})
        call.session.told[list] = record[list].Text();
    call.session.maintenanceTold = Session::noMaintenance;
    call.session.eventsOf = call.now;
    call.session.remoteConfigTold = call.settings.remoteConfig.Text();
    call.reply = Json::Object({{"serverId", player.language == "KO" ? serverId : globalServerId},
                               {"first", !known},
                               {"pvpNum", 1},
                               {"remoteConfig", call.settings.remoteConfig}});
    call.reply.Set("userInfo", std::move(record));
}

// By it a game knows which of its accounts is here, whatever the address. It is drawn once, and
// goes where the database goes.
void GetServerIdentity(Call& call) {
    constexpr std::string_view fact = "identity";
    if (facts::Get(call.db, fact) == 0)
        facts::Set(call.db, fact, std::stoll(RandomHex(7), nullptr, 16) + 1);
    call.reply.Set("identity", std::to_string(facts::Get(call.db, fact)));
}

void TellKeys(Call& call, const Player& player) {
    call.reply.Set("userId", player.userId)
        .Set("userIdx", player.userIdx)
        .Set("loginKey", call.secrets.LoginKey(player.userIdx, player.loginKeyNum))
        .Set("userNickName", player.name);
}

// The server never learns the name and the address behind a sign-in.
void TellSignIn(Call& call, const Player& player) {
    const char* provider = player.loginType == "AppleId" ? "apple.com" : "google.com";
    call.reply.Set("firebaseId", player.firebaseId)
        .Set("_FBUser_DisplayName", "")
        .Set("_FBUser_Email", "")
        .Set("_FBUser_ProviderId", player.firebaseId.empty() ? "" : provider)
        .Set("_FBUser_UserId", player.firebaseId)
        .Set("userNickName", player.name);
}

// The id is its own proof: the sign-in service draws it and tells it to nobody else.
void CheckFirebaseId(Call& call) {
    auto player = FindSignedIn(call);
    call.reply.Set("accountExist", player.has_value());
    if (player)
        TellKeys(call, *player);
}

void GetFirebaseUser(Call& call) {
    auto player = players::FindByUserId(call.db, call.Text("userId"));
    bool exists = player && HoldsKey(call, *player, call.body) && !player->firebaseId.empty();
    call.reply.Set("accountExist", exists);
    if (exists)
        TellSignIn(call, *player);
}

void LinkFromSettings(Call& call) { Link(call, call.player); }

void LinkFromTitle(Call& call) {
    auto player = players::FindByUserId(call.db, call.Text("userId"));
    Require(player && HoldsKey(call, *player, call.body), reasons::loginBad);
    Link(call, *player);
    players::Save(call.db, *player);
}

void GetAuthKey(Call& call) {
    // Drawn, not counted: an old copy of the database may have given the same numbers to others.
    call.player.authKeyNum = DrawNumber();
    std::string key = call.secrets.AuthKey(call.player.userIdx, call.player.authKeyNum);
    call.player.authKeyHash = Sha256Hex(key);
    call.reply.Set("authKey", key);
}

void LoadData(Call& call) {
    std::vector<Time>& tries = call.session.keyTries;
    std::erase_if(tries, [&](Time time) { return time + minute <= call.now || time > call.now; });
    Require(tries.size() < keyTriesAMinute, reasons::tooEarly);
    tries.push_back(call.now);
    std::string key = ToUpper(Trimmed(CutUtf16(call.Text("authKey"), 64)));
    auto player = players::FindByAuthKeyHash(call.db, Sha256Hex(key));
    Require(player.has_value(), reasons::keyBad);
    TellKeys(call, *player);
    TellSignIn(call, *player);
}

// The token stays good until the next login: the last requests may overtake one another.
void Logout(Call& call) { call.player.loggedOut = true; }

// It may come after the session's end; holding the push token is enough to have it dropped.
void RemoveFcmToken(Call& call) {
    auto player = players::Find(call.db, call.Int("userIdx"));
    if (player && SameSecret(player->fcmToken, call.Text("fcm_token"))) {
        player->fcmToken.clear();
        players::Save(call.db, *player);
    }
}

using enum Action::Kind;
constexpr Action actions[] = {{"/getServerIdentity", GetServerIdentity, greeting},
                              {"/newLogin", NewLogin, anonymous},
                              {"/checkFirebaseId", CheckFirebaseId, anonymous},
                              {"/getFirebaseUser", GetFirebaseUser, anonymous},
                              {"/linkFirebaseIdTitle", LinkFromTitle, anonymous},
                              {"/removeFCMToken", RemoveFcmToken, anonymous},
                              {"/linkFirebaseIdSetting", LinkFromSettings},
                              {"/getAuthKey", GetAuthKey},
                              {"/loadData", LoadData},
                              {"/logout", Logout, essential}};
}  // namespace

Actions LoginActions() { return actions; }

}  // namespace server
