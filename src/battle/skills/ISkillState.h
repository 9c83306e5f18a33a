#pragma once

#include "engine/scene/Component.h"

// Decides when the creators of a skill fire and when a use is over. Each skill has exactly one.
class ISkillState : public Component {
    COMPONENT(ISkillState, Component)

    virtual bool CanCancel() const = 0;
    virtual bool CanStart() const = 0;
    virtual bool CanComboStart() const = 0;  // the next skill of a combo may take over
    virtual float GetTotalStateTime() const = 0;
    virtual float GetPreStateTime() const = 0;  // before the first creation
};
