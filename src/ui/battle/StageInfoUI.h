#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "player/User.h"
#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/heroes/CharacterButton.h"
#include "ui/heroes/SimpleUpgradePanel.h"

class Life;

// The information around a battle: the player, the stage with its level, waves and time, how far
// the fight is sped up, and a portrait for each hero of the party.
class StageInfoUI : public Component {
    COMPONENT(StageInfoUI, Component, textUserNickname, textPower, textTeamLevel, textElapsedTime,
              textKillCount, textLevel, textWave, textChapter, textFeverRate, feverFxBack, feverFx,
              buttonFever, imageExpGauge, imageExpGaugeBack, imageProfile, imageProfileFrame,
              characterParent, simpleUpgradePanel)
    REQUIRED(textUserNickname, textPower, textElapsedTime, textLevel, textWave, textChapter,
             textFeverRate, feverFxBack, feverFx, buttonFever, imageExpGauge, imageExpGaugeBack,
             imageProfile, characterParent)

    Ref<Label> textUserNickname, textPower;
    Ref<Label> textTeamLevel;  // without it, changes of stats aren't shown either
    Ref<Label> textElapsedTime;
    Ref<Label> textKillCount;  // optional
    Ref<Label> textLevel, textWave, textChapter, textFeverRate;
    Ref<SceneObject> feverFxBack, feverFx;  // while the fight is sped up
    Ref<Button> buttonFever;
    // The bar behind jumps to a new amount of experience; the one in front follows it.
    Ref<SlicedProgressBar> imageExpGauge, imageExpGaugeBack;
    Ref<Image> imageProfile;
    Ref<Image> imageProfileFrame;  // of the hero's rank, if it is one of the player's
    Ref<SceneObject> characterParent;
    Ref<SimpleUpgradePanel> simpleUpgradePanel;  // none: the portraits open nothing
    std::vector<Ref<CharacterButton>> characters;
    const ChapterCsvData* csvData = nullptr;  // none before the first stage
    int elapsedIntTime = -1;
    int currentWave = 0;

    static inline Ref<StageInfoUI> Instnace;
    Ref<CharacterButton> currentCharacterButton;  // whose panel is open

    void OnChangeMonsterKillCount(int value);

    // What a hero gained, a line for each: "Attack +120", "Fireball +1".
    static std::string GetStringForChage(const StatChanges& changes,
                                         const std::vector<std::string>* skills);
    static std::string GetColoredValue(AttributeType attributeType, double value);
    // The experience bar's fill; one that needs nothing stays empty.
    static float GetExpRate(float experience, int needExp);
    std::string GetWaveText() const;

    // The hero on the player's picture; whoever has not chosen one has the first of the party.
    static std::string ProfileFace();

    void OnCreated() override;
    void OnLateFrame() override;

private:
    void OnStartGame();
    void OnStart(const ChapterCsvData& chapter);
    void OnChangeWave(int wave);
    void OnChangeStageExp(float experience);
    void OnChangeStageLevel(int level, bool skillEvent);
    void OnChangeProfileImageId(const std::string& id);
    void RefreshNickname(const std::string& nickname);
    void RefreshPower(double powerAll, double power5, double power1);
    void OnChangeUpgrade(const std::string& key, int level);
    void OnChangeStat(const StatChanges& changes, AttributeContainer* unit,
                      const std::vector<std::string>* skills);
    void OnClickCharacter(CharacterButton& button);
    void OnDie(Life& life) { ShowAlive(life, false); }
    void OnResurrect(Life& life) { ShowAlive(life, true); }

    void ShowFever();
    void ShowHero(CharacterButton& button, AttributeContainer* hero);
    void ShowAlive(Life& life, bool alive);
    void CloseUpgradePanel();
};
