/*
 * Small helpers over the player's quest records, reward frames and red dots, which keep no state
 * of their own.
 */
#include "ui/quests/QuestWidgets.h"

#include "core/present/EffectAnimations.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/widgets/NoticeObject.h"
#include "ui/items/Item.h"

namespace QuestWidgets {

QuestInfo Record(const std::string& uniqueId) {
    return User::instance->GetQuestInfo(uniqueId).value_or(QuestInfo());
}

void Shine(Item& item, bool on) {
    // A hidden item gets the stop instead, so the caller has to ask again once it is shown.
    if (on && item.object->ActiveInHierarchy())
        TweenVnExtension::DOShineStart(item.imageFrame);
    else
        TweenVnExtension::DOShineStop(item.imageFrame);
}

void WatchDots(NoticeObject& group, const SceneObject& parent) {
    group.Init();
    group.noticeChildren = ListEntries::Of<NoticeChild>(parent);
    for (NoticeChild* dot : group.noticeChildren)
        dot->eventChangeNotice.Add(&group, [&group](bool) { group.RefreshNotice(); });
    // The handlers only hear later changes, so dots that are already lit are counted here.
    group.RefreshNotice();
}

bool CheckDay() {
    bool counted = User::instance->IsDayCounted();
    if (!counted)
        AlertUI::Show("시간이 더 지나야 할 수 있습니다.");
    return counted;
}

}  // namespace QuestWidgets
