/*
 * Measures two costs of animated figures: posing a whole battlefield of them in one frame, and
 * building a single one from its text file. For the first, the figures are loaded once before the
 * timing, and each turn samples two clips per unit, blends them and turns the result into joint
 * matrices. The poses and the matrix array are reused for all units, so each unit overwrites the
 * last one's.
 */
#include <benchmark/benchmark.h>

#include "engine/figure/FigureBuilder.h"

// A full battlefield: 5 heroes and 100 monsters, each blending from one clip into the next. Must
// stay well under a millisecond.
static void PoseAFullBattlefield(benchmark::State& state) {
    const std::string folder = PROJECT_DIR "/assets/figures/";
    std::vector<Figure> figures;
    for (const char* name : {"heroes/archer", "monsters/goblin", "monsters/wolf", "monsters/bat",
                             "monsters/skeleton", "monsters/sproutslime"})
        figures.push_back(LoadFigure(folder + name + ".txt", FigureRoundness::battle));

    FigurePose from, to, pose;
    Affine matrices[Figure::MaxJoints];
    float time = 0;
    for (auto _ : state) {
        time += 0.016f;
        for (int i = 0; i < 105; ++i) {
            // The first five units are archers; the other hundred share the five monsters evenly,
            // twenty each. Unit 7 takes index 1 + 7 % 5 = 3, the bat.
            const Figure& figure = figures[i < 5 ? 0 : size_t(1 + i % 5)];
            // The shift of 0.1 a unit keeps the crowd from walking in step, so the samples fall on
            // different moments of the clip.
            figure.Sample(*figure.Clip("walk"), time + float(i) * 0.1f, from);
            figure.Sample(*figure.Clip("attack"), 0.3f, to);
            BlendPoses(from, to, 0.4f, pose);
            figure.Matrices(pose, Affine::From({float(i), 0, 0}, Quat::Yaw(30), {1, 1, 1}),
                            matrices);
            benchmark::DoNotOptimize(matrices[0]);
        }
    }
}
BENCHMARK(PoseAFullBattlefield)->Unit(benchmark::kMicrosecond);

static void BuildAFigureForBattle(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(
            LoadFigure(PROJECT_DIR "/assets/figures/heroes/archer.txt", FigureRoundness::battle));
}
BENCHMARK(BuildAFigureForBattle)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
