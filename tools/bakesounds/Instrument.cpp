/*
 * Turns the words of a recipe into layers, and a layer with a note into samples. The constructor
 * of Orchestra collects layers under the name of their instrument, and ReadLayerWord fills in
 * their numbers. Play runs one Voice after another for a layer; a voice makes its raw tone,
 * filters it, shapes it with the envelope and adds it to what the sound already holds. All chance
 * comes from the `dice` that the caller hands in by reference, so the same notes in the same order
 * from the same seed give the same samples.
 */
#include "Instrument.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

static const std::map<std::string, Layer::Wave> waves{
    {"sine", Layer::Wave::sine},   {"triangle", Layer::Wave::triangle},
    {"saw", Layer::Wave::saw},     {"square", Layer::Wave::square},
    {"noise", Layer::Wave::noise}, {"pluck", Layer::Wave::pluck}};

bool IsWave(const std::string& word) { return waves.contains(word); }

// Throws for a word that is no wave, so ask IsWave first, as the constructor of Orchestra does.
Layer::Wave WaveOf(const std::string& word) { return waves.at(word); }

// The number behind a word; `at` goes on to it.
float ReadNumber(const RecipeLine& line, const std::vector<std::string>& words, size_t& at) {
    const std::string& word = words[at];
    // Leaves `at` on the number, not behind it, so that a second call reads the number that
    // follows.
    if (++at >= words.size())
        Fail(line, "\"" + word + "\" needs a number behind it");
    char* end;
    float value = strtof(words[at].c_str(), &end);
    // strtof stops at the first letter that it can't use, so anything left over, as in "3x", is
    // refused.
    if (*end)
        Fail(line, "\"" + words[at] + "\" is no number for \"" + word + "\"");
    return value;
}

bool ReadLayerWord(const RecipeLine& line, const std::vector<std::string>& words, size_t& at,
                   Layer& layer) {
    // Each word takes one number or more, always in the same order.
    static const std::map<std::string, std::vector<float Layer::*>> meanings{
        {"ratio", {&Layer::ratio}},
        {"cents", {&Layer::cents}},
        {"hertz", {&Layer::hertz}},
        {"spread", {&Layer::spread}},
        {"width", {&Layer::width}},
        {"bright", {&Layer::bright}},
        {"attack", {&Layer::attack}},
        {"hold", {&Layer::hold}},
        {"decay", {&Layer::decay}},
        {"sustain", {&Layer::sustain}},
        {"release", {&Layer::release}},
        {"volume", {&Layer::volume}},
        {"pan", {&Layer::pan}},
        {"later", {&Layer::later}},
        {"low", {&Layer::low}},
        {"high", {&Layer::high}},
        {"band", {&Layer::band}},
        {"sharp", {&Layer::sharp}},
        {"glide", {&Layer::lowEnd, &Layer::lowTime}},
        {"vibrato", {&Layer::vibrato, &Layer::vibratoCents}},
        {"tremolo", {&Layer::tremolo, &Layer::tremoloDepth}},
        {"slide", {&Layer::slide, &Layer::slideTime}},
        {"fm", {&Layer::fmRatio, &Layer::fmIndex, &Layer::fmDecay}},
        {"drive", {&Layer::drive}}};

    // The number of voices is an int and can't stand in the table of float members. A fraction is
    // cut off, so 2.7 gives 2 voices.
    if (words[at] == "voices") {
        layer.voices = std::clamp(int(ReadNumber(line, words, at)), 1, 9);
    } else {
        auto found = meanings.find(words[at]);
        // `at` has not moved yet, so the caller can still name the unknown word in its message.
        if (found == meanings.end())
            return false;
        // For "fm 2 3 .5" with `at` on "fm", the three calls move it by one each and leave it on
        // ".5"; the step below the loop then goes on to the next word.
        for (float Layer::* member : found->second)
            layer.*member = ReadNumber(line, words, at);
    }
    at++;
    return true;
}

// Gives the MIDI number to the other HertzOf. "c#5" is step 0 + 1 in octave 5, so 12 * 6 + 1 = 73;
// "a4" is 12 * 5 + 9 = 69, which is 440 Hz.
float HertzOf(const RecipeLine& line, const std::string& note) {
    static const int steps[7] = {9, 11, 0, 2, 4, 5, 7};  // from a to g, above c
    size_t i = 1;
    if (note.size() < 2 || note[0] < 'a' || note[0] > 'g')
        Fail(line, "\"" + note + "\" is no note such as c#5");
    int step = steps[note[0] - 'a'];
    // Starts behind the first letter, so in "bb3" the first b is the tone and the second one
    // lowers it: 11 - 1 = 10.
    for (; i < note.size() && (note[i] == '#' || note[i] == 'b'); i++)
        step += note[i] == '#' ? 1 : -1;
    return HertzOf(12 * (atoi(note.c_str() + i) + 1) + step);
}

namespace {

// A xorshift generator. A state of 0 would stay 0 for ever, so the seed must be something else.
float Random(uint32_t& dice) {  // from -1 to 1
    dice ^= dice << 13, dice ^= dice >> 17, dice ^= dice << 5;
    return float(int32_t(dice)) / 2147483648.f;
}

// Low, band and high pass in one; stays steady while its frequency moves.
struct Filter {
    float g = 0, k = 1, a = 1, one = 0, two = 0;

    // Changes the coefficients but leaves the memory in `one` and `two` alone, which lets Steer
    // call it in the middle of a note. The tangent grows without bound towards half the sample
    // rate, hence the upper limit.
    void Set(float hertz, float sharp) {
        g = std::tan(float(M_PI) * std::clamp(hertz, 20.f, SampleRate * .45f) / SampleRate);
        k = 1 / std::max(.3f, sharp);
        a = 1 / (1 + g * (g + k));
    }
    struct Out {
        float low, band, high;
    };
    // The three outputs come from one step: low + band + high, as returned, add up to the input.
    // The factor k on the band keeps its centre at the same strength however sharp it is.
    Out Run(float in) {
        float high = (in - (g + k) * one - two) * a;
        float band = g * high + one;
        float low = g * band + two;
        one = g * high + band;
        two = g * band + low;
        return {low, band * k, high};
    }
};

// Rounds a jump of a saw or square so that it does not ring with false tones.
float Blep(float phase, float step) {
    // `step` is how far the phase moves in one sample, so this touches just the sample on either
    // side of the jump. The correction climbs from 0 to 1 before it and from -1 to 0 after it. A
    // saw, which subtracts it, thus meets the jump at 0 from both sides instead of leaping from 1
    // to -1.
    if (phase < step) {
        phase /= step;
        return phase + phase - phase * phase - 1;
    }
    if (phase > 1 - step) {
        phase = (phase - 1) / step;
        return phase * phase + phase + phase + 1;
    }
    return 0;
}

// A sine of a phase from 0 to 1, exact to a hundred-thousandth and much quicker than the real one.
float Sine(float phase) {
    float x = phase - std::floor(phase + .25f);  // from -1/4 to 3/4
    // A sine is mirrored about its top, so the far half folds back: .5 becomes 0 and .75 becomes
    // -1/4. The series below then needs to be good only between -1/4 and 1/4.
    x = x > .25f ? .5f - x : x;
    float s = x * x * 39.4784176f;
    return x * 6.28318531f *
           (1 + s * (-.166666667f + s * (.00833333333f + s * (-.000198412698f + s * 2.7557e-6f))));
}

float Tone(const Layer& layer, float phase, float step) {
    switch (layer.wave) {
        case Layer::Wave::sine:
            return Sine(phase);
        case Layer::Wave::triangle:
            return 4 * std::abs(phase - std::floor(phase + .5f)) - 1;
        case Layer::Wave::saw:
            return 2 * phase - 1 - Blep(phase, step);
        case Layer::Wave::square: {
            // A square has two jumps. This phase wraps to 0 where the wave falls, at `width`, so
            // that Blep can round that jump as well, with the opposite sign.
            float other = phase + 1 - layer.width;
            other -= std::floor(other);
            return (phase < layer.width ? 1.f : -1.f) + Blep(phase, step) - Blep(other, step);
        }
        default:
            return 0;
    }
}

// Loud, softer, gone: how an envelope runs over a note.
struct Envelope {
    const Layer& layer;
    double length;

    // With an attack of 0 the first branch is never taken, so nothing is divided by 0. After
    // `decay` seconds e^-5, less than a hundredth, of the way down to the sustain level is left;
    // the release runs at the same pace.
    float At(double t) const {
        float level;
        if (t < layer.attack)
            level = float(t / layer.attack);
        else if (t < layer.attack + layer.hold)
            level = 1;
        else
            level = layer.sustain +
                    (1 - layer.sustain) * std::exp(-5 * float(t - layer.attack - layer.hold) /
                                                   std::max(.001f, layer.decay));
        // What does not sustain rings out on its own.
        if (layer.sustain > 0 && t > length)
            level *= std::exp(-5 * float(t - length) / std::max(.001f, layer.release));
        return level;
    }
    // 1.6 times the decay or release reaches e^-8, about -70 dB. Without sustain the length of the
    // note doesn't matter: the default layer runs .002 + .3 * 1.6 = .482 seconds, however short
    // the note is.
    double End() const {
        if (layer.sustain > 0)
            return length + layer.release * 1.6;
        return layer.attack + layer.hold + layer.decay * 1.6;
    }
};

// A string: a burst of noise that goes round a loop and loses its edges there.
std::vector<float> Pluck(const Layer& layer, float hertz, size_t count, uint32_t& dice) {
    float damp = .5f - .42f * std::clamp(layer.bright, 0.f, 1.f);
    float period = SampleRate / hertz - damp;
    size_t size = std::max<size_t>(2, size_t(period));
    // The loop is as long as one period, which is seldom a whole number of samples. For a period
    // of 100.3 there are 101 cells: the cell ahead was written 100 samples ago, the present one
    // 101, and mixing them .7 to .3 gives the delay between.
    float part = period - float(size);
    std::vector<float> string(size + 1), out(count);
    float soft = 0;
    for (float& s : string)
        s = soft += (Random(dice) - soft) * (.25f + .7f * layer.bright);
    // The loss of one round, such that `decay` seconds bring the string down by 60 dB. At 200 Hz
    // and .5 seconds that is 100 rounds of 10^-.03, about .933.
    float keep = std::pow(10.f, -3 / (hertz * std::max(.05f, layer.decay)));
    float last = 0, before = 0;
    size_t at = 0;
    for (float& sample : out) {
        float next = string[(at + 1) % string.size()], now = string[at];
        float value = next * (1 - part) + now * part;
        value = value * (1 - damp) + last * damp;
        last = value;
        string[at] = value * keep;
        at = (at + 1) % string.size();
        // Without the slow drift that the burst may have.
        sample = value - before;
        before += (value - before) * .003f;
    }
    return out;
}

// One voice of a layer on its way through a note.
class Voice {
public:
    // The place is where it stands among the voices of its layer, from -1 to 1.
    Voice(const Layer& layer, const Note& note, float place, uint32_t& dice)
        : layer(layer),
          envelope{layer, note.length},
          dice(dice),
          count(size_t(envelope.End() * SampleRate)) {
        hertz = (layer.hertz > 0 ? layer.hertz : note.hertz) * layer.ratio *
                std::exp2((layer.cents + place * layer.spread) / 1200);
        // A soft touch is duller, not only softer.
        touch = .55f + .45f * std::min(1.3f, note.strength);
        // Cut multiplies by `hertz` and `touch`, so both must be set before the filters.
        low.Set(Cut(layer.low), layer.sharp);
        high.Set(Cut(layer.high), .7f);
        band.Set(Cut(layer.band), layer.sharp);
        if (layer.wave == Layer::Wave::pluck)
            string = Pluck(layer, hertz, count, dice);
        // Several voices begin at random places of their wave, or they would start as one loud
        // tone. A single voice begins at 0.
        if (layer.voices > 1)
            phase = .5f + .5f * Random(dice);
        float pan = std::clamp(note.pan + layer.pan + place * .6f, -1.f, 1.f);
        // Voices that are out of step add up by energy, not by height, hence the root: four voices
        // get half the volume each.
        float volume = layer.volume * note.strength / std::sqrt(float(layer.voices));
        // Cosine and sine keep the energy the same wherever the tone stands: .707 on both sides in
        // the middle, 1 and 0 at the far left.
        left = std::cos((pan + 1) * float(M_PI) / 4) * volume;
        right = std::sin((pan + 1) * float(M_PI) / 4) * volume;
    }

    void Sing(Sound& sound, size_t first) {
        sound.Grow(first + count);
        // What moves slowly is worked out once for a short stretch.
        constexpr size_t Stretch = 16;
        // Starts from silence and climbs to the level at the end of the first stretch, so even an
        // attack of 0 doesn't click.
        float level = 0;
        for (size_t from = 0; from < count; from += Stretch) {
            size_t to = std::min(from + Stretch, count);
            float t = float(from) / SampleRate;
            // Must come before Next, which moves the phase by the `step` that is set here.
            Steer(t);
            float next = LevelAt(to), rise = (next - level) / float(to - from);
            for (size_t i = from; i < to; i++) {
                float value = Filtered(Next(i)) * level;
                level += rise;
                sound.left[first + i] += value * left;
                sound.right[first + i] += value * right;
            }
            level = next;
        }
    }

private:
    // With a note of 220 Hz, 4 means 880 Hz and 800 stays 800, both before the touch moves them.
    float Cut(float value) const { return (value < 40 ? value * hertz : value) * touch; }

    // `i` may be `count`, where the fade reaches 0, but not more: the difference below has no sign
    // and would wrap round.
    float LevelAt(size_t i) const {
        float t = float(i) / SampleRate, level = envelope.At(t);
        if (layer.tremolo > 0)
            level *= 1 - layer.tremoloDepth * (.5f + .5f * Sine(layer.tremolo * t));
        // The last moment fades, whatever the envelope still holds.
        return level * std::min(1.f, float(count - i) / 400);
    }

    // Sets what Next and the low-pass use for the coming stretch. `off` is in octaves: a slide of
    // -12 begins one octave low and is still e^-4 of it, some 22 cents, off after `slideTime`.
    void Steer(float t) {
        auto fading = [&](float seconds) { return std::exp(-4 * t / std::max(.001f, seconds)); };
        float off = layer.slide != 0 ? layer.slide / 12 * fading(layer.slideTime) : 0;
        if (layer.vibrato > 0)
            off += layer.vibratoCents / 1200 *
                   std::min(1.f, t / std::max(.001f, layer.vibratoLate)) * Sine(layer.vibrato * t);
        step = hertz * (off != 0 ? std::exp2(off) : 1) / SampleRate;
        // From radians to parts of a turn, as the phases run from 0 to 1.
        if (layer.fmRatio > 0)
            bending = layer.fmIndex * touch * fading(layer.fmDecay * .8f) / (2 * float(M_PI));
        // Moves from `low` towards `lowEnd`. Filtered skips the low-pass when `low` is 0, so a
        // glide needs both.
        if (layer.lowEnd > 0)
            low.Set(
                Cut(layer.lowEnd) + (Cut(layer.low) - Cut(layer.lowEnd)) * fading(layer.lowTime),
                layer.sharp);
    }

    float Next(size_t i) {
        if (layer.wave == Layer::Wave::noise)
            return Random(dice);
        if (layer.wave == Layer::Wave::pluck)
            return string[i];
        // The bend goes into a copy, so that the pitch itself keeps its course. Both phases are
        // brought back to between 0 and 1, which Tone and Blep count on.
        float bent = phase;
        if (layer.fmRatio > 0) {
            bent += bending * Sine(bend);
            bent -= std::floor(bent);
            bend += step * layer.fmRatio;
            bend -= std::floor(bend);
        }
        phase += step;
        phase -= std::floor(phase);
        return Tone(layer, bent, step);
    }

    float Filtered(float value) {
        // Comes before the filters, so that they also soften the overtones it adds. A drive of 1
        // makes the input five times as strong and holds the output within .5.
        if (layer.drive > 0)
            value = std::tanh(value * (1 + layer.drive * 4)) / (1 + layer.drive);
        if (layer.low > 0)
            value = low.Run(value).low;
        if (layer.high > 0)
            value = high.Run(value).high;
        if (layer.band > 0)
            value = band.Run(value).band;
        return value;
    }

    const Layer& layer;
    Envelope envelope;
    uint32_t& dice;
    // Worked out from `envelope` when the voice is made, so it must stay declared below it.
    size_t count;
    float hertz, touch, left, right;
    float phase = 0, step = 0, bend = 0, bending = 0;
    Filter low, high, band;
    std::vector<float> string;
};

}  // namespace

void Play(const Layer& layer, const Note& note, Sound& sound, uint32_t& dice) {
    size_t first = size_t(std::max(0., note.start + layer.later) * SampleRate);
    for (int i = 0; i < layer.voices; i++) {
        // Three voices stand at -1, 0 and 1. A single one stands in the middle, which also avoids
        // a division by 0.
        float place = layer.voices > 1 ? float(i) / float(layer.voices - 1) * 2 - 1 : 0;
        Voice(layer, note, place, dice).Sing(sound, first);
    }
}

Orchestra::Orchestra(const std::string& file) {
    std::vector<Layer>* layers = nullptr;
    for (const RecipeLine& line : ReadRecipe(file)) {
        std::vector<std::string> words = Words(line.text);
        if (words[0] == "instrument" && words.size() == 2) {
            // Entries of a map don't move when others are added, so the pointer stays good. A name
            // that comes again goes on with the layers it has.
            layers = &instruments[words[1]];
            continue;
        }
        if (!IsWave(words[0]) || !layers)
            Fail(line, "a layer begins with its wave, below the name of an instrument");
        Layer& layer = layers->emplace_back();
        layer.wave = WaveOf(words[0]);
        for (size_t at = 1; at < words.size();)
            if (!ReadLayerWord(line, words, at, layer))
                Fail(line, "a layer has no \"" + words[at] + "\"");
    }
}

// The layers belong to the orchestra; Music keeps their address, so the orchestra must outlive it.
const std::vector<Layer>& Orchestra::Get(const RecipeLine& line, const std::string& name) const {
    auto found = instruments.find(name);
    if (found == instruments.end())
        Fail(line, "no instrument is called \"" + name + "\"");
    return found->second;
}
