/*
 * Holds one clip pointer for each sound of the game, with static helpers to play and stop them. At
 * creation, pointers that are still null are filled by field name, and Instance starts to point
 * here. Callers pick a field through Instance and hand it to PlayForUI or PlayForGame, or give
 * PlayForUIType a kind of control and let it choose. The helpers themselves work through
 * SoundManager.
 */
#pragma once

#include "presentation/sound/SoundManager.h"

// Six of these lead to a sound in PlayForUIType: Button1 and SkillButton1 share one, while
// Button2, Popup1, Toggle and Close have their own. The rest, None among them, play nothing and
// return null. A new kind stays silent until it gets a case there.
ENUM(SimpleUISoundType, None, Button1, Button2, Button3, Popup1, Popup2, Popup3, Toggle, Close,
     SkillButton1, SkillButton2, SkillButton3)

// The game's sounds by the moment they belong to, and the way to play them.
//
//     AudioClips::Instance->PlayForUI(AudioClips::Instance->popupUI);
class AudioClips : public Component {
    // A new sound needs its name here as well as a pointer below. The spelling matters, odd as
    // some names are: OnCreated looks up the clip by it, so a renamed field asks for a different
    // clip.
    COMPONENT(AudioClips, Component, gameStartSound, summonSound, upgradeSound,
              liberationStartSound, liberationCompletetSound, quantumJumpSuccessSound,
              quantumJumpFailSound, monsterSetBonusGetSound, abilityModifySound, equipSound,
              unequipSound, popupUI, needMoreEpSound, mainQuestCompleteSound, teleportSound,
              tabButtonSound, alertSound, closeSound, toggleSound, buttonDefaultSound,
              abilityChangeSound, costumeSelectSound, costumeChangeSound, costumeResetSound,
              costumeBuySound, defenseLifeDownSound, stageClearSound, countDownNormal,
              countDownComplete, tooltipSound, negativeInfoSound, skillSetChangeSound,
              battleSweepSound, rouletteSound, hotTimeBuffStartSound, hotTimeBuffEndSound,
              summonsound_1, summonsound_2, summonsound_3, summonsound_4, diceStartSound,
              diceCollisionGroundSound, diceResultSound, dicePosMoveSound, dicePosMoveGoalSound,
              diceResultPopupSound, defenseMonsterDeadSound, levelUpSound, upgradeStarSound,
              bossWaveSound, victorySound, defeatSound, rewardSound, introSound1, introSound2)

    static inline Ref<AudioClips> Instance;

    // One that the scene leaves empty is the clip of that name.
    const AudioClip *gameStartSound = nullptr, *summonSound = nullptr, *upgradeSound = nullptr,
                    *liberationStartSound = nullptr, *liberationCompletetSound = nullptr,
                    *quantumJumpSuccessSound = nullptr, *quantumJumpFailSound = nullptr,
                    *monsterSetBonusGetSound = nullptr, *abilityModifySound = nullptr,
                    *equipSound = nullptr, *unequipSound = nullptr, *popupUI = nullptr,
                    *needMoreEpSound = nullptr, *mainQuestCompleteSound = nullptr,
                    *teleportSound = nullptr, *tabButtonSound = nullptr, *alertSound = nullptr,
                    *closeSound = nullptr, *toggleSound = nullptr, *buttonDefaultSound = nullptr,
                    *abilityChangeSound = nullptr, *costumeSelectSound = nullptr,
                    *costumeChangeSound = nullptr, *costumeResetSound = nullptr,
                    *costumeBuySound = nullptr, *defenseLifeDownSound = nullptr,
                    *stageClearSound = nullptr, *countDownNormal = nullptr,
                    *countDownComplete = nullptr, *tooltipSound = nullptr,
                    *negativeInfoSound = nullptr, *skillSetChangeSound = nullptr,
                    *battleSweepSound = nullptr, *rouletteSound = nullptr,
                    *hotTimeBuffStartSound = nullptr, *hotTimeBuffEndSound = nullptr,
                    *summonsound_1 = nullptr, *summonsound_2 = nullptr, *summonsound_3 = nullptr,
                    *summonsound_4 = nullptr, *diceStartSound = nullptr,
                    *diceCollisionGroundSound = nullptr, *diceResultSound = nullptr,
                    *dicePosMoveSound = nullptr, *dicePosMoveGoalSound = nullptr,
                    *diceResultPopupSound = nullptr, *defenseMonsterDeadSound = nullptr,
                    *levelUpSound = nullptr, *upgradeStarSound = nullptr, *bossWaveSound = nullptr,
                    *victorySound = nullptr, *defeatSound = nullptr, *rewardSound = nullptr,
                    *introSound1 = nullptr, *introSound2 = nullptr;

    // Needs no Instance itself, but reading a clip through Instance does, so the component has to
    // exist before a call like the one in the example above.
    static const AudioClip* PlayForUI(const AudioClip* audioClip, bool loop = false);
    // Returns null when the kind has no sound or no AudioClips exists yet; otherwise it returns
    // what PlayForUI gives.
    static const AudioClip* PlayForUIType(SimpleUISoundType uiSoundType);
    // Meant for clips started with PlayForUI; those from PlayForGame are stopped by StopForGame.
    static void StopForUI(const AudioClip* audioClip);
    // Arguments can only be left out from the end, so a looping sound has to spell out volume,
    // pitch and position first. Keep the result if this one playing should be dealt with later.
    static SoundManager::Played PlayForGame(const AudioClip* audioClip, float volume = 1,
                                            float pitch = 1, Vec3 position = {}, bool loop = false);
    // The pointer's type picks between this and the next overload. A bare nullptr fits both and
    // doesn't compile.
    static void StopForGame(const AudioClip* audioClip);
    static void StopForGame(const AudioSource* audioSrc);

    // Until this has run, Instance is not set by this component and the fields hold only what the
    // scene gave them.
    void OnCreated() override;
};
