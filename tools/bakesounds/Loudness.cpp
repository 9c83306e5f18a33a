/*
 * Measures how loud a sound is heard and evens it out. Loudness and LoudestMoment share Energy,
 * which weighs the samples and sums them up so that any stretch costs one subtraction, while Peak
 * and LongestSilence look at the bare samples. Brighten and Limit change the sound in place. Both
 * sides of a sound are expected to be equally long.
 */
#include "Loudness.h"

#include <algorithm>
#include <cmath>

namespace {

// Remembers the last two inputs and outputs, so a filter serves one side of one sound; Energy
// makes new ones for the other side.
struct Biquad {
    double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double Run(double x) {
        double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
};

// The two filters of ITU-R BS.1770, worked out for our sample rate.
Biquad HeadShelf() {
    double gain = std::pow(10, 3.999843853973347 / 20), q = .7071752369554196;
    double k = std::tan(M_PI * 1681.974450955533 / SampleRate),
           v = std::pow(gain, .4996667741545416);
    double a0 = 1 + k / q + k * k;
    return {(gain + v * k / q + k * k) / a0, 2 * (k * k - gain) / a0,
            (gain - v * k / q + k * k) / a0, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}
Biquad LowCut() {
    double q = .5003270373238773, k = std::tan(M_PI * 38.13547087602444 / SampleRate);
    double a0 = 1 + k / q + k * k;
    // The front factors 1, -2, 1 add up to 0, so a constant offset in the samples counts for
    // nothing.
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// Energy of both sides for each sample as the ear weighs it, summed up so that any stretch is a
// difference.
std::vector<double> Energy(const Sound& sound) {
    // One entry more than there are samples: the first stays 0, and the energy from a up to b is
    // sum[b] - sum[a].
    std::vector<double> sum(sound.Size() + 1);
    for (const std::vector<float>* side : {&sound.left, &sound.right}) {
        Biquad shelf = HeadShelf(), cut = LowCut();
        for (size_t i = 0; i < side->size(); i++) {
            double y = cut.Run(shelf.Run((*side)[i]));
            sum[i + 1] += y * y;
        }
    }
    for (size_t i = 1; i < sum.size(); i++)
        sum[i] += sum[i - 1];
    return sum;
}

// The lower bound keeps the logarithm finite; silence comes out at about -120.7.
double Level(double meanEnergy) { return -.691 + 10 * std::log10(std::max(meanEnergy, 1e-12)); }

}  // namespace

double Loudness(const Sound& sound) {
    std::vector<double> energy = Energy(sound);
    // Blocks of .4 seconds, each beginning .1 seconds after the last. A sound shorter than one
    // block has none and counts as silence.
    size_t block = SampleRate * 2 / 5, step = block / 4;
    std::vector<double> blocks;
    for (size_t i = 0; i + block < energy.size(); i += step)
        blocks.push_back((energy[i + block] - energy[i]) / double(block));
    double gate = -70, mean = 0;
    // The first round leaves out blocks at or below -70, the second those 10 or more below the
    // mean of the first. If half the blocks are at -20 and half at -40, the first mean is about
    // -23, the gate goes to -33, and the result is -20.
    for (int pass = 0; pass < 2; pass++) {
        double total = 0;
        int count = 0;
        for (double b : blocks)
            if (Level(b) > gate)
                total += b, count++;
        mean = count ? total / count : 0;
        gate = Level(mean) - 10;
    }
    return Level(mean);
}

double LoudestMoment(const Sound& sound) {
    std::vector<double> energy = Energy(sound);
    size_t window = SampleRate / 5;
    double most = 0;
    for (size_t i = 0; i < energy.size(); i += 200)
        most = std::max(most, energy[std::min(i + window, energy.size() - 1)] - energy[i]);
    // Divides by the whole window even if the sound is shorter, so a brief click counts as less
    // loud than a lasting tone.
    return Level(most / double(window));
}

float Peak(const Sound& sound) {
    float peak = 0;
    for (const std::vector<float>* side : {&sound.left, &sound.right})
        for (float sample : *side)
            peak = std::max(peak, std::abs(sample));
    return peak;
}

double LongestSilence(const Sound& sound, double below) {
    // Counts quiet windows of 1/20 second in a row, so 30 of them are 1.5 seconds. A rest at the
    // end that fills no window is left out.
    size_t window = SampleRate / 20, run = 0, longest = 0;
    for (size_t i = 0; i + window <= sound.Size(); i += window) {
        double sum = 0;
        for (size_t k = i; k < i + window; k++)
            sum += sound.left[k] * sound.left[k] + sound.right[k] * sound.right[k];
        run = 10 * std::log10(sum / double(2 * window) + 1e-12) < below ? run + 1 : 0;
        longest = std::max(longest, run);
    }
    return double(longest) / 20;
}

void Brighten(Sound& loop, float share) {
    constexpr float speed = .3f;  // everything above some 2500 Hz
    for (std::vector<float>* side : {&loop.left, &loop.right}) {
        // Runs over the last samples first, so that the filter reaches the beginning as if the
        // loop had just gone round; from 0 it would leave a jump at the seam.
        float low = 0;
        // The end comes before the beginning in a loop.
        for (size_t i = side->size() - std::min<size_t>(side->size(), 2000); i < side->size(); i++)
            low += ((*side)[i] - low) * speed;
        for (float& sample : *side) {
            low += (sample - low) * speed;
            sample += (sample - low) * share;
        }
    }
}

void Limit(Sound& sound, float ceiling, bool loop) {
    if (Peak(sound) <= ceiling)
        return;
    size_t size = sound.Size(), ahead = SampleRate / 200;
    std::vector<float> gain(size, 1);
    for (size_t i = 0; i < size; i++) {
        // Both sides get the same gain, or the sound would lean to one side at a peak.
        float peak = std::max(std::abs(sound.left[i]), std::abs(sound.right[i]));
        if (peak > ceiling)
            gain[i] = ceiling / peak;
    }
    // The smallest gain of the next moments, reached in time and left slowly. A loop goes round
    // twice, so that its end knows its beginning.
    std::vector<float> least = gain;
    auto passes = loop ? 2 : 1;
    // Steps of the gain for one sample: from 0 to 1 takes .12 seconds on the way up and 5 ms on
    // the way down.
    float current = 1, rise = 1.f / (.12f * SampleRate), fall = 1.f / float(ahead);
    for (int pass = 0; pass < passes; pass++)
        for (size_t i = 0; i < size; i++) {
            // Forwards: the gain drops at once and recovers slowly.
            current = std::min(gain[i], current + rise);
            least[i] = std::min(least[i], current);
        }
    current = 1;
    for (int pass = 0; pass < passes; pass++)
        for (size_t i = size; i-- > 0;) {
            // Backwards: the gain already slopes down ahead of a drop. Both runs can only lower
            // it, so no sample ends up with more than the gain it needs.
            current = std::min(least[i], current + fall);
            least[i] = std::min(least[i], current);
        }
    for (size_t i = 0; i < size; i++) {
        sound.left[i] *= least[i];
        sound.right[i] *= least[i];
    }
}
