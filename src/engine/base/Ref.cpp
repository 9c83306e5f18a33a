/*
 * Gives each scene item a number and a slot in one shared table. Destruction moves the slot's
 * generation on, so references that hold the earlier one no longer match, even after another item
 * takes the slot.
 */
#include "engine/base/Ref.h"

#include <stdexcept>
#include <string>
#include <vector>

namespace {
// Never freed: objects of static storage may outlive any table that destroys itself.
std::vector<SceneItemSlot>& Slots() {
    // Starts with one slot that no item is given.
    static auto* slots = new std::vector<SceneItemSlot>(1);
    return *slots;
}
std::vector<uint32_t>& FreeSlots() {
    static auto* free = new std::vector<uint32_t>;
    return *free;
}
int32_t lastInstanceId = 0;
}  // namespace

SceneItem::SceneItem() : instanceId(++lastInstanceId) {
    auto& slots = Slots();
    if (FreeSlots().empty()) {
        slot = uint32_t(slots.size());
        slots.emplace_back();
        // Growing may move the table, and every Ref reads through this pointer.
        sceneItemSlots = slots.data();
    } else {
        slot = FreeSlots().back();
        FreeSlots().pop_back();
    }
    slots[slot].item = this;
}

SceneItem::~SceneItem() {
    if (!destroyed)
        MarkDestroyed();
    Slots()[slot].item = nullptr;
    FreeSlots().push_back(slot);
}

void SceneItem::MarkDestroyed() {
    destroyed = true;
    // Generation 0 marks a Ref that was never set, so the counter skips it when it wraps.
    if (++Slots()[slot].generation == 0)
        Slots()[slot].generation = 1;
}

void ThrowMissing(const char* type) {
    std::string text = type;
    // Cuts the type out of the function's signature: "[T = Hero]" gives "Hero".
    size_t from = text.find("T = ");
    if (from != text.npos)
        text = text.substr(from + 4, text.find_first_of(";]", from) - from - 4);
    throw std::logic_error("the " + text + " asked for is missing or was destroyed");
}
