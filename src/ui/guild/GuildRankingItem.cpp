/*
 * Shows one ranked guild, or dashes and a no-guild text when SetRanking gets null. It keeps just
 * the guildIdx, which a click uses to open that guild's information.
 */
#include "ui/guild/GuildRankingItem.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/text/StringUtil.h"
#include "engine/ui/Button.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/guild/GuildWidgets.h"
#include "ui/social/SocialWidgets.h"
#include "ui/social/profile/PopupOtherGuildInfo.h"

REGISTER_COMPONENT(GuildRankingItem)

void GuildRankingItem::OnCreated() {
    // The button is optional; a row without one can't be clicked.
    if (Button* button = GetComponent<Button>())
        button->eventClick.Add(this, &GuildRankingItem::OnClickRankingItemGuild);
}

void GuildRankingItem::SetRanking(const GuildRankingInfo* info) {
    // Stands before the early return so that a reused row also loses the medal of its former
    // guild; null counts as rank -1.
    ShowMedal(info ? info->rank : -1);
    guildIdx = info ? info->guildIdx : 0;
    if (imageMe)
        imageMe->object->SetActive(info && guildIdx == User::instance->GetGuildIdx());
    if (!info) {
        for (const Ref<Label>& label : {textRank, textMasterName, textLevel, textExp, textHumanNum})
            label->text = "-";
        textGuildName->text = LC("미가입");
        return;
    }
    textRank->text = SocialWidgets::PlaceText(info->rank);
    // The mark is shown once: with an imageMark the name gets no mark, without one the mark goes
    // before the name.
    textGuildName->text =
        GuildWidgets::NameWithMark(info->guildName, imageMark ? std::nullopt : info->guildMarkIdx);
    GuildWidgets::ShowMark(imageMark.Get(), info->guildMarkIdx);
    textMasterName->text = StringUtil::StripTags(info->masterName);
    textLevel->text = ToStringLC(info->level, "N0");
    textExp->text = ToStringLC(info->exp, "N0");
    // The limit is derived from the guild's level, not sent with the ranking.
    textHumanNum->text = Format("{0}/{1}", info->humanNum, User::GetMaxGuildHumanNum(info->level));
}

void GuildRankingItem::ShowMedal(int rank) {
    SocialWidgets::ShowMedal(imageRank.Get(), rank,
                             CharacterIconSystem::GetUI(Format("deco_rank_m{0}", rank)));
}

void GuildRankingItem::OnClickRankingItemGuild() {
    // 0 stands for no guild, as SetRanking stores for null.
    if (guildIdx > 0)
        PopupOtherGuildInfo::Ask(*this, guildIdx);
}
