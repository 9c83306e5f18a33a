#include "core/log/Vn.h"

#include <unistd.h>

#include <chrono>

#include "core/async/DelayCall.h"
#include "core/log/Trace.h"
#include "core/log/VnUtilBehaviour.h"
#include "core/math/Random.h"
#include "core/text/RegexConst.h"
#include "engine/base/ProgramLoad.h"
#include "engine/scene/Scene.h"
#include "engine/ui/RectTransform.h"

namespace vn {

namespace {
bool inited = false;
bool _initInvalidated = false;  // a scene went since the last init
Ref<VnUtilBehaviour> _vnUtil;

const AtProgramLoad reset(20, [] {
    inited = _initInvalidated = false;
    _vnUtil = nullptr;
    mainCanvas = mainCamera = nullptr;
});

// The object's component of a class that the library only knows by name.
Component* FindComponent(const SceneObject* object, std::string_view className) {
    ComponentType* type = ComponentType::Find(className);
    if (object && type)
        for (Component* component : object->Components())
            if (component->Type().IsA(*type))
                return component;
    return nullptr;
}

std::vector<SceneObject*> ActiveObjectsWith(std::string_view className) {
    std::vector<SceneObject*> objects;
    ComponentType* type = ComponentType::Find(className);
    if (type)
        for (Component* component : Scenes::FindComponents<Component>())
            if (component->Type().IsA(*type))
                objects.push_back(component->object);
    return objects;
}

bool IsRootCanvas(const SceneObject* object) {
    if (!FindComponent(object, "Canvas"))
        return false;
    for (const SceneObject* above = object->Parent(); above; above = above->Parent())
        if (FindComponent(above, "Canvas"))
            return false;
    return true;
}

SceneObject* EngineMainCamera() {
    std::vector<SceneObject*> cameras = ActiveObjectsWith("Camera");
    return cameras.empty() ? nullptr : cameras.front();
}

void SetupMainCanvas(SceneObject* _mainCanvas, bool delayed) {
    if (SceneObject* found = FindMainCanvas(_mainCanvas))
        mainCanvas = found;
    else if (!delayed)
        throw Error("지연 초기화");
}

void OnSceneUnloaded(const std::string&) { _initInvalidated = true; }
void OnSceneLoaded(const std::string&) {
    if (_initInvalidated)
        init();
}

template <class Event>
void HookOnce(Event& event, void (*handler)(const std::string&)) {
    event.Remove(handler);
    event.Add(handler);
}
}  // namespace

bool isInited() { return inited; }
VnUtilBehaviour* vnUtil() { return _vnUtil; }

void init(SceneObject* _mainCanvas, SceneObject* _mainCamera) {
    inited = true;
    setTraceTypeLevel(TraceType::Info);
    restartCalls();
    forgetRandDeter();
    _initInvalidated = false;
    if (!_vnUtil) {
        SceneObject& host = SceneObject::Create("[VnUtil]");
        _vnUtil = &host.AddComponent<VnUtilBehaviour>();
        Scenes::Keep(host);
    }
    HookOnce(Scenes::eventUnloaded, OnSceneUnloaded);
    HookOnce(Scenes::eventLoaded, OnSceneLoaded);

    mainCamera = _mainCamera ? _mainCamera : EngineMainCamera();
    if (!mainCamera)
        delayCallIgnoreTimeScale(0, [] {
            if (!mainCamera)
                mainCamera = EngineMainCamera();
        });
    try {
        SetupMainCanvas(_mainCanvas, false);
    } catch (const std::exception&) {
        // The scene may only just be making its canvas.
        delayCallIgnoreTimeScale(0, [canvas = Ref(_mainCanvas)] { SetupMainCanvas(canvas, true); });
    }
}

void dispose() {
    if (!_vnUtil)
        return;
    _vnUtil->Dispose();
    _vnUtil->object->Destroy();
}

SceneObject* FindMainCanvas(SceneObject* _mainCanvas, bool) {
    if (IsRootCanvas(_mainCanvas))
        return _mainCanvas;
    for (const char* name : {"GameUICanvas", "MasterCanvas", "BackgroundCanvas", "UICanvas",
                             "UI Canvas", "CanvasGameUI", "CanvasUI", "Canvas"})
        if (SceneObject* object = Scenes::Find(name); IsRootCanvas(object))
            return object;

    std::vector<SceneObject*> canvases = ActiveObjectsWith("Canvas");
    auto firstRoot = [&](auto&& accepts) -> SceneObject* {
        for (SceneObject* canvas : canvases)
            if (IsRootCanvas(canvas) && accepts(canvas->name))
                return canvas;
        return nullptr;
    };
    for (const char* part : {"UI Canvas", "Canvas"})
        if (SceneObject* canvas = firstRoot([part](const std::string& name) {
                return RegexConst::IsMatchIgnoreCase(name, part);
            }))
            return canvas;
    // A frame counter or floating texts are never the main canvas.
    if (!canvases.empty() && IsRootCanvas(canvases.front()) &&
        !RegexConst::IsMatchIgnoreCase(canvases.front()->name, "FPS|Floating"))
        return canvases.front();
    return nullptr;
}

Rect mainCanvasRect(SceneObject* canvas) {
    if (!canvas)
        canvas = mainCanvas;
    if (!canvas) {
        std::vector<SceneObject*> canvases = ActiveObjectsWith("Canvas");
        canvas = canvases.empty() ? nullptr : canvases.front();
    }
    return canvas && canvas->rect ? canvas->rect->LocalRect() : Rect();
}

int frameCount() { return _vnUtil->frameCount; }
int fixedStepCount() { return _vnUtil->fixedStepCount; }
int updateStepCount() { return _vnUtil->updateStepCount; }
float updateStepTime() { return _vnUtil->updateStepTime; }
bool updateStepCheck() { return _vnUtil->updateStepCheck; }
float updateStepTerm() { return _vnUtil->updateStepTerm; }
void setUpdateStepTerm(float seconds) { _vnUtil->updateStepTerm = seconds; }

// --- Stopwatch

using Seconds = std::chrono::duration<double>;
static std::chrono::steady_clock::time_point started;
static Seconds total{}, delta{};

static Seconds Elapsed() { return std::chrono::steady_clock::now() - started; }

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
    return stopwatchPrintTotalElapsed();
}
double stopwatchPrintTotalElapsed() { return total.count() * 1000; }

bool supportAnsi() {
    static const bool terminal = isatty(STDOUT_FILENO);
    return terminal;
}

}  // namespace vn
