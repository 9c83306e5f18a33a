#include "ui/social/notices/NoticeRotation.h"

#include <algorithm>

void NoticeRotation::Reset(const std::vector<VEKNotice>& notices) {
    turns.clear();
    for (const VEKNotice& notice : notices)
        turns.push_back({notice});
    currentIdx = 0;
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
    if (!IsDue())
        currentIdx = std::ranges::min_element(turns, {}, &Turn::remainShowTime) - turns.begin();
}

void NoticeRotation::DropCurrent() {
    turns.erase(turns.begin() + currentIdx);
    if (currentIdx == turns.size())
        currentIdx = 0;
}
