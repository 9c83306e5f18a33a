#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

// Somebody whom the sign-in service knows.
struct HostedUser {
    std::string DisplayName, Email, ProviderId, UserId;
    std::vector<std::string> providerData;  // who vouches for the user, the service itself included
};

// Accounts that outlive a device. It answers on the main thread.
class SignInService {
public:
    static constexpr const char* googleProviderId = "google.com";
    static constexpr const char* appleProviderId = "apple.com";

    struct Result {
        enum class Kind { signedIn, cancelled, failed };
        Kind kind = Kind::cancelled;
        std::string error;
    };
    struct GoogleCredential {
        std::string idToken, accessToken;
    };
    struct Provider {
        std::string providerId;
        std::vector<std::string> scopes;
        std::string language;
    };
    using Done = std::function<void(Result)>;

    virtual ~SignInService() = default;

    // Answers "Available", or what is missing.
    virtual void CheckAndFixDependencies(std::function<void(const std::string&)> done) = 0;

    virtual bool IsGoogleReady() const = 0;
    virtual void InitializeGoogle(int loggingLevel, const std::string& webClientId,
                                  const std::string& iosClientId) = 0;
    // Asks the player; without a credential nobody logged in.
    virtual void LogInGoogle(std::function<void(std::optional<GoogleCredential>)> done) = 0;
    virtual void SignInWithCredential(const GoogleCredential& credential, Done done) = 0;
    virtual void SignInWithProvider(const Provider& provider, Done done) = 0;

    virtual const HostedUser* CurrentUser() const = 0;
    virtual void SignOut() = 0;
};
