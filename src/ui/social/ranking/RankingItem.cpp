/*
 * Writes one ranking record into a row's widgets and marks the row that is the player's own.
 */
#include "ui/social/ranking/RankingItem.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/text/StringUtil.h"
#include "data/tables/ChapterCsvData.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(RankingItem)

void RankingItem::SetRanking(const RankingInfo& info) {
    using namespace SocialWidgets;
    // A chapter number that is not in the table gives null. The place is then shown as none and
    // the chapter as "-", while the other texts are filled as usual.
    ChapterCsvData** chapter = ChapterCsvData::chapterNumDict.Find(info.chapterNum);
    userIdx = info.userIdx;
    guildIdx = info.guildIdx;
    SetText(textRank, PlaceText(chapter ? info.rank : -1));
    SetText(textName, StringUtil::StripTags(info.userNickName));
    SetText(textGuldName, GuildText(info.guildName, info.guildMarkIdx.value_or(-1)));
    SetText(textChapter, chapter ? (*chapter)->name : "-");
    SetText(textPower, PowerText(info.power));
    ShowMedal(imageRank, info.rank,
              CharacterIconSystem::GetUIIcon(Format("ui_icon_rank_{0}", info.rank)));
    // The player's own row is known by its nickname, not by userIdx.
    if (imageMe)
        imageMe->enabled = info.userNickName == User::instance->userInfo->userNickName;
}
