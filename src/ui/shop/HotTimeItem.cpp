/*
 * Fills the view of one hot time, which either pays rewards or doubles drops. SetHotTimeInfo picks
 * one of three layouts: two windows of rewards, two windows of today's buffs, or a week table when
 * there are no daily lists. Hours are shown as the game states them and again on the device's
 * clock. Today's weekday comes from the server's time, so the device's date does not decide which
 * buffs are shown.
 */
#include "ui/shop/HotTimeItem.h"

#include <cstdio>
#include <map>

#include "engine/platform/DeviceClock.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/shop/ShopWidgets.h"

REGISTER_COMPONENT(HotTimeItem)

using ShopWidgets::SetShown;

namespace {

// Cuts off what follows the last colon, so 12:30:00 becomes 12:30; a text without a colon stays
// whole.
std::string Hours(const std::string& from, const std::string& to) {
    return from.substr(0, from.rfind(':')) + " ~ " + to.substr(0, to.rfind(':'));
}

// A time of today at the game's offset, on the clock of the device.
std::string LocalTime(const std::string& time) {
    // What cannot be read stays zero and counts as midnight.
    int hours = 0, minutes = 0;
    std::sscanf(time.c_str(), "%d:%d", &hours, &minutes);
    DateTimeOffset today = User::instance->modServerTime.Date();
    // 13:30 is 810 minutes after the day's start. An end of 24:00 runs into the next day and reads
    // 00:00 at the game's offset.
    return DeviceClock::Of(today + TimeSpan::FromMinutes(hours * 60 + minutes)).ToString("HH:mm");
}

std::string LocalHours(const std::string& from, const std::string& to) {
    return LocalTime(from) + " ~ " + LocalTime(to);
}

// Cells beyond the list are given null, and so is every cell when there is no list, so nothing
// stays from an earlier hot time.
void ShowRewards(const std::vector<Ref<Item>>& cells, const std::vector<VEKReward>* rewards) {
    for (size_t i = 0; i < cells.size(); ++i)
        cells[i]->SetReward(rewards && i < rewards->size() ? &(*rewards)[i] : nullptr);
}

// A list shorter than the week has no buffs for the days it lacks.
HotTimeInfo::Buffs OfDay(const std::vector<HotTimeInfo::Buffs>& week, size_t day) {
    return day < week.size() ? week[day] : HotTimeInfo::Buffs();
}

}  // namespace

void HotTimeItem::SetHotTimeInfo(const HotTimeInfo* hotTimeInfo) {
    object->SetActive(hotTimeInfo);
    if (!hotTimeInfo)
        return;
    const HotTimeInfo& info = *hotTimeInfo;
    bool pays = info.type == 0, byWeek = !pays && info.buffs.empty();
    // One second less than a day: toDate itself is the last day here. SetHotTimeBuffInfo takes a
    // second off instead, so there a toDate at midnight is already past the end.
    ShowTimes(info, info.toDate + TimeSpan::FromSeconds(86399));
    textTime2->text = Hours(info.fromTime2, info.toTime2);
    textLocalTime->text = LocalHours(info.fromTime, info.toTime);
    textLocalTime2->text = LocalHours(info.fromTime2, info.toTime2);
    bool isElsewhere = DeviceClock::Now().Offset() != GameOffset;
    textTime->object->Parent()->SetActive(isElsewhere);
    textTime2->object->Parent()->SetActive(isElsewhere);
    titleRewards->SetActive(pays);
    titleBuffs->SetActive(!pays);
    windows->SetActive(!byWeek);
    weekTable->SetActive(byWeek);
    SetShown(textBuffs, !pays);
    SetShown(textBuffs2, !pays);
    ShowRewards(items, pays ? &info.rewards : nullptr);
    ShowRewards(items2, pays ? &info.rewards2 : nullptr);
    // A gift that the player has had is left out.
    firstWindow->SetActive(!pays || !info.rewards.empty());
    if (pays)
        secondWindow->SetActive(!info.rewards2.empty());
    else
        ShowBuffs(info);
}

void HotTimeItem::SetHotTimeBuffInfo(const HotTimeInfo& info) {
    ShowTimes(info, info.toDate - TimeSpan::FromSeconds(1));
}

void HotTimeItem::ShowTimes(const HotTimeInfo& info, DateTimeOffset lastMoment) {
    textDate->text =
        info.fromDate.ToString("yyyy-MM-dd") + " ~ " + lastMoment.ToString("yyyy-MM-dd");
    textTime->text = Hours(info.fromTime, info.toTime);
    // The only label here that may be absent.
    if (textTimeForWeek)
        textTimeForWeek->text = Hours(info.fromTime, info.toTime);
}

void HotTimeItem::ShowBuffs(const HotTimeInfo& info) {
    size_t today = User::instance->modServerTime.DayOfWeek();
    // Sunday is 0 and has the third group. Monday, 1, gives 2 % 2 = 0, the first; Tuesday, 2,
    // gives 3 % 2 = 1, the second.
    size_t todaysGroup = today == 0 ? 2 : (today + 1) % 2;
    const std::array groups{&info.buff135, &info.buff246, &info.buff0};
    for (size_t i = 0; i < groups.size(); ++i) {
        // Both lists need three entries, as at() throws on a shorter one.
        textBuff.at(i)->text = GetBuffStr(*groups[i]);
        objectTodayBuff.at(i)->SetActive(i == todaysGroup);
    }
    textBuffs->text = GetBuffStr(OfDay(info.buffs, today));
    textBuffs2->text = GetBuffStr(OfDay(info.buffs2, today));
    secondWindow->SetActive(!OfDay(info.buffs2, today).empty());
}

// There is wording for one or two names; a set of any other size reads as none.
std::string HotTimeItem::GetBuffStr(const HotTimeInfo::Buffs& set) {
    if (set.size() == 1)
        return Format(LC("{0} 드랍율 2배"), GetLocalBattleNameStr(set[0]));
    if (set.size() == 2)
        return Format(LC("{0}, {1} 드랍율 2배"), GetLocalBattleNameStr(set[0]),
                      GetLocalBattleNameStr(set[1]));
    return LC("없음");
}

std::string HotTimeItem::GetLocalBattleNameStr(const std::string& uniqueId) {
    static const std::map<std::string, const char*> names{
        {"labyrinth", "지하 무덤"}, {"GuildDefense", "길드 방어전"},
        {"Guild", "길드 전투"},     {"arcade", "지하 상가"},
        {"vr", "가상 공간"},        {"Gold", "돈"},
        {"defense", "도시 침공"},   {"Satellite", "공격위성 도전"},
        {"Material", "재료"},       {"boss", "월드 보스"},
        {"Equipment", "장비"}};
    // The match is exact and minds upper and lower case; an unknown id reads as none.
    auto name = names.find(uniqueId);
    return LC(name != names.end() ? name->second : "없음");
}
