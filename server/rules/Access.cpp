#include "server/rules/Access.h"

#include "data/text/ColorPlaceholders.h"
#include "engine/text/Format.h"

namespace server {
namespace {
using Ban = Settings::Ban;

bool Hits(const Ban& ban, Ban::Kind kind, const Player& player, Time now) {
    return ban.kind == kind && now < ban.until && !ban.player.empty() &&
           (ban.player == player.userId || ban.player == player.name);
}

Json BanFields(const Ban& ban) {
    Json fields = Json::Object();
    if (!ban.message.empty())
        fields.Set("message", ban.message);
    if (ban.until != forever)
        fields.Set("untilBlock", DateText(ban.until));
    return fields;
}

Json MaintenanceFields(const Settings::Maintenance& maintenance, Time now) {
    auto escaped = [](const std::string& title) { return ReplaceAll(title, "\n", "\\n"); };
    return Json::Object({{"message", Json::Object({{"title_kr", escaped(maintenance.title_kr)},
                                                   {"title_en", escaped(maintenance.title_en)},
                                                   {"url_kr", maintenance.url_kr},
                                                   {"url_en", maintenance.url_en},
                                                   {"toDate", DateText(maintenance.until)},
                                                   {"serverTime", DateText(now)}})}});
}
}  // namespace

bool IsDeveloper(const Settings& settings, const Player& player) {
    return player.Counter("devGrade") > 0 ||
           std::ranges::count(settings.access.developers, player.userId);
}

std::optional<Refusal> Barrier(const Settings& settings, Player& player, Time now, Bans bans) {
    if (IsRunning(settings.maintenance, now) && !IsDeveloper(settings, player))
        return Refusal{reasons::maintenance, MaintenanceFields(settings.maintenance, now)};
    for (const Ban& ban : settings.ban) {
        if (Hits(ban, Ban::Kind::game, player, now))
            return Refusal{
                reasons::gameBlock,
                BanFields(ban).Set("userNickName", player.name).Set("userId", player.userId)};
        if (bans == Bans::all && Hits(ban, Ban::Kind::once, player, now) &&
            player.MarkOnce("ban " + ban.message))
            return Refusal{reasons::onetimeBan, BanFields(ban)};
    }
    return std::nullopt;
}

std::optional<Refusal> ChatBan(const Settings& settings, const Player& player, Time now) {
    for (const Ban& ban : settings.ban)
        if (Hits(ban, Ban::Kind::chat, player, now))
            return Refusal{reasons::chatBlock, BanFields(ban)};
    return std::nullopt;
}

}  // namespace server
