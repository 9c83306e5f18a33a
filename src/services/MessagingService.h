#pragma once

#include <functional>
#include <string>

// Messages that reach the device from outside the game. Handlers may be called on any thread.
class MessagingService {
public:
    struct Message {
        std::string from;
    };
    struct Handlers {
        std::function<void(const std::string&)> onToken;  // the device's address for messages
        std::function<void(const Message*)> onMessage;
    };

    virtual ~MessagingService() = default;
    virtual void Subscribe(Handlers handlers) = 0;
    virtual void Unsubscribe() = 0;
};
