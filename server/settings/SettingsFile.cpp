/*
 * Reads text made of [section] headings and key = value lines into Settings, and keeps an
 * operator's file in force while the server runs. ReadSettings hands the lines to Reader, which at
 * a heading finds the member of Settings and stores two functions for it: one sets and checks a
 * key, the other checks the section once it is closed. The type of a field chooses its Parse
 * overload. SettingsFile lays the file over a copy of the built-in settings and takes the result
 * over once the whole text has been read without a refusal.
 */
#include "server/settings/SettingsFile.h"

#include <climits>
#include <cstdio>
#include <ranges>
#include <set>

#include "core/text/StringUtil.h"
#include "engine/base/Log.h"
#include "engine/res/Resources.h"
#include "engine/text/Utf.h"
#include "server/base/Input.h"
#include "server/base/Refusal.h"
#include "server/rules/GameTables.h"
#include "server/store/Player.h"

namespace server {
namespace {
constexpr int shownBanners = 2;     // beside the one for all heroes
constexpr Time replacingTakes = 2;  // an editor may empty the file or take it away for a moment

void Expect(bool condition, const std::string& what) {
    if (!condition)
        throw std::invalid_argument(what);
}

// What does no harm but can't have been meant.
struct WithoutEffect : std::invalid_argument {
    using std::invalid_argument::invalid_argument;
};

void ExpectEffect(bool condition, const std::string& what) {
    if (!condition)
        throw WithoutEffect(what);
}

// Empty pieces stay in, because ReadSettings counts its line numbers by them; callers that split
// lists drop them themselves.
std::vector<std::string> Pieces(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (auto piece : std::views::split(text, separator))
        pieces.push_back(Trimmed({piece.begin(), piece.end()}));
    return pieces;
}

// --- Values

void Parse(const std::string& text, bool& value) { fieldParsing::Parse(text, value); }
void Parse(const std::string& text, std::string& value) { value = StringUtil::Unescape(text); }

// Read into 64 bits first, so that 2147483648 is refused here rather than wrapped to a negative
// int.
void Parse(const std::string& text, int& value) {
    int64_t number = 0;
    fieldParsing::Parse(text, number);
    Expect(number >= 0 && number <= INT_MAX,
           "expected a number from 0 to " + std::to_string(INT_MAX));
    value = int(number);
}

void Parse(const std::string& text, Time& value) {
    auto date = ParseDate(text);
    Expect(date.has_value(), "expected a date such as 2026-01-05 12:00");
    value = *date;
}

// An empty text gives 0 to 0, a window without any time in it. "20:00-22:00" becomes 72000 to
// 79200. 24:00 may be the end, but 22:00-02:00 is refused, since `from` must lie before `until`.
void Parse(const std::string& text, Hours& value) {
    value = {};
    if (text.empty())
        return;
    int h1 = 0, m1 = 0, h2 = 0, m2 = 0, read = 0;
    // %n is reached only when all four numbers have matched. Otherwise `read` stays 0, and with
    // text left over it falls short of the size; either way the comparison below fails.
    std::sscanf(text.c_str(), "%2d:%2d - %2d:%2d%n", &h1, &m1, &h2, &m2, &read);
    value = {h1 * hour + m1 * minute, h2 * hour + m2 * minute};
    Expect(size_t(read) == text.size() && std::min({h1, m1, h2, m2}) >= 0 &&
               std::max(m1, m2) < 60 && value.from < value.until && value.until <= day,
           "expected hours of one day such as 20:00-22:00");
}

// Whether a list of what exists should name it.
bool IsOffered(auto) { return true; }
// The trial reward has no third word, the one that says which piece is meant, so equipment is
// offered without the trial.
bool IsOffered(RewardType type) {
    return type == RewardType::equipment || (IsPayable(RewardOf(type, 1)) && HasUse(type));
}

// The names are gathered for the error message alone. A member that IsOffered leaves out is still
// accepted here; for rewards the callers judge it afterwards.
template <class Enum>
    requires std::is_enum_v<Enum>
void Parse(const std::string& text, Enum& value) {
    std::string offered;
    for (const EnumInfo::Member& member : EnumOf<Enum>().members) {
        if (member.name == text) {
            value = Enum(member.value);
            return;
        }
        if (IsOffered(Enum(member.value)))
            offered += (offered.empty() ? "" : ", ") + member.name;
    }
    throw std::invalid_argument("there is no \"" + text + "\", only " + offered);
}

// "300 dia", "5 equipment ArcherR"
void Parse(const std::string& text, VEKReward& value) {
    // Several spaces in a row give empty words, which are dropped before counting. "5 equipment
    // ArcherR" leaves three words, the last being the id that RewardOf receives; "300 dia" leaves
    // two and passes an empty id.
    std::vector<std::string> words = Pieces(text, ' ');
    std::erase(words, "");
    Expect(words.size() == 2 || words.size() == 3, "expected a reward such as 300 dia");
    int64_t amount = 0;
    RewardType type{};
    fieldParsing::Parse(words[0], amount);
    Parse(words[1], type);
    value = RewardOf(type, amount, words.size() == 3 ? words[2] : "");
    Expect(IsPayable(value), "\"" + text + "\" is nothing that a mail can give");
}

// Clearing first means that a key given twice keeps its last list, and that an empty value empties
// the list. "a, ,b" gives two values.
template <class T>
void Parse(const std::string& text, std::vector<T>& values) {
    values.clear();
    for (const std::string& piece : Pieces(text, ','))
        if (!piece.empty())
            Parse(piece, values.emplace_back());
}

// The explicit <VEKReward> picks the list template above; without it this overload would call
// itself without end. The values are stored before HasUse is asked, so with Useless::told a
// useless reward is logged but stays in the list.
void Parse(const std::string& text, Rewards& values) {
    Parse<VEKReward>(text, values);
    for (const VEKReward& reward : values)
        ExpectEffect(HasUse(reward.type),
                     "players have no use for \"" + EnumName(reward.type) + "\"");
}

// --- Sections

// Keys of earlier versions.
bool IsWithoutEffect(const auto&, const std::string&) { return false; }
bool IsWithoutEffect(const Settings::Seasons&, const std::string& key) {
    return key == "always" || key == "odd" || key == "even";
}

// A key that changes nothing is sorted out before the search. As an unknown key it would be a
// plain mistake, which stops the reading even with Useless::told.
template <HasFields Section>
void SetKey(Section& section, const std::string& key, const std::string& value) {
    ExpectEffect(!IsWithoutEffect(section, key), "this key changes nothing, leave it out");
    bool known = false;
    EachField<Section>([&](const char* name, auto member) {
        if (key == name) {
            Parse(value, section.*member);
            known = true;
        }
    });
    Expect(known, "this section has no such key");
}

// The stage is tested before it is stored: where a useless entry is merely logged, an impossible
// stage leaves the counter as it was.
void SetKey(OrderedMap<std::string, int>& counters, const std::string& key,
            const std::string& value) {
    Expect(IsSavedCounter(key), "a player has no such counter");
    int number = 0;
    Parse(value, number);
    ExpectEffect(IsPossible(key, number), "there is no stage " + value);
    counters[key] = number;
}

// Takes any key, as this section has no fixed fields. A value from which NestedJson gets null is
// kept as plain text.
void SetKey(Json& object, const std::string& key, const std::string& value) {
    Json json = NestedJson(value);
    object.Set(key, json.IsNull() ? Json(value) : json);
}

// An offset that stands at one date and not at the other easily turns them round.
void CheckOrder(Time from, Time until) {
    Expect(from < until,
           "\"until\" lies before \"from\"; without an offset such as +01:00 a date is "
           "at UTC+9");
}

// Limits that the kind of a value does not say.
void Check(const auto&) {}
// Check runs after each key, on a section that may be half filled, so only limits that the
// defaults meet too belong in these overloads. What depends on several keys belongs in CheckWhole.
void Check(const Settings::Seasons& seasons) {
    Expect(seasons.passDays > 0 && seasons.eventDays > 0, "a season lasts at least a day");
}
void Check(const Settings::Banners& banners) {
    Expect(banners.days > 0, "a banner lasts at least a day");
    for (const std::string& hero : banners.heroes)
        Expect(FindHero(hero), "there is no hero \"" + hero + "\"");
}
void Check(const Settings::HotTimes& hotTimes) {
    static const std::set<std::string> modes{"arcade", "vr", "labyrinth", "defense", "boss"};
    for (const std::string& mode : hotTimes.buffModes)
        Expect(modes.contains(mode), "there is no mode \"" + mode + "\"");
}
// Both languages are joined to be searched at once. The text has been through Unescape by now, so
// what counts is the result and not the spelling in the file.
void Check(const Settings::Notice& notice) {
    Expect((notice.message + notice.message_en).find_first_of("\n\\") == std::string::npos,
           "the ticker shows a single line without backslashes");
    Expect(notice.frequency > 0, "at least a second lies between two showings");
}
// An empty language passes, because the other keys of the entry may stand before it.
void Check(const Settings::Names& names) {
    Expect(names.language.empty() || std::ranges::count(Languages(), names.language),
           "there is no language \"" + names.language + "\"");
}
// Made-up players have numbers below firstUserIdx, and chatLines::KeepMadeUp knows them by that
// range, so their count has to fit into it.
void Check(const Settings::World& world) {
    Expect(world.players < firstUserIdx - 1, "there is room for 999 made-up players");
}

// What a key has no effect with. The later ones of its section are not blamed for it.
void CheckEffect(const auto&, const std::string&) {}
void CheckEffect(const Settings::Banners& banners, const std::string& key) {
    if (key == "count")
        ExpectEffect(banners.count <= shownBanners, "the game has room for two banners");
    if (key == "heroes")
        for (const std::string& hero : banners.heroes)
            ExpectEffect(IsForBanners(hero),
                         "only heroes of rank A can come more often, not \"" + hero + "\"");
}

// What is missing when a section, or the last entry of a list, is complete.
void CheckWhole(const auto&) {}
void CheckWhole(const Settings::Mails& mails) {
    Expect(mails.days > 0, "a mail with rewards waits for at least a day");
}
void CheckWhole(const Settings::Maintenance& maintenance) {
    if (maintenance.until == never)
        return;
    CheckOrder(maintenance.from, maintenance.until);
    // Whoever calls one off may leave its end, so this is no mistake.
    if (maintenance.from == never)
        Log::Warning("There is no maintenance: it has an end, but no \"from\"");
}
// In these list overloads back() is the entry that has just been closed. Reader calls them only
// when that entry exists, so the list isn't empty.
void CheckWhole(const std::vector<Settings::Notice>& notices) {
    CheckOrder(notices.back().from, notices.back().until);
}
void CheckWhole(const std::vector<Settings::Gift>& gifts) {
    CheckOrder(gifts.back().from, gifts.back().until);
    // The count includes the entry itself: ids a, b, a give 2 and are refused at the third. One
    // gift without an id passes, two share the empty id.
    Expect(std::ranges::count(gifts, gifts.back().id, &Settings::Gift::id) < 2,
           "a second gift with the same id, or without one, would reach nobody");
}
void CheckWhole(const std::vector<Settings::Coupon>& coupons) {
    Expect(!coupons.back().code.empty(), "a coupon needs a code");
}
void CheckWhole(const std::vector<Settings::PopNotice>& notices) {
    Expect(notices.back().from != never,
           "a notice needs \"from\", the date that players read below it");
    CheckOrder(notices.back().from, notices.back().until);
}
void CheckWhole(const std::vector<Settings::Ban>& bans) {
    Expect(!bans.back().player.empty(), "a ban needs a player");
}

// Follows the lines of one text.
class Reader {
public:
    explicit Reader(Settings& settings) : settings(settings) {}

    // EachField visits members of different types, and the private overloads of Open sort them
    // into single sections and lists. `set` is emptied first, so it is still null afterwards if no
    // name matched.
    void Open(const std::string& name) {
        set = nullptr;
        EachField<Settings>([&](const char* field, auto member) {
            if (name == field)
                Open(name, settings.*member);
        });
        Expect(set != nullptr, "there is no such section");
    }

    // Before the first heading there is nothing to check, and the function is empty.
    void Close() {
        if (checkWhole)
            checkWhole();
    }

    void Set(const std::string& key, const std::string& value) {
        Expect(set != nullptr, "a key must stand below a [section]");
        set(key, value);
    }

private:
    template <class Section>
    void Open(const std::string&, Section& section) {
        // CheckEffect comes last, as its exception may end in a mere warning; thrown earlier it
        // would skip Check and hide a real mistake. The reference points into the caller's
        // Settings, which must stay in place while the Reader is used.
        set = [&section](const std::string& key, const std::string& value) {
            SetKey(section, key, value);
            Check(section);
            CheckEffect(section, key);
        };
        checkWhole = [&section] { CheckWhole(section); };
    }

    // An entry comes into being with its first key, so a heading alone empties the list.
    template <class Entry>
    void Open(const std::string& name, std::vector<Entry>& list) {
        // The first heading of a name in this text drops the entries of the layers below; later
        // ones with that name add to the list. Two [notice] sections over a built-in one leave two
        // notices.
        if (replaced.insert(name).second)
            list.clear();
        // `place` is the length at the heading. With one entry there, the first key resizes the
        // list to 2 and further keys change nothing. back() is looked up anew for each key, since
        // growing may move the entries.
        set = [&list, place = list.size()](const std::string& key, const std::string& value) {
            list.resize(place + 1);
            SetKey(list.back(), key, value);
            Check(list.back());
        };
        // A heading without keys has made no entry, and back() would be an earlier one or none at
        // all.
        checkWhole = [&list, place = list.size()] {
            if (list.size() > place)
                CheckWhole(list);
        };
    }

    Settings& settings;
    std::set<std::string> replaced;
    std::function<void(const std::string& key, const std::string& value)> set;
    std::function<void()> checkWhole;
};
}  // namespace

// Writes straight into `settings`, so an error leaves them partly changed. Whoever needs the old
// ones must pass a copy, as SettingsFile::Read does.
void ReadSettings(std::string_view text, Settings& settings, Useless useless) {
    Reader reader(settings);
    if (constexpr std::string_view mark = "\xEF\xBB\xBF"; text.starts_with(mark))
        text.remove_prefix(mark.size());  // some editors begin a UTF-8 file with it
    int number = 0, sectionNumber = 0;
    std::string section;
    // Comes back only when `told` is true; otherwise the Error ends the whole reading.
    auto complain = [&](int number, const std::string& what, const std::string& mistake,
                        bool told) {
        std::string text = "line " + std::to_string(number) + ", " + what + ": " + mistake;
        if (!told)
            throw Error(ErrorKind::format, text);
        Log::Warning("In the settings, " + text);
    };
    const bool isTold = useless == Useless::told;
    auto read = [&](int number, const std::string& what, const std::function<void()>& step) {
        try {
            // WithoutEffect is itself an invalid_argument, so it must be caught first, or useless
            // entries would count as mistakes.
            step();
        } catch (const WithoutEffect& mistake) {
            complain(number, what, mistake.what(), isTold);
        } catch (const std::invalid_argument& mistake) {
            complain(number, what, mistake.what(), false);
        }
    };
    // Whatever CheckWhole finds may be merely logged, even from a plain Expect. It is reported at
    // the heading, because no single key is to blame.
    auto close = [&] {
        try {
            reader.Close();
        } catch (const std::invalid_argument& mistake) {
            complain(sectionNumber, section, mistake.what(), isTold);
        }
    };
    for (const std::string& line : Pieces(text, '\n')) {
        ++number;
        if (line.empty() || line.starts_with('#'))
            continue;
        if (line.starts_with('[') && line.ends_with(']')) {
            // The old section is closed before its name, line number and check are replaced, so
            // that a complaint names the right heading.
            close();
            section = line;
            sectionNumber = number;
            read(number, line, [&] { reader.Open(line.substr(1, line.size() - 2)); });
            continue;
        }
        // The first equals sign divides, so a value may contain more of them: "a = b=c" sets a to
        // "b=c". Without one the whole line becomes the key, which the complaint then shows.
        size_t equals = line.find('=');
        std::string key = Trimmed(line.substr(0, equals));
        read(number, key, [&] {
            Expect(equals != line.npos, "expected [section] or key = value");
            // A game ends when it is sent anything else.
            Expect(FromUtf16(ToUtf16(line)) == line, "the file must be saved as UTF-8");
            reader.Set(key, Trimmed(line.substr(equals + 1)));
        });
    }
    // No heading follows the last section, so it is closed here.
    close();
}

// `path` has been moved from by the time the text is read, so `file` is used; this relies on
// `file` being declared before `text`.
SettingsFile::SettingsFile(std::initializer_list<const char*> builtIn, std::filesystem::path path)
    : file(std::move(path)), text(ReadWholeFile(file).value_or("")) {
    // A missing file and an unreadable one both leave the text empty, but only the missing one may
    // pass for "no settings of its own".
    if (IsUnreadable())
        throw Error(ErrorKind::io, file.string() + " can't be read");
    for (const char* name : builtIn) {
        auto asset = Resources::Text(name);
        if (!asset)
            throw Error(ErrorKind::notFound, std::string("the asset ") + name + " is missing");
        ReadSettings(*asset, base);
    }
    // Earlier versions took useless entries, and a player's own game has to start all the same.
    current = Read(Useless::told);
}

bool SettingsFile::IsUnreadable() const {
    std::error_code error;
    return exists(file, error) && !ReadWholeFile(file);
}

// Starting from `base` at each reading lets a key that was taken out of the file fall back to its
// default.
Settings SettingsFile::Read(Useless useless) const {
    Settings settings = base;
    try {
        ReadSettings(text, settings, useless);
    } catch (const Error& error) {
        throw Error(error.kind, file.string() + ", " + error.what());
    }
    return settings;
}

// `base` gets them too, because Refresh builds `current` anew from it and would otherwise lose
// them.
void SettingsFile::SetKnownSeasons(const Season& pass, const Season& event) {
    for (Settings* settings : {&base, &current}) {
        settings->seasons.pass = pass;
        settings->seasons.event = event;
    }
}

// An empty file is treated like a missing one: both count only after more than replacingTakes
// seconds since the last reading. Last read at 100 and gone since, it is still waited for at 102,
// and at 103 the defaults come into force.
bool SettingsFile::Refresh(Time time) {
    auto now = ReadWholeFile(file);
    if (now && now->empty())
        now.reset();
    if (now) {
        lastRead = time;
        complained = false;
    } else if (IsUnreadable()) {
        // Moving the time on here gives the file its full grace if it vanishes after having been
        // unreadable. The warning is logged once until a reading succeeds.
        lastRead = time;
        if (!std::exchange(complained, true))
            Log::Warning(file.string() + " can't be read; the old settings stay in force");
    } else if (time - lastRead > replacingTakes) {
        now = "";
    }
    if (!now || *now == text)
        return false;
    // Stored before it is parsed, as Read works on this member. It stays even after a mistake, so
    // the same text isn't read and complained about at each call.
    text = std::move(*now);
    try {
        // Stricter than at the start, since here there are old settings to fall back on. If Read
        // throws, `current` is untouched.
        current = Read(Useless::refused);
        Log::Info(file.string() +
                  (exists(file) ? " is in force" : " is gone: the defaults are in force"));
        return true;
    } catch (const Error& error) {
        Log::Warning(std::string(error.what()) + "; the old settings stay in force");
        return false;
    }
}

}  // namespace server
