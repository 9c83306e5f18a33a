#pragma once

#include <vector>

#include "player/VEKNotice.h"

// Whose turn it is on a ticker. At first every notice runs once; then each comes again after its
// own pause: the next in order if that is due, else the one that is due soonest.
class NoticeRotation {
public:
    // False when these are the notices that run already; they go on then.
    bool Reset(const std::vector<VEKNotice>& notices);
    const VEKNotice* Current() const;  // null without notices
    bool IsDue() const { return !turns.empty() && turns[currentIdx].remainShowTime <= 0; }

    void Pass(float seconds);
    void ShowOrReserveNextNotice();  // the current one has run through
    void DropCurrent();

private:
    struct Turn {
        VEKNotice notice;
        float remainShowTime = 0;
    };
    std::vector<Turn> turns;
    size_t currentIdx = 0;
};
