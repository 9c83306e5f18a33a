#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// Buttons that use the store, the advertisements and the loading overlay directly, and a line that
// says what came of it.
class ServiceSamples : public Component {
    COMPONENT(ServiceSamples, Component, buttonBuy, buttonAd, buttonReload, textResult, overlayPref)
    REQUIRED(buttonBuy, buttonAd, buttonReload, textResult, overlayPref)

    Ref<Button> buttonBuy, buttonAd, buttonReload;
    Ref<Label> textResult;
    Ref<SceneObject> overlayPref;

    void OnCreated() override;

private:
    void Redeem(const std::string& productId, const std::string& rawreceipt);
};
