#pragma once

#include "server/base/Calendar.h"
#include "server/store/Database.h"

namespace server {

// What ended before this is really over, however wrong the machine's clock may be for a while: in
// the last three days that a server ran on this database, the clock has not shown less. 0 until it
// has run so long. To be asked about once a second.
Time SurelyPast(Database& db, Time now);

// The latest that the clock has shown in that time, or for so long before. It may have been ahead
// then or be behind now, so what is given to a player for some days counts them from this.
Time LatestClock(Database& db, Time now);

}  // namespace server
