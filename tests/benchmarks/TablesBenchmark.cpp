#include <benchmark/benchmark.h>

#include "data/DataTables.h"
#include "data/text/LocalizeCsvData.h"

// What the loading screen waits for: all texts and all tables. The first load of a fresh process is
// the one that counts; it must stay under 150 ms.
static void LoadTexts(benchmark::State& state) {
    for (auto _ : state) {
        LocalizeCsvData::dict.clear();
        LocalizeCsvData::LoadSync();
    }
}
BENCHMARK(LoadTexts)->Iterations(1)->Unit(benchmark::kMillisecond);

static void LoadTables(benchmark::State& state) {
    for (auto _ : state)
        DataTables::LoadAll();
}
BENCHMARK(LoadTables)->Iterations(1)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
