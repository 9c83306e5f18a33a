/*
 * Decides whether a buff is running; IsOn makes sure that there is a user with its info before it
 * asks RemainSeconds, which needs the user.
 */
#include "player/AdBuff.h"

#include "player/User.h"

const AdBuff AdBuff::attack{"attack", "주는 피해량x2", 2};
const AdBuff AdBuff::lifeArmor{"lifeArmor", "받는 피해량x0.5", 0.5};
const AdBuff AdBuff::epRegen{"epRegen", "EP회복x2", 2};
const AdBuff AdBuff::reward{"reward", "골드보상x2", 2};

double AdBuff::RemainSeconds() const { return User::instance->GetRemainSeconds(name); }

bool AdBuff::IsOn() const {
    const User* user = User::instance;
    return user && user->userInfo && (RemainSeconds() > 0 || user->HasAdRemoveItem());
}
