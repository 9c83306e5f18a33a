/*
 * Runs notices across the screen one at a time. OnNotice hands a list to the rotation, SetNotice
 * writes the current text and puts it back at the start, and OnLateFrame lets the pauses run down
 * and moves the text once it is due. When it has passed, Scroll asks the rotation for the next.
 */
#include "ui/social/notices/TextNotice.h"

#include "data/text/LocalizeManager.h"
#include "engine/loop/Clock.h"
#include "engine/ui/Layout.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "presentation/ViewSettings.h"

REGISTER_COMPONENT(TextNotice)

void TextNotice::OnCreated() {
    User& user = *User::instance;
    user.eventNotice.Add(this, &TextNotice::OnNotice);
    user.eventStartGame.Add(this, [this] { OnNotice(User::instance->userInfo->notices); });
    if (user.userInfo)
        rotation.Reset(user.userInfo->notices);
}

void TextNotice::OnNotice(const std::vector<VEKNotice>& notices) {
    // A login is told of them more than once.
    if (rotation.Reset(notices))
        SetNotice();
}

void TextNotice::SetNotice() {
    const VEKNotice* notice = rotation.Current();
    textNotice->text = !notice                       ? ""
                       : LocalizeManager::IsKorean() ? notice->message
                                                     : notice->message_en;
    // Scroll compares against the width of the text, which must fit the new text by then.
    Layout::Rebuild(*textNotice->object->rect);
    scrolled = 0;
    PlaceText();
    if (parentForOff)
        parentForOff->SetActive(notice != nullptr);
}

void TextNotice::PlaceText() {
    textNotice->object->rect->SetAnchoredPosition({object->rect->Size().x - scrolled, 0});
    if (backdrop)
        backdrop->SetActive(scrolled > 0);
}

void TextNotice::OnLateFrame() {
    User& user = *User::instance;
    if (!rotation.Current())
        return;
    // A text that is under way runs to its end; only the waiting stands still.
    if (!user.started || HttpNetworkManager::instance->isFinishedNetwork ||
        ViewSettings::IsPowerSaving()) {
        if (scrolled > 0)
            Scroll();
        return;
    }
    auto isOver = [&](const VEKNotice& notice) { return user.modServerTime > notice.untilDate; };
    if (isOver(*rotation.Current())) {
        // All that have run out leave the user's list, but the rotation drops only the current
        // one; the others go when their turn comes.
        std::erase_if(user.userInfo->notices, isOver);
        rotation.DropCurrent();
        return SetNotice();
    }
    rotation.Pass(Clock::RealDelta());
    rotation.IsDue() ? Scroll() : PlaceText();
}

void TextNotice::Scroll() {
    scrolled += showSpeed * Clock::RealDelta();
    PlaceText();
    // With a frame 400 wide and a text of 250, the position goes from 400 to -250, so the run ends
    // once scrolled passes 650.
    if (scrolled > object->rect->Size().x + textNotice->object->rect->Size().x) {
        rotation.ShowOrReserveNextNotice();
        SetNotice();
    }
}
