/*
 * Collects changed values of the player's game and sends them to the server in batches. The
 * setters put each value under its key in a dictionary of its type, OnLateFrame counts down to the
 * next save, and SaveToServer has TakeBody empty the dictionaries into one request. The reply
 * brings back the server's dates, and a failed save asks for a restart. A body handed to SaveAgain
 * leads the next request. Wiping the preferences also happens here, because a save may have to go
 * out first.
 */
#include "net/GameSaveDataManager.h"

#include <algorithm>

#include "data/GameConst.h"
#include "data/text/BigDouble.h"
#include "data/text/LocalizeManager.h"
#include "engine/base/Log.h"
#include "engine/base/ProgramLoad.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/res/Preferences.h"
#include "net/HttpNetworkManager.h"
#include "net/requests/ReplySections.h"
#include "player/ServerAccounts.h"
#include "player/User.h"

REGISTER_COMPONENT(GameSaveDataManager)

namespace {
// nextFrame is above 0, so it counts as a running timer, yet shorter than a frame, so it runs out
// at the next OnLateFrame: 0.0001 less a delta of 0.016 is below 0.
constexpr float quietPeriod = 8, nextFrame = 0.0001f;

bool HasGameStarted() { return User::instance && User::instance->started; }

// A port calls the manager of whichever scene is open, or nobody.
template <class... Args>
auto Through(void (GameSaveDataManager::*method)(Args...)) {
    return [method](Args... args) {
        if (GameSaveDataManager* manager = GameSaveDataManager::instance)
            (manager->*method)(args...);
    };
}

void FillSavePort() {
    using Manager = GameSaveDataManager;
    SavePort::setInt = Through(&Manager::SetInt);
    SavePort::setLong = Through(&Manager::SetLong);
    SavePort::setDouble = Through(&Manager::SetDouble);
    SavePort::setString = Through(&Manager::SetString);
    SavePort::setDateTime = Through(&Manager::SetDateTime);
    // With both arguments false this wipes only: no save, no ServerAccounts::Forget, and no
    // agreements written back.
    SavePort::deleteAccountPreferences = [wipe = Through(&Manager::DeleteAll)] {
        wipe(false, false);
    };
    SavePort::setRemainSaveTime = Through(&Manager::SetRemainSaveTime);
    SavePort::saveNow = [save = Through(&Manager::SaveToServerNow)] { save(false); };
    SavePort::hasString = [](Manager::Key key) {
        return Manager::instance && Manager::instance->HasString(key);
    };
}
const AtProgramLoad port(100, FillSavePort);

void FailSave(const char* detail, const std::string& error) {
    HttpNetworkManager::instance->SetNeedRestart(LocalizeManager::GetString("데이터저장"),
                                                 LocalizeManager::GetString(detail), error);
}

void OnSaved(const Json& reply) {
    if (!GetFieldBool(reply, "success")) {
        FailSave("실패", GetFieldString(reply, "failReason"));
        return;
    }
    UserInfo& info = *User::instance->userInfo;
    info.savedDateTime = ReplySections::ReadDate(reply["savedDateTime"]);
    // These two dates are replaced only if the reply names them; otherwise the old ones stand.
    if (const Json* date = reply.Find("savedCombatDateTime"))
        info.savedCombatDateTime = ReplySections::ReadDate(*date);
    if (const Json* date = reply.Find("adventureRewardTime"))
        info.adventureRewardTime = ReplySections::ReadDate(*date);
}

void OnSaveError(const std::string& error) {
    Log::Error(error);
    FailSave("예외", error);
}

// Wipes the preferences but for what belongs to the device or the sign-in. What is to stay is read
// into locals first and written back afterwards, so a new key to keep needs both halves. The sound
// and music levels are written even if they were never set, as 1.
void DeleteAllButTheDevices() {
    float sound = Preferences::GetFloat("__sound__", 1),
          music = Preferences::GetFloat("__music__", 1);
    // FirebaseManager takes a missing key for the first start, and may then drop the stored
    // profile that is kept here. So the key's presence is carried over, not just its number.
    bool launched = Preferences::HasKey("__appLaunched__");
    int launches = Preferences::GetInt("__appLaunched__");
    std::vector<std::pair<const char*, std::string>> texts;
    if (!Preferences::GetString("_FBUser_UserId").empty())
        for (const char* key :
             {"_FBUser_DisplayName", "_FBUser_Email", "_FBUser_ProviderId", "_FBUser_UserId"})
            texts.emplace_back(key, Preferences::GetString(key));
    for (const char* key :
         {"__fcm_token__", "__serverId__", "__paidBy__", "__deletedMessages__",
          ServerAccounts::serverInUse, ServerAccounts::elsewhere, ServerAccounts::givenUp})
        if (!Preferences::GetString(key).empty())
            texts.emplace_back(key, Preferences::GetString(key));

    Preferences::DeleteAll();
    Preferences::SetFloat("__sound__", sound);
    Preferences::SetFloat("__music__", music);
    for (const auto& [key, text] : texts)
        Preferences::SetString(key, text);
    if (launched)
        Preferences::SetInt("__appLaunched__", launches);
}
}  // namespace

void GameSaveDataManager::OnCreated() {
    instance = this;
    AppEvents::eventPause.Add(this, &GameSaveDataManager::OnApplicationPause);
    AppEvents::eventQuit.Add(this, &GameSaveDataManager::OnApplicationWantsToQuit);
}

// Once the network is finished, or with the test character, the setters drop their values instead
// of storing them. Without a network manager values are still collected.
bool GameSaveDataManager::IsSaving() {
    HttpNetworkManager* network = HttpNetworkManager::instance;
    return !GameConst::cheatUseTestChar && !(network && network->isFinishedNetwork);
}

void GameSaveDataManager::SetInt(Key key, int value) {
    if (!IsSaving())
        return;
    intDictForServer[key] = value;
    // A change of this value does not wait for the quiet period but goes out, with all else that
    // is waiting, in the next OnLateFrame.
    if (key == "dia")
        remainServerSaveTime = nextFrame;
}

void GameSaveDataManager::SetLong(Key key, int64_t value) {
    if (IsSaving())
        longDictForServer[key] = value;
}

void GameSaveDataManager::SetFloat(Key key, float value) {
    if (IsSaving())
        floatDictForServer[key] = value;
}

void GameSaveDataManager::SetString(Key key, const std::string& value) {
    if (!IsSaving())
        return;
    // One item can wait under several keys; the server must read its latest state last.
    stringDictForServer.erase(key);
    stringDictForServer.Add(key, value);
}

void GameSaveDataManager::SetDouble(Key key, double value) {
    if (IsSaving())
        doubleDictForServer[key] = value;
}

void GameSaveDataManager::SetBigDouble(Key key, const BigDouble& value) {
    // Written as text, mantissa and exponent apart: 1.5 and 12 become "1.5e12".
    if (IsSaving())
        bigDoubleDictForServer[key] =
            Json(value.Mantissa()).Text() + "e" + std::to_string(value.Exponent());
}

// Sends a mark of 1 and no time. The key "shop" waits as "dateTime_shop", and asking again before
// the save changes nothing.
void GameSaveDataManager::SetDateTime(Key key) {
    if (!IsSaving() || dateDictForServer.contains("dateTime_" + key))
        return;
    dateDictForServer.Add("dateTime_" + key, 1);
    remainServerSaveTime = nextFrame;
}

// Can only bring a running save forward: with 8 left, asking for 3 gives 3; with 2 left it stays
// 2. At 0 no timer runs, and the given time starts one.
void GameSaveDataManager::SetRemainSaveTime(float time) {
    remainServerSaveTime = remainServerSaveTime == 0 ? time : std::min(remainServerSaveTime, time);
}

bool GameSaveDataManager::CheckSaveDataForServer() const {
    return !(unanswered.empty() && dateDictForServer.empty() && intDictForServer.empty() &&
             longDictForServer.empty() && floatDictForServer.empty() &&
             stringDictForServer.empty() && doubleDictForServer.empty() &&
             bigDoubleDictForServer.empty());
}

// Does one of three things in a frame: counts down to a save, starts the countdown if values are
// waiting without one, or, with nothing to save, counts down to the check for events and notices.
// Later changes do not restart a running countdown, so steady changes cannot put a save off.
void GameSaveDataManager::OnLateFrame() {
    if (remainServerSaveTime > 0) {
        remainServerSaveTime -= Clock::RealDelta();
        if (remainServerSaveTime <= 0)
            SaveToServer(false);
    } else if (CheckSaveDataForServer()) {
        if (remainServerSaveTime == 0)
            remainServerSaveTime = quietPeriod;
    } else if (remainCheckEventAndNotice > 0 && !User::instance->IsResting()) {
        remainCheckEventAndNotice -= Clock::RealDelta();
        if (remainCheckEventAndNotice <= 0) {
            remainCheckEventAndNotice = GameConst::CheckEventAndNoticeTime;
            User::instance->CheckEventAndNotice("GameSaveManager");
        }
    }
}

Json GameSaveDataManager::TakeBody() {
    User::Powers powers = User::instance->GetCharacterPowers();
    // The body that got no answer goes first, so that newer values under the same keys come after
    // it.
    Json::Fields body = std::exchange(unanswered, {});
    body.insert(body.end(), {{"savedDateTime", 1},
                             {"savedCombatDateTime", 1},
                             {"powerAll", powers.all},
                             {"power5", powers.best5},
                             {"power1", powers.best1}});
    UserInfo& info = *User::instance->userInfo;
    // Queues a power only if it differs from the one queued last. With 100 saved and 120 now, 120
    // is queued and noted, and the next save skips it. This must come before the loop below, which
    // empties the dictionaries into this body.
    for (auto [key, power, saved] : {std::tuple{"powerAll", info.powerAll, &info.powerAllSaved},
                                     {"power5", info.power5, &info.power5Saved},
                                     {"power1", info.power1, &info.power1Saved}})
        if (std::exchange(*saved, power) != power)
            SetDouble(key, power);

    for (Pending* pending :
         {&dateDictForServer, &intDictForServer, &longDictForServer, &floatDictForServer,
          &stringDictForServer, &doubleDictForServer, &bigDoubleDictForServer}) {
        for (auto& [key, value] : *pending)
            body.push_back({key, std::move(value)});
        // From here the values exist only in the body. If the request is lost, SaveAgain is the
        // way to bring them back.
        pending->clear();
    }
    return Json::FromFields(std::move(body));
}

void GameSaveDataManager::SaveToClient() { Preferences::Save(); }

void GameSaveDataManager::SaveToServer(bool logout) {
    if (!User::staticUserInfo)
        return;
    // Both timers are reset even if nothing is sent below, so each call also puts the check for
    // events and notices off by its full time.
    remainServerSaveTime = 0;
    remainCheckEventAndNotice = GameConst::CheckEventAndNoticeTime;
    HttpNetworkManager* network = HttpNetworkManager::instance;
    if (!network || !IsSaving() || !CheckSaveDataForServer())
        return;
    // TakeBody empties what was waiting, so it is called only after the tests above have passed.
    Promise saved = network->ReqInfoOrLast("/saveGameData", TakeBody(), false, logout);
    // At a logout the reply is not handled, so neither the dates nor a failure reach the code
    // above.
    if (!logout)
        saved.ThenAlways(OnSaved).CatchAlways(OnSaveError);
    network->SendReservedLogs(logout);
    network->SendSummonHistories(logout);
}

// Takes back a body that got no answer. CheckSaveDataForServer counts it as waiting, so
// OnLateFrame starts a new countdown by itself.
void GameSaveDataManager::SaveAgain(const Json& body) {
    const Json::Fields& fields = body.GetFields();
    unanswered.insert(unanswered.end(), fields.begin(), fields.end());
    if (!body.Has("mails"))
        return;
    // Each save names only the mails that were claimed since the one before.
    Json::List claimed = Json::Parse(body["mails"].AsText()).Items();
    // Joins both lists, older claims first: [3] in the body and [5] waiting become [3,5]. The
    // joined text follows the old entry in the next body. If none was waiting, the lookup adds an
    // empty entry, which is not text and is then filled.
    Json& pending = stringDictForServer["mails"];
    if (pending.IsText())
        std::ranges::copy(Json::Parse(pending.AsText()).Items(), std::back_inserter(claimed));
    pending = Json(std::move(claimed)).Text();
}

void GameSaveDataManager::SaveToServerNow(bool logout) {
    SaveToClient();
    SaveToServer(logout);
}

void GameSaveDataManager::DeleteAll(bool saveAndNeedRestart, bool reserveAgree) {
    // Decided once at the start, as it governs both the save before the wipe and the agreements
    // after it.
    bool saves = saveAndNeedRestart && HasGameStarted();
    if (saves)
        SaveToServerNow(false);
    if (saveAndNeedRestart)
        ServerAccounts::Forget();
    DeleteAllButTheDevices();
    if (!saves || !reserveAgree)
        return;
    const UserInfo& info = *User::instance->userInfo;
    // Written back from the user's data after the wipe, and only where the answer was 1; otherwise
    // the key stays missing.
    for (auto [key, agreed] : {std::pair{"__adPushAgree__", info.adPushAgree},
                               {"__nightPushAgree__", info.nightPushAgree},
                               {"__gdprAgree__", info.gdprAgree}})
        if (agreed == 1)
            Preferences::SetInt(key, 1);
}

void GameSaveDataManager::OnApplicationPause(bool paused) {
    if (!paused)
        return;
    // A paused app may be ended by the system without further notice, so nothing waits for the
    // countdown. The preferences are saved even before a game has started.
    if (HasGameStarted())
        SaveToServer(false);
    SaveToClient();
}

void GameSaveDataManager::OnApplicationWantsToQuit() {
    // Before a game has started there is nothing to stop, and the app simply quits.
    if (HasGameStarted())
        HttpNetworkManager::instance->StopGame(true, true, false);
}
