#pragma once

#include "battle/skills/ISkillState.h"

// A casting state that never holds its skill back and takes no time.
class SkillStateDirect : public ISkillState {
    COMPONENT(SkillStateDirect, ISkillState)

    bool CanCancel() const override { return true; }
    bool CanStart() const override { return true; }
    bool CanComboStart() const override { return true; }
    float GetTotalStateTime() const override { return 0; }
    float GetPreStateTime() const override { return 0; }
};
