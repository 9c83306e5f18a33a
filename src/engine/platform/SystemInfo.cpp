/*
 * Answers from the kernel's uname and from small system files, with fixed texts in a simulated
 * run. A file that can't be read counts as empty, and the answer is then built from what is left.
 */
#include "engine/platform/SystemInfo.h"

#include <sys/utsname.h>

#include <fstream>

#include "engine/loop/Clock.h"

namespace {
utsname Kernel() {
    // Zeroed first, so that its texts are empty if uname fails.
    utsname kernel{};
    uname(&kernel);
    return kernel;
}

// The rest of the file's first line that begins so, without quotation marks.
std::string LineOf(const char* file, std::string_view beginning = "") {
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(beginning)) {
            // The quotation marks go before the beginning is cut off, so beginning itself must
            // hold none.
            std::erase(line, '"');
            return line.substr(beginning.size());
        }
    return "";
}
}  // namespace

std::string SystemInfo::DeviceModel() {
    if (Clock::simulated)
        return "Simulated PC";
    std::string maker = LineOf("/sys/class/dmi/id/sys_vendor");
    std::string product = LineOf("/sys/class/dmi/id/product_name");
    // Without a product the maker is dropped too.
    if (product.empty())
        return std::string("PC (") + Kernel().machine + ")";
    return maker.empty() ? product : maker + " " + product;
}

std::string SystemInfo::DeviceName() { return Clock::simulated ? "simulated" : Kernel().nodename; }

std::string SystemInfo::OperatingSystem() {
    if (Clock::simulated)
        return "Linux";
    std::string name = LineOf("/etc/os-release", "PRETTY_NAME=");
    utsname kernel = Kernel();
    return (name.empty() ? "" : name + ", ") + kernel.sysname + " " + kernel.release;
}
