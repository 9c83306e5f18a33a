#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>

namespace {
// Squared distances to the nearest marked pixel, which starts at (nearly) 0, the rest at `far`.
// First along the columns, then along the rows; the inner loops run over whole rows of floats, so
// the compiler does eight at once.
void Spread(std::vector<float>& field, std::vector<float>& scratch, int width, int height,
            int reach) {
    scratch = field;
    for (int y = 0; y < height; ++y) {
        float* to = &field[size_t(y) * size_t(width)];
        for (int other = std::max(0, y - reach); other < std::min(height, y + reach + 1); ++other) {
            const float* from = &scratch[size_t(other) * size_t(width)];
            float away = float((other - y) * (other - y));
            for (int x = 0; x < width; ++x)
                to[x] = std::min(to[x], from[x] + away);
        }
    }
    for (int y = 0; y < height; ++y) {
        float* to = &field[size_t(y) * size_t(width)];
        float* from = scratch.data();
        std::copy_n(to, width, from);
        for (int step = 1; step <= reach && step < width; ++step) {
            float away = float(step * step);
            for (int x = step; x < width; ++x)
                to[x] = std::min(to[x], from[x - step] + away);
            for (int x = 0; x < width - step; ++x)
                to[x] = std::min(to[x], from[x + step] + away);
        }
    }
}
}  // namespace

std::vector<uint8_t> MakeDistanceField(const std::vector<uint8_t>& coverage, int width, int height,
                                       int reach) {
    // The picture is twice as fine as the field.
    int fineReach = reach * 2;
    float far = float(fineReach * fineReach);
    thread_local std::vector<float> outside, inside, scratch;
    outside.resize(coverage.size());
    inside.resize(coverage.size());
    for (size_t i = 0; i < coverage.size(); ++i) {
        // The edge crosses a half covered pixel in its middle, others as far beside it.
        float beside = .5f - float(coverage[i]) / 255;
        outside[i] = coverage[i] == 0 ? far : beside > 0 ? beside * beside : 0;
        inside[i] = coverage[i] == 255 ? far : beside < 0 ? beside * beside : 0;
    }
    Spread(outside, scratch, width, height, fineReach);
    Spread(inside, scratch, width, height, fineReach);
    for (size_t i = 0; i < coverage.size(); ++i)
        inside[i] = std::sqrt(inside[i]) - std::sqrt(outside[i]);

    int fieldWidth = width / 2, fieldHeight = height / 2;
    std::vector<uint8_t> field(size_t(fieldWidth) * size_t(fieldHeight));
    float scale = 127.5f / float(fineReach) / 4;
    for (int y = 0; y < fieldHeight; ++y) {
        const float* low = &inside[size_t(y) * 2 * size_t(width)];
        const float* high = low + width;
        for (int x = 0; x < fieldWidth; ++x) {
            float sum = low[2 * x] + low[2 * x + 1] + high[2 * x] + high[2 * x + 1];
            field[size_t(y) * size_t(fieldWidth) + size_t(x)] =
                uint8_t(std::clamp(sum * scale + 127.5f, 0.f, 255.f) + .5f);
        }
    }
    return field;
}
