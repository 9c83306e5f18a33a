// Rankings that the server is asked to close once a day.

#include "battle/stage/StageView.h"
#include "core/io/Json.h"
#include "engine/base/Random.h"
#include "player/User.h"

struct User::Settlement {
    float& countdown;      // 0 or less while the server is asked
    const char* dayField;  // of the record and of the request: 20260105
    TimeSpan shift;        // how far its day is ahead of the calendar's
    bool onlyLaterDays;
    const char* action;
    const char* failure;
    std::function<void(int day)> onSettled = [](int) {};
};

void User::Settle(const Settlement& settlement) {
    float& countdown = settlement.countdown;
    if (countdown <= 0 || (countdown -= Clock::RealDelta()) > 0)
        return;
    countdown = 1;
    // A little late, so that not every device asks in the same second.
    DateTimeOffset time =
        modServerTime + settlement.shift - TimeSpan::FromSeconds(Random::sights.Range(3.f, 10.f));
    int day = time.Year() * 10000 + time.Month() * 100 + time.Day();
    int settled = userInfo->IntField(settlement.dayField);
    if (settlement.onlyLaterDays ? settled >= day : settled == day)
        return;
    countdown = 0;
    auto onReply = [this, settlement, day](const Json& reply) {
        settlement.countdown = 60;
        if (reply["success"].AsBool()) {
            userInfo->IntField(settlement.dayField) = day;
            settlement.onSettled(day);
        } else {
            TakeServerTime(reply);
            StageView::eventToast({reply["failReason"].AsText()});
        }
    };
    Ask(settlement.action, Json::Object({{settlement.dayField, day}}), onReply,
        LogsFailure(settlement.failure));
}

void User::CalcGuildBattleAndDefense() {
    Settle({remainGuildBattleCheckTime, "guildBattleDayNum",
            TimeSpan::FromMinutes(guildBattleDayAddMinute), true, "/calcGuildBattle",
            "길드 전투 정산 실패.", [this](int) {
                if (modServerTime.DayOfWeek() == defenseDayWeekDay)
                    Ask("/getMails", Json::Object(), nullptr, nullptr);
            }});
}

void User::CalcBoss() {
    Settle({remainBossCheckTime, "bossDayNum", TimeSpan::FromHours(1), false, "/calcDayBoss",
            "보스 정산 실패."});
}

void User::CalcChapter() {
    Settle({remainChapterCheckTime, "chapterDayNum", TimeSpan::FromHours(2), false,
            "/calcChapterRank", "챕터 정산 실패.",
            [this](int day) { EventChangeChapterDayNum(day); }});
}
