#include "data/rules/ChatRules.h"
#include "server/actions/Action.h"
#include "server/base/Input.h"
#include "server/rules/Access.h"
#include "server/store/Players.h"

// "/chat" only allows a text. The game then publishes it in the chat store.
namespace server {
namespace {
constexpr Time pause = 8;  // the game waits a little longer

// The guild that the message is for; 0 for everybody.
int Audience(const Call& call) {
    constexpr int all = 0, normal = 1, guild = 3;
    int type = call.Int("chatType");
    Require(type == all || type == normal || type == guild, reasons::bad);
    if (type != guild)
        return 0;
    auto member = guilds::FindMember(call.db, call.player.userIdx);
    Require(member.has_value(), reasons::noGuild);
    return member->guildIdx;
}

void Chat(Call& call) {
    if (auto ban = ChatBan(call.db, call.settings, call.player, call.now))
        throw *ban;
    int guildIdx = Audience(call);
    std::string message = CleanText(call.Text("message"), ChatRules::longestMessage);
    Require(!message.empty(), reasons::textEmpty);
    ChatPermit& permit = call.player.chat;
    // The same text so soon is the same request again.
    if (call.now >= permit.time && call.now < permit.time + pause)
        Require(message == permit.message && guildIdx == permit.guildIdx, reasons::chatFast);
    else
        permit = {message, guildIdx,
                  call.standings.PowerRank(call.player.userIdx, call.db, call.now), call.now,
                  false};
    call.reply.Set("message", message)
        .Set("myRank", permit.rank)
        .Set("time", ChatTicks(permit.time));
}

void BlockUser(Call& call) {
    int other = call.Int("blockUserIdx");
    std::string name = players::NameOf(call.db, other);
    Require(!name.empty() && other != call.player.userIdx, reasons::bad);
    call.player.chatBlocks[other] = name;
    Require(call.player.chatBlocks.size() <= GameConst::MaxChatBlockNum, reasons::blocksFull);
}

void UnblockUser(Call& call) { call.player.chatBlocks.erase(call.Int("unblockUserIdx")); }

void GetOtherUserInfo(Call& call) {
    std::optional<Standing> other = StandingOf(call.db, call.Int("otherUserIdx"));
    Require(other.has_value(), reasons::bad);
    // The `userId` is half of a login, and no screen shows it.
    call.reply.Set(
        "otherUserInfo",
        ProfileJson(*other).Set("userId", "").Set("clearedChapterNum", int(other->chapterNum)));
}

constexpr Action actions[] = {{"/chat", Chat},
                              {"/chatBlockUser", BlockUser},
                              {"/chatUnblockUser", UnblockUser},
                              {"/getOtherUserInfo", GetOtherUserInfo}};
}  // namespace

Actions ChatActions() { return actions; }

}  // namespace server
