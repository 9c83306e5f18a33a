/*
 * Keeps the buff icons in step with AdBuff::all, refreshing about once a second of game time and
 * whenever the user's stored times change. `lit` remembers what was last shown, so icons and hero
 * stats are touched only when a buff begins or ends.
 */
#include "ui/battle/BuffFrame.h"

#include "core/present/EffectProperties.h"
#include "data/text/TimeHelper.h"
#include "engine/loop/Clock.h"
#include "player/AdBuff.h"
#include "player/User.h"
#include "ui/battle/PopupBuffs.h"
#include "ui/framework/BackButtonManager.h"

REGISTER_COMPONENT(BuffFrame)

void BuffFrame::OnCreated() {
    // Passing true draws every icon once, even those whose state equals the initial `lit`.
    User::instance->eventStartGame.Add(this, [this] { RefreshInfo(true); });
    User::instance->eventChangeMyDateTimes.Add(this, [this](const std::string&) { RefreshInfo(); });
    for (const Ref<Button>& button : buttons)
        button->eventClick.Add(this, &BuffFrame::OnClickButton);
}

void BuffFrame::OnClickButton() {
    // A popup on its way out counts as closed, so a tap then opens it again.
    if (popupBuffs->IsHidden() || popupBuffs->offing)
        popupBuffs->SetOn(false);
    else
        popupBuffs->SetOff();
}

void BuffFrame::OnFrame() {
    // They light up over the dark behind their own popup, but over nothing that covers it.
    GetComponent<Canvas>()->overrideSorting =
        !popupBuffs->IsHidden() && !popupBuffs->currentBuff &&
        (popupBuffs->offing || BackButtonManager::IsInFront(*popupBuffs->object));
    remainUpdateTime -= Clock::GameDelta();
    if (remainUpdateTime > 0)
        return;
    RefreshInfo();
    // The overshoot is carried over: -0.02 becomes 0.98, which keeps the pace even. After a jump
    // of a second or more it restarts at 1 and doesn't refresh frame after frame to catch up.
    remainUpdateTime = remainUpdateTime > -1 ? remainUpdateTime + 1 : 1;
}

void BuffFrame::RefreshInfo(bool first) {
    User& user = *User::instance;
    if (!user.started)
        return;
    bool statsChange = false;
    for (size_t i = 0; i < AdBuff::all.size(); ++i) {
        const AdBuff& buff = *AdBuff::all[i];
        bool on = buff.IsOn();
        if (on)
            textTimes[i]->text =
                user.HasAdRemoveItem()
                    ? "∞"
                    : TimeHelper::GetTimeLocalStringSimple(int(buff.RemainSeconds()));
        // Stores the new state and compares it with the old one in a single step.
        if (std::exchange(lit[i], on) == on && !first)
            continue;
        ShowLit(i);
        // The reward buff doesn't call for new hero stats, so its change alone starts no
        // recalculation.
        statsChange |= &buff != &AdBuff::reward;
    }
    // Done once after the loop, however many buffs have changed.
    if (statsChange)
        user.RecalcStatAll();
}

void BuffFrame::ShowLit(size_t index) {
    bool on = lit[index];
    textTimes[index]->object->SetActive(on);
    timeEffects[index]->SetActive(on);
    TweenVnExtension::SetGrayAmount(images[index].Get(), on ? 0 : 1);
    images[index]->color = on ? Color{1, 1, 1, 1} : Color{.7f, .7f, .7f, 1};
}
