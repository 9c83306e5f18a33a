/*
 * Lets one kind of row show three kinds of ranking: damage to a boss, defence time and guild
 * battles. The SetRanking overloads prepare what differs and pass through shared templates, which
 * work for any record with the same field names. They also store userIdx and guildIdx, by which a
 * later click chooses the popup.
 */
#include "ui/social/ranking/BossRankingItem.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/text/StringUtil.h"
#include "engine/ui/Button.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/social/SocialWidgets.h"
#include "ui/social/profile/PopupOtherGuildInfo.h"
#include "ui/social/profile/PopupOtherUserInfo.h"

REGISTER_COMPONENT(BossRankingItem)

using namespace SocialWidgets;

static std::string DamageText(double damage) { return damage > 0 ? PowerText(damage) : "-"; }

void BossRankingItem::OnCreated() {
    // A row without a button is valid and just cannot be clicked.
    if (Button* button = GetComponent<Button>())
        button->eventClick.Add(this, &BossRankingItem::OnClickRankingItem);
}

template <class Record>
void BossRankingItem::ShowPlaceAndGuild(const Record& info, bool own) {
    guildIdx = info.guildIdx;
    textRank->text = PlaceText(info.rank);
    SetText(textGuildName, GuildText(info.guildName, info.guildMarkIdx.value_or(-1)));
    // The rank is part of the picture's name, so rank 1 asks for deco_rank_m1.
    ShowMedal(imageRank, info.rank,
              CharacterIconSystem::GetUI(Format("deco_rank_m{0}", info.rank)));
    if (imageMe)
        imageMe->enabled = own;
}

template <class Record>
void BossRankingItem::ShowPlayer(const Record& info, std::string score) {
    ShowPlaceAndGuild(info, info.userNickName == User::instance->userInfo->userNickName);
    userIdx = info.userIdx;
    textName->text = StringUtil::StripTags(info.userNickName);
    SetText(textDamage, std::move(score));
    SetText(textPower, PowerText(info.power));
}

void BossRankingItem::SetRanking(const BossRankingInfo& info) {
    ShowPlayer(info, DamageText(info.damage));
}

void BossRankingItem::SetRanking(const DefenseRankingInfo& info) {
    ShowPlayer(info, info.recordTime > 0 ? Format(LC("{0}초"), info.recordTime) : "-");
}

void BossRankingItem::SetRanking(const GuildBattleRankingInfo& info) {
    const User& user = *User::instance;
    // guildInfo is tested first, so a player without a guild never has a row marked as their own.
    ShowPlaceAndGuild(info, user.guildInfo && info.guildName == user.GetGuildName());
    // Clears any player the row held before; otherwise a click would open that player instead of
    // the guild.
    userIdx = -1;
    textName->text = PlaceText(info.level);
    SetText(textDamage, DamageText(info.damage));
    SetText(textPower, PlaceText(info.humanNum));
}

void BossRankingItem::OnClickRankingItem() {
    // Player index 0 is accepted, while a guild index has to be above 0.
    if (userIdx >= 0)
        return PopupOtherUserInfo::Ask(*this, userIdx);
    if (guildIdx > 0)
        PopupOtherGuildInfo::Ask(*this, guildIdx);
}
