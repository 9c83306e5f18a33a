#include "player/User.h"

#include <algorithm>
#include <stdexcept>

#include "data/DataPorts.h"
#include "engine/base/ProgramLoad.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(User)

namespace {
const AtProgramLoad reset(100, [] {
    User::instance = nullptr;
    User::staticUserInfo = nullptr;
});
}  // namespace

void User::OnCreated() {
    instance = this;
    userInfo = std::make_shared<UserInfo>();
    DataPorts::upgradeLevel = [](const std::string& uniqueId) {
        return instance ? instance->userInfo->GetUpgrade(uniqueId) : 0;
    };
    DataPorts::weaponSummonLevel = [] {
        return instance ? std::max(1, instance->userInfo->summonLevelWeapon) : 1;
    };
}

void User::OnDestroyed() {
    if (instance.Get() == this)
        instance = nullptr;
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
    const Field* field = RecordOf<UserInfo>().Find(name);
    if (!field || field->type->kind != FieldKind::float64)
        throw std::invalid_argument("the player's record has no number \"" + name + "\"");
    *static_cast<double*>(field->address(userInfo.get())) = value;
    InvokeEventUpdateUserInfoDouble(name, value, true);
}

void User::AddInt(const std::string& name, int amount) {
    const Field* field = RecordOf<UserInfo>().Find(name);
    int& value = *static_cast<int*>(field->address(userInfo.get()));
    value += amount;
    InvokeEventUpdateUserInfoInt(name, value, true);
}

void User::AddLong(const std::string& name, int64_t amount) {
    const Field* field = RecordOf<UserInfo>().Find(name);
    int64_t& value = *static_cast<int64_t*>(field->address(userInfo.get()));
    value += amount;
    InvokeEventUpdateUserInfoLong(name, value, true);
}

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

void User::MarkPowerChanged() {
    if (instance)
        instance->needCalcPower = true;
}

void User::AnnounceInt(const std::string& name, int value, bool save) {
    if (instance)
        instance->InvokeEventUpdateUserInfoInt(name, value, save);
    else if (save)
        SavePort::setInt(name, value);
}
