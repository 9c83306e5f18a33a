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

// Used when no login is given: the one that stands with the library's keys. Without one an upload
// fails.
Transfer::Login GuestLogin();

Task<Result> SendBytes(Bytes data, std::string remoteFilePath, std::string host,
                       Transfer::Login login = GuestLogin());
Task<bool> SendFile(std::string localFilePath, std::string remoteFilePath, std::string host,
                    Transfer::Login login = GuestLogin());

}  // namespace VnFtpUtil
