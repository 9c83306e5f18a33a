#pragma once

#include <cstdint>
#include <string>

#include "core/collections/OrderedMap.h"
#include "core/io/Json.h"
#include "engine/scene/Component.h"

class BigDouble;

// Collects the values of the player's record that changed, the latest for each key, and sends them
// to the server in one request 8 seconds after the first change. Gems and dates go at once.
class GameSaveDataManager : public Component {
    COMPONENT(GameSaveDataManager, Component)
    using Key = const std::string&;

    static inline Ref<GameSaveDataManager> instance;

    void SetInt(Key key, int value);
    void SetLong(Key key, int64_t value);
    void SetFloat(Key key, float value);
    void SetString(Key key, const std::string& value);
    void SetDouble(Key key, double value);
    void SetDateTime(Key key);  // the server stamps it with its own time
    bool HasString(Key key) const { return stringDictForServer.contains(key); }

    // The next save comes within so many seconds.
    void SetRemainSaveTime(float time);
    bool CheckSaveDataForServer() const;  // whether anything waits

    void SaveToClient();  // the device's preferences
    void SaveToServer(bool logout = false);
    void SaveToServerNow(bool logout = false);  // both
    // The next save also holds what this one did, which has had no answer.
    void SaveAgain(const Json& body);

    // Wipes the preferences but for those that belong to the device rather than to an account.
    void DeleteAll(bool saveAndNeedRestart, bool reserveAgree);

    void OnCreated() override;
    void OnLateFrame() override;

    // --- no caller in the game yet
    void SetBigDouble(Key key, const BigDouble& value);

private:
    using Pending = OrderedMap<std::string, Json>;

    static bool IsSaving();
    Json TakeBody();
    void OnApplicationPause(bool paused);
    void OnApplicationWantsToQuit();

    Pending dateDictForServer, intDictForServer, longDictForServer, floatDictForServer,
        stringDictForServer, doubleDictForServer, bigDoubleDictForServer;
    Json::Fields unanswered;
    float remainServerSaveTime = 0;       // 0: no countdown runs
    float remainCheckEventAndNotice = 0;  // runs while nothing waits to be saved
};
