#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Enums.h"
#include "net/ServerLink.h"

ENUM(WebResult, InProgress, Success, ConnectionError, ProtocolError)

// One HTTP exchange. It goes on whenever somebody asks whether it is done, and ends with the
// object.
class WebRequest {
public:
    // Headers of a request to the game server; 0 stands for none.
    struct Numbers {
        int64_t own = 0, heard = 0;
    };

    // A POST of the body; a GET without one.
    WebRequest(std::string url, std::optional<std::string> body, Numbers numbers = {0, 0});
    ~WebRequest();

    bool IsDone();
    bool WaitUntil(ServerLink::Time::time_point deadline);  // true: it is done

    std::string AbsolutePath() const;

    static constexpr const char *cannotResolve = "Cannot resolve destination host",
                                *cannotConnect = "Cannot connect to destination host",
                                *unknownError = "Unknown Error";

    const std::string url;
    WebResult result = WebResult::InProgress;
    int responseCode = 0;
    std::string error;
    std::string text;  // what came back

private:
    struct Handle;
    static void Advance();
    void End(int code);

    std::unique_ptr<Handle> handle;
};
