#pragma once

#include <memory>
#include <string>

class AdService;
class EventService;
class LoungeService;
class MessagingService;
class NotificationService;
class SignInService;
class StoreService;

// What a phone offers a game. Every run begins with the versions of `local`, which work on this
// machine alone; a port or a test puts others in their place before the first scene.
struct Platform {
    enum class Kind { desktop, android, apple };
    static inline Kind kind = Kind::desktop;
    static bool IsApple() { return kind == Kind::apple; }

    // Where the device is: "KR", "DE"; empty when it can't be told.
    static inline std::string country;
    // The country of a system's language such as "de_DE.UTF-8".
    static std::string CountryOf(const std::string& systemLanguage);

    static inline std::shared_ptr<SignInService> signIn;
    static inline std::shared_ptr<MessagingService> messaging;
    static inline std::shared_ptr<StoreService> store;
    static inline std::shared_ptr<AdService> ads;
    static inline std::shared_ptr<EventService> events;
    static inline std::shared_ptr<NotificationService> notifications;
    static inline std::shared_ptr<LoungeService> lounge;
};
