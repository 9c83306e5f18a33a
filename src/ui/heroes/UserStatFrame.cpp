/*
 * Gathers the labels under its object once, at creation.
 */
#include "ui/heroes/UserStatFrame.h"

#include "ui/framework/ListEntries.h"

REGISTER_COMPONENT(UserStatFrame)

void UserStatFrame::OnCreated() { stats = ListEntries::Of<Label>(*object); }
