/*
 * Draws a camera into a picture of its own and writes it as a PNG each time the space bar is
 * released. The first active child from index 1 on gives the name and ends the search; without
 * one, nothing is saved.
 */
#include "app/developer/CharacterIconCreator.h"

#include "engine/app/Program.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/res/DataFolder.h"

REGISTER_COMPONENT(CharacterIconCreator)

namespace {
void Capture(Camera& camera, const std::string& name) {
    constexpr int side = 256;
    // The former target is kept here and put back by the second exchange, which also hands over
    // the finished picture for reading. A file of the same name is the one written to.
    auto before = std::exchange(camera.target, RenderTexture::Create(side, side));
    camera.Render(*Program::GetRenderer());
    Picture picture = std::exchange(camera.target, before)->Read();
    const std::filesystem::path folder = DataFolder::Path() / "Sample";
    std::filesystem::create_directories(folder);
    picture.SavePng(folder / (name + ".png"), true);
}
}  // namespace

void CharacterIconCreator::OnFrame() {
    if (!Input::KeyReleased(Key::Space))
        return;
    characterUICamera->object->SetActive(true);
    for (int i = 1; i < object->ChildCount(); ++i)
        if (object->Child(i)->ActiveSelf())
            return Capture(*characterUICamera, object->Child(i)->name);
}
