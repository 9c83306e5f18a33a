#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "core/io/Json.h"
#include "server/base/Calendar.h"
#include "server/rules/Rewards.h"

namespace server {

// A part of every day, in seconds after midnight; empty when both are 0.
struct Hours {
    Time from = 0, until = 0;
};

// What an operator decides. Every struct is a section of the settings file, and a list of them a
// section that may stand several times; assets/server/defaults.ini explains each key.
struct Settings {
    struct Access {
        FIELDS(Access, lowestBuild, developers)
        int lowestBuild = 0;
        std::vector<std::string> developers;
    };
    struct Maintenance {
        FIELDS(Maintenance, from, until, title_kr, title_en, url_kr, url_en)
        Time from = never, until = never;  // neither: there is none
        std::string title_kr, title_en, url_kr, url_en;
    };
    struct Ban {
        FIELDS(Ban, player, kind, message, until)
        ENUM_MEMBER(Kind, game, once, chat)
        std::string player;
        Kind kind = Kind::game;
        std::string message;
        Time until = forever;
    };
    struct Seasons {
        FIELDS(Seasons, firstDay, passDays, eventDays)
        Time firstDay = 0;
        int passDays = 1, eventDays = 1;
        // From which the others are counted. The server knows them, not the file.
        Season pass, event;
    };
    struct Banners {
        FIELDS(Banners, count, days, heroes)
        int count = 0, days = 1;
        std::vector<std::string> heroes;
    };
    struct HotTimes {
        FIELDS(HotTimes, on, buffHours, buffModes, rewardHours, rewards, rewardHours2, rewards2)
        bool on = false;
        Hours buffHours, rewardHours, rewardHours2;
        std::vector<std::string> buffModes;
        Rewards rewards, rewards2;
    };
    struct Notice {
        FIELDS(Notice, message, message_en, frequency, from, until)
        std::string message, message_en;
        int frequency = 600;
        Time from = never, until = forever;
    };
    struct PopNotice {
        FIELDS(PopNotice, idx, title_kr, title_en, message_kr, message_en, url_kr, url_en, from,
               until)
        int idx = 0;
        std::string title_kr, title_en, message_kr, message_en, url_kr, url_en;
        Time from = never, until = forever;
    };
    struct Mails {
        FIELDS(Mails, days, messageDays, welcome, founding, daily)
        int days = 1, messageDays = 1;
        Rewards welcome, founding, daily;
    };
    struct Gift {
        FIELDS(Gift, id, title, message, rewards, from, until)
        std::string id, title, message;
        Rewards rewards;
        Time from = never, until = forever;
    };
    struct Coupon {
        FIELDS(Coupon, code, rewards, until)
        std::string code;
        Rewards rewards;
        Time until = forever;
    };
    struct Shop {
        FIELDS(Shop, buffSeconds, gemBonusRound)
        int buffSeconds = 0, gemBonusRound = 0;
    };
    struct Guilds {
        FIELDS(Guilds, voteExp, attendanceExp)
        int voteExp = 0, attendanceExp = 0;
    };
    struct Names {
        FIELDS(Names, language, players, guilds)
        std::string language;
        std::vector<std::string> players, guilds;
    };
    struct World {
        FIELDS(World, seed, players, guilds, playerNames, guildNames)
        int seed = 0, players = 0, guilds = 0;
        std::vector<std::string> playerNames, guildNames;
    };

    FIELDS(Settings, access, maintenance, ban, newPlayer, seasons, banners, hotTimes, notice,
           popNotice, mails, gift, coupon, shop, guilds, names, world, remoteConfig)
    Access access;
    Maintenance maintenance;
    std::vector<Ban> ban;
    OrderedMap<std::string, int> newPlayer;
    Seasons seasons;
    Banners banners;
    HotTimes hotTimes;
    std::vector<Notice> notice;
    std::vector<PopNotice> popNotice;
    Mails mails;
    std::vector<Gift> gift;
    std::vector<Coupon> coupon;
    Shop shop;
    Guilds guilds;
    std::vector<Names> names;
    World world;
    Json remoteConfig = Json::Object();
};

// Whether something with a `from` and an `until` is in force.
template <class Entry>
bool IsRunning(const Entry& entry, Time now) {
    return entry.from <= now && now < entry.until;
}
// One that has only a beginning lasts until that is taken out; without a beginning there is none.
inline bool IsRunning(const Settings::Maintenance& maintenance, Time now) {
    const auto& [from, until] = std::pair(maintenance.from, maintenance.until);
    return from != never && from <= now && (until == never || now < until);
}

}  // namespace server
