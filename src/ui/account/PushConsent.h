#pragma once

#include <string>

class Label;
class Toggle;

// What the terms and the settings share about push messages that advertise.
class PushConsent {
public:
    static std::string TimeStamp();  // now, in Korea
    // The receipt for the player; `withNight` when the night's consent went with it.
    static std::string AdMessage(bool agreed, bool withNight);
    static void ShowReceipt(const std::string& message);  // under today's date
    // Only who takes them at all can take them at night.
    static void AllowNight(Toggle& night, Label& label, bool allowed);
};
