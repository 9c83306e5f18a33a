/*
 * Crops camera viewports to the shape of the safe area and puts a camera of one colour behind
 * them. OnCreated measures, collects the cameras, saves their viewports and only then crops. Each
 * crop starts from the saved viewport, so repeating it in OnFrame doesn't shrink the picture
 * further. The wanted ratio stays as it was at creation; only the screen size is read anew.
 */
#include "ui/framework/widgets/SafeAreaCamera.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

REGISTER_COMPONENT(SafeAreaCamera)

namespace {
constexpr int letterBoxDepth = -100;

// `shape` is the wanted ratio of width to height, divided by that of the screen.
Rect Cropped(Rect whole, Vec2 anchor, float shape) {
    // On a full viewport a shape of .8 gives a width of .8 at full height, and 1.25 gives a height
    // of .8 at full width. The anchor shares out the remaining .2. At a shape of 1 the second
    // return leaves the viewport as it was.
    float width = shape * whole.height, height = whole.width / shape;
    if (whole.width >= width && height != whole.height)
        return {whole.x + (whole.width - width) * Clamp01(anchor.x), whole.y, width, whole.height};
    return {whole.x, whole.y + (whole.height - height) * Clamp01(anchor.y), whole.width, height};
}
}  // namespace

void SafeAreaCamera::OnCreated() {
    safeArea = Screen::safeArea;
    ratio = safeArea.Size();
    if (findCamerasAutomatically)
        FindAllCamerasInScene();
    // The loop below uses each camera unchecked, so those that are gone must be dropped first.
    ValidateCameraArray();
    // Cameras listed by hand have no saved viewport yet. It must be taken before the first crop,
    // or the cropped one would pass for the original.
    for (CameraRatio& entry : cameras)
        entry.originViewPort = entry.camera->viewport;
    if (createCameraForLetterBoxRendering)
        CreateLetterBoxCamera();
    if (forceRatioOnAwake)
        CalculateAndSetAllCameraRatios();
}

void SafeAreaCamera::CreateLetterBoxCamera() {
    SceneObject& made = SceneObject::Create("SafeArea LetterBox Camera");
    // Inactive until its fields are set, so that it doesn't start half set up.
    made.SetActive(false);
    letterBoxCamera = &made.AddComponent<Camera>();
    letterBoxCamera->backgroundColor = letterBoxCameraColor;
    letterBoxCamera->seesNothing = true;
    letterBoxCamera->depth = letterBoxDepth;
    made.SetActive(true);
    // A clash of depths is only logged; both cameras stay as they are.
    for (const CameraRatio& entry : cameras)
        if (entry.camera->depth == letterBoxDepth)
            Log::Error(entry.camera->Name() +
                       " has a depth of -100 and may conflict with the letter-box camera");
}

void SafeAreaCamera::OnFrame() {
    if (!listenForWindowChanges)
        return;
    CalculateAndSetAllCameraRatios();
    if (letterBoxCamera)
        letterBoxCamera->backgroundColor = letterBoxCameraColor;
}

void SafeAreaCamera::FindAllCamerasInScene() {
    Vec2 left = Screen::size - safeArea.Size();
    // The share of the free room that lies before the safe area: 40 below it out of 100 in all
    // gives .4. Without free room .5 avoids a division by zero.
    Vec2 anchor{left.x != 0 ? safeArea.x / left.x : .5f, left.y != 0 ? safeArea.y / left.y : .5f};
    cameras.clear();
    // The bars and the pictures of single characters keep their whole room.
    for (Camera* camera : Scenes::FindComponents<Camera>())
        if (camera != letterBoxCamera && !camera->target)
            cameras.push_back({camera, anchor, camera->viewport});
}

void SafeAreaCamera::ValidateCameraArray() {
    std::erase_if(cameras, [](const CameraRatio& entry) { return !entry.camera; });
}

void SafeAreaCamera::CalculateAndSetAllCameraRatios() {
    // A safe area of 1000 x 1900 on a screen of 1000 x 2000 gives about 1.053, so a full viewport
    // gets a height of .95. With an anchor of .4 it starts at .02, which is 40 of 2000.
    float shape = (ratio.x / ratio.y) / (Screen::size.x / Screen::size.y);
    for (const CameraRatio& entry : cameras)
        if (entry.camera)
            entry.camera->viewport = Cropped(entry.originViewPort, entry.anchor, shape);
}

SafeAreaCamera::CameraRatio* SafeAreaCamera::GetCameraRatioByCamera(const Camera* camera) {
    auto found = std::ranges::find_if(
        cameras, [&](const CameraRatio& entry) { return entry.camera && entry.camera == camera; });
    // Points into the vector, so it must not be kept while cameras are added or dropped.
    return found == cameras.end() ? nullptr : &*found;
}

void SafeAreaCamera::SetCameraAnchor(const Camera* camera, Vec2 anchor) {
    // Shows at the next calculation of the viewports; an unknown camera is ignored.
    if (CameraRatio* entry = GetCameraRatioByCamera(camera))
        entry->anchor = anchor;
}
