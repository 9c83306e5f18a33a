/*
 * Checks the music parser, the loudness measures and the baked wave files. Short recipes written
 * in the tests go through Music and come back as events, rubs or an exit that names the wrong
 * line. A computed sine proves the loudness measure before the same measure judges the baked
 * music. The baked files are read back from BAKED_ASSETS, so they must be baked before these tests
 * run.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "Effects.h"
#include "Loudness.h"
#include "Music.h"

// Read from the file at the first call and then shared, so the instruments are parsed once per
// run.
static const Orchestra& Players() {
    static const Orchestra players(PROJECT_DIR "/assets/instruments.txt");
    return players;
}

// Numbers the lines from 1 under the source name "test"; the second text is therefore reported as
// "test:2: ", which the death test looks for.
static std::vector<RecipeLine> Lines(const std::vector<std::string>& texts) {
    std::vector<RecipeLine> lines;
    for (const std::string& text : texts)
        lines.push_back({text, "test", int(lines.size()) + 1});
    return lines;
}

TEST(Music, ReadsNotesByTheirRole) {
    Music music(Lines({"tempo 60", "key G major", "part tune flute lead octave 4",
                       "part low bass bass octave 1", "part soft strings chord octave 4",
                       "part clap clap drum", "section A", "chords G | C/E",
                       "tune 1 - 3' (5 #4) | 6+1' . . .", "low 1 . 5 .", "soft x - - -",
                       "clap ..x.", "order A"}),
                Players());
    EXPECT_EQ(music.Beats(), 8);
    struct Expected {
        int part;
        double beat, beats, midi;
    };
    // In G with octave 4 the 1 is 67, and the dash holds it for two beats. 3' is 83, an octave up,
    // and (5 #4) share one beat as 74 and 73. The bass counts from the chord's lowest tone: 1 is
    // 31 over G but 28 over C/E. Patterns of one bar repeat in the second, so the clap on beat 2
    // comes again on beat 6.
    std::vector<Expected> expected{{0, 0, 2, 67}, {0, 2, 1, 83}, {0, 3, .5, 74}, {0, 3.5, .5, 73},
                                   {0, 4, 1, 76}, {0, 4, 1, 79}, {1, 0, 1, 31},  {1, 2, 1, 38},
                                   {1, 4, 1, 28}, {1, 6, 1, 43},  // G D, then E below C and G
                                   {2, 0, 4, 62}, {2, 0, 4, 67}, {2, 0, 4, 71},  {2, 4, 4, 60},
                                   {2, 4, 4, 64}, {2, 4, 4, 67}, {3, 2, 1, 60},  {3, 6, 1, 60}};
    ASSERT_EQ(music.Events().size(), expected.size());
    for (size_t i = 0; i < expected.size(); i++) {
        const Music::Event& event = music.Events()[i];
        EXPECT_EQ(event.part, expected[i].part) << i;
        EXPECT_DOUBLE_EQ(event.beat, expected[i].beat) << i;
        EXPECT_DOUBLE_EQ(event.beats, expected[i].beats) << i;
        EXPECT_EQ(event.midi, expected[i].midi) << i;
    }
}

TEST(Music, TellsWhatRubs) {
    auto rubs = [](const std::string& tune) {
        return Music(Lines({"tempo 60", "key C major", "part tune flute lead octave 4", "section A",
                            "chords C", "tune " + tune, "order A"}),
                     Players())
            .Rubs()
            .size();
    };
    // Only tones of the C chord, so nothing can rub.
    EXPECT_EQ(rubs("1 3 5 1'"), 0u);
    EXPECT_EQ(rubs("4 3 2 1"), 1u);  // f stays on e
}

TEST(MusicDeathTest, NamesTheLineThatIsWrong) {
    // The wrong text is always the second line, after a good first one. EXPECT_EXIT runs the
    // parser in a process of its own, so its exit doesn't end the test run.
    for (const char* wrong : {"part tune kazoo lead", "key H major", "chords G", "hum 1 2 3"})
        EXPECT_EXIT(Music(Lines({"tempo 60", wrong}), Players()), testing::ExitedWithCode(1),
                    "test:2: ")
            << wrong;
}

TEST(Loudness, KnowsTheReferenceTone) {
    // A full sine of 997 Hz on one side has -3.01 LUFS.
    Sound sound;
    sound.Grow(SampleRate * 3);
    for (size_t i = 0; i < sound.Size(); i++)
        sound.left[i] = float(std::sin(2 * M_PI * 997 * double(i) / SampleRate));
    EXPECT_NEAR(Loudness(sound), -3.01, .05);
    // The sine peaks at about 1, so the limiter has to halve it; the extra .0001 leaves room for
    // rounding.
    Limit(sound, .5f, false);
    EXPECT_LE(Peak(sound), .5001f);
}

// Expects a header of exactly 44 bytes with 16-bit samples behind it. A file that is missing or
// shorter than its header gives an empty sound.
static Sound ReadWav(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    std::string data((std::istreambuf_iterator<char>(in)), {});
    Sound sound;
    if (data.size() < 44)
        return sound;
    int channels = data[22];
    // With two channels, 444 bytes leave 400 for samples: 200 values, or 100 for each side.
    sound.Grow((data.size() - 44) / 2 / size_t(channels));
    for (size_t i = 0; i < sound.Size(); i++)
        for (int side = 0; side < 2; side++) {
            int16_t value;
            // With one channel, side % channels is 0 for both sides, so left and right get the
            // same samples; with two it picks 0 and 1. The bytes are copied because they needn't
            // be aligned for an int16_t.
            std::memcpy(&value, &data[44 + 2 * (i * size_t(channels) + size_t(side % channels))],
                        2);
            (side ? sound.right : sound.left)[i] = float(value) / 32768;
        }
    return sound;
}

class BakedMusic : public testing::TestWithParam<std::string> {};

TEST_P(BakedMusic, IsOneLoudnessWithoutGapsClipsOrSeam) {
    Sound sound = ReadWav(BAKED_ASSETS "/sounds/" + GetParam() + ".wav");
    EXPECT_GE(sound.Seconds(), 60);
    EXPECT_LE(sound.Seconds(), 121);
    EXPECT_NEAR(Loudness(sound), -19, 1);
    EXPECT_LT(Peak(sound), .9f);
    EXPECT_LT(LongestSilence(sound, -50), .5);
    // From the last sample to the first it is no further than between any others.
    float usual = 0;
    for (size_t i = 1; i < sound.Size(); i++)
        usual = std::max(usual, std::abs(sound.left[i] - sound.left[i - 1]));
    EXPECT_LT(std::abs(sound.left.front() - sound.left.back()), usual);

    // The recipe is parsed again because the wave no longer tells which notes rub. Each rub
    // becomes a failure with its own text.
    Music music(ReadRecipe(PROJECT_DIR "/assets/music/" + GetParam() + ".txt"), Players());
    for (const std::string& rub : music.Rubs())
        ADD_FAILURE() << rub;
}

// Each name stands for a wave and a recipe and also ends the test's name, so it may hold only
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, BakedMusic,
                         testing::Values("musicTitle", "musicChapter1", "musicChapter2",
                                         "musicChapter3", "musicChapter4", "musicArcade", "musicVr",
                                         "musicDungeon", "musicDefense", "musicBoss"),
                         [](const auto& info) { return info.param; });

// Only what has one channel can be placed.
TEST(BakedSounds, ThoseOfTheBattleAreHeardWhereTheyHappen) {
    std::ifstream recipe(PROJECT_DIR "/assets/sounds/battle.txt");
    int count = 0;
    for (std::string line; std::getline(recipe, line);)
        if (line.starts_with("sound ") && ++count) {
            // The name runs from after "sound " to the next space, or to the end of the line if
            // there is none.
            std::string name = line.substr(6, line.find(' ', 6) - 6);
            std::ifstream file(BAKED_ASSETS "/sounds/" + name + ".wav", std::ios::binary);
            // Byte 22 of a wave header is the low byte of its channel count. A missing file gives
            // end-of-file here, which isn't 1 either.
            file.seekg(22);
            EXPECT_EQ(file.get(), 1) << name;
        }
    // Without this, a recipe that can't be opened would pass with nothing checked.
    EXPECT_GT(count, 40);
}

TEST(BakedSounds, StartAtOnceAndNeverClip) {
    int count = 0;
    // Goes by what lies in the folder, so a new sound is checked without being listed here.
    for (auto& entry : std::filesystem::directory_iterator(BAKED_ASSETS "/sounds")) {
        std::string name = entry.path().stem();
        if (entry.path().extension() != ".wav" || name.starts_with("music"))
            continue;
        Sound sound = ReadWav(entry.path());
        EXPECT_LT(sound.Seconds(), 4) << name;
        EXPECT_LT(Peak(sound), .9f) << name;
        EXPECT_GT(LoudestMoment(sound), -30) << name;
        // A tenth of its peak within a quarter of a second, or fingers feel it lag.
        float early = 0;
        // The smaller of the two lengths keeps the loop inside sounds shorter than a quarter of a
        // second.
        for (size_t i = 0; i < std::min<size_t>(sound.Size(), SampleRate / 4); i++)
            early = std::max(early, std::abs(sound.left[i]));
        EXPECT_GT(early, Peak(sound) / 10) << name;
        count++;
    }
    EXPECT_GT(count, 55);
}
