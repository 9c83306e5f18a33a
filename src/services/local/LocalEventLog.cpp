/*
 * Appends one line for each event to a log in the data folder, or does nothing when there is no
 * such folder. A log that has grown too long is moved aside first.
 */
#include "services/local/LocalEventLog.h"

#include <fstream>

#include "engine/res/DataFolder.h"
#include "engine/res/Resources.h"
#include "engine/text/DateTime.h"
#include "services/Secrets.h"

namespace fs = std::filesystem;

void LocalEventLog::Report(const std::string& kind, const std::string& name, const Json& values) {
    constexpr uintmax_t longest = 256 * 1024;
    if (DataFolder::Path().empty())
        return;
    const fs::path file = DataFolder::Path() / "events.log";
    // The size is checked before the line is added, so the log can pass 262,144 bytes by one line
    // before it moves. The rename replaces an older "events.log.old".
    if (fs::exists(file) && fs::file_size(file) > longest)
        fs::rename(file, file.string() + ".old");
    if (!fs::exists(file) && !WriteWholeFile(file, "", true))
        throw std::runtime_error("no event can be written to " + file.string());
    // Whoever has a device's push token can write to its owner.
    const std::string shown = kind == "pushToken" ? Secrets::Ending(name) : name;
    std::ofstream(file, std::ios::app)
        << DateTimeOffset::Now().ToString("yyyy-MM-dd HH:mm:ss") << ' ' << kind << ' ' << shown
        << ' ' << values.Text() << '\n';
}
