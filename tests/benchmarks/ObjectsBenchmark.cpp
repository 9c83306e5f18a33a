// What scene objects cost: copying a unit, and doing nothing ten thousand times.
#include <benchmark/benchmark.h>

#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"

namespace {
// Has a number, a reference, a text, a vector, a flag and a list, so that a copy meets fields both
// cheap and costly.
class Part : public Component {
    COMPONENT(Part, Component, speed, target, name, place, on, rates)
    float speed = 1;
    // Points to the part on the root of the same unit, so copying also meets references within the
    // copied tree.
    Ref<Part> target;
    std::string name = "Basic";
    Vec3 place;
    bool on = true;
    std::vector<float> rates{0.3f, 0.5f};
};
REGISTER_COMPONENT(Part)
class Stepper : public Component {
    // Gives the copied unit components with a step of their own, beside the parts that have none.
    COMPONENT(Stepper, Component, count)
    void OnStep() override { ++count; }
    int count = 0;
};
REGISTER_COMPONENT(Stepper)

// Thirty objects with three components each.
SceneObject& UnitTemplate() {
    // Built on the first call and never deleted. Later calls find components on the root and
    // return it as it is.
    static SceneObject& root = *new SceneObject("Unit");
    if (root.Components().empty()) {
        // With the root this makes thirty objects. They are all attached before the loop below
        // goes through the children.
        for (int i = 0; i < 29; ++i)
            SceneObject::Create("Skill", nullptr).SetParent(&root, false);
        root.AddComponent<Part>();
        for (SceneObject* child : root.Children())
            for (int i = 0; i < 3; ++i) {
                Part& part = child->AddComponent<Part>();
                part.target = root.GetComponent<Part>();
                if (i == 0)
                    child->AddComponent<Stepper>();
            }
    }
    return root;
}

void CopyUnit(benchmark::State& state) {
    Loop::Restart();
    SceneObject& original = UnitTemplate();
    for (auto _ : state) {
        SceneObject& copy = Instantiate(original);
        // Destroying is not part of the figure. The copy is released in every turn, so that copies
        // don't pile up and slow the later ones.
        state.PauseTiming();
        copy.Destroy();
        Scenes::ReleaseDestroyed();
        state.ResumeTiming();
    }
}
BENCHMARK(CopyUnit)->Unit(benchmark::kMicrosecond);

void IdleObjects(benchmark::State& state) {
    Loop::Restart();
    for (int i = 0; i < 10000; ++i)
        SceneObject::Create("Idle").AddComponent<Part>();
    Clock::simulated = true;
    // One frame outside the timing takes the work that ten thousand new objects cause once, so the
    // turns below show idle frames only.
    Loop::Frame();
    for (auto _ : state)
        Loop::Frame();
    Loop::Restart();
}
BENCHMARK(IdleObjects)->Unit(benchmark::kMicrosecond);
}  // namespace

BENCHMARK_MAIN();
