#include "core/log/Vn.h"

#include <unistd.h>

#include <chrono>
#include <optional>

#include "core/Error.h"
#include "core/async/DelayCall.h"
#include "core/log/Trace.h"
#include "core/log/VnUtilBehaviour.h"
#include "core/math/Random.h"
#include "core/objects/Lookup.h"
#include "core/text/RegexConst.h"
#include "engine/base/ProgramLoad.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/world/Camera.h"

namespace vn {

namespace {
bool inited = false;
bool _initInvalidated = false;  // a scene went since the last init
Ref<VnUtilBehaviour> _vnUtil;

// The stopwatch.
using Seconds = std::chrono::duration<double>;
std::optional<std::chrono::steady_clock::time_point> started;  // while it runs
Seconds total{}, delta{};

const AtProgramLoad reset(20, [] {
    inited = _initInvalidated = false;
    _vnUtil = nullptr;
    mainCanvas = nullptr;
    mainCamera = nullptr;
});

Canvas* RootCanvas(Canvas* canvas) { return canvas && canvas->IsRoot() ? canvas : nullptr; }

void SetupMainCanvas(Canvas* _mainCanvas, bool delayed) {
    if (Canvas* found = FindMainCanvas(_mainCanvas))
        mainCanvas = found;
    else if (!delayed)
        throw Error("지연 초기화");
}

void Setup(Canvas* _mainCanvas, Camera* _mainCamera);

// The old scene's calls go with it; what the new one schedules while it wakes up stays.
void OnSceneUnloaded(const std::string&) {
    _initInvalidated = true;
    restartCalls();
}
void OnSceneLoaded(const std::string&) {
    if (_initInvalidated)
        Setup(nullptr, nullptr);
}

template <class Event>
void HookOnce(Event& event, void (*handler)(const std::string&)) {
    event.Remove(handler);
    event.Add(handler);
}

void Setup(Canvas* _mainCanvas, Camera* _mainCamera) {
    inited = true;
    started.reset();
    total = {};
    setTraceTypeLevel(TraceType::Info);
    forgetRandDeter();
    forgetFoundObjects();
    _initInvalidated = false;
    if (!_vnUtil) {
        SceneObject& host = SceneObject::Create("[VnUtil]");
        _vnUtil = &host.AddComponent<VnUtilBehaviour>();
        Scenes::Keep(host);
    }
    HookOnce(Scenes::eventUnloaded, OnSceneUnloaded);
    HookOnce(Scenes::eventLoaded, OnSceneLoaded);

    mainCamera = _mainCamera ? _mainCamera : Camera::Main();
    if (!mainCamera)
        delayCallIgnoreTimeScale(0, [] {
            if (!mainCamera)
                mainCamera = Camera::Main();
        });
    try {
        SetupMainCanvas(_mainCanvas, false);
    } catch (const std::exception&) {
        // The scene may only just be making its canvas.
        delayCallIgnoreTimeScale(0, [canvas = Ref(_mainCanvas)] { SetupMainCanvas(canvas, true); });
    }
}
}  // namespace

bool isInited() { return inited; }
VnUtilBehaviour* vnUtil() { return _vnUtil; }

void init(Canvas* _mainCanvas, Camera* _mainCamera) {
    restartCalls();
    Setup(_mainCanvas, _mainCamera);
}

void dispose() {
    if (!_vnUtil)
        return;
    _vnUtil->Dispose();
    _vnUtil->object->Destroy();
}

Canvas* FindMainCanvas(Canvas* _mainCanvas, bool) {
    if (RootCanvas(_mainCanvas))
        return _mainCanvas;
    for (const char* name : {"GameUICanvas", "MasterCanvas", "BackgroundCanvas", "UICanvas",
                             "UI Canvas", "CanvasGameUI", "CanvasUI", "Canvas"})
        if (SceneObject* object = Scenes::Find(name))
            if (Canvas* canvas = RootCanvas(object->GetComponent<Canvas>()))
                return canvas;

    Canvas* named = nullptr;
    for (const char* part : {"UI Canvas", "Canvas"})
        if (SceneObject* object = FindSceneObject(part, true, true)) {
            named = object->GetComponent<Canvas>();
            if (RootCanvas(named))
                return named;
        }
    std::vector<Canvas*> canvases = Scenes::FindComponents<Canvas>();
    for (Canvas* canvas : canvases)
        if (canvas->IsRoot() &&
            (canvas->Name().starts_with("Canvas") || canvas->Name().ends_with("Canvas")))
            return canvas;
    // A frame counter or floating texts are never the main canvas.
    if (!canvases.empty() && canvases.front()->IsRoot() &&
        !RegexConst::IsMatchIgnoreCase(canvases.front()->Name(), "FPS|Floating"))
        return canvases.front();
    return named;
}

Canvas* MainCanvasOrFirst() {
    return mainCanvas ? mainCanvas.Get() : Scenes::FindComponent<Canvas>();
}

Camera* MainCameraOrFirst() { return mainCamera ? mainCamera.Get() : Camera::Main(); }

Rect mainCanvasRect(Canvas* canvas) {
    if (!canvas)
        canvas = MainCanvasOrFirst();
    return canvas && canvas->object->rect ? canvas->object->rect->LocalRect() : Rect();
}

int frameCount() { return _vnUtil->frameCount; }
int fixedStepCount() { return _vnUtil->fixedStepCount; }
int updateStepCount() { return _vnUtil->updateStepCount; }
float updateStepTime() { return _vnUtil->updateStepTime; }
bool updateStepCheck() { return _vnUtil->updateStepCheck; }
float updateStepTerm() { return _vnUtil->updateStepTerm; }
void setUpdateStepTerm(float seconds) { _vnUtil->updateStepTerm = seconds; }

// --- Stopwatch

static Seconds Elapsed() { return started ? std::chrono::steady_clock::now() - *started : total; }

void stopwatchStart() {
    started = std::chrono::steady_clock::now();
    total = delta = {};
}
double stopwatchDeltaElapsed() {
    delta = Elapsed() - total;
    total += delta;
    return delta.count();
}
double stopwatchPrintDeltaElapsed() { return delta.count() * 1000; }
double stopwatchStop() {
    total = Elapsed();
    started.reset();
    return stopwatchPrintTotalElapsed();
}
double stopwatchPrintTotalElapsed() { return total.count() * 1000; }

bool supportAnsi() {
    static const bool terminal = isatty(STDOUT_FILENO);
    return terminal;
}

}  // namespace vn
