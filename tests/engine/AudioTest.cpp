/*
 * Tests sounds from the file to the device: the names of clips, music read in pieces, sources that
 * keep their own time, and a device that may be missing or come back. OpenAL Soft takes settings
 * from environment variables, so these are set before AudioDevice::Open, and they stay set for
 * later tests in the process. Tests that run the Loop restart it before and after, and those that
 * open a device close it again.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include <chrono>
#include <cstring>
#include <iterator>
#include <thread>

#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/base/ProgramLoad.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneObject.h"

// The library looks for its driver once in a process, so this comes before other devices.
TEST(AudioDevice, ABlowAtTheLeftIsLouderAtTheLeft) {
    const std::string file = BUILD_DIR "/heard.wav", settings = BUILD_DIR "/heard.conf";
    // The temporary stream closes at the end of the statement, so the settings are on disk before
    // the device is opened.
    std::ofstream(settings) << "drivers = wave\nchannels = stereo\nsample-type = int16\n"
                            << "[wave]\nfile = " << file << "\n";
    setenv("ALSOFT_CONF", settings.c_str(), 1);
    ASSERT_TRUE(AudioDevice::Open());
    const AudioClip* blow = AudioClip::Get("hammerHit");
    AudioDevice::Start(*blow, {.pan = -.6f}, 0);
    // The wave driver writes as time really passes, so the test waits for the blow to be played
    // and closes the device before it reads the file.
    std::this_thread::sleep_for(std::chrono::milliseconds(400));
    AudioDevice::Close();

    std::ifstream in(file, std::ios::binary);
    std::string bytes((std::istreambuf_iterator<char>(in)), {});
    size_t data = bytes.find("data");
    ASSERT_NE(data, std::string::npos);
    double heard[2] = {};
    // The samples begin 8 bytes after "data", past the four letters and the four-byte size. Left
    // and right take turns with two bytes each: at data + 8 the index is 4 % 2 = 0, the left, and
    // at data + 10 it is 5 % 2 = 1, the right. The squares add up to the energy of a side.
    for (size_t i = data + 8; i + 1 < bytes.size(); i += 2) {
        int16_t sample;
        std::memcpy(&sample, &bytes[i], 2);
        heard[(i - data) / 2 % 2] += double(sample) * sample;
    }
    EXPECT_GT(heard[0], 2 * heard[1]);
    EXPECT_GT(heard[1], 0);
}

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
    // Counted in whole frames and then times the channels, so it begins on the first channel. The
    // music starts .7 seconds from its end: with two channels a piece lasts half a second and the
    // wrap falls in the second piece, with one channel in the first.
    size_t at = size_t(start * float(music.rate)) * size_t(music.channels);
    for (int i = 0; i < 4; i++) {
        piece.resize(size_t(music.rate));
        ASSERT_TRUE(looping.Read(piece, true));
        ASSERT_EQ(piece.size(), size_t(music.rate));
        for (int16_t sample : piece)
            ASSERT_EQ(sample, whole[at++ % whole.size()]);
    }
    size_t left = 0;
    // Read shortens the vector to what was left, so it is brought back to 30000 before each call;
    // false means the end was already reached.
    for (piece.resize(30000); once.Read(piece, false); piece.resize(30000))
        left += piece.size();
    EXPECT_EQ(left, whole.size() - size_t(start * float(music.rate)) * size_t(music.channels));
}

TEST(AudioStream, ReportsABrokenFileOnce) {
    AudioClip music{.name = "lost", .file = BUILD_DIR "/noSuchMusic.wav", .length = 30};
    AudioStream stream(music, 0);
    // The count may hold errors of earlier tests, so the difference is compared. Three failed
    // reads must log one error.
    int errors = Log::ErrorCount();
    for (int frame = 0; frame < 3; frame++) {
        std::vector<int16_t> piece(100);
        EXPECT_FALSE(stream.Read(piece, true));
    }
    EXPECT_EQ(Log::ErrorCount(), errors + 1);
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
    // Of a 2-second clip one second is left, which pitch 2 plays in half a second, a quarter of
    // the length; .1 is to spare.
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
    // One looping music and 49 sounds that end, more than the voices in use at once.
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
    // Without a device the sources still count their time: the short sounds run out within five
    // seconds and the loop goes on, so one voice is in use after the device returns.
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
    // The settings lie beside the folder, since the folder itself must be missing at first; the
    // process id keeps parallel runs apart.
    auto settings = folder.string() + ".conf";
    std::ofstream(settings) << "[general]\ndrivers=wave\n[wave]\nfile=" << folder.string()
                            << "/out";
    setenv("ALSOFT_CONF", settings.c_str(), 1);
    // ALSOFT_DRIVERS goes before the drivers named in the settings file, so a value left by
    // another test has to go.
    unsetenv("ALSOFT_DRIVERS");
    Loop::Restart();
    Clock::simulated = true;
    bool opened = AudioDevice::Open();
    std::filesystem::create_directory(folder);
    // There is no second call to Open here: the running loop must find the device by itself.
    Loop::Run(6);
    EXPECT_TRUE(AudioDevice::IsOpen());
    AudioDevice::Close();
    Loop::Restart();
    std::filesystem::remove_all(folder);
    std::filesystem::remove(settings);
    // Skipping comes last, after the folder and the settings are removed, because it leaves the
    // test at once.
    if (opened)
        GTEST_SKIP() << "the drivers are chosen once in a process, and another test was first";
}
