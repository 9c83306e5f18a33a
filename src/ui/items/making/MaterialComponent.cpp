/*
 * Drives a fixed row of material slots: it fills them with held stacks or just sets how many
 * answer a tap, and passes a tapped currency on to the popup.
 */
#include "ui/items/making/MaterialComponent.h"

#include "player/User.h"
#include "ui/items/making/PopupItemInfo.h"

REGISTER_COMPONENT(MaterialComponent)

void MaterialComponent::OnCreated() {
    for (Item* material : materials)
        material->eventSelectItem.Add(this, &MaterialComponent::OnSelectItem);
}

void MaterialComponent::OnSelectItem(Item& item) {
    if (popupItemInfo && item.type == Item::Type::Resource)
        popupItemInfo->SetResource(item.rewardType);
}

void MaterialComponent::SetMaterials(const std::vector<CraftCsvData*>& rows) {
    existMaterials.clear();
    // Rows A, B and C held 2, 0 and 5 times give C with 5, then A with 2.
    for (auto row = rows.rbegin(); row != rows.rend(); ++row)
        if (int count = User::instance->GetCraftCountByUniqueId((*row)->uniqueId); count > 0)
            existMaterials.push_back({(*row)->uniqueId, count});
    // The slots get pointers into existMaterials, so it must be complete by now: a later push_back
    // could move its elements.
    for (size_t i = 0; i < materials.size(); ++i)
        materials[i]->SetCraftInfo(i < existMaterials.size() ? &existMaterials[i] : nullptr);
    Use(existMaterials.size());
}

void MaterialComponent::Use(size_t count) {
    for (size_t i = 0; i < materials.size(); ++i)
        materials[i]->button->enabled = i < count;
}
