#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/base/Event.h"

// What the machine's sound plays. It may be missing, closed or pulled out at any time: sources then
// go on in silence, and are heard again from where they are once there is a device.
class AudioDevice {
public:
    // The game's start calls this; tests and simulated runs leave it closed.
    static bool Open();
    static void Close();
    static bool IsOpen();

    // The listener's volume scales every source that doesn't ignore it.
    static void SetVolume(float volume);
    static float Volume();
    static void SetPaused(bool paused);
    static bool Paused();

    // Another device plays from now on.
    static Event<>& EventDeviceChanged();

    // --- for sources
    struct Sound {
        float volume = 1, pitch = 1, pan = 0;  // pan from -1, left, to 1
        bool loop = false;
    };
    // Number of the voice that plays, 0 without one. When all are taken the oldest that doesn't
    // loop gives way.
    static int Start(const AudioClip& clip, const Sound& sound, float fromSecond);
    static void Change(int voice, const Sound& sound);
    static void SetVoicePaused(int voice, bool paused);
    static void Stop(int voice);
    // Changes with every device; voices of an earlier one are gone.
    static int Generation();
    static int VoicesInUse();
};
