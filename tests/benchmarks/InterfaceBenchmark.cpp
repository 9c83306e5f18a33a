/*
 * Measures what the interface costs on the processor: a frame of a full screen in which much
 * moves, a text with a letter not seen before, and a number that changes each time. The first
 * builds its objects from a template, then in each turn moves the gauges, rebuilds the layout and
 * fills a draw list. The other two work on a bare TextLayout without any scene objects. The
 * letters go through the shared glyph atlas, so the order and number of turns matter there.
 */
#include <benchmark/benchmark.h>

#include "engine/gfx/SpriteLibrary.h"
#include "engine/gfx/UiDrawList.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/Format.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"

// A full interface over a fight: boards with rows, texts and keys, and 105 gauges that move. Layout
// and draw list together must leave most of a frame's 4 ms to the game.
static SceneObject& FullInterface() {
    // Loaded ahead of the template, whose images name their sprites.
    SpriteLibrary::Shared().Load(BAKED_ASSETS "/sprites");
    return Instantiate(*Templates::Define("benchmark/interface", R"(
        <object name="Canvas"><RectTransform/><Canvas/><CanvasScaler/>
          <repeat count="105"><object name="Gauge{i}" place="left bottom {i} 50 50 7">
            <Image sprite="gauge_trough"/>
            <object name="Fill" place="stretch stretch 1 1 1 1"><Image sprite="gauge_coral"/></object>
            <object name="Icon" place="left center -7 0 14 14"><Image sprite="ui_icon_gold"/></object>
          </object></repeat>
          <repeat count="12"><object name="Board{i}" place="left top {i} 80 300 400">
            <Image sprite="board"/><VerticalLayoutGroup padding="16 16 16 16" spacing="10"/>
            <repeat count="10"><object name="Row{i}" place="left top 0 0 268 30">
              <Image sprite="card"/><HorizontalLayoutGroup spacing="4"/>
              <object name="Icon" place="left top 0 0 26 26"><Image sprite="ui_icon_gold"/></object>
              <object name="Text" place="left top 0 0 120 26"><Label text="챕터 1-8 클리어"/></object>
              <object name="Count" place="left top 0 0 50 26">
                <Label text="1,284" weight="black" outlineWidth="4"/></object>
              <object name="Key" place="left top 0 0 50 26"><Image sprite="key_small_amber"/>
                <Button/></object>
            </object></repeat>
          </object></repeat>
        </object>)"));
}

static void AFrameOfAFullInterface(benchmark::State& state) {
    SceneObject& canvas = FullInterface();
    std::vector<RectTransform*> gauges;
    // Gathers the gauges by the start of their names before the timing, so the search doesn't
    // count. The boards are children of the same canvas and are left out.
    for (SceneObject* child : canvas.Children())
        if (child->name.starts_with("Gauge"))
            gauges.push_back(child->rect);
    // One of the 120 counts, ten rows on each of twelve boards; the other texts stay as they are.
    Label& counter = *canvas.Find("Board0/Row0/Count")->GetComponent<Label>();
    UiDrawList list;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        // Every gauge gets a new place in every frame, so none can be skipped as unchanged. The
        // place runs from 0 to 499 and starts over: frame 501 gives 1.
        for (RectTransform* gauge : gauges)
            gauge->SetAnchoredPosition({float(frame % 500), 50});
        counter.text = Format("{0:N0}", frame);
        // The layout must follow the changes and come before the drawing, or the list would show
        // old places.
        Layout::RebuildAll();
        // Without this the list would grow with each turn, and the vertices counted below would be
        // those of all frames instead of the last.
        list.Clear();
        Canvas::DrawAll(list);
    }
    state.counters["objects"] = Scenes::CountObjects();
    state.counters["vertices"] = double(list.Vertices().size());
    // The library may call this function several times to settle on a number of turns, and each
    // call builds an interface. Starting afresh keeps them from piling up, so the counters are
    // read before it.
    Loop::Restart();
}
BENCHMARK(AFrameOfAFullInterface)->Unit(benchmark::kMicrosecond);

static void ANewLetter(benchmark::State& state) {
    TextLayout layout;
    // The first Hangul syllable in Unicode. The thousand turns run from U+AC00 to U+AFE7, all of
    // them syllables, and none comes twice.
    char32_t sign = 0xAC00;
    for (auto _ : state) {
        std::string text;
        AppendUtf8(text, sign++);
        layout.Set(text, {});
        layout.Fit({100, 100});
        // Inside the timing, so that the atlas's work on the letter counts too.
        GlyphAtlas::Shared().Finish();
    }
}
// The number of turns is fixed because a repeated run would start at the same letter again and
// find it in the atlas already.
BENCHMARK(ANewLetter)->Unit(benchmark::kMicrosecond)->Iterations(1000);

static void AChangedNumber(benchmark::State& state) {
    TextLayout layout;
    int64_t number = 0;
    for (auto _ : state) {
        // The step changes several digits at once: 7,919, then 15,838, then 23,757. No text equals
        // the one before.
        layout.Set(Format("{0:N0}", number += 7919), {});
        layout.Fit({200, 30});
    }
}
BENCHMARK(AChangedNumber)->Unit(benchmark::kMicrosecond);

BENCHMARK_MAIN();
