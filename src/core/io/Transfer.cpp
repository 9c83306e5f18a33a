/*
 * Moves whole byte blocks through libcurl's easy interface, one fresh handle for each call. `Get`
 * and `Upload` both let `Open` set the shared options, add their own callback with its data
 * pointer, and hand over to `Perform`. That call blocks until the transfer ends, so the local
 * buffers the callbacks point to outlive it. A result other than CURLE_OK becomes an io error.
 */
#include "core/io/Transfer.h"

#include <curl/curl.h>

#include <algorithm>
#include <cstring>
#include <memory>

#include "core/Error.h"

namespace Transfer {

namespace {
using Handle = std::unique_ptr<CURL, decltype(&curl_easy_cleanup)>;

Handle Open(const std::string& address) {
    // A static local, so the library is set up once, by the first caller, and its outcome is kept
    // for all later ones.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    Handle handle(ready == CURLE_OK ? curl_easy_init() : nullptr, curl_easy_cleanup);
    if (!handle)
        throw Error(ErrorKind::io, "Transfers are not available.");
    curl_easy_setopt(handle.get(), CURLOPT_URL, address.c_str());
    // Keeps curl from using signals for its timeouts, which would disturb a program with several
    // threads.
    curl_easy_setopt(handle.get(), CURLOPT_NOSIGNAL, 1L);
    // Without this an HTTP answer of 400 or above counts as success, and its error page would be
    // returned as the file.
    curl_easy_setopt(handle.get(), CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(handle.get(), CURLOPT_CONNECTTIMEOUT, 15L);
    // A line that brings less than a byte a second is dead.
    curl_easy_setopt(handle.get(), CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(handle.get(), CURLOPT_LOW_SPEED_TIME, 20L);
    return handle;
}

// Without the name and password that may stand before the host.
std::string WithoutLogin(std::string address) {
    // The "@" is sought backwards from the first "/" behind the scheme, so one in the path doesn't
    // count. In "u:p@h/a@b" the slash is at 5 and the "@" at 3, which leaves "h/a@b".
    size_t scheme = address.find("://"), host = scheme == address.npos ? 0 : scheme + 3;
    size_t at = address.rfind('@', address.find('/', host));
    if (at != address.npos && at >= host)
        address.erase(host, at + 1 - host);
    return address;
}
void Perform(CURL* handle, const std::string& address) {
    CURLcode code = curl_easy_perform(handle);
    if (code != CURLE_OK)
        throw Error(ErrorKind::io, WithoutLogin(address) + ": " + curl_easy_strerror(code));
}

size_t Receive(char* data, size_t size, size_t count, void* target) {
    auto& bytes = *static_cast<Bytes*>(target);
    bytes.insert(bytes.end(), data, data + size * count);
    return size * count;
}

size_t Send(char* buffer, size_t size, size_t count, void* source) {
    auto& left = *static_cast<ByteView*>(source);
    // Hands out at most what the buffer holds and shortens the view by as much. Once nothing is
    // left it returns 0, which tells curl that the data has ended.
    size_t sent = std::min(size * count, left.size());
    std::memcpy(buffer, left.data(), sent);
    left = left.subspan(sent);
    return sent;
}
}  // namespace

Bytes Get(const std::string& address) {
    Handle handle = Open(address);
    Bytes bytes;
    curl_easy_setopt(handle.get(), CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(handle.get(), CURLOPT_WRITEDATA, &bytes);
    Perform(handle.get(), address);
    return bytes;
}

void Upload(const std::string& address, const Login& login, ByteView data) {
    Handle handle = Open(address);
    curl_easy_setopt(handle.get(), CURLOPT_USERNAME, login.name.c_str());
    curl_easy_setopt(handle.get(), CURLOPT_PASSWORD, login.password.c_str());
    curl_easy_setopt(handle.get(), CURLOPT_UPLOAD, 1L);
    curl_easy_setopt(handle.get(), CURLOPT_INFILESIZE_LARGE, curl_off_t(data.size()));
    curl_easy_setopt(handle.get(), CURLOPT_READFUNCTION, Send);
    curl_easy_setopt(handle.get(), CURLOPT_READDATA, &data);
    Perform(handle.get(), address);
}

}  // namespace Transfer
