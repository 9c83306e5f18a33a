#include <gtest/gtest.h>

#include "engine/audio/AudioSource.h"
#include "engine/base/ProgramLoad.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneObject.h"

TEST(AudioClip, EveryNameOfTheGameHasASound) {
    for (const char* name : {"gameStartSound",
                             "summonSound",
                             "upgradeSound",
                             "liberationStartSound",
                             "liberationCompletetSound",
                             "quantumJumpSuccessSound",
                             "quantumJumpFailSound",
                             "monsterSetBonusGetSound",
                             "abilityModifySound",
                             "equipSound",
                             "unequipSound",
                             "popupUI",
                             "needMoreEpSound",
                             "mainQuestCompleteSound",
                             "teleportSound",
                             "tabButtonSound",
                             "alertSound",
                             "closeSound",
                             "toggleSound",
                             "buttonDefaultSound",
                             "abilityChangeSound",
                             "costumeSelectSound",
                             "costumeChangeSound",
                             "costumeResetSound",
                             "costumeBuySound",
                             "defenseLifeDownSound",
                             "stageClearSound",
                             "countDownNormal",
                             "countDownComplete",
                             "tooltipSound",
                             "negativeInfoSound",
                             "skillSetChangeSound",
                             "battleSweepSound",
                             "rouletteSound",
                             "hotTimeBuffStartSound",
                             "hotTimeBuffEndSound",
                             "summonsound_1",
                             "summonsound_2",
                             "summonsound_3",
                             "summonsound_4",
                             "diceStartSound",
                             "diceCollisionGroundSound",
                             "diceResultSound",
                             "dicePosMoveSound",
                             "dicePosMoveGoalSound",
                             "diceResultPopupSound",
                             "defenseMonsterDeadSound",
                             "levelUpSound",
                             "upgradeStarSound",
                             "bossWaveSound",
                             "victorySound",
                             "defeatSound",
                             "rewardSound",
                             "introSound1",
                             "introSound2",
                             "musicTitle",
                             "musicChapter1",
                             "musicChapter2",
                             "musicChapter3",
                             "musicChapter4",
                             "musicArcade",
                             "musicVr",
                             "musicDungeon",
                             "musicDefense",
                             "musicBoss"}) {
        const AudioClip* clip = AudioClip::Get(name);
        ASSERT_TRUE(clip) << name;
        EXPECT_GT(clip->length, .05f) << name;
    }
    EXPECT_EQ(AudioClip::Get("noSuchSound"), nullptr);
}

TEST(AudioStream, ReadsMusicInPiecesWithoutASeam) {
    const AudioClip& music = *AudioClip::Get("musicTitle");
    ASSERT_TRUE(music.IsLong());
    std::vector<int16_t> whole = music.ReadSamples(), piece;
    float start = music.length - .7f;
    AudioStream looping(music, start), once(music, start);
    size_t at = size_t(start * float(music.rate)) * size_t(music.channels);
    for (int i = 0; i < 4; i++) {
        piece.resize(size_t(music.rate));
        ASSERT_TRUE(looping.Read(piece, true));
        ASSERT_EQ(piece.size(), size_t(music.rate));
        for (int16_t sample : piece)
            ASSERT_EQ(sample, whole[at++ % whole.size()]);
    }
    size_t left = 0;
    for (piece.resize(30000); once.Read(piece, false); piece.resize(30000))
        left += piece.size();
    EXPECT_EQ(left, whole.size() - size_t(start * float(music.rate)) * size_t(music.channels));
}

TEST(AudioSource, KeepsItsTimeWithoutADevice) {
    Loop::Restart();
    Clock::simulated = true;
    SceneObject& object = SceneObject::Create("Radio");
    AudioSource& source = object.AddComponent<AudioSource>();
    source.clip = AudioClip::Get("levelUpSound");
    source.Play();
    EXPECT_TRUE(source.IsPlaying());
    Loop::Run(source.clip->length / 2);
    EXPECT_NEAR(source.Time(), source.clip->length / 2, .05f);

    source.SetPaused(true);
    Loop::Run(10);
    EXPECT_FALSE(source.IsPlaying());
    source.SetPaused(false);
    source.pitch = 2;
    Loop::Run(source.clip->length / 4 + .1);
    EXPECT_FALSE(source.IsPlaying()) << "the rest at double speed takes a quarter";

    source.loop = true;
    source.Play();
    Loop::Run(10);
    EXPECT_TRUE(source.IsPlaying());
    object.SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    Loop::Restart();
}

TEST(AudioSource, IsHeardAgainWhenADeviceComesBack) {
    setenv("ALSOFT_DRIVERS", "null", 1);  // a device that plays to nobody
    Loop::Restart();
    Clock::simulated = true;
    ASSERT_TRUE(AudioDevice::Open());
    std::vector<AudioSource*> sources;
    for (int i = 0; i < 50; i++) {
        AudioSource& source = SceneObject::Create("Radio").AddComponent<AudioSource>();
        source.clip = AudioClip::Get(i == 0 ? "musicTitle" : "victorySound");
        source.loop = i == 0;
        source.Play();
        sources.push_back(&source);
    }
    int most = AudioDevice::VoicesInUse();
    EXPECT_GT(most, 10);
    EXPECT_LT(most, 50) << "old sounds give way";

    AudioDevice::Close();
    Loop::Run(5);
    EXPECT_TRUE(sources[0]->IsPlaying());
    EXPECT_FALSE(sources[1]->IsPlaying());
    ASSERT_TRUE(AudioDevice::Open());
    Loop::Run(.1);
    EXPECT_EQ(AudioDevice::VoicesInUse(), 1) << "the music goes on";
    AudioDevice::Close();
    Loop::Restart();
}
