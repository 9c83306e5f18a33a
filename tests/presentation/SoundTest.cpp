#include <gmock/gmock.h>

#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "presentation/ViewSettings.h"
#include "presentation/sound/AudioClips.h"
#include "presentation/sound/AudioManager.h"

namespace {
class Sound : public testing::Test {
protected:
    void SetUp() override {
        Loop::Restart();
        Preferences::DeleteAll();
        Instantiate(*Templates::Get("sights/sounds/sounds"));
        Instantiate(*Templates::Get("sights/sounds/music"));
        Loop::Run(0.02);
    }
    void TearDown() override { Scenes::Clear(); }

    const AudioClip* blow = AudioClip::Get("levelUpSound");
    SoundManager& Manager() { return *SoundManager::Instance; }
    AudioManager& Music() { return *AudioManager::instance; }
};
}  // namespace

TEST_F(Sound, RepeatsWithinTheDelayAreDroppedAndDoNotRestartIt) {
    std::vector<bool> heard;
    for (int i = 0; i < 3; ++i) {
        heard.push_back(Manager().PlaySound(blow).source != nullptr);
        Loop::Run(0.06);
    }
    EXPECT_THAT(heard, testing::ElementsAre(true, false, true));
    EXPECT_EQ(Manager().PlayingCount(), 2);
    Loop::Run(3);
    EXPECT_EQ(Manager().PlayingCount(), 0);
    size_t free = Manager().soundPool->GetObjects().size();
    Manager().PlaySound(blow);
    EXPECT_EQ(Manager().soundPool->GetObjects().size(), free - 1);
    Manager().StopSound(blow);
    EXPECT_EQ(Manager().soundPool->GetObjects().size(), free);
}

TEST_F(Sound, NothingSoundsWhileTheGameSavesPower) {
    Music().PlayMusic(Music().musicChapter1, 0);
    Loop::Run(1);
    EXPECT_FLOAT_EQ(Music().musicAudioSource->volume, 1);
    ViewSettings::SetPowerSaving(true);
    EXPECT_FALSE(Manager().PlaySound(blow).source);
    EXPECT_EQ(Manager().PlayingCount(), 0);
    EXPECT_EQ(Music().musicAudioSource->volume, 0);
    EXPECT_EQ(AudioDevice::Volume(), 0);
    ViewSettings::SetPowerSaving(false);
    EXPECT_EQ(Music().musicAudioSource->volume, 1);
}

TEST_F(Sound, APieceThatHasJustBegunIsSilencedToo) {
    AudioSource& source = *Music().musicAudioSource;
    Music().PlayMusic(Music().musicChapter1, 0);
    Loop::Run(0.2);
    ViewSettings::SetPowerSaving(true);
    Loop::Run(1);
    EXPECT_EQ(source.volume, 0);
    Music().PlayMusic(Music().musicBoss, 0);
    Loop::Run(0.2);
    ViewSettings::SetPowerSaving(false);
    Loop::Run(1);
    EXPECT_FLOAT_EQ(source.volume, 1);
}

TEST_F(Sound, AVolumeThatIsSetWhileAPieceFadesInHolds) {
    Music().PlayMusic(Music().musicChapter1, 0);
    Loop::Run(0.2);
    Preferences::SetFloat("__music__", 0.25f);
    Music().SetMusicVolume();
    Loop::Run(1);
    EXPECT_FLOAT_EQ(Music().musicAudioSource->volume, 0.25f);
}

TEST_F(Sound, InterfaceSoundsGoByTheirKind) {
    EXPECT_EQ(AudioClips::PlayForUIType(SimpleUISoundType::Button1)->name, "buttonDefaultSound");
    EXPECT_EQ(AudioClips::PlayForUIType(SimpleUISoundType::Close)->name, "closeSound");
    EXPECT_EQ(AudioClips::PlayForUIType(SimpleUISoundType::Button3), nullptr);
    EXPECT_EQ(AudioClips::PlayForUIType(SimpleUISoundType::None), nullptr);
}

TEST_F(Sound, MusicFadesFromOnePieceToTheNext) {
    AudioSource& source = *Music().musicAudioSource;
    Music().PlayMusic(Music().musicChapter1, 0);
    EXPECT_EQ(source.volume, 0);
    Loop::Run(0.6);
    EXPECT_FLOAT_EQ(source.volume, 1);

    Music().PlayMusic(Music().musicBoss, 2);
    Loop::Run(0.3);
    EXPECT_EQ(source.clip, Music().musicChapter1);
    EXPECT_LT(source.volume, 0.6f);
    Loop::Run(1.5);
    EXPECT_EQ(source.clip, Music().musicChapter1) << "silence until its time has come";
    Loop::Run(0.8);
    EXPECT_EQ(source.clip, Music().musicBoss);
    EXPECT_FLOAT_EQ(source.volume, 1);

    Preferences::SetFloat("__music__", 0.4f);
    Music().SetMusicVolume();
    EXPECT_FLOAT_EQ(source.volume, 0.4f);
    Music().StopMusic(0);
    EXPECT_FALSE(source.IsPlaying());
}
