#pragma once

#include <functional>
#include <string>

// A line of the player's log on the server. Texts may stay empty.
struct UserLogRow {
    std::string eventName{}, type{}, cause{}, detail{}, resourceType{};
    double resource = 0, resourceDelta = 0;
    int level = 0, count = 0;
    double rate = 0, time = 0;
    std::string result{};
};

// Where changes of the player's record go. Whoever keeps the record fills these in; a fight or test
// without one leaves them as they are.
struct SavePort {
    using Key = const std::string&;
    static inline std::function<void(Key, int)> setInt = [](Key, int) {};
    static inline std::function<void(Key, int64_t)> setLong = [](Key, int64_t) {};
    static inline std::function<void(Key, double)> setDouble = [](Key, double) {};
    static inline std::function<void(Key, const std::string&)> setString = [](Key, Key) {};
    // Asks the server to stamp the date of that name.
    static inline std::function<void(Key)> setDateTime = [](Key) {};
    // Whether a text of that key still waits to be sent.
    static inline std::function<bool(Key)> hasString = [](Key) { return false; };
    // Sends everything at once, or within so many seconds.
    static inline std::function<void()> saveNow = [] {};
    static inline std::function<void(float)> setRemainSaveTime = [](float) {};
    static inline std::function<void(const UserLogRow&)> log = [](const UserLogRow&) {};
    // A new account starts without the preferences of the one before; those of the device stay.
    static inline std::function<void()> deleteAccountPreferences = [] {};
};
