/*
 * Carries the sections of a server reply over into the player's data. Apply looks for each section
 * by name, turns it into typed values and hands them to User, which is the state that all of this
 * works on. Plain fields of the record take another path: they are found by name in a table of
 * fields, and SetField picks the conversion by the type of the field. News of the guild may also
 * show a message or ask the server for the guild again. User::instance must exist before any reply
 * is applied.
 */
#include "net/requests/ReplySections.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "core/io/FJson.h"
#include "data/GameConst.h"
#include "data/text/BigDouble.h"
#include "data/text/LocalizeManager.h"
#include "engine/base/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Utf.h"
#include "net/HttpNetworkManager.h"
#include "net/NetworkView.h"
#include "player/User.h"

namespace ReplySections {

namespace {
using DateMap = OrderedMap<std::string, DateTimeOffset>;

// For a list, null passes as well as an array; everything else must be an object. The check comes
// before FJson::Read, so a wrong kind is reported as a format error.
template <class T>
T Read(const Json& section) {
    if (IsList<T>::value ? !section.IsArray() && !section.IsNull() : !section.IsObject())
        throw Error(ErrorKind::format, "a section of the reply is of the wrong kind");
    T value{};
    FJson::Read(section, value);
    return value;
}

// The cast is unchecked: compare field.type with FieldTypeOf<T> before calling. Without a record
// it reaches into the player's own.
template <class T>
T& ValueOf(const Field& field, void* record = User::instance->userInfo.get()) {
    return *static_cast<T*>(field.address(record));
}

// "1.5e+40", or with the game's letters.
BigDouble ReadBigDouble(const std::string& written) {
    // Lower case first, so that "1.5E+40" is split as well: the mantissa is "1.5", and the
    // exponent "40" starts two characters after the "e".
    const std::string text = ToLower(written);
    if (text == "nan")
        return {};
    const size_t power = text.find("e+");
    if (power == text.npos)
        return BigDouble::ParseAA(text);
    double mantissa = 0;
    int64_t exponent = 0;
    fieldParsing::Parse(text.substr(0, power), mantissa);
    fieldParsing::Parse(text.substr(power + 2), exponent);
    return {mantissa, exponent};
}

// The server may write the name of a member with a small first letter.
void SetMember(const FieldType& type, void* member, std::string name) {
    if (name.empty())
        return;
    // The name is tried as it came, then with a capital: "gold" becomes "Gold". If that is refused
    // too, the exception goes on to the caller. An empty name leaves the member as it was.
    try {
        type.parse(member, name);
    } catch (const std::invalid_argument&) {
        name[0] = char(std::toupper(static_cast<unsigned char>(name[0])));
        type.parse(member, name);
    }
}

// What only the device keeps is no part of the record as it travels, but replies may set it.
const Record& DeviceFields() {
    static const Record record = [] {
        using FieldsOfSelf = UserInfo;
        std::vector<Field> list;
        FOR_EACH(BRANNIC_LIST, unequippedCount, chapterMonsterWaveNum, chapterStageLevel,
                 chapterStageExp, chapterRandomSkillSeed, feverValue, remainFeverTime,
                 powerAllSaved, power5Saved, power1Saved)
        return Record{.name = "UserInfo", .fields = list};
    }();
    return record;
}

// The amounts are differences: 5 on a field that holds 100 makes 105. Names that the record
// doesn't know are skipped without a word, and known ones of another type are logged.
void AddValues(const Json& amounts) {
    for (const auto& [name, amount] : amounts.GetFields()) {
        const Field* field = RecordOf<UserInfo>().Find(name);
        if (!field)
            continue;
        if (field->type == &FieldTypeOf<double>())
            User::instance->SetUserInfoDouble(name, ValueOf<double>(*field) + amount.AsNumber());
        else if (field->type == &FieldTypeOf<int>())
            User::instance->AddInt(name, amount.AsInt());
        else
            Log::Error("Not support type : " + std::string(field->type->name) + " (" + name + ")");
    }
}

VEKNotice WithLineBreaks(VEKNotice notice) {
    // The qualified name is needed to reach the version for plain text, which the function of the
    // same name in this inner namespace hides.
    notice.message = ReplySections::WithLineBreaks(notice.message);
    notice.message_en = ReplySections::WithLineBreaks(notice.message_en);
    return notice;
}

void SetNotices(const Json& section) {
    auto notices = Read<std::vector<VEKNotice>>(section);
    for (VEKNotice& notice : notices)
        notice = WithLineBreaks(notice);
    User::instance->SetNewNotices(notices);
}

void SetServerEvents(const Json& section) {
    auto events = Read<std::vector<ServerEvent>>(section);
    // Compared as written JSON, so that a list which came again unchanged doesn't set anything
    // off.
    if (FJson::Write(events) != FJson::Write(User::instance->userInfo->serverEvents))
        User::instance->SetServerEvents(events);
}

void SetHotTimes(const Json& section) {
    auto hotTimes = Read<std::vector<HotTimeInfo>>(section);
    // Moved to the game's offset before the comparison below, since the same moment written at
    // another offset could pass for a change.
    for (HotTimeInfo& hotTime : hotTimes) {
        hotTime.fromDate = hotTime.fromDate.ToOffset(GameOffset);
        hotTime.toDate = hotTime.toDate.ToOffset(GameOffset);
    }
    if (FJson::Write(hotTimes) != FJson::Write(User::instance->userInfo->hotTimes))
        User::instance->SetHotTimes(hotTimes);
}

// Sets the dates one by one, where the field "myDateTimes" in SetField hands over the whole map.
void OnMyDateTime(const Json& dateTimeInfo) {
    for (const auto& [key, date] : Read<DateMap>(dateTimeInfo))
        User::instance->SetMyDateTime(key, date.ToOffset(GameOffset));
}

// A new hero has no number until the server has seen it.
void NumberHeroes(const Json& section) {
    auto& owned = User::instance->userInfo->myCharacters;
    for (const CharacterInfo& numbered : Read<std::vector<CharacterInfo>>(section)) {
        // Matched by uniqueId, which the hero has before it gets its number. Only the number is
        // copied, and heroes that the player doesn't own are passed over.
        auto hero = std::ranges::find(owned, numbered.uniqueId, &CharacterInfo::uniqueId);
        if (hero != owned.end())
            (*hero)->characterIdx = numbered.characterIdx;
    }
}

int WholeNumber(std::string_view text) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number: "12" passes, while "", " 12", "12a" and one too large for
    // an int fail.
    if (error != std::errc() || end != text.data() + text.size())
        throw Error(ErrorKind::format, "news of the guild hold no number where one belongs");
    return number;
}

void TellGuildNews(std::string_view format, const std::string& value, bool isGood) {
    // Without a view the message is dropped, but the caller still changes the guild.
    if (NetworkView::instance)
        NetworkView::instance->ShowGuildNews(Format(LocalizeManager::GetString(format), value),
                                             isGood);
}

void FetchGuild() { HttpNetworkManager::instance->ReqInfo("/getGuildInfo"); }

void OnChangeRank(const std::string& rank, const std::string* whose) {
    // Without `whose` the news is meant for this player; otherwise the number must be the player's
    // own. The guild is fetched in both cases, as another member's rank may have changed.
    if (!whose || WholeNumber(*whose) == User::instance->userInfo->userIdx)
        TellGuildNews("길드원 등급이 다음으로 변경되었습니다\n[{0}]",
                      GameConst::GuildRankStrs.at(size_t(WholeNumber(rank))), true);
    FetchGuild();
}

void OnChangeGuildBuff(std::string_view indexAndVotes) {
    // "3,12" gives index 3 and votes 12, and anything after a second comma is ignored. For "3"
    // alone the two limits keep substr within the text, so `rest` is empty and WholeNumber throws.
    size_t comma = std::min(indexAndVotes.find(','), indexAndVotes.size());
    std::string_view rest = indexAndVotes.substr(std::min(comma + 1, indexAndVotes.size()));
    User::instance->ChangeGuildBuff(WholeNumber(indexAndVotes.substr(0, comma)),
                                    WholeNumber(rest.substr(0, rest.find(','))));
}
}  // namespace

// The order matters where sections touch the same data: addValues adds to what updateUserInfo has
// just set, and the guild's news comes last, so being expelled also clears a guild that guildInfo
// brought. An absent section changes nothing.
void Apply(const Json& reply) {
    User& user = *User::instance;
    if (const Json* section = reply.Find("updateUserInfo"))
        OnUpdateUserInfo(*section);
    if (const Json* section = reply.Find("addValues"))
        AddValues(*section);
    if (const Json* section = reply.Find("allMails"))
        user.SetMails(Read<std::vector<MailInfo>>(*section));
    if (const Json* section = reply.Find("mails"))
        user.AddMails(Read<std::vector<MailInfo>>(*section));
    if (const Json* section = reply.Find("mail"))
        user.AddMail(Read<MailInfo>(*section));
    if (const Json* section = reply.Find("guildMemberInfos"))
        user.SetGuildMemberInfos(Read<std::vector<GuildMemberInfo>>(*section));
    // Null means that the player has no guild, which differs from a reply without this section. It
    // is handled here because Read refuses null for anything but a list.
    if (const Json* section = reply.Find("guildInfo"))
        user.SetGuildInfo(section->IsNull() ? nullptr : Read<std::shared_ptr<GuildInfo>>(*section));
    // A maintenance notice counts only when the reply has no "notices".
    if (const Json* section = reply.Find("notices"))
        SetNotices(*section);
    else if (const Json* notice = reply.Find("maintenanceNotice"))
        user.SetMaintenanceNotice(WithLineBreaks(Read<VEKNotice>(*notice)));
    if (const Json* section = reply.Find("popNotices"))
        user.SetPopNotices(Read<std::vector<NoticeInfo>>(*section));
    if (const Json* section = reply.Find("serverEvents"))
        SetServerEvents(*section);
    if (const Json* section = reply.Find("hotTimes"))
        SetHotTimes(*section);
    if (const Json* section = reply.Find("myDateTime"))
        OnMyDateTime(*section);
    if (const Json* section = reply.Find("characters"))
        NumberHeroes(*section);
    if (const Json* section = reply.Find("reservedGuildInfos"))
        OnReservedGuildInfos(*section);
}

// Numbers are stored while the arguments are evaluated, so whoever listens to the event already
// finds the new value in the record. Floats, texts, dates, letters, flags and enumerations are
// stored without an event. The events go to User::instance whichever record is given.
void SetField(const Field& field, void* record, const Json& value) {
    User& user = *User::instance;
    std::string name(field.name);
    if (field.type == &FieldTypeOf<int>()) {
        user.InvokeEventUpdateUserInfoInt(name, ValueOf<int>(field, record) = value.AsInt(), false);
        if (name == "clearedChapterNum")
            user.eventClearedChapter();
    } else if (field.type == &FieldTypeOf<int64_t>()) {
        user.InvokeEventUpdateUserInfoLong(name, ValueOf<int64_t>(field, record) = value.AsLong(),
                                           false);
    } else if (field.type == &FieldTypeOf<double>()) {
        user.InvokeEventUpdateUserInfoDouble(
            name, ValueOf<double>(field, record) = value.AsNumber(), false);
    } else if (field.type == &FieldTypeOf<float>()) {
        ValueOf<float>(field, record) = value.AsFloat();
    } else if (field.type == &FieldTypeOf<std::string>()) {
        ValueOf<std::string>(field, record) = value.AsText();
    } else if (field.type == &FieldTypeOf<DateTimeOffset>()) {
        ValueOf<DateTimeOffset>(field, record) = ReadDate(value);
    } else if (field.type == &FieldTypeOf<BigDouble>()) {
        user.InvokeEventUpdateUserInfoBigDouble(
            name, ValueOf<BigDouble>(field, record) = ReadBigDouble(value.AsText()), false);
    } else if (field.type == &FieldTypeOf<char>()) {
        // front() of an empty text is undefined, so this has to fail first.
        if (value.AsText().empty())
            throw Error(ErrorKind::format, "the reply has no letter for " + name);
        ValueOf<char>(field, record) = value.AsText().front();
    } else if (field.type == &FieldTypeOf<bool>()) {
        ValueOf<bool>(field, record) = value.AsBool();
    } else if (field.type->enumeration) {
        // Each enumeration has a type of its own, so they are recognised by this flag and not by
        // comparing types.
        SetMember(*field.type, field.address(record), value.AsText());
    } else if (name == "myDateTimes") {
        user.SetMyDateTimes(Read<DateMap>(value));
    }
}

// "equipmentSubs1" becomes "equipmentSub1": the "s" stands before the slot number, so cutting off
// the last letter wouldn't do. Slots go from 1 to 6, and "equipmentSubs7" gives an empty text.
std::string GetPluralToSingular(const std::string& plural) {
    if (plural == "materials" || plural == "drones")
        return plural.substr(0, plural.size() - 1);
    if (plural == "treasureBoxes")
        return "treasureBox";
    for (char slot = '1'; slot <= '6'; ++slot)
        if (plural == std::string("equipmentSubs") + slot)
            return std::string("equipmentSub") + slot;
    return {};
}

// A name is looked up in both tables, and one that is in neither is ignored.
void OnUpdateUserInfo(const Json& updateUserInfo) {
    for (const auto& [name, value] : updateUserInfo.GetFields())
        for (const Record* record : {&RecordOf<UserInfo>(), &DeviceFields()})
            if (const Field* field = record->Find(name))
                SetField(*field, User::instance->userInfo.get(), value);
}

void OnReservedGuildInfos(const Json& reservedGuildInfos) {
    auto news = Read<OrderedMap<std::string, std::string>>(reservedGuildInfos);
    for (const auto& [key, value] : news) {
        if (key == "kickOut" || key == "reject") {
            TellGuildNews(key == "kickOut" ? "[{0}] 길드로부터 추방되었습니다."
                                           : "[{0}] 길드로부터 가입이 거절되었습니다.",
                          value, false);
            // An entry for a refusal clears the guild just as an expulsion does.
            User::instance->SetGuildInfo(nullptr);
        } else if (key == "approve") {
            TellGuildNews("가입 승인이 되어 [{0}] 길드에 가입하였습니다.", value, true);
            // The news holds only a text for the message, so the guild itself must be asked for.
            FetchGuild();
        } else if (key == "changeRank") {
            // "changeRankUserIdx" is an entry of its own beside "changeRank". It is read here,
            // wherever it stands in the map, and has no branch below.
            OnChangeRank(value, news.Find("changeRankUserIdx"));
        } else if (key == "changeLevel") {
            User::instance->ChangeGuildLevel(WholeNumber(value));
        } else if (key == "changeGuildBuff") {
            OnChangeGuildBuff(value);
        }
    }
}

DateTimeOffset ReadDate(const Json& date) {
    // Numbers and null fail here too, before FJson::Read sees them.
    if (!date.IsText())
        throw Error(ErrorKind::format, "a date is missing");
    DateTimeOffset value;
    FJson::Read(date, value);
    return value.ToOffset(GameOffset);
}

std::string WithLineBreaks(std::string text) {
    // The search goes on from the break just written, which can't match again because it is no
    // backslash.
    for (size_t at = 0; (at = text.find("\\n", at)) != text.npos;)
        text.replace(at, 2, "\n");
    return text;
}

}  // namespace ReplySections
