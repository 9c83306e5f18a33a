#pragma once

#include <string>

// What this machine is, for logs and mails to the support. A simulated run answers the same on
// every machine.
namespace SystemInfo {
std::string DeviceModel();      // "LENOVO 20XW"; "PC (x86_64)" when the machine doesn't say
std::string DeviceName();       // what its owner calls it
std::string OperatingSystem();  // "Debian GNU/Linux 12 (bookworm), Linux 6.1.0"
}  // namespace SystemInfo
