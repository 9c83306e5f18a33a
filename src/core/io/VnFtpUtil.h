#pragma once

#include <string>

#include "core/io/Transfer.h"
#include "engine/loop/Task.h"

// Uploads over FTP, on worker threads. What goes wrong is logged and answered, never thrown.
namespace VnFtpUtil {

struct Result {
    bool success = false;
    std::string error;  // empty after a success
};

// Used when no login is given; without one an upload fails.
inline Transfer::Login guestLogin;

Task<Result> SendBytes(Bytes data, std::string remoteFilePath, std::string host,
                       Transfer::Login login = guestLogin);
Task<bool> SendFile(std::string localFilePath, std::string remoteFilePath, std::string host,
                    Transfer::Login login = guestLogin);

}  // namespace VnFtpUtil
