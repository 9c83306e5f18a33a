#pragma once

#include "ui/items/Item.h"

// The tabs and the selection of the making screen. The game has no recipes, so nothing fills its
// grid and no door leads here.
class MakingFrame : public Component {
    COMPONENT(MakingFrame, Component, buttonGearWeapon, buttonGearArmorCloth,
              buttonGearArmorLeather, buttonGearArmorHeavy, buttonGearEtc, buttonMake,
              awakeOffForInit)
    ENUM_MEMBER(Filter, GearWeapon, GearArmorCloth, GearArmorLeather, GearArmorHeavy, Etc)

    Ref<Button> buttonGearWeapon, buttonGearArmorCloth, buttonGearArmorLeather,
        buttonGearArmorHeavy, buttonGearEtc;
    Ref<Button> buttonMake;  // hidden while nothing is selected
    bool awakeOffForInit = false;

    Filter filter = Filter::GearWeapon;
    Ref<Item> selectedItem;
    Event<> eventUnselect;

    void SetFilter(Filter value);  // another one drops the selection
    void UnselectItem();

    void OnCreated() override;
    void OnDisabled() override { UnselectItem(); }
};
