#include "server/actions/DueSections.h"

#include "server/actions/Accounts.h"
#include "server/actions/GuildLife.h"
#include "server/rules/Schedule.h"

namespace server {
namespace {

// The game puts a new mail in front without looking for a double, so each goes out once.
void AddMails(Call& call) {
    bool all = !std::exchange(call.session.knowsMailbox, true);
    if (all)
        call.session.lastMailIdx = 0;
    Json::List mails = TakeNewMails(call, call.player, call.session);
    if (all)
        call.reply.Set("allMails", Json::List(mails.rbegin(), mails.rend()));
    else if (mails.size() == 1)
        call.reply.Set("mail", mails.front());
    else if (!mails.empty())
        call.reply.Set("mails", mails);
}

void AddGuild(Call& call) {
    Session& session = call.session;
    Json news = guilds::TakeNews(call.db, call.player.userIdx);
    if (std::exchange(session.knowsGuild, true) && news.IsNull())
        return;
    auto member = guilds::FindMember(call.db, call.player.userIdx);
    // The game may not have heard of it. An old one would show it twice.
    if (news.IsNull() && call.IsNumbered() &&
        member.has_value() == session.guildNews.Has("approve"))
        news = session.guildNews;
    session.guildNews = news;
    bool isOver = !member && std::exchange(session.showsGuild, false);
    if (member || isOver || !news.IsNull())
        call.UpdateUserInfo("guildIdx", member ? member->guildIdx : 0);
    if (member)
        guildLife::TellGuild(call, member->guildIdx);
    else if (isOver)
        call.reply.Set("guildInfo", nullptr);
    if (!news.IsNull())
        call.reply.Set("reservedGuildInfos", news);
}

void AddIfChanged(Call& call, const std::string& section, const Json& list) {
    std::string text = list.Text();
    if (std::exchange(call.session.told[section], text) != text)
        call.reply.Set(section, list);
}

// The game opens a popup for each list that comes, so a paid gift alone is no reason for a new one.
void AddHotTimes(Call& call) {
    Json list = HotTimes(call.settings, call.player, call.now);
    const std::string& told = call.session.told["hotTimes"];
    bool isNew = std::ranges::any_of(
        list.Items(), [&](const Json& hotTime) { return told.find(hotTime.Text()) == told.npos; });
    if (isNew || !IsHotTime(call.settings, call.player, call.now))
        AddIfChanged(call, "hotTimes", list);
}

// The game reads one or the other. Its list loses an old notice of a maintenance only when the
// others come anew.
void AddNotices(Call& call) {
    const std::string& language = call.player.language;
    Json notice = MaintenanceNotice(call.settings, language, call.now);
    std::string& told = call.session.maintenanceTold;
    bool knewOfOne = told != Session::noMaintenance;
    if (notice.IsNull() && knewOfOne)
        notice = Json::Object({{"message", ""}, {"untilDate", DateText(never)}});
    if (notice.IsNull() || told == notice.Text())
        return AddIfChanged(call, "notices", Notices(call.settings, language, call.now));
    if (knewOfOne)
        call.session.told.erase("notices");
    told = notice.Text();
    call.reply.Set("maintenanceNotice", notice);
}
}  // namespace

Json::List TakeNewMails(const Context& context, const Player& player, Session& session) {
    Json::List mails = context.MailboxOf(player).After(session.lastMailIdx);
    if (!mails.empty())
        session.lastMailIdx = mails.back()["mailIdx"].AsLong();
    return mails;
}

bool AddDueSections(Call& call) {
    const Settings& settings = call.settings;
    const std::string& language = call.player.language;
    Session& session = call.session;
    size_t before = call.reply.Count();
    accounts::DeliverGifts(call, call.player);
    AddMails(call);
    AddGuild(call);
    if (!session.eventsOf)
        session.eventsOf = call.now;
    AddIfChanged(call, "serverEvents", ServerEvents(settings, session.eventsOf));
    AddHotTimes(call);
    AddIfChanged(call, "popNotices", PopNotices(settings, language, call.now));
    AddNotices(call);
    return call.reply.Count() > before;
}

}  // namespace server
