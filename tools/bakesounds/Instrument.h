#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "Sound.h"
#include "Text.h"

// One of the tones or noises that an instrument is made of. assets/instruments.txt lists the words.
struct Layer {
    enum class Wave { sine, triangle, saw, square, noise, pluck } wave = Wave::sine;

    float ratio = 1, cents = 0;  // of the note's frequency
    float hertz = 0;             // instead of the note's, when given
    int voices = 1;              // detuned against each other
    float spread = 0;            // by so many cents
    float width = .5f;           // of a square's upper half
    float bright = .5f;          // of a plucked string

    float attack = .002f, hold = 0, decay = .3f, sustain = 0, release = .08f;
    float volume = 1, pan = 0, later = 0;

    // Cut-off frequencies; below 40 they count multiples of the note's.
    float low = 0, high = 0, band = 0, sharp = .7f;
    float lowEnd = 0, lowTime = 0;  // where the low-pass glides to

    float vibrato = 0, vibratoCents = 0, vibratoLate = .25f;
    float tremolo = 0, tremoloDepth = 0;
    float slide = 0, slideTime = .05f;              // starts so many half tones off
    float fmRatio = 0, fmIndex = 0, fmDecay = .3f;  // a second tone that bends the first
    float drive = 0;
};

struct Note {
    double start = 0, length = .1;  // in seconds
    float hertz = 440;
    float strength = 1;  // 1 is a usual touch
    float pan = 0;
};

// Reads one word of a layer with its numbers and goes past them; false when it is no such word.
bool ReadLayerWord(const RecipeLine& line, const std::vector<std::string>& words, size_t& at,
                   Layer& layer);
Layer::Wave WaveOf(const std::string& word);
float ReadNumber(const RecipeLine& line, const std::vector<std::string>& words, size_t& at);
bool IsWave(const std::string& word);

// "a4", "c#5", "bb3".
float HertzOf(const RecipeLine& line, const std::string& note);
inline float HertzOf(double midi) { return float(440 * __builtin_exp2((midi - 69) / 12)); }

void Play(const Layer& layer, const Note& note, Sound& sound, uint32_t& dice);

// All instruments of a recipe by name.
class Orchestra {
public:
    explicit Orchestra(const std::string& file);
    const std::vector<Layer>& Get(const RecipeLine& line, const std::string& name) const;

private:
    std::map<std::string, std::vector<Layer>> instruments;
};
