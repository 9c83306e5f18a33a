#pragma once

#include <string>
#include <vector>

#include "engine/loop/Task.h"

// Other programs, run with their output caught.
struct ProcessStartInfo {
    std::string fileName;   // perhaps in quotes
    std::string arguments;  // split at blanks; quotes keep parts together. No shell sees them.
    std::string workingDirectory;
};

struct ProcessResult {
    bool success = false;  // it ended with 0
    std::string output, errorOutput;
};

namespace vn {

// Puts quotes around a name with blanks, in the caller's variable as well.
ProcessStartInfo SetupProcessStartInfo(std::string& fileName, const std::string& args = "",
                                       const std::string& workingDir = "");

// Waits for its end. A program that can't be started fails.
ProcessResult RunProcess(const ProcessStartInfo& psi);
ProcessResult RunProcess(std::string fileName, const std::string& args = "",
                         const std::string& workingDir = "");

Task<ProcessResult> RunProcessAsync(ProcessStartInfo psi);
Task<ProcessResult> RunProcessAsync(std::string fileName, std::string args = "",
                                    std::string workingDir = "");

std::vector<std::string> SplitArguments(const std::string& arguments);

}  // namespace vn
