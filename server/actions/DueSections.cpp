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
    Json news = guilds::TakeNews(call.db, call.player.userIdx);
    if (std::exchange(call.session.knowsGuild, true) && news.IsNull())
        return;
    auto member = guilds::FindMember(call.db, call.player.userIdx);
    if (member || !news.IsNull())
        call.UpdateUserInfo("guildIdx", member ? member->guildIdx : 0);
    if (member)
        guildLife::TellGuild(call, member->guildIdx);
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
    AddIfChanged(call, "notices", Notices(settings, language, call.now));
    // The game overlooks it beside "notices".
    if (Json notice = MaintenanceNotice(settings, language, call.now);
        !notice.IsNull() && !call.reply.Has("notices") &&
        std::exchange(session.maintenanceTold, notice.Text()) != notice.Text())
        call.reply.Set("maintenanceNotice", notice);
    return call.reply.Count() > before;
}

}  // namespace server
