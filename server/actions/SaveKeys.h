#pragma once

#include "server/actions/Call.h"

namespace server {

// With every field of the right kind and in its range; none when no table holds the id.
std::optional<Hero> ReadHero(std::string_view uniqueId, const Json& json);
std::optional<Item> ReadItem(const Json& json);

// Writes the keys of one save into the player's record. Values are absolute, so the same keys again
// change nothing.
class SaveKeys {
public:
    explicit SaveKeys(Call& call);

    // False when the key is unknown or its value is of no use; nothing has changed then.
    bool Apply(std::string_view key, const Json& value);

private:
    bool SetNumber(std::string_view key, const Json& value);
    bool SetText(std::string_view key, const Json& value);
    bool Stamp(std::string_view key);
    void BeginDay();
    bool AddHero(std::string_view uniqueId, const Json& json);
    bool ChangeHero(std::string_view heroAndField, const Json& value);
    bool SetItem(std::string_view number, const Json& json);
    bool SetQuest(std::string_view id, const Json& json);
    bool SetUpgrade(const std::string& id, const Json& level);
    bool SetTeams(Player::Teams& teams, const Json& json);

    Call& call;
    Player& player;
    Possessions owned;
    std::optional<int> questCount;
};

}  // namespace server
