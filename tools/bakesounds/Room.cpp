/*
 * Builds the sound a place sends back, without the dry signal, so a caller has to mix the two.
 * Both functions go through the output sample by sample, leave the input alone and lengthen the
 * result by the tail. Reverb keeps its past in circular delay lines, while Echo reads its own
 * earlier output.
 */
#include "Room.h"

#include <array>
#include <cmath>

// Eight delay lines that feed each other, so that single echoes melt into a room.
Sound Reverb(const Sound& in, const Room& room, double tail) {
    // Has to stay a power of two, because the mixing pairs k with k | step. The factor .35355339
    // is one over the square root of 8 and changes with it.
    constexpr int Lines = 8;
    constexpr std::array<double, Lines> milliseconds{29.7, 37.1, 41.1, 43.7,
                                                     53.3, 59.9, 67.7, 73.1};
    std::array<std::vector<float>, Lines> lines;
    std::array<float, Lines> keep{}, dull{};
    for (int i = 0; i < Lines; i++) {
        double seconds = milliseconds[i] / 1000 * room.size;
        lines[i].resize(size_t(seconds * SampleRate));
        // Longer lines lose more per pass, so all fall by 60 dB in room.seconds. At 29.7 ms and
        // 1.6 s this gives about 0.88.
        keep[i] = float(std::pow(10, -3 * seconds / room.seconds));
    }
    size_t before = size_t(.018 * SampleRate * room.size);
    Sound out;
    out.Grow(in.Size() + size_t(tail * SampleRate));
    float damp = .15f + .7f * room.dark;
    // As loud as what went in, however long it rings.
    float gain = 0.75f * std::sqrt(1.6f / room.seconds);
    for (size_t i = 0; i < out.Size(); i++) {
        float left = 0, right = 0;
        if (i >= before && i - before < in.Size()) {
            left = in.left[i - before];
            right = in.right[i - before];
        }
        std::array<float, Lines> value;
        for (int k = 0; k < Lines; k++) {
            // The slot still holds what was written one full line length ago; it is overwritten
            // only at the end of this round.
            float v = lines[k][i % lines[k].size()];
            dull[k] = v * (1 - damp) + dull[k] * damp;
            value[k] = dull[k] * keep[k];
        }
        out.left[i] = gain * (value[0] - value[2] + value[4] - value[6]);
        out.right[i] = gain * (value[1] - value[3] + value[5] - value[7]);
        // Every line hears all others: a Hadamard matrix in three steps.
        for (int step = 1; step < Lines; step *= 2)
            for (int k = 0; k < Lines; k++)
                if (!(k & step)) {
                    float a = value[k], b = value[k | step];
                    value[k] = a + b;
                    value[k | step] = a - b;
                }
        // With this factor the mixing adds no energy, so only keep and dull decide how the sound
        // fades.
        for (int k = 0; k < Lines; k++)
            lines[k][i % lines[k].size()] = value[k] * .35355339f + (k % 2 ? right : left) * .5f;
    }
    return out;
}

Sound Echo(const Sound& in, double every, float keep, double tail) {
    size_t delay = size_t(every * SampleRate);
    Sound out;
    out.Grow(in.Size() + size_t(tail * SampleRate));
    float dullLeft = 0, dullRight = 0;
    for (size_t i = delay; i < out.Size(); i++) {
        float left = out.left[i - delay], right = out.right[i - delay];
        if (i - delay < in.Size()) {
            left += in.left[i - delay];
            right += in.right[i - delay];
        }
        // Crossing the sides here makes each repeat change over, as the output is fed back one
        // delay later.
        dullLeft += (right - dullLeft) * .5f;
        dullRight += (left - dullRight) * .5f;
        out.left[i] = dullLeft * keep;
        out.right[i] = dullRight * keep;
    }
    return out;
}
