#pragma once

#include "server/base/Secrets.h"
#include "server/store/Database.h"

// The store's receipts that have been honoured, for whichever account.
namespace server::receipts {

// False when it has been used before.
inline bool Use(Database& db, std::string_view receipt) {
    return db.Run("INSERT OR IGNORE INTO receipts VALUES (?)", {Sha256Hex(receipt)});
}

}  // namespace server::receipts
