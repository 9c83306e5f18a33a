#pragma once

#include <optional>

#include "server/store/Database.h"
#include "server/store/Player.h"

// Accounts in the database.
namespace server::players {

std::optional<Player> Find(Database& db, int userIdx);
std::optional<Player> FindByUserId(Database& db, const std::string& userId);
std::optional<Player> FindByFirebaseId(Database& db, const std::string& firebaseId);
std::optional<Player> FindByAuthKeyHash(Database& db, const std::string& hash);
bool IsNameTaken(Database& db, const std::string& name, int exceptUserIdx);  // in any case
std::string NameOf(Database& db, int userIdx);  // empty when there is no such player

bool AnyWasMade(Database& db);
int TakeUserIdx(Database& db);  // never the same twice
void Save(Database& db, const Player& player);

// With all that it owns. Its guild must have been seen to.
void Remove(Database& db, int userIdx);
std::vector<int> DueForRemoval(Database& db, Time now);
std::string TokenHashOfRemoved(Database& db, int userIdx);

}  // namespace server::players

// Single numbers that the server remembers about itself.
namespace server::facts {

int64_t Get(Database& db, std::string_view name);  // 0 until it is set
void Set(Database& db, std::string_view name, int64_t value);

}  // namespace server::facts
