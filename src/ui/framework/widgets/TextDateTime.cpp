/*
 * Writes the device's time once on creation, then the server's time about once a real second while
 * the user's pvpNum is not 0.
 */
#include "ui/framework/widgets/TextDateTime.h"

#include "engine/loop/Clock.h"
#include "player/User.h"

REGISTER_COMPONENT(TextDateTime)

void TextDateTime::OnCreated() {
    textDateTime = GetComponent<Label>();
    textDateTime->text = DateTimeOffset::Now().ToString();
}

void TextDateTime::OnFrame() {
    if (!User::instance || User::instance->pvpNum == 0)
        return;
    remainUpdateTime -= Clock::RealDelta();
    if (remainUpdateTime > 0)
        return;
    remainUpdateTime = 1;
    textDateTime->text = User::instance->modServerTime.ToString();
}
