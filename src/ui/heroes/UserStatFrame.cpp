#include "ui/heroes/UserStatFrame.h"

#include "ui/heroes/HeroWidgets.h"

REGISTER_COMPONENT(UserStatFrame)

void UserStatFrame::OnCreated() { stats = HeroWidgets::EntriesOf<Label>(*object); }
