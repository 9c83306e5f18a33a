/*
 * Holds the shared pieces of the guild screens: marks, summaries, watched inputs, request bodies
 * and log rows. A missing mark travels as an empty optional or as -1, and both end in no sprite.
 */
#include "ui/guild/GuildWidgets.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/text/StringUtil.h"
#include "data/GameConst.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/text/Utf.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/social/SocialWidgets.h"

namespace GuildWidgets {

const Sprite* Mark(int markIdx) {
    const std::vector<std::string>& marks = CharacterIconSystem::guildMarkSprites;
    if (markIdx < 0)
        return nullptr;
    // An index past the end shows the last mark: with 10 marks, 25 becomes 9.
    return SpriteLibrary::Shared().Find(marks.at(std::min(size_t(markIdx), marks.size() - 1)));
}

void ShowMark(Image* image, std::optional<int> markIdx) {
    if (!image)
        return;
    image->sprite = Mark(markIdx.value_or(-1));
    // Without a sprite the image is switched off, and a later call with a valid mark switches it
    // on again.
    image->enabled = image->sprite != nullptr;
}

std::string NameWithMark(const std::string& guildName, std::optional<int> markIdx) {
    return SocialWidgets::GuildText(guildName, markIdx.value_or(-1));
}

std::string RankName(int rank) {
    const std::vector<std::string>& names = GameConst::GuildRankStrs;
    return rank >= 0 && rank < int(names.size()) ? names[size_t(rank)] : "-";
}

void ShowSummary(const GuildInfo& guild, Label& name, Label& level, Label& master,
                 Label& humanNum) {
    name.text = NameWithMark(guild.guildName, guild.guildMarkIdx);
    level.text = ToStringLC(guild.level, "N0");
    master.text =
        Format(LC("<color=#3fc6f7>마스터 : </color> {0}"), StringUtil::StripTags(guild.masterName));
    humanNum.text = Format(LC("<color=#3fc6f7>인원 : </color>{0}/{1}"), guild.humanNum,
                           User::GetMaxGuildHumanNum(guild.level));
}

// The handler keeps references to the input and the label, so both must live as long as the
// owner's subscription. The limit is not enforced here: a longer text just turns its count red.
void WatchInput(Component* owner, InputField& input, Label& counter, int limit) {
    auto count = [&input, &counter, limit] {
        // Counted in UTF-16 units, so a character outside the basic plane counts as two.
        int length = int(Utf16Length(input.Text()));
        counter.text = Format(length > limit ? "(<color=#ff0000>{0}</color>/{1})" : "({0}/{1})",
                              length, limit);
    };
    input.eventValueChanged.Add(owner, [&input, count](const std::string&) {
        input.SetText(StringUtil::StripEmoji(input.Text(), true));
        count();
    });
    // Fills the counter before the first edit.
    count();
}

Json OwnGuild() { return Json::Object({{"guildIdx", User::instance->GetGuildIdx()}}); }

void Log(const char* type, const char* cause, const std::string& guildName,
         const std::string& result) {
    HttpNetworkManager::instance->ReqInfoUserLog(
        {.eventName = "길드", .type = type, .cause = cause, .detail = guildName, .result = result});
}

}  // namespace GuildWidgets
