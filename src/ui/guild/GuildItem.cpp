/*
 * Fills a guild row's labels and keeps its own copy of the guild, which action handlers read back
 * later.
 */
#include "ui/guild/GuildItem.h"

#include "core/text/StringUtil.h"
#include "ui/guild/GuildWidgets.h"

REGISTER_COMPONENT(GuildItem)

void GuildItem::SetGuildInfo(const GuildInfo& info) {
    guildInfo = info;
    GuildWidgets::ShowSummary(info, *textGuildName, *textLevel, *textMasterName, *textHumanNum);
    textGuildDesc->text = StringUtil::StripTags(info.guildDesc);
}
