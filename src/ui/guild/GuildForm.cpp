/*
 * Checks what was entered and words the first refusal found, in a fixed order, so the player reads
 * one reason at a time. For an existing guild ChangesOf trims the name, checks the whole form and
 * only then gathers the fields that differ.
 */
#include "ui/guild/GuildForm.h"

#include "data/GameConst.h"
#include "engine/text/Utf.h"
#include "ui/framework/LocalizeString.h"

namespace {
std::string LengthRefusal(const std::string& text, int limit, const char* tooLong) {
    // Counts UTF-16 units, not bytes: "길드" is 2, not 6. A text exactly at the limit passes.
    return int(Utf16Length(text)) > limit ? Format(LC(tooLong), limit) : "";
}

std::string NameRefusal(const std::string& name) {
    if (name.empty())
        return LC("길드 이름을 입력해주세요.");
    return LengthRefusal(name, GameConst::GuildNameLength, "길드 이름은 {0}글자 이하여야 합니다.");
}

std::string DescRefusal(const std::string& desc) {
    if (desc.empty())
        return LC("설명을 입력해주세요.");
    return LengthRefusal(desc, GameConst::GuildDescLength, "설명은 {0}글자 이하여야 합니다.");
}

std::string ChangeRefusal(const GuildForm& form, const GuildInfo& guild, int gems) {
    if (std::string refusal = NameRefusal(form.name); !refusal.empty())
        return refusal;
    // Gems matter only for a new name; other changes pass with 0 gems.
    if (form.name != guild.guildName && gems < GameConst::GuildRenamePrice)
        return Format(LC("보석이 부족합니다.\n길드 이름 변경시에는 {0} 보석이 필요합니다."),
                      GameConst::GuildRenamePrice);
    if (std::string refusal = DescRefusal(form.desc); !refusal.empty())
        return refusal;
    // Unlike name and description, the notice may be empty.
    return LengthRefusal(form.notice, GameConst::GuildNoticeLength,
                         "공지 사항은 {0}글자 이하여야 합니다.");
}
}  // namespace

std::string GuildForm::FoundingRefusal(int gems) const {
    if (gems < GameConst::GuildSetUpPrice)
        return LC("보석이 부족합니다.");
    std::string refusal = NameRefusal(name);
    return refusal.empty() ? DescRefusal(desc) : refusal;
}

GuildForm::Changes GuildForm::ChangesOf(const GuildInfo& guild, int gems) const {
    // The server drops blanks around a name, so they are no new name to pay for. A tab comes along
    // with what is pasted.
    constexpr const char* blanks = " \t";
    GuildForm form = *this;
    // The tail is cut first, which leaves the position of the first letter as it was in the
    // untrimmed name. A name of blanks alone ends up empty and is refused as missing.
    form.name.erase(name.find_last_not_of(blanks) + 1).erase(0, name.find_first_not_of(blanks));
    Changes changes{.refusal = ChangeRefusal(form, guild, gems)};
    if (!changes.refusal.empty())
        return changes;
    auto compare = [&](const char* field, const auto& entered, const auto& current) {
        if (entered != current)
            changes.fields.Set(field, entered);
    };
    compare("guildName", form.name, guild.guildName);
    // A guild without a mark compares as -1, so choosing mark 0 counts as a change.
    compare("guildMarkIdx", markIdx, guild.guildMarkIdx.value_or(-1));
    compare("guildDesc", desc, guild.guildDesc);
    compare("notice", notice, guild.notice);
    compare("joinType", joinType, guild.joinType);
    if (changes.fields.Count() == 0)
        changes.refusal = LC("변경할 정보가 없습니다.");
    return changes;
}
