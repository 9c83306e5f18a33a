/*
 * Turns chat records into the text for the chat labels and gathers from them the players who can
 * be blocked. WriteNewest walks back from the newest record and passes each one through
 * ChatToString, which takes a record without a nickname for a line of the system. Such a line may
 * carry JSON behind the localize token, which is parsed, filled with its arguments and, for the
 * guild, mended and coloured. The chosen channel is kept in the device's preferences.
 */
#include "ui/social/chat/ChatLines.h"

#include <algorithm>
#include <ranges>

#include "core/present/VnColor.h"
#include "core/text/StringUtil.h"
#include "data/GameConst.h"
#include "data/VEKConst.h"
#include "data/text/KoreanUtil.h"
#include "engine/platform/Links.h"
#include "engine/res/Preferences.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/RankHelper.h"

namespace {
constexpr std::string_view channelKey = "__chatType__";

std::string ColorTag(std::string_view color) { return Format("<color={0}>", color); }

// Throws where a placeholder has no argument.
std::string Fill(std::string_view format, const std::vector<std::string>& args) {
    // Only the format is searched for braces, so a brace inside an argument is copied as it
    // stands. "{1}: {0}" with the arguments "a" and "b" gives "b: a".
    std::string text;
    for (size_t open; (open = format.find('{')) != format.npos;) {
        size_t close = format.find('}', open);
        if (close == format.npos)
            throw std::invalid_argument("a placeholder does not end");
        text += format.substr(0, open);
        text += args.at(std::stoul(std::string(format.substr(open + 1, close - open - 1))));
        format.remove_prefix(close + 1);
    }
    return text += format;
}

// Korean particles follow the word before them, which a format can't know.
void MendParticles(std::string& text, const std::vector<std::string>& args) {
    constexpr std::string_view wrong = "마스터이 되었습니다.", changed = "로 변경하였습니다.";
    for (size_t at; (at = text.find(wrong)) != text.npos;)
        text.replace(at, wrong.size(), "마스터가 되었습니다.");
    // The last argument has to be the word right before this ending, for its final consonant
    // decides the particle.
    if (text.ends_with(changed) && !args.empty())
        text.replace(
            text.size() - changed.size(), changed.size(),
            KoreanUtil::GetComleteWordByJongsung(args.back(), "으로 변경하였습니다.", changed));
}

std::string Localized(std::string_view json) {
    Json line = Json::Parse(json);
    if (!line["format"].IsText())
        throw std::invalid_argument("a line without a format");
    std::vector<std::string> args;
    // Tags are stripped before the marked arguments are translated, so tags that a translation
    // brings along survive.
    for (const Json& arg : GetFieldArray(line, "args"))
        args.push_back(StringUtil::StripTags(arg.AsText()));
    for (const Json& index : GetFieldArray(line, "localizeRequiredArgIdxs"))
        args.at(index.AsInt()) = LC(args.at(index.AsInt()));
    std::string text = Fill(LC(line["format"].AsText()), args);
    if (GetFieldString(line, "type") != "guild")
        return text;
    MendParticles(text, args);
    return ColorTag(GameConst::GuildChatColor) + text + "</color>";
}

std::string SystemLine(std::string_view message) {
    if (!message.starts_with(ChatLines::localizeToken))
        return std::string(message) + "\n";
    try {
        return Localized(message.substr(ChatLines::localizeToken.size())) + "\n";
    } catch (const std::exception&) {
        // A missing format, an index out of range or an unended placeholder ends here. The empty
        // line has no line break either, and WriteNewest doesn't count it.
        return "";
    }
}

bool IsFurtherName(std::string_view entry, std::string_view name) {
    // The search starts at 1, so that bracket - 1 can't wrap below zero. In the entry "A (B)" the
    // bracket is at 2: "A" equals the part before it and "B" is found after it, while "C" is a
    // further name.
    size_t bracket = entry.find('(', 1);
    if (bracket == entry.npos)
        return entry != name;
    return entry.substr(0, bracket - 1) != name && entry.find(name, bracket) == entry.npos;
}
}  // namespace

namespace ChatLines {

std::string ChatToString(const Chat& chat) {
    if (chat.userNickName.empty())
        return SystemLine(chat.message);
    bool ofGuild = chat.message.starts_with(ColorTag(GameConst::GuildChatColor)) ||
                   chat.message.starts_with(ColorTag(GameConst::GuildChatColorSpeechBubble));
    return Format("{0} [{1}] : {2}\n", GetRankPrefixStr(chat.myRank),
                  StringUtil::StripTags(chat.userNickName),
                  ofGuild ? chat.message : StringUtil::StripTags(chat.message));
}

std::string GetRankPrefixStr(int rank) {
    constexpr std::pair<int, Rank> classes[] = {{10, Rank::mythic},
                                                {50, Rank::legend},
                                                {100, Rank::epic},
                                                {1000, Rank::rare},
                                                {10000, Rank::uncommon}};
    constexpr const char* medals[] = {"1st", "2nd", "3rd"};
    // Finds the first class whose bound is not below the rank, so the table must stay in ascending
    // order: 10 is mythic, 11 is legend, and 10001 runs off the end and turns grey. A rank below 1
    // would land in the first class, hence its own test.
    auto own = std::ranges::lower_bound(classes, rank, {}, &std::pair<int, Rank>::first);
    Color color = rank < 1 || own == std::end(classes) ? Color{.5f, .5f, .5f, 1}
                                                       : RankHelper::GetColor(own->second);
    std::string text = rank < 1 ? "-"
                       : rank <= 3
                           ? Format("<sprite name=\"ranks_{0}\"> {1}", rank - 1, medals[rank - 1])
                           : Format("{0}th", rank);
    return Format("<color=#{0}>[{1}]</color>", VnColor::ToHex(color), text);
}

void WriteNewest(std::string& text, const std::vector<Chat>& chats, const Blocked& blocked,
                 int count) {
    text.clear();
    for (auto chat = chats.rbegin(); chat != chats.rend() && count > 0; ++chat) {
        std::string line = blocked.contains(chat->userIdx) ? "" : ChatToString(*chat);
        text.insert(0, line);
        // A blocked or unreadable line uses up none of the count: with a count of 1 and the newest
        // line blocked, the one before it is shown.
        count -= !line.empty();
    }
    if (text.ends_with('\n'))
        text.pop_back();
}

std::vector<ChatBlockInfo> BlockCandidates(const std::vector<Chat>& chats, int ownUserIdx,
                                           const Blocked& blocked) {
    std::vector<ChatBlockInfo> found;
    // Since the walk starts at the newest, the latest name comes first: user 7 writing as "B" and
    // then as "A" gives "A (B)". It stops at the 20th player, and older names are not gathered
    // after that.
    for (auto chat = chats.rbegin(); chat != chats.rend() && found.size() < 20; ++chat) {
        if (chat->userIdx == ownUserIdx || blocked.contains(chat->userIdx))
            continue;
        auto listed = std::ranges::find(found, chat->userIdx, &ChatBlockInfo::blockUserIdx);
        if (listed == found.end())
            found.push_back({.userNickName = chat->userNickName, .blockUserIdx = chat->userIdx});
        else if (IsFurtherName(listed->userNickName, chat->userNickName))
            listed->userNickName += " (" + chat->userNickName + ")";
    }
    return found;
}

std::string ReportLink(std::string_view userId, std::string_view device, std::string_view system) {
    std::string body = LC("이곳에 해당 유저의 닉네임과 스샷을 첨부해주세요.") +
                       Format("\n\n\n_____User ID:\n{0}\n{1}\n{2}\n______", userId, device, system);
    return Format("mailto:{0}?subject={1}&body={2}", VEKConst::contactUSEmail,
                  Links::Escape(LC("채팅 신고")), Links::Escape(body));
}

ChatType ChosenChannel() {
    // The channel is stored by name, and a name that matches none of the three reads as all.
    std::string name = Preferences::GetString(channelKey, "all");
    for (ChatType channel : {ChatType::normal, ChatType::system, ChatType::guild})
        if (name == EnumName(channel))
            return channel;
    return ChatType::all;
}

void ChooseChannel(ChatType channel) { Preferences::SetString(channelKey, EnumName(channel)); }

}  // namespace ChatLines
