/*
 * Answers the chat requests that come in over a push link, and sends a channel's lines to its
 * listeners. Answer turns a path under the global server name into one under this server's own and
 * hands it to Listen, Push or SetPresence, whose refusals it makes into a reply. Listen notes on
 * the link how many lines are wanted, and Notify later goes by that note.
 */
#include "server/push/ChatStore.h"

#include "engine/text/Format.h"
#include "server/store/ChatLines.h"
#include "server/store/Players.h"

namespace server::chatStore {
namespace {
constexpr int defaultLines = 30, mostLines = 100;

// The second part of a path is the server's name.
std::string NamedFor(std::string_view server, const std::string& path) {
    // Without a slash, npos + 1 gives 0, which the next line takes as having no second part. In
    // "a/b/c" from is 2 and end is 3, so "b" alone is replaced; "a/b" stays as it is.
    size_t from = path.find('/') + 1, end = path.find('/', from);
    return from == 0 || end == path.npos ? path
                                         : std::string(path).replace(from, end - from, server);
}

// A path with fewer than two slashes comes back unchanged from NamedFor, so it counts as global
// too.
bool IsGlobal(const std::string& path) { return NamedFor(globalServerId, path) == path; }

// Whether the path is that kind of channel in any of the languages.
bool IsOfALanguage(const std::string& path, std::string (*channel)(std::string_view)) {
    return std::ranges::any_of(Languages(),
                               [&](auto& language) { return path == channel(language); });
}

bool IsOwnGuildChannel(Database& db, int userIdx, const std::string& path) {
    auto member = guilds::FindMember(db, userIdx);
    return member && path == chatLines::GuildChannel(member->guildIdx);
}

// Asked when a player starts to listen and again at each Notify, since the guild may have changed
// in between.
bool MayRead(Database& db, int userIdx, const std::string& path) {
    return IsOfALanguage(path, chatLines::PublicChannel) ||
           IsOfALanguage(path, chatLines::SystemChannel) || IsOwnGuildChannel(db, userIdx, path);
}

Json Listen(Database& db, PushHub::Link& link, const std::string& path, int last) {
    Require(MayRead(db, link.userIdx, path), "not allowed");
    // The clamped number stays on the link, so that later notices hold as many lines as this
    // answer may: 500 becomes 100, and 0 becomes 1. Listening again replaces it.
    last = link.listens[path] = std::clamp(last, 1, mostLines);
    return Json::Object({{"value", chatLines::Last(db, path, last)}});
}

// Publishes the one message that the player's stored permit allows. The line is built from the
// permit's text and rank; what the game sent is only compared with it.
Json Push(Context& context, int userIdx, const std::string& path, const std::string& message) {
    std::optional<Player> player = players::Find(context.db, userIdx);
    Require(player.has_value(), "not allowed");
    ChatPermit& permit = player->chat;
    Standing sender = StandingOf(context.db, userIdx).value();
    // A permit for a guild holds only while the player is still in that guild; one with guildIdx 0
    // is for the public channel of any language.
    bool isRightChannel = permit.guildIdx ? permit.guildIdx == sender.guildIdx &&
                                                path == chatLines::GuildChannel(permit.guildIdx)
                                          : IsOfALanguage(path, chatLines::PublicChannel);
    std::string allowed = permit.guildIdx ? Format("<color={0}>{1}</color>",
                                                   GameConst::GuildChatColor, permit.message)
                                          : permit.message;
    Require(isRightChannel && !permit.published && context.now <= permit.time + minute &&
                message == allowed,
            "not allowed");
    // The permit is saved as used before the line is said, so a repeated push is refused.
    permit.published = true;
    players::Save(context.db, *player);
    return Json::Object({{"key", context.Say(path, LineOf(sender, permit.rank, allowed))}});
}

void SetPresence(Database& db, PushHub::Link& link, const std::string& path, bool isThere) {
    auto player = players::Find(db, link.userIdx);
    Require(player && path == Format("vudodo/{0}/{1}", serverId, link.userIdx), "not allowed");
    link.presence = isThere
                        ? Json::Object({{"userId", player->userId}, {"userNickName", player->name}})
                        : Json();
}
}  // namespace

Json Answer(Context& context, PushHub::Link& link, const std::string& event, const Json& argument) {
    const std::string& sent = argument["path"].AsText();
    const std::string path = IsGlobal(sent) ? NamedFor(serverId, sent) : sent;
    try {
        if (event == "listen") {
            // Notify puts this name back into the paths it sends. The link has just one, so its
            // latest listen decides for all its channels.
            link.serverName = IsGlobal(sent) ? globalServerId : serverId;
            return Listen(context.db, link, path, GetFieldInt(argument, "last", defaultLines));
        }
        if (event == "push")
            return Push(context, link.userIdx, path, argument["value"]["message"].AsText());
        if (event == "unlisten")
            link.listens.erase(path);
        else if (event == "set" || event == "remove")
            SetPresence(context.db, link, path, event == "set");
        // An event with an unknown name ends here too, and gets the same empty answer as a
        // success.
        return Json::Object();
    } catch (const Refusal& refusal) {
        return Json::Object({{"error", refusal.reason}});
    }
}

void Notify(Database& db, PushHub& hub, const std::string& channel) {
    // Listeners who want the same number of lines share one read of the database.
    std::map<int, Json> byLength;
    for (PushHub::Link* link : hub.ListenersOf(channel)) {
        if (!MayRead(db, link->userIdx, channel)) {
            link->listens.erase(channel);
            continue;
        }
        int last = link->listens[channel];
        if (!byLength.contains(last))
            byLength[last] = Json::Object({{"value", chatLines::Last(db, channel, last)}});
        // Each link gets its own copy, because the path in it depends on the name under which that
        // link listens.
        link->Emit(PushHub::storeSpace, "value",
                   Json(byLength[last]).Set("path", NamedFor(link->serverName, channel)));
    }
}

}  // namespace server::chatStore
