/*
 * Measures by the server's clock how long ago a member was last seen.
 */
#include "player/GuildMemberInfo.h"

#include "player/User.h"

float GuildMemberInfo::GetLastTime() const {
    return float((User::ServerNow() - lastTime).TotalSeconds());
}
