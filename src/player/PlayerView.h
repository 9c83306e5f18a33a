#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"

class VEKReward;

// What the player's state wants shown. Nobody has to listen: everything is granted before. Toasts
// go the way of the stage's, through StageView.
class PlayerView {
public:
    struct Rewards {
        const std::vector<VEKReward>& list;
        std::optional<std::string> title{};  // none: the popup's own
        std::string rewardTitle{};           // the text key of a title that the player has won
    };
    inline static Event<const Rewards&> eventRewards;
    // Rewards that are worth a span of time have a popup of their own.
    inline static Event<const std::vector<VEKReward>&> eventConnectingRewards;
    inline static Event<const std::string&> eventAdventureIncome;
    inline static Event<const std::string&, const std::string&> eventInform;  // title, text
    // RemoteConfig::current has changed. For those who are older than the scene's User.
    inline static Event<> eventRemoteConfig;

    // How many marks a guild can choose from.
    static inline std::function<int()> guildMarkCount = [] { return 1; };
};
