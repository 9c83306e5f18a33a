/*
 * Keeps the order and the pauses of the notices on a ticker. The owner lets time pass with Pass,
 * shows the current notice when IsDue, and reports its end with ShowOrReserveNextNotice, which
 * must not be called without notices.
 */
#include "ui/social/notices/NoticeRotation.h"

#include <algorithm>
#include <tuple>

static bool IsSame(const VEKNotice& a, const VEKNotice& b) {
    auto all = [](const VEKNotice& notice) {
        return std::tie(notice.message, notice.message_en, notice.frequency, notice.untilDate);
    };
    return all(a) == all(b);
}

bool NoticeRotation::Reset(const std::vector<VEKNotice>& notices) {
    if (std::ranges::equal(notices, turns, IsSame, {}, &Turn::notice))
        return false;
    turns.clear();
    for (const VEKNotice& notice : notices)
        turns.push_back({notice});
    currentIdx = 0;
    return true;
}

const VEKNotice* NoticeRotation::Current() const {
    return turns.empty() ? nullptr : &turns[currentIdx].notice;
}

void NoticeRotation::Pass(float seconds) {
    for (Turn& turn : turns)
        turn.remainShowTime = std::max(turn.remainShowTime - seconds, 0.f);
}

void NoticeRotation::ShowOrReserveNextNotice() {
    turns[currentIdx].remainShowTime = turns[currentIdx].notice.frequency;
    currentIdx = (currentIdx + 1) % turns.size();
    // Say A pauses 30 seconds and B 5. When B ends 10 seconds after A, A still has 20 to wait, so
    // B is next again.
    if (!IsDue())
        currentIdx = std::ranges::min_element(turns, {}, &Turn::remainShowTime) - turns.begin();
}

void NoticeRotation::DropCurrent() {
    // The index now points at the following notice, or wraps to the first after the last.
    turns.erase(turns.begin() + currentIdx);
    if (currentIdx == turns.size())
        currentIdx = 0;
}
