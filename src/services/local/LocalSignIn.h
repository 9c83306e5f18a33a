#pragma once

#include "services/SignInService.h"

// Accounts that exist on this machine only: the player picks one from a list, or makes another.
// Each has a random id that is shown to nobody.
class LocalSignIn : public SignInService {
public:
    void CheckAndFixDependencies(std::function<void(const std::string&)> done) override;

    bool IsGoogleReady() const override { return googleReady; }
    void InitializeGoogle(int, const std::string&, const std::string&) override {
        googleReady = true;
    }
    void LogInGoogle(std::function<void(std::optional<GoogleCredential>)> done) override;
    void SignInWithCredential(const GoogleCredential& credential, Done done) override;
    void SignInWithProvider(const Provider& provider, Done done) override;

    const HostedUser* CurrentUser() const override { return user ? &*user : nullptr; }
    void SignOut() override { user.reset(); }

private:
    Result SignIn(const std::string& userId);

    bool googleReady = false;
    std::optional<HostedUser> user;
};
