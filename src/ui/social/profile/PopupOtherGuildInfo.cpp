/*
 * Asks the server for a guild and fills the popup with the answer. Ask is static and reaches the
 * popup through instance, which OnCreated sets; its reply is read into a local GuildInfo that
 * SetOtherGuildInfo uses only during the call. The labels are emptied first, so whatever the
 * record cannot fill stays blank.
 */
#include "ui/social/profile/PopupOtherGuildInfo.h"

#include "core/io/FJson.h"
#include "core/text/StringUtil.h"
#include "data/rules/GuildRules.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(PopupOtherGuildInfo)

void PopupOtherGuildInfo::OnCreated() {
    instance = this;
    eventOnConfirm.Add(this, &PopupOtherGuildInfo::OnConfirm);
}

void PopupOtherGuildInfo::Ask(Component& asker, int guildIdx) {
    ServerRequest request{.action = "/getOtherGuildInfo",
                          .body = Json::Object({{"otherGuildIdx", guildIdx}})};
    request.show = [&asker](const Json& reply) {
        if (!asker.object->ActiveInHierarchy())
            return;
        GuildInfo guild;
        FJson::Read(reply["otherGuildInfo"], guild);
        instance->SetOtherGuildInfo(&guild);
    };
    request.Send(&asker);
}

void PopupOtherGuildInfo::SetOtherGuildInfo(const GuildInfo* info) {
    SetOn(false);
    for (Label* label : {textGuildName, textGuildDesc, textLevel, textExp, textMasterName,
                         textHumanNum, textJoinType})
        label->text.clear();
    imageExp->fillAmount = 0;
    if (!info)
        return;
    double need = double(GuildRules::ExpOfLevel(info->level));
    textGuildName->text =
        SocialWidgets::GuildText(info->guildName, info->guildMarkIdx.value_or(-1));
    textGuildDesc->text = StringUtil::StripTags(info->guildDesc);
    textLevel->text = ToStringLC(info->level, "N0");
    textExp->text = Format("{0}/{1}", info->exp, need);
    // A need of zero would divide by zero, so the bar then keeps the 0 set above. As need is a
    // double, 50 of 200 gives 0.25, and the clamp holds an excess at 1.
    if (need > 0)
        imageExp->fillAmount = float(std::clamp(info->exp / need, 0., 1.));
    textMasterName->text =
        Format(LC("<color=#3fc6f7>마스터 : </color> {0}"), StringUtil::StripTags(info->masterName));
    textHumanNum->text = Format(LC("<color=#3fc6f7>인원 : </color>{0}/{1}"), info->humanNum,
                                User::GetMaxGuildHumanNum(info->level));
    // The cast turns a negative type into a huge number, so this one test rejects both ends and
    // leaves the label empty.
    if (size_t(info->joinType) < GameConst::GuildJoinTypeStrs.size())
        textJoinType->text = GameConst::GuildJoinTypeStrs[info->joinType];
}
