#pragma once

#include <optional>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "player/PickUpInfo.h"

// A banner of the hero summon: two heroes who come more often for some days, or the regular one.
class SummonTabButton : public Component {
    COMPONENT(SummonTabButton, Component, objectSelected, imageIllust1, imageIllust2, textTitle,
              textRemainTime, button)
    REQUIRED(objectSelected, imageIllust1, imageIllust2, textTitle, textRemainTime, button)

    Ref<SceneObject> objectSelected;
    Ref<Image> imageIllust1, imageIllust2;
    Ref<Label> textTitle, textRemainTime;
    Ref<Button> button;
    Event<SummonTabButton&> eventClick;
    std::optional<PickUpInfo> pickUpInfo;

    // A banner that has ended counts as none.
    void SetPickupInfo(const PickUpInfo* record, bool isNullVisible);
    void OnClick() { eventClick(*this); }

    void OnCreated() override { button->eventClick.Add(this, &SummonTabButton::OnClick); }
};
