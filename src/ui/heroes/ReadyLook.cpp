/*
 * Polls the badge after each frame's updates and picks the matching sprite and label colour, so
 * showing the badge needs no further call.
 */
#include "ui/heroes/ReadyLook.h"

#include "ui/framework/ListEntries.h"

REGISTER_COMPONENT(ReadyLook)

void ReadyLook::OnCreated() {
    face = GetComponent<Image>();
    labels = ListEntries::Of<Label>(*object);
}

void ReadyLook::OnLateFrame() {
    bool isReady = dot->ActiveSelf();
    face->sprite = isReady ? ready : waiting;
    for (Label* label : labels)
        label->color = isReady ? readyInk : waitingInk;
}
