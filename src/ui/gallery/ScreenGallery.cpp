/*
 * Offers the gallery's screens as a list of buttons over the game scene. JoinGame subscribes
 * OnLoaded, which puts the list under the battle screen when the game scene loads; OnCreated then
 * makes a button for each screen template. A click runs Place, which finds or makes the screen,
 * and then Open, which shows it.
 */
#include "ui/gallery/ScreenGallery.h"

#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/ScreenWaker.h"

REGISTER_COMPONENT(ScreenGallery)

namespace {
void OnLoaded(const std::string& scene) {
    if (scene != "GameScene")
        return;
    // Under the menu that folds out.
    SceneObject& battle = *Scenes::Find("/MasterCanvas")->Find("SafeArea/Battle");
    SceneObject& list = Instantiate(*Templates::Get("gallery/screenList"), &battle);
    list.name = "ScreenList";
    battle.Find("Menu")->SetAsLastSibling();
}

void Open(SceneObject& screen) {
    // A screen without a BaseFrame is shown by this activation alone.
    screen.SetActive(true);
    if (BaseFrame* frame = screen.GetComponent<BaseFrame>())
        frame->SetOn();
}
}  // namespace

void ScreenGallery::JoinGame() {
    // Removing first keeps a single subscription when this is called again; two would put two
    // lists into the scene.
    Scenes::eventLoaded.Remove(&OnLoaded);
    Scenes::eventLoaded.Add(&OnLoaded);
}

std::vector<std::string> ScreenGallery::ScreenTemplates() {
    std::vector<std::string> paths = Templates::All();
    std::erase_if(paths,
                  [](const std::string& path) { return !path.starts_with("gallery/screens/"); });
    return paths;
}

SceneObject& ScreenGallery::Place(const std::string& path) {
    const SceneObject& pref = *Templates::Get(path);
    bool popup = pref.name.starts_with("Popup");
    SceneObject& group = *Scenes::Find(popup ? "/MasterCanvas/Popups" : "/MasterCanvas/FrameGroup");
    // A placed screen is recognised by its template's name, so names must be unique within a
    // group, and the rename below must stay.
    if (SceneObject* placed = group.Find(pref.name))
        return *placed;
    SceneObject& screen = Instantiate(pref, &group);
    screen.name = pref.name;
    if (popup)
        screen.SetSiblingIndex(0);  // under the questions and rewards that it may bring up
    ScreenWaker::Wake(screen);
    return screen;
}

void ScreenGallery::OnCreated() {
    for (const std::string& path : ScreenTemplates()) {
        Button& button = Instantiate(buttonPref, buttonParent);
        button.object->name = Templates::Get(path)->name;
        button.object->GetComponentInChildren<Label>(true)->text = button.Name();
        button.eventClick.Add(this, [path] { Open(Place(path)); });
    }
}
