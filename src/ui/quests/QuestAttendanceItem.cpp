/*
 * Shows one day of a calendar and works out whether it can be claimed now. SetAttendance sets the
 * calendar and the day, then RefreshInfo compares that day with the records of the calendar's
 * quest and of the membership, where level counts the claimed days and count the open ones. The
 * outcome stays in two flags, and OnEnabled uses one of them to renew the shine.
 */
#include "ui/quests/QuestAttendanceItem.h"

#include "data/GameConst.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/quests/QuestWidgets.h"

REGISTER_COMPONENT(QuestAttendanceItem)

ServerEventType QuestAttendanceItem::EventOf(AttendanceType type) {
    // The daily calendar would get attendance2 as well, but RefreshInfo does not ask for its
    // event.
    return type == AttendanceType::starter ? ServerEventType::attendance
                                           : ServerEventType::attendance2;
}

void QuestAttendanceItem::SetAttendance(AttendanceType kind, int day, const VEKReward& reward) {
    type = kind;
    itemDay = day;
    textDay->text = Format(LC("{0}일차"), day);
    rewardItem->SetReward(reward);
    if (imageSpecial) {
        imageSpecial->object->SetActive(day % DaysPerLine(type) == 0);
        // The last child of the parent has a colour of its own.
        imageSpecial->color = Color::Rgb(
            object->SiblingIndex() + 1 == object->Parent()->ChildCount() ? 0xB070F0 : 0xFFB83A);
    }
    RefreshInfo();
}

void QuestAttendanceItem::RefreshInfo() {
    const User& user = *User::instance;
    const QuestInfo days = QuestWidgets::Record(QuestOf(type));
    const int memberDays = QuestWidgets::Record(std::string(GameConst::ShopMembershipId)).level;
    const bool isDaily = type == AttendanceType::attendance;
    // A member's track catches up before the next day can be claimed.
    const bool memberLags =
        isDaily && user.IsPurchasedMembership(itemDay) && memberDays < days.level;
    _canCompleteMembership = memberLags && itemDay == memberDays + 1 && memberDays < days.count;
    _canCompleteAttendance = !memberLags && itemDay == days.level + 1 && days.level < days.count &&
                             (isDaily || user.IsServerEvent(EventOf(type)));
    Stamp(days.level >= itemDay);
    noticeChildCanComplte->SetNotice(_canCompleteAttendance);
    if (noticeChildCanCashComplte)
        noticeChildCanCashComplte->SetNotice(_canCompleteMembership);
    if (objectReady)
        objectReady->SetActive(_canCompleteAttendance || _canCompleteMembership);
    QuestWidgets::Shine(*rewardItem, _canCompleteAttendance);
}

void QuestAttendanceItem::Stamp(bool claimed) {
    // Has to be read before SetActive below. The stamp lands only when a visible day turns
    // claimed, not again on later refreshes.
    const bool lands = claimed && !objectComplete->ActiveSelf() && object->ActiveInHierarchy();
    objectComplete->SetActive(claimed);
    if (!lands)
        return;
    SceneObject* stamp = objectComplete;
    stamp->SetLocalScale({1.6f, 1.6f, 1});
    Tween::To([stamp] { return stamp->LocalScale().x; },
              [stamp](float scale) { stamp->SetLocalScale({scale, scale, 1}); }, 1.f, .2f,
              ClockKind::real)
        .Link(stamp);
}

void QuestAttendanceItem::OnEnabled() {
    // The day may have been hidden while its stamp was still shrinking.
    objectComplete->SetLocalScale({1, 1, 1});
    QuestWidgets::Shine(*rewardItem, _canCompleteAttendance);
}
