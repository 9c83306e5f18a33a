#pragma once

#include <string>

#include "data/GameConst.h"
#include "engine/scene/Component.h"

// A sheet of settings for trying out single games. The first one that is loaded is the instance;
// the switches that the fight follows are those of `GameConst`.
class SingleGameConfig : public Component {
    COMPONENT(SingleGameConfig, Component, useSingleGameConfig, StartCharacterCount, StageMaxWave,
              FirstReincarnationStage, MinimumBossStage, cheatInvincibleMode, cheatStageStep,
              cheatNewHeroStageStep, cheatFeverAddValue, cheatUseTestChar, cheatTestChar1,
              cheatTestChar2, cheatTestChar3, cheatTestChar4, cheatTestChar5, cheatTestCharStageNum)

    static inline Ref<SingleGameConfig> Instance;

    bool useSingleGameConfig = false;
    int StartCharacterCount = 0, StageMaxWave = 0, FirstReincarnationStage = 0,
        MinimumBossStage = 0;
    GameConst::CheatInvincibleMode cheatInvincibleMode{};
    int cheatStageStep = 0, cheatNewHeroStageStep = 0;
    float cheatFeverAddValue = 0;
    bool cheatUseTestChar = false;
    std::string cheatTestChar1, cheatTestChar2, cheatTestChar3, cheatTestChar4, cheatTestChar5;
    int cheatTestCharStageNum = 0;

    void OnCreated() override;
};
