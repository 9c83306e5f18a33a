/*
 * Tells whether a step of a lesson is done and which button it points at, by looking at the screen
 * and the player anew on each call. GetTargetButtonById searches the list around buttonTarget for
 * the entry that the row names, and GetCheckOpenedObject builds on it to find the sign that the
 * step is done. AimAtButtonById stores the entry found as the step's target.
 */
#include "ui/guide/GuideItem.h"

#include "data/tables/CharacterCsvData.h"
#include "engine/ui/Image.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/heroes/CharacterButton.h"
#include "ui/items/Item.h"

namespace {
constexpr std::string_view equippedItemId = "EquippedItem";

// What lies on the battle's screen still counts while a full screen hides all of that.
bool IsThere(const SceneObject& object) {
    const BackButtonManager* frames = BackButtonManager::instance;
    for (const SceneObject* part = &object; part; part = part->Parent()) {
        if (frames && part == frames->inGameUI.Get())
            return true;
        if (!part->ActiveSelf())
            return false;
    }
    return true;
}
}  // namespace

// Any other word, an empty one too, means the plain text box.
GuideItem::TextType GuideItem::TextTypeOf(std::string_view type) {
    return type == "Left"     ? TextType::CharacterSpeechLong
           : type == "Right"  ? TextType::CharacterSpeechShort
           : type == "Circle" ? TextType::FreeTransform
                              : TextType::CenterTop;
}

bool GuideItem::IsDone() const {
    const SceneObject* opened = GetCheckOpenedObject();
    // An object that is active but folded to no height does not count as open.
    if (opened && IsThere(*opened) && opened->WorldScale().y > 0)
        return true;
    const Image* image = buttonTarget ? buttonTarget->object->GetComponent<Image>() : nullptr;
    // Without the first test a button with no sprite would equal the missing sprite and pass as
    // done.
    if (checkButtonImageSprite && image && image->sprite == checkButtonImageSprite)
        return true;
    return !checkBuff.empty() && User::instance->GetRemainSeconds(checkBuff) > 0;
}

std::vector<Item*> GuideItem::EquippedItems(const SceneObject& icon) {
    // Up from there: cell, item, slot, and then what holds the slots.
    const SceneObject* row = icon.Parent()->Parent()->Parent()->Parent();
    std::vector<Item*> pieces;
    for (const SceneObject* slot : row->Children()) {
        const SceneObject* cell = slot->Find("Item");
        Item* item = cell ? cell->GetComponent<Item>() : nullptr;
        if (item && item->type == Item::Type::Equipment && item->equipmentInfo)
            pieces.push_back(item);
    }
    return pieces;
}

SceneObject* GuideItem::GetTargetButtonById() const {
    if (csvData.buttonId.empty() || !buttonTarget)
        return nullptr;
    if (csvData.buttonId == equippedItemId) {
        std::vector<Item*> pieces = EquippedItems(*buttonTarget->object);
        return pieces.empty() ? nullptr : pieces.front()->button->object;
    }
    for (SceneObject* entry : buttonTarget->object->Parent()->Children()) {
        const auto* button = entry->GetComponent<CharacterButton>();
        // Entries not filled yet have no attributeContainer and are passed over.
        if (button && button->attributeContainer &&
            button->attributeContainer->csvData->uniqueId == csvData.buttonId)
            return entry;
    }
    return nullptr;
}

SceneObject* GuideItem::GetCheckOpenedObject() const {
    SceneObject* found = GetTargetButtonById();
    if (!found)
        return checkOpenedObject;
    // For equipment the object of that name is sought beside the button, not among the guide's
    // targets.
    if (csvData.buttonId == equippedItemId)
        return csvData.checkOpenedObject.empty() ? nullptr
                                                 : found->Parent()->Find(csvData.checkOpenedObject);
    // Not null, since outside the equipment case an entry is returned for its CharacterButton.
    return found->GetComponent<CharacterButton>()->imageSelected;
}

void GuideItem::AimAtButtonById() {
    // Nothing found leaves the targets of the table in place.
    if (SceneObject* found = GetTargetButtonById())
        maskTarget = buttonTarget = found->rect;
}
