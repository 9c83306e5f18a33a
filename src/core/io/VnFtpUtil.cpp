/*
 * Sends bytes or a file to an FTP host on a worker thread. `SendFile` reads the file there and
 * then takes the same path as `SendBytes`, through the inner `Upload`, which checks host and login
 * before the transfer. That function turns exceptions into a logged `Result`, of which `SendFile`
 * passes on only the success.
 */
#include "core/io/VnFtpUtil.h"

#include <filesystem>

#include "core/Error.h"
#include "core/io/LibraryKeys.h"
#include "core/io/VnFileUtil.h"
#include "core/log/Trace.h"
#include "core/math/Maths.h"

namespace VnFtpUtil {

// As a default argument this runs in the caller, before any worker starts, so trouble with the
// keys must not escape. The empty login it gives instead is refused later by `Upload`.
Transfer::Login GuestLogin() {
    try {
        auto keys = LibraryKeys::Current();
        return keys ? keys->guest : Transfer::Login();
    } catch (const std::exception& error) {
        vn::traceError(error);
        return {};
    }
}

// As it stands in an address, where a blank, "%", "#" or "?" would mean something else.
static std::string InAddress(std::string_view path) {
    std::string text;
    // Works byte by byte: a blank becomes "%20", and a letter of several UTF-8 bytes gets an
    // escape for each. "/" stays, so folders remain folders. The cast keeps bytes above 127 from
    // turning negative.
    for (char c : path)
        text += StringUtil::DEFAULT_BASE_STR.find(c) != path.npos || c == '/' || c == '.'
                    ? std::string(1, c)
                    : "%" + vn::byteToHex(uint8_t(c));
    return text;
}

static Result Upload(const Bytes& data, const std::string& remoteFilePath, const std::string& host,
                     const Transfer::Login& login) {
    try {
        // Thrown inside the try, so a wrong host or a missing login is logged and answered just
        // like a failed transfer.
        if (!host.starts_with("ftp://") && !host.starts_with("ftps://"))
            throw Error(ErrorKind::argument, "Not an FTP address: " + host);
        if (login.name.empty())
            throw Error(ErrorKind::argument, "There is no login for " + host);
        Transfer::Upload(host + "/" + InAddress(remoteFilePath), login, data);
        return {true, ""};
    } catch (const std::exception& error) {
        vn::traceError(error);
        return {false, error.what()};
    }
}

// A file that somebody holds open may still be copied; then the copy is read.
static bool UploadFile(const std::string& localFilePath, const std::string& remoteFilePath,
                       const std::string& host, const Transfer::Login& login) {
    std::string clone;
    Bytes data;
    try {
        data = VnFileUtil::ReadBytes(localFilePath);
    } catch (const std::exception&) {
        try {
            clone = localFilePath + ".clone";
            // Overwrites, because a clone left from an earlier run would otherwise make the copy
            // fail.
            std::filesystem::copy_file(localFilePath, clone,
                                       std::filesystem::copy_options::overwrite_existing);
            data = VnFileUtil::ReadBytes(clone);
        } catch (const std::exception& error) {
            vn::traceError(error);
            return false;
        }
    }
    bool sent = Upload(data, remoteFilePath, host, login).success;
    // `clone` is empty unless the direct read failed, so the usual case deletes nothing. The clone
    // goes whether or not the upload succeeded.
    if (!clone.empty())
        VnFileUtil::Delete(clone);
    return sent;
}

Task<Result> SendBytes(Bytes data, std::string remoteFilePath, std::string host,
                       Transfer::Login login) {
    // Captures by value, as the worker may still run when this function has returned and its
    // parameters are gone.
    return OnWorker([=] { return Upload(data, remoteFilePath, host, login); });
}
Task<bool> SendFile(std::string localFilePath, std::string remoteFilePath, std::string host,
                    Transfer::Login login) {
    return OnWorker([=] { return UploadFile(localFilePath, remoteFilePath, host, login); });
}

}  // namespace VnFtpUtil
