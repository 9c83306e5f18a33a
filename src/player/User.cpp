/*
 * Connects the player's record with the rest of the game. On creation the object makes itself the
 * current instance, starts with an empty record and answers the questions of DataPorts. A number
 * of the record is written first, then announced by its field name, then saved if asked. The
 * static methods can be called without a User and then fall back on neutral answers.
 */
#include "player/User.h"

#include <algorithm>

#include "core/log/Trace.h"
#include "core/math/Saturating.h"
#include "data/DataPorts.h"
#include "data/text/LocalizeManager.h"
#include "engine/base/ProgramLoad.h"
#include "player/AttributeContainer.h"
#include "player/RequestPort.h"

REGISTER_COMPONENT(User)

namespace {
const AtProgramLoad reset(100, [] { User::staticUserInfo = nullptr; });
}  // namespace

void User::OnCreated() {
    instance = this;
    userInfo = std::make_shared<UserInfo>();
    // These functions capture nothing and look up the instance at each call, so they can outlive
    // this object and still answer.
    DataPorts::upgradeLevel = [](const std::string& uniqueId) {
        return instance ? instance->userInfo->GetUpgrade(uniqueId) : 0;
    };
    DataPorts::weaponSummonLevel = [] {
        return instance ? std::max(1, instance->userInfo->summonLevelWeapon) : 1;
    };
}

void User::Ask(const std::string& action, Json body, OnReply onReply, OnError onError,
               bool saveFirst) {
    // The wrapper holds a Ref, not a bare pointer, and tests it when the answer arrives. Empty
    // handlers are skipped too.
    auto whileHere = [self = Ref<User>(this)](auto handler) {
        return [self, handler](const auto& answer) {
            if (self && handler)
                handler(answer);
        };
    };
    RequestPort::send({action, std::move(body), saveFirst, whileHere(std::move(onReply)),
                       whileHere(std::move(onError))});
}

User::OnError User::LogsFailure(const char* what) {
    return [what](const std::string& error) {
        vn::traceError(LocalizeManager::GetString(what) +
                       LocalizeManager::GetString("(연결이 원활하지 않습니다.)") + ": " + error);
    };
}

void User::InvokeEventUpdateUserInfoInt(const std::string& name, int value, bool save) {
    EventUpdateUserInfoInt(name, value);
    if (save)
        SavePort::setInt(name, value);
}

void User::InvokeEventUpdateUserInfoLong(const std::string& name, int64_t value, bool save) {
    EventUpdateUserInfoLong(name, value);
    if (save)
        SavePort::setLong(name, value);
}

void User::InvokeEventUpdateUserInfoDouble(const std::string& name, double value, bool save) {
    EventUpdateUserInfoDouble(name, value);
    if (save)
        SavePort::setDouble(name, value);
}

void User::InvokeEventUpdateUserInfoBigDouble(const std::string& name, const BigDouble& value,
                                              bool) {
    EventUpdateUserInfoBigDouble(name, value);
}

void User::SetUserInfoDouble(const std::string& name, double value) {
    // The assignment is part of the argument, so the field holds the new value before listeners
    // run.
    InvokeEventUpdateUserInfoDouble(name, userInfo->DoubleField(name) = value, true);
}

void User::AddInt(const std::string& name, int amount) {
    int& value = userInfo->IntField(name);
    // Near the upper limit, 2147483647 plus 100 stays at 2147483647 instead of wrapping round.
    value = SaturatedSum(value, amount);
    InvokeEventUpdateUserInfoInt(name, value, true);
}

void User::AddLong(const std::string& name, int64_t amount) {
    int64_t& value = userInfo->LongField(name);
    value = SaturatedSum(value, amount);
    InvokeEventUpdateUserInfoLong(name, value, true);
}

// An unknown monster gets 1, a factor that changes nothing.
double User::GetMonsterBonus(const std::string& uniqueId) const {
    auto bonus = monsterBonuses.find(uniqueId);
    return bonus == monsterBonuses.end() ? 1 : bonus->second;
}

double User::MonsterBonusOf(const std::string& uniqueId) {
    return instance ? instance->GetMonsterBonus(uniqueId) : 1;
}

double User::LevelUpBonusOf(int levelTens) {
    return instance ? instance->GetLevelUpBonus(levelTens) : 1;
}

int User::CurrentChapterNum() { return instance ? instance->userInfo->currentChapterNum : 0; }

DateTimeOffset User::ServerNow() {
    return instance ? instance->modServerTime : DateTimeOffset::Now();
}

// Only raises a flag, so it is cheap to call for each single item.
void User::MarkPowerChanged() {
    if (instance)
        instance->needCalcPower = true;
}

// Without a User nobody listens, but the value is still saved if asked.
void User::AnnounceInt(const std::string& name, int value, bool save) {
    if (instance)
        instance->InvokeEventUpdateUserInfoInt(name, value, save);
    else if (save)
        SavePort::setInt(name, value);
}
