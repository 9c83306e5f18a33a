/*
 * Turns the lines of a recipe into finished sounds and hands them over one by one. MakeEffects
 * cuts the lines into blocks that begin with "sound NAME"; the first line of a block sets up an
 * Effect, and the others are played into its one buffer. Finish then adds the room, sets the
 * loudness and trims the end. It works on that buffer in place, so it belongs after the last Read
 * and is called once.
 */
#include "Effects.h"

#include <algorithm>
#include <cmath>

#include "Loudness.h"
#include "Room.h"

// The loudest moment of a usual sound; many play at once, over music of -19.
constexpr double UsualLevel = -17;

namespace {

class Effect {
public:
    Effect(const RecipeLine& line, const Orchestra& orchestra) : orchestra(orchestra) {
        std::vector<std::string> words = Words(line.text);
        if (words.size() < 2)
            Fail(line, "a sound needs a name");
        name = words[1];
        for (size_t at = 2; at < words.size(); at++) {
            if (words[at] == "level") {
                level = ReadNumber(line, words, at);
            } else if (words[at] == "room") {
                // ReadNumber moves at on to the number it takes, so two calls read two words:
                // "room .2 1.5" is a share of .2 and 1.5 seconds.
                share = ReadNumber(line, words, at);
                room.seconds = ReadNumber(line, words, at);
            } else {
                Fail(line, "a sound has no \"" + words[at] + "\"");
            }
        }
        // The same noise at every bake, but another one for every sound.
        for (unsigned char c : name)
            dice = dice * 31 + c;
    }

    void Read(const RecipeLine& line) {
        std::vector<std::string> words = Words(line.text);
        if (words[0] == "play") {
            PlayInstrument(line, words);
            return;
        }
        if (!IsWave(words[0]))
            Fail(line, "a sound is made of waves and of instruments that play");
        Layer layer;
        layer.wave = WaveOf(words[0]);
        Note note;
        // No step in the loop's head: ReadLayerWord moves at itself when it knows the word, while
        // the branches below stop on the last word they used and rely on the at++ at the end.
        for (size_t at = 1; at < words.size();) {
            if (ReadLayerWord(line, words, at, layer))
                continue;
            // A "note" with nothing behind it falls through to the failure instead of reading past
            // the words.
            if (words[at] == "note" && at + 1 < words.size())
                note.hertz = HertzOf(line, words[++at]);
            else if (words[at] == "at")
                note.start = ReadNumber(line, words, at);
            else if (words[at] == "length")
                note.length = ReadNumber(line, words, at);
            else
                Fail(line, "a layer has no \"" + words[at] + "\"");
            at++;
        }
        Play(layer, note, sound, dice);
    }

    // The order matters: the echo and the mixing of the sides change the loudness, so it is
    // measured after both, and the limiter follows the gain because that can lift peaks too high.
    Sound& Finish(bool placed) {
        if (share > 0)
            sound.Add(Reverb(sound, room, room.seconds), share);
        // Both sides become their mean, .6 and .2 both .4. The right-hand side is worked out
        // before either is overwritten.
        if (placed)
            for (size_t i = 0; i < sound.Size(); i++)
                sound.left[i] = sound.right[i] = (sound.left[i] + sound.right[i]) / 2;
        // Decibels into a factor: a loudest moment of -23 with level 0 lacks 6, and 10^(6/20) is
        // about 2. A positive level makes the sound louder than usual by that much.
        sound.Scale(float(std::pow(10, (UsualLevel + level - LoudestMoment(sound)) / 20)));
        Limit(sound, .89f, false);
        CutSilence();
        return sound;
    }

    std::string name;

private:
    void PlayInstrument(const RecipeLine& line, const std::vector<std::string>& words) {
        if (words.size() < 3)
            Fail(line, "play an instrument and its notes");
        const std::vector<Layer>& layers = orchestra.Get(line, words[1]);
        // Gathered before anything is played, so "at", "step" and the others hold for the whole
        // line wherever they stand in it. A word that is none of them is read as a note.
        std::vector<float> notes;
        Note note;
        double step = 0;
        note.length = .2;
        for (size_t at = 2; at < words.size(); at++) {
            if (words[at] == "at")
                note.start = ReadNumber(line, words, at);
            else if (words[at] == "step")
                step = ReadNumber(line, words, at);
            else if (words[at] == "length")
                note.length = ReadNumber(line, words, at);
            else if (words[at] == "touch")
                note.strength = ReadNumber(line, words, at);
            else
                notes.push_back(HertzOf(line, words[at]));
        }
        for (float hertz : notes) {
            note.hertz = hertz;
            for (const Layer& layer : layers)
                Play(layer, note, sound, dice);
            // With step 0 the notes sound together as a chord; with .1, three of them start 0, .1
            // and .2 after "at".
            note.start += step;
        }
    }

    // Behind the last sample that anybody could hear.
    void CutSilence() {
        // A sample stays if either side reaches .0006. In a silent sound end goes down to 0, and
        // the fade below has nothing to do.
        size_t end = sound.Size();
        while (end > 0 &&
               std::max(std::abs(sound.left[end - 1]), std::abs(sound.right[end - 1])) < .0006f)
            end--;
        sound.left.resize(end);
        sound.right.resize(end);
        // Fades out from the back so that the cut doesn't click: the last sample is multiplied by
        // 0, the one 150 before it by a half. A sound of fewer than 300 samples is faded over its
        // whole length.
        for (size_t i = 0; i < std::min<size_t>(end, 300); i++) {
            sound.left[end - 1 - i] *= float(i) / 300;
            sound.right[end - 1 - i] *= float(i) / 300;
        }
    }

    // Borrowed, so the orchestra has to outlive the effect.
    const Orchestra& orchestra;
    Sound sound;
    Room room;
    float share = 0, level = 0;
    // The constructor folds the name into this start: a sound called "a" gets 77 * 31 + 97 = 2484.
    // Being unsigned, it wraps for long names.
    uint32_t dice = 77;
};

bool IsPlaced(const std::vector<RecipeLine>& lines) {
    return !lines.empty() && lines.front().text == "placed";
}

}  // namespace

bool IsForEffects(const std::vector<RecipeLine>& lines) {
    return IsPlaced(lines) || (!lines.empty() && lines.front().text.starts_with("sound "));
}

void MakeEffects(const std::vector<RecipeLine>& lines, const Orchestra& orchestra,
                 const std::function<void(const std::string& name, Sound& sound)>& done) {
    bool placed = IsPlaced(lines);
    // placed counts as 0 or 1 here, which skips the line "placed" when there is one.
    for (size_t i = placed; i < lines.size();) {
        if (!lines[i].text.starts_with("sound "))
            Fail(lines[i], "a recipe for sounds begins with \"sound NAME\"");
        Effect effect(lines[i++], orchestra);
        while (i < lines.size() && !lines[i].text.starts_with("sound "))
            effect.Read(lines[i++]);
        // Finish returns a reference into effect, which ends with this round, so done must copy or
        // move out what it wants to keep.
        done(effect.name, effect.Finish(placed));
    }
}
