#pragma once

#include "engine/ui/Button.h"

// Over the running game, a list of the screens that no door leads to: every template below
// gallery/screens. Each is made when its button is first pressed; one whose name begins with
// "Popup" joins the popups, any other the frames.
class ScreenGallery : public Component {
    COMPONENT(ScreenGallery, Component, buttonPref, buttonParent)
    REQUIRED(buttonPref, buttonParent)

    Ref<Button> buttonPref;
    Ref<SceneObject> buttonParent;

    // Puts the list into the game scene whenever that is loaded.
    static void JoinGame();
    static std::vector<std::string> ScreenTemplates();
    // The screen of that template in the game scene, closed when it is new.
    static SceneObject& Place(const std::string& path);

    void OnCreated() override;
};
