#pragma once

#include "Instrument.h"
#include "Room.h"

// A piece of music that goes round without end. assets/music/README.md explains its language.
class Music {
public:
    Music(const std::vector<RecipeLine>& lines, const Orchestra& orchestra);

    Sound Perform();

    // What is to be played, for those who check it.
    struct Event {
        double beat = 0, beats = 1;  // from the beginning of the piece
        int part = 0;
        double midi = 60;
        float strength = 1;
    };
    const std::vector<Event>& Events() const { return events; }

    // Long tones a half tone beside what the harmony or another voice holds: mostly slips of the
    // pen. Each is told by bar, part and tone.
    std::vector<std::string> Rubs() const;
    double Beats() const { return beats; }
    double Seconds() const { return beats * 60 / tempo; }

private:
    enum class Role { lead, arp, chord, bass, drum };
    struct Part {
        std::string name;
        const std::vector<Layer>* instrument = nullptr;
        Role role = Role::lead;
        int octave = 4;
        float level = 0;  // in decibels beside the leading voice
        float pan = 0, room = .25f, echo = 0, strum = 0;
    };
    struct Chord {
        double beat = 0;
        int root = 0, bass = 0;  // half tones above c
        std::vector<int> tones;  // above the root
    };
    struct Line {
        RecipeLine where;
        std::string text;
    };
    struct Section {
        std::vector<std::pair<std::string, Line>> lines;
        const Line* Find(const std::string& name) const;
    };

    void ReadPart(const RecipeLine& line, const std::vector<std::string>& words);
    void Write(const RecipeLine& order, const std::string& section);
    std::vector<Chord> ReadChords(const Line& line, int& bars) const;
    void WriteBar(const Line& line, const std::string& bar, double from, int part,
                  const std::vector<Chord>& chords);
    // One sign of a bar: a note, a hit, a rest or a hold.
    void WriteSign(const Line& line, const std::string& sign, double beat, double length, int part,
                   const Chord& chord);
    double LeadNote(const Line& line, const std::string& sign, size_t& at, int octave) const;
    static int ChordTone(const Chord& chord, int index, int from);
    double TimeOf(double beat) const;

    const Orchestra& orchestra;
    std::vector<Part> parts;
    std::map<std::string, Section> sections;
    std::vector<Event> events;
    std::vector<Chord> harmony;  // of the whole piece
    double tempo = 100, swing = 0, beats = 0;
    int beatsInBar = 4, key = 0;
    std::vector<int> scale{0, 2, 4, 5, 7, 9, 11};
    Room room;
    double echoBeats = .75;
    float echoKeep = .35f;
    double level = -19;
};
