// From the title's start button to a loaded record.

#include "battle/stage/StageView.h"
#include "core/async/DelayCall.h"
#include "core/io/FJson.h"
#include "core/log/Trace.h"
#include "data/ClientVersion.h"
#include "data/tables/ShopCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/platform/DeviceClock.h"
#include "engine/platform/SystemInfo.h"
#include "engine/res/Preferences.h"
#include "player/AccountPort.h"
#include "player/RequestPort.h"
#include "player/ServerAccounts.h"
#include "player/User.h"

namespace {
// The title's popups leave the consents on the device until the server has them.
constexpr const char* consents[] = {"adPushAgree", "nightPushAgree", "gdprAgree"};

// Turns a bare field name into its device key, "userId" into "__userId__". Stored and Store go
// through here, so their callers pass the bare name, while direct Preferences calls in this code
// spell the underscores out. Both spellings have to lead to the same key.
std::string PreferenceOf(const std::string& field) { return "__" + field + "__"; }
std::string Stored(const std::string& field) { return Preferences::GetString(PreferenceOf(field)); }
void Store(const std::string& field, const std::string& value) {
    Preferences::SetString(PreferenceOf(field), value);
}

// Gathers the /newLogin request from the arguments, the device and the stored preferences. It
// isn't a pure read: the "__appLaunched__" mark changes on the way, so build a body only when it
// is going to be sent.
Json LoginBody(const std::string& userId, const std::string& loginKey,
               const std::string& firebaseId) {
    Json body = Json::Object({{"userId", userId}, {"firebaseId", firebaseId}});
    // A consent without a stored key is left out of the body, so the server can tell "not asked
    // yet" from a stored 0.
    for (const char* consent : consents)
        if (Preferences::HasKey(PreferenceOf(consent)))
            body.Set(consent, Preferences::GetInt(PreferenceOf(consent)));
    // The time of each consent lies under its name plus "Time", so "adPushAgree" is paired with
    // "__adPushAgreeTime__". It is sent as text, the consent itself as a number.
    for (const char* consent : consents)
        if (std::string time = consent + std::string("Time");
            Preferences::HasKey(PreferenceOf(time)))
            body.Set(time, Stored(time));
    body.Set("loginKey", loginKey);
    if (Json former = ServerAccounts::Former(); former.Count() > 0)
        body.Set("formerAccounts", std::move(former));
    if (Json guest = ServerAccounts::GivenUp(); !guest.IsNull())
        body.Set("givenUpGuest", std::move(guest));
    body.Set("version", ClientVersion::Text());
    body.Set("localIp", RequestPort::localIp());
    body.Set("deviceModel", SystemInfo::DeviceModel());
    body.Set("osVersion", SystemInfo::OperatingSystem());
    body.Set("loginType", AccountPort::loginType());
    body.Set("language", EnumName(LocalizeManager::type));
    if (Preferences::HasKey("__fcm_token__"))
        body.Set("fcm_token", Stored("fcm_token"));
    TimeSpan offset = DeviceClock::Now().Offset();
    body.Set("timeOffsetHours", offset.Hours());
    // Minutes go along only when they aren't zero, so a body without timeOffsetMinutes means zero
    // minutes.
    if (offset.Minutes() != 0)
        body.Set("timeOffsetMinutes", offset.Minutes());
    // The mark moves from 1 to 2 as soon as it is read, so the migration flag goes into one body
    // for each time the mark is set to 1.
    if (Preferences::GetInt("__appLaunched__") == 1) {
        Preferences::SetInt("__appLaunched__", 2);
        body.Set("migration", true);
    }
    return body;
}

// Runs only after /newLogin has succeeded. A refused or failed login leaves the consents on the
// device, and the next attempt sends them again.
void ForgetConsents() {
    for (const char* consent : consents) {
        Preferences::DeleteKey(PreferenceOf(consent));
        Preferences::DeleteKey(PreferenceOf(consent + std::string("Time")));
    }
    Preferences::Save();
}

// Only writes the trace. Raising eventStartGameFailed is left to the callers, so that a failure
// raises it once.
void LogLoginError(const std::string& error) {
    vn::traceError(LocalizeManager::GetString("로그인 에러입니다.") +
                   LocalizeManager::GetString("(연결이 원활하지 않습니다.)") + ": <color=#ff0000>" +
                   error + "</color>");
}

// The device belongs to this account from now on.
void AdoptNewAccount(const UserInfo& record) {
    // The list of former accounts is taken before deleteAccountPreferences and put back after it,
    // so the wipe can't lose it. The new keys are stored after the wipe for the same reason.
    Json former = ServerAccounts::FormerWithThis();
    SavePort::deleteAccountPreferences();
    ServerAccounts::KeepFormer(former);
    ServerAccounts::ForgetGivenUp();
    Store("userId", record.userId);
    Store("loginKey", record.loginKey);
    if (!record.firebaseId.empty())
        Store("firebaseId", record.firebaseId);
    AccountPort::restoreGlobalPrefs();
    Preferences::Save();
    AccountPort::cancelAllNotis();
    // The new keys are already saved here, so a failure of the tracking is traced and the login
    // goes on.
    try {
        AccountPort::trackNewAccount();
    } catch (const std::exception& error) {
        vn::traceError(error.what());
    }
}

void AdoptKnownAccount(const UserInfo& record) {
    ServerAccounts::Recognise(record.userId);
    ServerAccounts::ForgetGivenUp();
    // The same account needs no new keys. A record without a login key must not replace the stored
    // pair either, because LoadGame needs both userId and loginKey to find the account again.
    if (record.userId == Stored("userId") || record.loginKey.empty())
        return;
    // Runs while the preferences still hold the previous account's id and key, which the next two
    // lines overwrite.
    ServerAccounts::KeepFormer(ServerAccounts::FormerWithThis());
    Store("userId", record.userId);
    Store("loginKey", record.loginKey);
    Preferences::Save();
}
}  // namespace

// Each step of the login ends it in the same way when it is refused or fails.
void User::AskForLogin(const std::string& action, Json body, OnReply onSuccess) {
    bool isLogin = action == "/newLogin";
    // Captures by copy, because the reply may come after AskForLogin has returned and its
    // parameters are gone.
    auto onReply = [=, this](const Json& reply) {
        if (reply["success"].AsBool())
            return onSuccess(reply);
        // A maintenance has a notice of its own.
        if (const std::string& reason = reply["failReason"].AsText();
            isLogin && reason != "maintenance")
            StageView::eventToast({reason, 10});
        // Reached by every refusal, maintenance included. The toast above is for /newLogin alone;
        // the two lookups before it end with just this event.
        eventStartGameFailed();
    };
    auto onError = [this](const std::string& error) {
        LogLoginError(error);
        eventStartGameFailed();
    };
    Ask(action, std::move(body), onReply, onError, isLogin);
}

// Takes one of three ways, all ending in LoadGameInternal. A stored firebaseId asks which account
// belongs to it; a complete userId and loginKey ask for the linked firebase user; anything less,
// such as a userId without its key, logs in directly with what there is.
void User::LoadGame() {
    userInfo = std::make_shared<UserInfo>();
    std::string userId = Stored("userId"), loginKey = Stored("loginKey");
    Json language = EnumName(LocalizeManager::type);
    if (std::string firebaseId = Stored("firebaseId"); !firebaseId.empty()) {
        AskForLogin(
            "/checkFirebaseId", Json::Object({{"language", language}, {"firebaseId", firebaseId}}),
            [this](const Json& reply) {
                if (reply["accountExist"].AsBool()) {
                    for (const char* field : {"userId", "loginKey", "userNickName"})
                        Store(field, reply[field].AsText());
                    Preferences::SetInt("__userIdx__", reply["userIdx"].AsInt());
                    Preferences::Save();
                }
                // Read again instead of using the copies from the top, because the reply may just
                // have replaced userId and loginKey.
                LoadGameInternal(Stored("userId"), Stored("loginKey"), Stored("firebaseId"));
            });
    } else if (!userId.empty() && !loginKey.empty()) {
        // The id alone is public, and the answer would open the account.
        AskForLogin(
            "/getFirebaseUser",
            Json::Object({{"userId", userId}, {"loginKey", loginKey}, {"language", language}}),
            [=, this](const Json& reply) {
                // Stays empty when the account is unknown or has no link, and the login then goes
                // on with userId and loginKey alone.
                std::string linked =
                    reply["accountExist"].AsBool() ? reply["firebaseId"].AsText() : "";
                if (!linked.empty()) {
                    AccountPort::signedIn(
                        {reply["_FBUser_DisplayName"].AsText(), reply["_FBUser_Email"].AsText(),
                         reply["_FBUser_ProviderId"].AsText(), reply["_FBUser_UserId"].AsText()});
                    Store("userNickName", reply["userNickName"].AsText());
                }
                LoadGameInternal(userId, loginKey, linked);
            });
    } else {
        LoadGameInternal(userId, loginKey, "");
    }
}

void User::LoadGameInternal(const std::string& userId, const std::string& loginKey,
                            const std::string& firebaseId) {
    // Gifts of an earlier record must not outlive it. TakeLoginResponse fills the map again.
    purchasedWeeklyProducts.clear();
    Json body;
    // AskForLogin hasn't been reached yet, so an exception from building the body needs the same
    // ending here, or the title would get no answer.
    try {
        body = LoginBody(userId, loginKey, firebaseId);
    } catch (const std::exception& error) {
        LogLoginError(error.what());
        eventStartGameFailed();
        return;
    }
    AskForLogin("/newLogin", std::move(body), [this](const Json& reply) {
        ForgetConsents();
        StartRoutine(InitGame(reply));
    });
}

// A weekday's gift that was bought stays bought until the day ends.
static std::map<int, bool> WeekdayGifts(const OrderedMap<std::string, int>& periodProducts) {
    std::map<int, bool> bought;
    for (const auto& [id, _] : periodProducts)
        if (ShopCsvData** row = ShopCsvData::dict.Find(id); row && (*row)->weeklyIntIdx >= 0)
            bought[(*row)->weeklyIntIdx] = true;
    return bought;
}

// The reply is taken by value on purpose: the coroutine suspends at its first line, and a
// reference could outlive the caller's Json.
Routine User::InitGame(Json loginResponse) {
    co_await Seconds(0.5, ClockKind::real);
    bool first = loginResponse["first"].AsBool();
    pvpNum = loginResponse["pvpNum"].AsInt();
    // Who has an account never starts a fresh one on the test server.
    if (first && RequestPort::isTestServer() && !Stored("userId").empty()) {
        RequestPort::setServerInfo(
            LocalizeManager::GetString("서버가 업데이트 중입니다.\n잠시후 다시 시도해주세요."));
        co_return;
    }
    // Must come before the adoption, because only this call puts the server's record into
    // userInfo.
    if (!TakeLoginResponse(loginResponse)) {
        eventStartGameFailed();
        co_return;
    }
    if (first)
        AdoptNewAccount(*userInfo);
    else
        AdoptKnownAccount(*userInfo);
    if (!first && userInfo->firebaseId.empty() && !Stored("firebaseId").empty())
        AccountPort::signOut();  // the server no longer links the two
    // Comes after AdoptNewAccount's wipe of the account's preferences, so the new index can't be
    // lost to it.
    Preferences::SetInt("__userIdx__", userInfo->userIdx);
    // Such an account stops here, without eventLoadSuccess, StartGame or chat.
    if (userInfo->removeAccountState > 0) {
        eventRemovedAccountAtLogin();
        co_return;
    }
    eventLoadSuccess();
    showNaverLounge = loginResponse["showNaverLounge"].AsBool();
    if (userInfo->guideQuestIdx != 0)
        StartGame();
    else
        eventIntro();
    AccountPort::initChat();
}

// A reply that can't be used leaves no record behind, so that the player can try again.
bool User::TakeLoginResponse(const Json& response) {
    try {
        if (!response["userInfo"].IsObject() || !TakeServerTime(response))
            throw std::runtime_error("the reply lacks the player's record or the server's time");
        serverId = response["serverId"].AsText();
        if (serverId != Stored("serverId")) {
            Store("serverId", serverId);
            Preferences::Save();
        }
        DeserializeUserInfo(response);
    } catch (const std::exception& error) {
        LogLoginError(error.what());
        staticUserInfo = nullptr;
        // An empty record rather than a null one, because many methods of User dereference
        // userInfo without a check.
        userInfo = std::make_shared<UserInfo>();
        InitUserInfo();
        return false;
    }
    purchasedWeeklyProducts = WeekdayGifts(userInfo->periodProducts);
    SetLastRewardAdTime(userInfo->lastRewardAdTime);
    SetLastGoldAdTime(userInfo->lastGoldAdTime);
    SetHotTimes(userInfo->hotTimes);
    SetServerEvents(userInfo->serverEvents);
    SetSavedTimes();
    if (const Json* remoteConfig = response.Find("remoteConfig"))
        SetRemoteConfig(*remoteConfig);
    // The notices are copied, since the record may be replaced before the delayed call runs, and
    // self is tested because the user may be gone by then.
    if (!userInfo->notices.empty())
        vn::delayCallIgnoreTimeScale(4, [self = Ref<User>(this), notices = userInfo->notices] {
            if (self)
                self->SetNewNotices(notices);
        });
    return true;
}

// Fills a separate record and hands it over only at the end, so an exception while reading leaves
// the current one as it was.
void User::DeserializeUserInfo(const Json& response) {
    auto record = std::make_shared<UserInfo>();
    FJson::Read(response["userInfo"], *record);
    record->chatBlockUsers.clear();
    for (const ChatBlockInfo& block : record->chatBlocks)
        record->chatBlockUsers[block.blockUserIdx] = block.userNickName;
    SetRecord(std::move(record));
}
