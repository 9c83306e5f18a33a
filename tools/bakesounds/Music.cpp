/*
 * Reads the recipe of a piece and plays it as a loop. The constructor gathers settings, parts and
 * sections first, then Write lays the sections out in their order: ReadChords gives the harmony,
 * and WriteBar and WriteSign turn signs into events, which count in beats from the start of the
 * piece. Rubs looks through these events for clashing tones. Perform turns beats into seconds,
 * plays part after part, adds echo and room and brings the whole to its loudness. An event names
 * its part by the place in `parts`, so that order must not change afterwards.
 */
#include "Music.h"

#include <algorithm>
#include <cmath>

#include "Loudness.h"

// The loudness that all music shares, so that no place is louder than another.
constexpr float Ceiling = .89f;

// Gives 0 to 11 above c and leaves `at` behind the tone, where a chord has its kind. "Bb" is 11 -
// 1 = 10; adding 12 first keeps "Cb" from going negative, so it becomes 11.
static int ReadKey(const RecipeLine& line, const std::string& text, size_t& at) {
    static const int steps[7] = {9, 11, 0, 2, 4, 5, 7};
    if (at >= text.size() || text[at] < 'A' || text[at] > 'G')
        Fail(line, "\"" + text + "\" does not begin with a tone from A to G");
    int tone = steps[text[at++] - 'A'];
    for (; at < text.size() && (text[at] == '#' || text[at] == 'b'); at++)
        tone += text[at] == '#' ? 1 : -1;
    return (tone + 12) % 12;
}

Music::Music(const std::vector<RecipeLine>& lines, const Orchestra& orchestra)
    : orchestra(orchestra) {
    // Half tones above the key. LeadNote counts on seven steps in each scale.
    static const std::map<std::string, std::vector<int>> scales{
        {"major", {0, 2, 4, 5, 7, 9, 11}},      {"minor", {0, 2, 3, 5, 7, 8, 10}},
        {"dorian", {0, 2, 3, 5, 7, 9, 10}},     {"lydian", {0, 2, 4, 6, 7, 9, 11}},
        {"mixolydian", {0, 2, 4, 5, 7, 9, 10}}, {"harmonic", {0, 2, 3, 5, 7, 8, 11}}};
    // Points into the map, whose entries stay where they are when more sections come.
    Section* section = nullptr;
    const RecipeLine* order = nullptr;
    // Settings may stand below the sections that use them, because nothing is written until all
    // lines are read. Parts must come before the section lines that name them.
    for (const RecipeLine& line : lines) {
        std::vector<std::string> words = Words(line.text);
        const std::string& what = words[0];
        size_t at = 0;
        if (what == "tempo") {
            tempo = ReadNumber(line, words, at);
        } else if (what == "bar") {
            beatsInBar = int(ReadNumber(line, words, at));
        } else if (what == "swing") {
            swing = ReadNumber(line, words, at);
        } else if (what == "room") {
            room.seconds = ReadNumber(line, words, at);
            room.size = ReadNumber(line, words, at);
        } else if (what == "echo") {
            echoBeats = ReadNumber(line, words, at);
            echoKeep = ReadNumber(line, words, at);
        } else if (what == "key") {
            if (words.size() != 3 || !scales.contains(words[2]))
                Fail(line, "a key is a tone and a scale, as in \"F major\"");
            // `at` counts letters here, not words: it is still 0, the beginning of the tone.
            key = ReadKey(line, words[1], at);
            scale = scales.at(words[2]);
        } else if (what == "part") {
            ReadPart(line, words);
        } else if (what == "section") {
            if (words.size() != 2 && !(words.size() == 4 && words[2] == "like"))
                Fail(line, "a section is \"section NAME\" or \"section NAME like OTHER\"");
            section = &sections[words[1]];
            if (words.size() == 4) {
                // Must ask before the line below, which would otherwise make an empty section of
                // that name. The copy stands on its own: later changes to the other section don't
                // reach it.
                if (!sections.contains(words[3]))
                    Fail(line, "no section is called \"" + words[3] + "\" yet");
                *section = sections[words[3]];
            }
        } else if (what == "order") {
            order = &line;
        } else if (section) {
            bool known =
                what == "chords" || std::any_of(parts.begin(), parts.end(),
                                                [&](const Part& p) { return p.name == what; });
            if (!known)
                Fail(line, "no part is called \"" + what + "\"");
            // Takes out the older line of this name, perhaps copied from another section, so that
            // the newest one counts and there is at most one for a name.
            std::erase_if(section->lines, [&](const auto& old) { return old.first == what; });
            // "none" takes a part out of a section that is like another.
            if (std::string text = Trim(line.text.substr(what.size())); text != "none")
                section->lines.emplace_back(what, Line{line, text});
        } else {
            Fail(line, "music knows no \"" + what + "\"");
        }
    }
    if (!order)
        Fail(lines.front(), "music ends with the order of its sections");
    std::vector<std::string> names = Words(order->text);
    // Starts at 1, as the first word is "order" itself. A section that is named twice is written
    // twice.
    for (size_t i = 1; i < names.size(); i++)
        Write(*order, names[i]);
}

void Music::ReadPart(const RecipeLine& line, const std::vector<std::string>& words) {
    static const std::map<std::string, Role> roles{{"lead", Role::lead},
                                                   {"arp", Role::arp},
                                                   {"chord", Role::chord},
                                                   {"bass", Role::bass},
                                                   {"drum", Role::drum}};
    if (words.size() < 4 || !roles.contains(words[3]))
        Fail(line, "a part is a name, an instrument and a role: lead, arp, chord, bass or drum");
    Part part;
    part.name = words[1];
    // Just the address is kept; the layers stay with the orchestra.
    part.instrument = &orchestra.Get(line, words[2]);
    part.role = roles.at(words[3]);
    static const std::map<std::string, float Part::*> numbers{{"level", &Part::level},
                                                              {"pan", &Part::pan},
                                                              {"room", &Part::room},
                                                              {"echo", &Part::echo},
                                                              {"strum", &Part::strum}};
    // ReadNumber stops on the number, so the step of the loop goes on to the next word.
    for (size_t at = 4; at < words.size(); at++) {
        if (words[at] == "octave")
            part.octave = int(ReadNumber(line, words, at));
        else if (auto found = numbers.find(words[at]); found != numbers.end())
            part.*found->second = ReadNumber(line, words, at);
        else
            Fail(line, "a part has no \"" + words[at] + "\"");
    }
    parts.push_back(part);
}

// Null when the section doesn't mention the part. Write then leaves the part silent there, but
// refuses a section without chords.
const Music::Line* Music::Section::Find(const std::string& name) const {
    for (const auto& [part, line] : lines)
        if (part == name)
            return &line;
    return nullptr;
}

// Counts beats from the start of the section and shares a bar evenly among its chords. In a bar of
// 4 beats, "C G7 | F" gives chords at 0, 2 and 4 and sets `bars` to 2. A bar without a name adds
// no chord but still counts.
std::vector<Music::Chord> Music::ReadChords(const Line& line, int& bars) const {
    static const std::map<std::string, std::vector<int>> kinds{
        {"", {0, 4, 7}},          {"m", {0, 3, 7}},
        {"7", {0, 4, 7, 10}},     {"maj7", {0, 4, 7, 11}},
        {"m7", {0, 3, 7, 10}},    {"dim", {0, 3, 6}},
        {"m7b5", {0, 3, 6, 10}},  {"aug", {0, 4, 8}},
        {"sus4", {0, 5, 7}},      {"sus2", {0, 2, 7}},
        {"6", {0, 4, 7, 9}},      {"m6", {0, 3, 7, 9}},
        {"add9", {0, 2, 4, 7}},   {"9", {0, 2, 4, 7, 10}},
        {"m9", {0, 2, 3, 7, 10}}, {"maj9", {0, 2, 4, 7, 11}},
        {"7sus4", {0, 5, 7, 10}}, {"5", {0, 7}}};
    std::vector<Chord> chords;
    bars = 0;
    for (const std::string& bar : Split(line.text, '|')) {
        std::vector<std::string> names = Words(bar);
        for (size_t i = 0; i < names.size(); i++) {
            Chord chord;
            chord.beat = beatsInBar * (bars + double(i) / double(names.size()));
            size_t at = 0;
            chord.root = chord.bass = ReadKey(line.where, names[i], at);
            // For "F#m7/C" ReadKey has left `at` on 2 and the slash is at 4, so the kind is "m7".
            // Without a slash the kind runs to the end of the name.
            size_t slash = std::min(names[i].find('/'), names[i].size());
            std::string kind = names[i].substr(at, slash - at);
            if (!kinds.contains(kind))
                Fail(line.where, "no chord is called \"" + names[i] + "\"");
            chord.tones = kinds.at(kind);
            // What stands behind the slash changes the lowest tone alone; root and tones stay as
            // they are.
            if (slash < names[i].size())
                chord.bass = ReadKey(line.where, names[i], ++slash);
            chords.push_back(chord);
        }
        bars++;
    }
    return chords;
}

void Music::Write(const RecipeLine& order, const std::string& name) {
    auto found = sections.find(name);
    if (found == sections.end())
        Fail(order, "no section is called \"" + name + "\"");
    const Line* written = found->second.Find("chords");
    if (!written)
        Fail(order, "section \"" + name + "\" has no chords");
    int bars;
    std::vector<Chord> chords = ReadChords(*written, bars);
    // Moves the chords from the section's time to that of the piece, which WriteBar compares with.
    // They are kept in `harmony` too, for Rubs.
    for (Chord& chord : chords) {
        chord.beat += beats;
        harmony.push_back(chord);
    }
    for (int part = 0; part < int(parts.size()); part++) {
        const Line* line = found->second.Find(parts[part].name);
        if (!line)
            continue;
        std::vector<std::string> played = Split(line->text, '|');
        // Two bars in a section of eight are played four times; three would break off in the
        // middle and are refused.
        if (bars % int(played.size()) != 0)
            Fail(line->where,
                 std::to_string(played.size()) + " bars do not go into " + std::to_string(bars));
        // What is shorter than the section is played again.
        for (int bar = 0; bar < bars; bar++)
            WriteBar(*line, played[size_t(bar) % played.size()], beats + bar * beatsInBar, part,
                     chords);
    }
    // Moves on only when all parts are written, since they all begin at the same beat.
    beats += bars * beatsInBar;
}

// Splits a bar into slots of equal length, and a slot among the signs in it. In 4 beats the drum
// bar "x.(xx)x" has four slots of one beat, and the two hits in the brackets get half a beat each.
void Music::WriteBar(const Line& line, const std::string& bar, double from, int part,
                     const std::vector<Chord>& chords) {
    // Drums are written without gaps, each sign a hit; others have a word for each note. Signs in
    // brackets share the time of one.
    std::vector<std::vector<std::string>> slots;
    bool open = false;
    std::string text;
    for (char c : bar) {
        // Gives brackets room on both sides, so that "(3 5)" falls into four words and the
        // brackets can be told from the notes.
        if (c == '(' || c == ')') {
            text += ' ';
            text += c;
            text += ' ';
        } else {
            text += c;
            if (parts[part].role == Role::drum)
                text += ' ';
        }
    }
    for (const std::string& word : Words(text)) {
        if (word == "(") {
            open = true;
            slots.emplace_back();
        } else if (word == ")") {
            open = false;
        } else if (open) {
            slots.back().push_back(word);
        } else {
            slots.push_back({word});
        }
    }
    double slot = double(beatsInBar) / double(slots.size());
    for (size_t i = 0; i < slots.size(); i++) {
        double length = slot / double(slots[i].size());
        for (size_t k = 0; k < slots[i].size(); k++) {
            double beat = from + double(i) * slot + double(k) * length;
            // The chords are in order of time, so the last one that has begun wins. The small
            // margin lets a beat made of thirds still meet a chord that starts right there.
            const Chord* now = &chords.front();
            for (const Chord& chord : chords)
                if (chord.beat <= beat + 1e-6)
                    now = &chord;
            WriteSign(line, slots[i][k], beat, length, part, *now);
        }
    }
}

// Reads signs, then a step, then octave marks, and leaves `at` behind them. In F major and octave
// 4, "3" is 12 * 5 + 5 + 4 = 69, the a of 440 Hz. Step 8 is the first one an octave higher, by way
// of step / 7.
double Music::LeadNote(const Line& line, const std::string& sign, size_t& at, int octave) const {
    int change = 0;
    for (; at < sign.size() && (sign[at] == '#' || sign[at] == 'b'); at++)
        change += sign[at] == '#' ? 1 : -1;
    if (at >= sign.size() || sign[at] < '1' || sign[at] > '9')
        Fail(line.where, "\"" + sign + "\" is no step of the scale from 1 to 9");
    int step = sign[at++] - '1';
    for (; at < sign.size() && (sign[at] == '\'' || sign[at] == ','); at++)
        octave += sign[at] == '\'' ? 1 : -1;
    return 12 * (octave + 1 + step / 7) + key + scale[size_t(step % 7)] + change;
}

// Folds the tones into the octave that starts at `from`, then sorts them. From 60 on, C major is
// 60 64 67 and F major 60 65 69, so the c stays where it is. An index past the last tone goes on
// an octave up: 3 gives 72 for both. It must not be below minus the number of tones.
int Music::ChordTone(const Chord& chord, int index, int from) {
    // The chord's tones from this place upwards, so that neighbours stay close when it changes.
    std::vector<int> places;
    // In C++ the rest of a negative number is negative, hence the second + 12 and % 12.
    for (int tone : chord.tones)
        places.push_back(from + ((chord.root + tone - from) % 12 + 12) % 12);
    std::sort(places.begin(), places.end());
    int size = int(places.size());
    int octave = index >= 0 ? index / size : -1;
    return places[size_t(index - octave * size)] + 12 * octave;
}

void Music::WriteSign(const Line& line, const std::string& sign, double beat, double length,
                      int partIndex, const Chord& chord) {
    const Part& part = parts[size_t(partIndex)];
    if (sign == ".")
        return;
    if (sign == "-") {
        // Holds what began last, all tones of a chord.
        double start = -1;
        for (auto event = events.rbegin(); event != events.rend(); ++event) {
            // The tones of a chord lie side by side at the end of the list with the same beat. The
            // walk back ends at an earlier beat or at another part, so a hold right after another
            // part's event lengthens nothing.
            if (event->part != partIndex || (start >= 0 && event->beat < start - 1e-6))
                break;
            start = event->beat;
            event->beats += length;
        }
        return;
    }
    // Drums keep this pitch of 60, middle c, unless their layers set their own frequency.
    Event event{beat, length, partIndex, 60, 1};
    std::string tone = sign;
    if (tone.back() == '!')
        event.strength = 1.3f, tone.pop_back();
    else if (tone.back() == '?')
        event.strength = .6f, tone.pop_back();

    // The lowest tone of the part's octave in MIDI numbers: octave 4 begins at 60.
    int from = 12 * (part.octave + 1);
    if (part.role == Role::drum || part.role == Role::chord) {
        if (tone != "x" && tone != "X" && tone != "o")
            Fail(line.where, "\"" + sign + "\" is no hit: x, X or o");
        event.strength = tone == "X" ? 1.3f : tone == "o" ? .5f : 1;
        if (part.role == Role::drum) {
            events.push_back(event);
            return;
        }
        for (int i = 0; i < int(chord.tones.size()); i++) {
            event.midi = ChordTone(chord, i, from);
            events.push_back(event);
        }
        return;
    }
    if (part.role == Role::lead) {
        // Several tones at once are joined by "+".
        for (size_t at = 0; at < tone.size(); at++) {
            // Moves `at` behind the tone. In "3+5" it then stands on the "+", which the step of
            // the loop skips.
            event.midi = LeadNote(line, tone, at, part.octave);
            events.push_back(event);
            if (at < tone.size() && tone[at] != '+')
                Fail(line.where, "\"" + sign + "\" is no note");
        }
        return;
    }
    char* end;
    int number = int(strtol(tone.c_str(), &end, 10));
    // Tones count from 1. When strtol finds no digit, it leaves `end` at the beginning.
    if (end == tone.c_str() || number < 1)
        Fail(line.where, "\"" + sign + "\" is no tone of the chord");
    int octave = 0;
    for (; *end == '\'' || *end == ','; end++)
        octave += *end == '\'' ? 12 : -12;
    if (part.role == Role::arp) {
        // In a chord of three tones, 4 is the lowest one again, an octave higher.
        event.midi = ChordTone(chord, number - 1, from) + octave;
    } else {
        // The bass counts steps above its lowest tone: 1, 3, 5, 7 and 8.
        auto above = [&](size_t tone) {
            // A tone that the chord doesn't have becomes the octave.
            return chord.tones.size() > tone ? chord.tones[tone] : 12;
        };
        // The bass has its lowest tone on an e, four half tones above the c of its octave. The
        // tone behind a slash replaces the root for 1 and 8 alone; the others still count from the
        // root.
        int low = from + 4, base = number == 1 || number == 8 ? chord.bass : chord.root;
        // Chords with an added ninth have a 2 in second place, so their third is one place further
        // on. In sus2, with three tones, the 2 itself stands in for the third.
        int lift = number == 3   ? above(chord.tones.size() > 3 && chord.tones[1] == 2 ? 2 : 1)
                   : number == 5 ? chord.tones.back() >= 9 ? 7 : chord.tones.back()
                   : number == 7 ? above(3)
                   : number == 8 ? 12
                                 : 0;
        // Lifts the tone into the octave above `low`. For a G (7) in octave 1, `low` is 28 and the
        // rest is 3, which gives 31; number 3 of a major chord adds 4 and gives 35.
        event.midi = low + ((base - low) % 12 + 12) % 12 + lift + octave;
    }
    events.push_back(event);
}

// Lists where a lead tone sounds for a while a half tone beside a tone of the chord or of another
// lead. It changes nothing and tells bars from 1 on.
std::vector<std::string> Music::Rubs() const {
    std::vector<std::string> rubs;
    static const char* names[12] = {"c",  "c#", "d",  "eb", "e",  "f",
                                    "f#", "g",  "ab", "a",  "bb", "b"};
    auto tell = [&](const Event& event, const std::string& against) {
        int midi = int(event.midi);
        rubs.push_back("bar " + std::to_string(int(event.beat / beatsInBar) + 1) + ", " +
                       parts[size_t(event.part)].name + ": " + names[midi % 12] + " against " +
                       against);
    };
    for (const Event& event : events) {
        if (parts[size_t(event.part)].role != Role::lead)
            continue;
        for (size_t i = 0; i < harmony.size(); i++) {
            // The chord under most of the tone.
            const Chord& chord = harmony[i];
            // A chord lasts until the next one begins, the last one until the end of the piece.
            double end = i + 1 < harmony.size() ? harmony[i + 1].beat : beats;
            double together =
                std::min(end, event.beat + event.beats) - std::max(chord.beat, event.beat);
            // Seconds together, not beats: at tempo 120 a tone must share one whole beat with the
            // chord. The time is negative when they don't meet, which is skipped here as well.
            if (together * 60 / tempo < .5)
                continue;
            int above = ((int(event.midi) - chord.root) % 12 + 12) % 12;
            if (std::find(chord.tones.begin(), chord.tones.end(), above) != chord.tones.end())
                continue;
            // A half tone above any chord tone counts, a half tone below does not for root and
            // fifth. Over C major an f rubs against the e and an eb does too, but b below the c
            // and f# below the g pass.
            for (int tone : chord.tones)
                if ((above + 11) % 12 == tone % 12 || (tone != 0 && tone != 7 && above + 1 == tone))
                    tell(event, std::string("the chord's ") + names[(chord.root + tone) % 12]);
        }
        for (const Event& other : events) {
            // Looks just at parts further down the list, so that a pair is told once and a part
            // isn't held against itself.
            if (parts[size_t(other.part)].role != Role::lead || other.part <= event.part)
                continue;
            double together = std::min(other.beat + other.beats, event.beat + event.beats) -
                              std::max(other.beat, event.beat);
            int apart = std::abs(int(event.midi - other.midi));
            // 13 is a half tone and an octave. A distance of 11 is not told.
            if (together * 60 / tempo > .25 && (apart == 1 || apart == 13))
                tell(event, parts[size_t(other.part)].name + "'s " + names[int(other.midi) % 12]);
        }
    }
    return rubs;
}

// Whole beats keep their time, so swing doesn't change the length of the piece. With swing .2 the
// middle of a beat moves from .5 to .6: at tempo 120, beat 1.5 comes at .8 seconds instead of .75.
// The tiny margin keeps a beat just short of a whole number from falling into the one before.
double Music::TimeOf(double beat) const {
    // Swing lets the second half of each beat begin late.
    double whole = std::floor(beat + 1e-9), part = beat - whole, middle = .5 + swing / 2;
    part = part < .5 ? part / .5 * middle : middle + (part - .5) / .5 * (1 - middle);
    return (whole + part) * 60 / tempo;
}

Sound Music::Perform() {
    size_t size = size_t(Seconds() * SampleRate + .5);
    Sound dry, toRoom, toEcho;
    for (Sound* bus : {&dry, &toRoom, &toEcho})
        bus->Grow(size);
    // A fixed seed, so a recipe sounds the same each time it is made. Timing, touch and the noise
    // in Play draw on this one state, so one more note changes the chance in all that follow.
    uint32_t dice = 4711;
    auto random = [&] {  // from -1 to 1, so that hands are not machines
        dice = dice * 1664525 + 1013904223;
        return float(int32_t(dice)) / 2147483648.f;
    };
    for (size_t index = 0; index < parts.size(); index++) {
        const Part& part = parts[index];
        Sound played;
        double lastBeat = -1;
        int inChord = 0;
        for (const Event& event : events) {
            if (event.part != int(index))
                continue;
            // Events of one part at the same beat are one chord; each further tone starts `strum`
            // seconds later.
            inChord = event.beat == lastBeat ? inChord + 1 : 0;
            lastBeat = event.beat;
            Note note;
            // Up to 5 ms early or late, but not before the piece begins.
            note.start = std::max(0., TimeOf(event.beat) + random() * .005 + inChord * part.strum);
            // Measured between two times, so that swing also shapes the length; the rest of 4 %
            // parts a note from the next.
            note.length = (TimeOf(event.beat + event.beats) - TimeOf(event.beat)) * .96;
            note.hertz = HertzOf(event.midi);
            // The first beat of a bar is struck a little harder.
            bool first = std::fmod(event.beat, beatsInBar) < .01;
            note.strength = event.strength * (first ? 1.06f : 1) * (1 + random() * .07f);
            note.pan = part.pan;
            for (const Layer& layer : *part.instrument)
                Play(layer, note, played, dice);
        }
        played.Fold(size);
        // Instruments differ in strength; the recipe says how loud they shall be heard.
        played.Scale(float(std::pow(10, (level + part.level - Loudness(played)) / 20)));
        // The part goes out after its scaling, so room and echo get their shares of the loudness
        // that the recipe asks for.
        dry.Add(played);
        toRoom.Add(played, part.room);
        toEcho.Add(played, part.echo);
    }
    // Walls and echoes hear the piece twice; the second time they still ring from the first.
    auto second = [&](Sound bus, auto&& effect) {
        // The bus is a copy, so it can be doubled here without touching the caller's. Cutting off
        // the first half afterwards leaves the second, whose beginning holds what still rang from
        // the end; that way the loop has no seam.
        for (std::vector<float>* side : {&bus.left, &bus.right}) {
            side->resize(size * 2);
            std::copy_n(side->begin(), size, side->begin() + std::ptrdiff_t(size));
        }
        Sound wet = effect(bus);
        for (std::vector<float>* side : {&wet.left, &wet.right})
            side->erase(side->begin(), side->begin() + std::ptrdiff_t(size));
        return wet;
    };
    // Made before the room, because the echoes are sent into it as well.
    Sound echoes = second(
        toEcho, [&](const Sound& bus) { return Echo(bus, echoBeats * 60 / tempo, echoKeep, 0); });
    dry.Add(echoes);
    toRoom.Add(echoes, .3f);
    dry.Add(second(toRoom, [&](const Sound& bus) { return Reverb(bus, room, 0); }));

    // Comes before the loudness is set, since it changes it.
    Brighten(dry, .8f);

    // Peaks that are held down take some loudness with them, so it is measured again.
    for (int i = 0; i < 3; i++) {
        dry.Scale(float(std::pow(10, (level - Loudness(dry)) / 20)));
        // Stands last in the round, so that the final sound keeps below the ceiling even if it
        // misses the loudness by a little.
        Limit(dry, Ceiling, true);
    }
    return dry;
}
