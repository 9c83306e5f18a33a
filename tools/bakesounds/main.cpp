// Turns recipes for sounds and music into the files that the game plays.

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "Effects.h"
#include "Loudness.h"
#include "Music.h"

// Writes 16-bit PCM: a 44-byte header, then the samples, with left and right taking turns if there
// are two channels. Ends the program if the file can't be written.
static void WriteWav(const std::string& file, const Sound& sound) {
    // Sounds without any difference between the sides need one only.
    int channels = sound.left == sound.right ? 1 : 2;
    std::vector<int16_t> samples;
    samples.reserve(sound.Size() * channels);
    for (size_t i = 0; i < sound.Size(); i++)
        for (int side = 0; side < channels; side++) {
            float value = side ? sound.right[i] : sound.left[i];
            // Limiting comes before rounding, as a value beyond 1 would not fit into 16 bits. Full
            // scale is 32767 both ways, and 0.5 becomes 16384.
            samples.push_back(int16_t(std::lround(std::fmin(1, std::fmax(-1, value)) * 32767)));
        }
    uint32_t bytes = uint32_t(samples.size() * 2);
    // Goes to the file byte for byte, so order and width of the fields are the format itself. WAV
    // numbers are little-endian, as the machine's must be.
    struct {
        char riff[4] = {'R', 'I', 'F', 'F'};
        uint32_t rest;
        char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        uint32_t formatSize = 16;
        uint16_t format = 1, channels;
        uint32_t rate = SampleRate, bytesPerSecond;
        uint16_t bytesPerFrame, bits = 16;
        char data[4] = {'d', 'a', 't', 'a'};
        uint32_t size;
    } head;
    static_assert(sizeof head == 44);
    // Counts what follows the first 8 bytes: 36 more of the header and the samples.
    head.rest = bytes + 36;
    head.channels = uint16_t(channels);
    head.bytesPerFrame = uint16_t(channels * 2);
    head.bytesPerSecond = uint32_t(SampleRate * channels * 2);
    head.size = bytes;
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<char*>(&head), sizeof head);
    out.write(reinterpret_cast<char*>(samples.data()), std::streamsize(bytes));
    // Also catches a file that could not be opened, since a failed stream stays failed through
    // both writes.
    if (!out) {
        fprintf(stderr, "%s cannot be written\n", file.c_str());
        exit(1);
    }
}

int main(int count, char** arguments) {
    if (count != 4) {
        fprintf(stderr, "usage: bakesounds INSTRUMENTS.txt RECIPE.txt OUTPUT_FOLDER\n");
        return 2;
    }
    std::string recipe = arguments[2], folder = arguments[3];
    std::string name = std::filesystem::path(recipe).stem();
    // Has to come before the report is opened, as a stream creates no folders.
    std::filesystem::create_directories(folder);
    // Music keeps a reference to it, so it must outlive the piece made below.
    Orchestra orchestra(arguments[1]);
    std::vector<RecipeLine> lines = ReadRecipe(recipe);

    // Beside the sounds lies what can be said about them in numbers.
    std::ofstream report(folder + "/" + name + ".report");
    // Loudness is handed in because the branches measure it differently: effects by their loudest
    // moment, music as a whole. The 1e-9 keeps the logarithm finite, so silence shows a peak of
    // -180 dB.
    auto write = [&](const std::string& sound, const Sound& samples, double loudness) {
        WriteWav(folder + "/" + sound + ".wav", samples);
        char text[200];
        snprintf(text, sizeof text, "%-28s %6.2f s  %6.1f LUFS  peak %5.1f dB\n", sound.c_str(),
                 samples.Seconds(), loudness, 20 * std::log10(Peak(samples) + 1e-9));
        report << text;
    };
    if (IsForEffects(lines)) {
        MakeEffects(lines, orchestra, [&](const std::string& sound, Sound& samples) {
            write(sound, samples, LoudestMoment(samples));
        });
    } else {
        Music music(lines, orchestra);
        Sound played = music.Perform();
        write(name, played, Loudness(played));
        for (const std::string& rub : music.Rubs())
            report << "    " << rub << "\n";
    }
    return 0;
}
