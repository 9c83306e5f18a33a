#pragma once

#include "engine/ui/Button.h"
#include "ui/framework/widgets/Glance.h"

// Return means the only button there is, unless it was pressed for what lay there before.
class ReturnKey {
public:
    void Watch(Button& button);           // each frame while its window is open
    void LookAgain() { glance.Begin(); }  // something else is to be read now

private:
    Glance glance;
};
