/*
 * Carries HTTP exchanges over one shared libcurl multi handle. The constructor prepares an easy
 * handle and hands it over; after that, transfers move on only when some request is created, asked
 * through IsDone or waited for in WaitUntil. Those calls lead to Advance, which drives all open
 * transfers together and lets End record the outcome of each finished one, whoever asked.
 */
#include "net/requests/WebRequest.h"

#include <curl/curl.h>

#include <algorithm>

#include "core/Error.h"

namespace {
constexpr size_t largestReply = 64 << 20;

// One for the whole run, so that the connection to the server stays open between requests.
CURLM* Transfers() {
    // Set up once: if that fails, the null stays and each later call throws as well.
    static CURLM* transfers =
        curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK ? curl_multi_init() : nullptr;
    if (!transfers)
        throw Error(ErrorKind::io, "Transfers are not available.");
    return transfers;
}

// Returning fewer bytes than were given makes libcurl break off the transfer, so a reply that
// grows past the limit ends as a ConnectionError.
size_t Receive(char* data, size_t size, size_t count, void* target) {
    auto& text = *static_cast<std::string*>(target);
    if (text.size() + size * count > largestReply)
        return 0;
    text.append(data, size * count);
    return size * count;
}

std::string ErrorText(CURLcode code) {
    switch (code) {
        case CURLE_COULDNT_RESOLVE_HOST:
            return WebRequest::cannotResolve;
        case CURLE_COULDNT_CONNECT:
            return WebRequest::cannotConnect;
        case CURLE_FAILED_INIT:
            return WebRequest::unknownError;
        default:
            return curl_easy_strerror(code);
    }
}
}  // namespace

// The body lives here because libcurl does not copy CURLOPT_POSTFIELDS. In the destructor the easy
// handle has to leave the multi handle before it is cleaned up, and the header list is freed only
// after its last user is gone.
struct WebRequest::Handle {
    CURLM* transfers = Transfers();
    CURL* easy = curl_easy_init();
    curl_slist* headers = nullptr;
    std::string body;

    void AddHeader(const std::string& line) { headers = curl_slist_append(headers, line.c_str()); }
    ~Handle() {
        curl_multi_remove_handle(transfers, easy);
        curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
    }
};

WebRequest::WebRequest(std::string address, std::optional<std::string> body, Numbers numbers)
    : url(std::move(address)), handle(std::make_unique<Handle>()) {
    CURL* easy = handle->easy;
    curl_easy_setopt(easy, CURLOPT_URL, url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_NOPROXY, "127.0.0.1,localhost");
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    // Advance finds the object again by this pointer, and Receive writes into its text, so the
    // object must stay at its address.
    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, &text);
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, 15L);
    curl_easy_setopt(easy, CURLOPT_TIMEOUT, 60L);
    if (body) {
        handle->body = std::move(*body);
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, handle->body.data());
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(handle->body.size()));
        handle->AddHeader("Content-Type: application/json");
        // An empty value removes the header, so that a large body does not wait for the server's
        // consent.
        handle->AddHeader("Expect:");
        // Only a POST carries these headers; a GET ignores the numbers.
        for (auto [name, number] : {std::pair{ServerLink::numberHeader, numbers.own},
                                    {ServerLink::heardHeader, numbers.heard}})
            if (number != 0)
                handle->AddHeader(name + (": " + std::to_string(number)));
        if (ServerLink::lockStep)
            handle->AddHeader(ServerLink::clockHeader + (": " + ServerLink::ClockText()));
        curl_easy_setopt(easy, CURLOPT_HTTPHEADER, handle->headers);
    }
    if (curl_multi_add_handle(handle->transfers, easy) != CURLM_OK)
        End(CURLE_FAILED_INIT);
    Advance();
}

WebRequest::~WebRequest() = default;

void WebRequest::Advance() {
    int left = 0;
    curl_multi_perform(Transfers(), &left);
    while (CURLMsg* message = curl_multi_info_read(Transfers(), &left)) {
        WebRequest* request = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &request);
        request->End(message->data.result);
    }
}

// The status is 0 if no response came. Redirects are not followed, so a 302 counts as Success,
// while a 404 becomes a ProtocolError.
void WebRequest::End(int code) {
    long status = 0;
    curl_easy_getinfo(handle->easy, CURLINFO_RESPONSE_CODE, &status);
    responseCode = int(status);
    if (code != CURLE_OK) {
        result = WebResult::ConnectionError;
        error = ErrorText(CURLcode(code));
    } else if (status >= 400) {
        result = WebResult::ProtocolError;
        error = "HTTP/1.1 " + std::to_string(status);
    } else {
        result = WebResult::Success;
    }
}

bool WebRequest::IsDone() {
    if (result == WebResult::InProgress)
        Advance();
    return result != WebResult::InProgress;
}

bool WebRequest::WaitUntil(ServerLink::Time::time_point deadline) {
    while (!IsDone()) {
        // Rounded up, so that a last 0.4 ms still counts as 1 and not as expired.
        auto left =
            std::chrono::ceil<std::chrono::milliseconds>(deadline - ServerLink::Time::now());
        if (left.count() <= 0)
            return false;
        curl_multi_poll(Transfers(), nullptr, 0, int(std::min<int64_t>(left.count(), 100)),
                        nullptr);
    }
    return true;
}

// An address ending in "/a/b?x=1" gives "/a/b"; one without a path gives "/".
std::string WebRequest::AbsolutePath() const {
    size_t scheme = url.find("://");
    size_t path = url.find('/', scheme == url.npos ? 0 : scheme + 3);
    return path == url.npos ? "/" : url.substr(path, url.find('?', path) - path);
}
