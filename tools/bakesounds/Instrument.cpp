#include "Instrument.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

static const std::map<std::string, Layer::Wave> waves{
    {"sine", Layer::Wave::sine},   {"triangle", Layer::Wave::triangle},
    {"saw", Layer::Wave::saw},     {"square", Layer::Wave::square},
    {"noise", Layer::Wave::noise}, {"pluck", Layer::Wave::pluck}};

bool IsWave(const std::string& word) { return waves.contains(word); }

Layer::Wave WaveOf(const std::string& word) { return waves.at(word); }

// The number behind a word; `at` goes on to it.
float ReadNumber(const RecipeLine& line, const std::vector<std::string>& words, size_t& at) {
    const std::string& word = words[at];
    if (++at >= words.size())
        Fail(line, "\"" + word + "\" needs a number behind it");
    char* end;
    float value = strtof(words[at].c_str(), &end);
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

    if (words[at] == "voices") {
        layer.voices = std::clamp(int(ReadNumber(line, words, at)), 1, 9);
    } else {
        auto found = meanings.find(words[at]);
        if (found == meanings.end())
            return false;
        for (float Layer::*member : found->second)
            layer.*member = ReadNumber(line, words, at);
    }
    at++;
    return true;
}

float HertzOf(const RecipeLine& line, const std::string& note) {
    static const int steps[7] = {9, 11, 0, 2, 4, 5, 7};  // from a to g, above c
    size_t i = 1;
    if (note.size() < 2 || note[0] < 'a' || note[0] > 'g')
        Fail(line, "\"" + note + "\" is no note such as c#5");
    int step = steps[note[0] - 'a'];
    for (; i < note.size() && (note[i] == '#' || note[i] == 'b'); i++)
        step += note[i] == '#' ? 1 : -1;
    return HertzOf(12 * (atoi(note.c_str() + i) + 1) + step);
}

namespace {

float Random(uint32_t& dice) {  // from -1 to 1
    dice ^= dice << 13, dice ^= dice >> 17, dice ^= dice << 5;
    return float(int32_t(dice)) / 2147483648.f;
}

// Low, band and high pass in one; stays steady while its frequency moves.
struct Filter {
    float g = 0, k = 1, a = 1, one = 0, two = 0;

    void Set(float hertz, float sharp) {
        g = std::tan(float(M_PI) * std::clamp(hertz, 20.f, SampleRate * .45f) / SampleRate);
        k = 1 / std::max(.3f, sharp);
        a = 1 / (1 + g * (g + k));
    }
    struct Out {
        float low, band, high;
    };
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

float Tone(const Layer& layer, float phase, float step) {
    switch (layer.wave) {
        case Layer::Wave::sine:
            return std::sin(2 * float(M_PI) * phase);
        case Layer::Wave::triangle:
            return 4 * std::abs(phase - std::floor(phase + .5f)) - 1;
        case Layer::Wave::saw:
            return 2 * phase - 1 - Blep(phase, step);
        case Layer::Wave::square: {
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
    float part = period - float(size);
    std::vector<float> string(size + 1), out(count);
    float soft = 0;
    for (float& s : string)
        s = soft += (Random(dice) - soft) * (.25f + .7f * layer.bright);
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

}  // namespace

void Play(const Layer& layer, const Note& note, Sound& sound, uint32_t& dice) {
    Envelope envelope{layer, note.length};
    double seconds = envelope.End();
    size_t first = size_t(std::max(0., note.start + layer.later) * SampleRate);
    size_t count = size_t(seconds * SampleRate);
    sound.Grow(first + count);

    float hertz =
        (layer.hertz > 0 ? layer.hertz : note.hertz) * layer.ratio * std::exp2(layer.cents / 1200);
    // High notes of a bright wave are as loud as low ones, soft touches a little duller.
    float touch = .55f + .45f * std::min(1.3f, note.strength);
    auto cut = [&](float value) { return (value < 40 ? value * hertz : value) * touch; };

    for (int v = 0; v < layer.voices; v++) {
        float place = layer.voices > 1 ? float(v) / float(layer.voices - 1) * 2 - 1 : 0;
        float pan = std::clamp(note.pan + layer.pan + place * .6f, -1.f, 1.f);
        float angle = (pan + 1) * float(M_PI) / 4;
        float volume = layer.volume * note.strength / std::sqrt(float(layer.voices));
        float left = std::cos(angle) * volume, right = std::sin(angle) * volume;

        std::vector<float> string;
        if (layer.wave == Layer::Wave::pluck)
            string = Pluck(layer, hertz, count, dice);

        Filter low, high, band;
        low.Set(cut(layer.low), layer.sharp);
        high.Set(layer.high < 40 ? layer.high * hertz : layer.high, .7f);
        band.Set(layer.band < 40 ? layer.band * hertz : layer.band, layer.sharp);
        float base = hertz * std::exp2(place * layer.spread / 1200);
        float phase = layer.voices > 1 ? .5f + .5f * Random(dice) : 0, bend = 0;

        for (size_t i = 0; i < count; i++) {
            double t = double(i) / SampleRate;
            if (layer.lowEnd > 0 && (i & 15) == 0) {
                float way = std::exp(-4 * float(t) / std::max(.001f, layer.lowTime));
                low.Set(cut(layer.lowEnd) + (cut(layer.low) - cut(layer.lowEnd)) * way,
                        layer.sharp);
            }
            float level = envelope.At(t);
            float pitch = base;
            if (layer.slide != 0)
                pitch *= std::exp2(layer.slide / 12 *
                                   std::exp(-4 * float(t) / std::max(.001f, layer.slideTime)));
            if (layer.vibrato > 0) {
                float in = std::min(1.f, float(t) / std::max(.001f, layer.vibratoLate));
                pitch *= std::exp2(layer.vibratoCents / 1200 * in *
                                   std::sin(2 * float(M_PI) * layer.vibrato * float(t)));
            }
            float step = pitch / SampleRate, value;
            if (layer.wave == Layer::Wave::noise) {
                value = Random(dice);
            } else if (layer.wave == Layer::Wave::pluck) {
                value = string[i];
            } else {
                float shifted = phase;
                if (layer.fmRatio > 0) {
                    float much = layer.fmIndex * touch *
                                 std::exp(-5 * float(t) / std::max(.001f, layer.fmDecay));
                    shifted += much / (2 * float(M_PI)) * std::sin(2 * float(M_PI) * bend);
                    shifted -= std::floor(shifted);
                    bend += step * layer.fmRatio;
                    bend -= std::floor(bend);
                }
                value = Tone(layer, shifted, step);
                phase += step;
                phase -= std::floor(phase);
            }
            if (layer.drive > 0)
                value = std::tanh(value * (1 + layer.drive * 4)) / (1 + layer.drive);
            if (layer.low > 0)
                value = low.Run(value).low;
            if (layer.high > 0)
                value = high.Run(value).high;
            if (layer.band > 0)
                value = band.Run(value).band;
            if (layer.tremolo > 0)
                level *= 1 - layer.tremoloDepth *
                                 (.5f + .5f * std::sin(2 * float(M_PI) * layer.tremolo * float(t)));
            // The last moment fades, whatever the envelope still holds.
            size_t rest = count - i;
            if (rest < 400)
                level *= float(rest) / 400;
            sound.left[first + i] += value * level * left;
            sound.right[first + i] += value * level * right;
        }
    }
}

Orchestra::Orchestra(const std::string& file) {
    std::vector<Layer>* layers = nullptr;
    for (const RecipeLine& line : ReadRecipe(file)) {
        std::vector<std::string> words = Words(line.text);
        if (words[0] == "instrument" && words.size() == 2) {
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

const std::vector<Layer>& Orchestra::Get(const RecipeLine& line, const std::string& name) const {
    auto found = instruments.find(name);
    if (found == instruments.end())
        Fail(line, "no instrument is called \"" + name + "\"");
    return found->second;
}
