#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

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

TEST(AudioDevice, IsFoundLaterWhenTheGameBeganWithoutOne) {
    // One that plays into a file, whose folder is not there yet.
    auto folder = std::filesystem::temp_directory_path() / ("sound" + std::to_string(getpid()));
    auto settings = folder.string() + ".conf";
    std::ofstream(settings) << "[general]\ndrivers=wave\n[wave]\nfile=" << folder.string()
                            << "/out";
    setenv("ALSOFT_CONF", settings.c_str(), 1);
    unsetenv("ALSOFT_DRIVERS");
    Loop::Restart();
    Clock::simulated = true;
    bool opened = AudioDevice::Open();
    std::filesystem::create_directory(folder);
    Loop::Run(6);
    EXPECT_TRUE(AudioDevice::IsOpen());
    AudioDevice::Close();
    Loop::Restart();
    std::filesystem::remove_all(folder);
    std::filesystem::remove(settings);
    if (opened)
        GTEST_SKIP() << "the drivers are chosen once in a process, and another test was first";
}
