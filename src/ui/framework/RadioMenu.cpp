/*
 * Lets one item of a group be chosen and shows which by sprite and label colour. A tap goes from
 * the item's button through `eventSelect` to SelectItem, which marks the item and then tells
 * `eventSelectItem`. A choice made by code takes SetSelectItemByIdx, which marks without telling.
 */
#include "ui/framework/RadioMenu.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

REGISTER_COMPONENT(RadioItem)
REGISTER_COMPONENT(RadioMenu)

void RadioItem::Init(int i) {
    idx = i;
    button = GetComponent<Button>();
    button->eventClick.Add(this, [this] { eventSelect(*this); });
}

void RadioItem::OnDestroyed() {
    if (button)
        button->eventClick.Clear();
}

void RadioMenu::Init() {
    // OnCreated and SetSelectItemByIdx both come here, in either order; a second pass would list
    // the items and add their handlers twice.
    if (std::exchange(init, true))
        return;
    for (RadioItem* item : object->GetComponentsInChildren<RadioItem>()) {
        item->Init(int(radioItems.size()));
        item->eventSelect.Add(this, &RadioMenu::SelectItem);
        radioItems.emplace_back(item);
    }
    if (!radioItems.empty())
        currentItem = radioItems[0];
}

void RadioMenu::Choose(RadioItem& item) {
    auto show = [](RadioItem& shown, const Sprite* sprite, bool chosen) {
        if (Image* image = shown.GetComponent<Image>())
            image->sprite = sprite;
        // Paper is written on in ink.
        for (Label* label : shown.object->GetComponentsInChildren<Label>(true))
            label->color = Color::Rgb(chosen ? 0x3D2B3F : 0xFFF6E6);
    };
    // The old item goes off before the new one goes on, so choosing the same item again leaves it
    // on.
    if (currentItem)
        show(*currentItem, spriteRadioOff, false);
    currentItem = &item;
    show(item, spriteRadioOn, true);
}

void RadioMenu::SelectItem(RadioItem& item) {
    // Marking comes first, so a listener that asks GetCurrentIdx gets the new index.
    Choose(item);
    eventSelectItem(item.idx);
}

void RadioMenu::SetSelectItemByIdx(int idx) {
    Init();
    Choose(*radioItems.at(size_t(idx)));
}
