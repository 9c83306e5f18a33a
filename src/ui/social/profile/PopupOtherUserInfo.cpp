/*
 * Shows another player's profile from a record that Ask fetches from the server. Ask finds the
 * popup through instance and drops the reply if there is none or the asker is no longer active.
 * Separately, each skill slot answers a click with a tooltip for the skill it holds at that
 * moment.
 */
#include "ui/social/profile/PopupOtherUserInfo.h"

#include "core/text/StringUtil.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/SkillCsvData.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/Tooltips.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(PopupOtherUserInfo)

void PopupOtherUserInfo::OnCreated() {
    instance = this;
    eventOnConfirm.Add(this, &PopupOtherUserInfo::OnConfirm);
    for (SkillButton* slot : equipedSkills)
        slot->button->eventClick.Add(this, [slot] {
            // Read at the click and not when connecting, so a slot filled later still shows its
            // own skill. An empty slot or a skill without a tooltip does nothing.
            const SkillCsvData* skill = slot->csvData;
            if (!skill || skill->GetTooltipString(0).empty())
                return;
            if (SpeechBubbleUI* bubble = Tooltips::ShowTooltipBubble(skill->GetTooltipString(0),
                                                                     slot->object->Position(), 2))
                bubble->SetSyncPosUITarget(slot->object, {});
        });
}

void PopupOtherUserInfo::SetOtherUserInfo(const OtherUserInfo& info) {
    otherUserInfo = info;
    SetOn(false);
    // Find gives null for a chapter number that is not in the table, and the label then shows a
    // dash.
    ChapterCsvData** chapter = ChapterCsvData::chapterNumDict.Find(info.clearedChapterNum);
    textUserNickName->text = StringUtil::StripTags(info.userNickName);
    textGuildName->text = SocialWidgets::GuildText(info.guildName, info.guildMarkIdx.value_or(-1));
    textPower->text = SocialWidgets::PowerText(info.power);
    textChapter->text = chapter ? (*chapter)->name : "-";
}

void PopupOtherUserInfo::Ask(Component& asker, int userIdx) {
    ServerRequest request{.action = "/getOtherUserInfo",
                          .body = Json::Object({{"otherUserIdx", userIdx}})};
    request.show = [&asker](const Json& reply) {
        if (!instance || !asker.object->ActiveInHierarchy())
            return;
        OtherUserInfo info;
        FJson::Read(reply["otherUserInfo"], info);
        instance->SetOtherUserInfo(info);
    };
    request.Send(&asker);
}
