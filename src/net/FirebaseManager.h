#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "net/FBUserEditor.h"
#include "services/MessagingService.h"
#include "services/SignInService.h"

ENUM(LoginState, NotInitialzied, NotYet, SignedIn, SignedOut)
ENUM(LoginAccountType, None, GuestId, GoogleId, AppleId)

// Who is signed in on this device, and the device's token for push messages. As soon as the sign-in
// service names a user, the profile is copied into the preferences and the service is signed out
// again: from then on the copy stands for the account. A guest has a game login and no copy.
class FirebaseManager : public Component {
    COMPONENT(FirebaseManager, Component, webClientId, iosClientId)
    using LoginCallback = std::function<void(bool)>;
    using Text = const std::string&;

    static inline Ref<FirebaseManager> instance;

    std::string webClientId, iosClientId;
    std::shared_ptr<FBUserEditor> user;
    LoginState curLoginState = LoginState::NotInitialzied;
    Event<LoginState> eventLoginStateChanged;

    // True once the new account is the one that is signed in.
    void FBSignInGoogle(LoginCallback loginCallback);
    void FBSignInApple(LoginCallback loginCallback);
    // Takes an account that the game server names.
    void _FBSignInCallback(Text DisplayName, Text Email, Text ProviderId, Text UserId);
    void FBSignOut();
    // Throws for an account that is neither Google's nor Apple's.
    LoginAccountType GetLoginAccountType() const;
    // "Google ID" or "Apple ID".
    static std::string AccountName(LoginAccountType type);

    // A sign-in is on trial until it is settled which game account it belongs to. One that is still
    // on trial at the next start is dropped.
    static void SetTempSignedIn(bool onTrial);

    static bool IsUserIdExist();
    static void RestoreGlobalPrefs();
    static void DeleteUserDataAndStopGame();
    static void StopGame(bool showDarkPanelForGameClose);

    // Before the stored login is replaced, and before the game is stopped.
    static void RemoveFCMTokenFromServer();
    static void RequestReview();

    void OnCreated() override { instance = this; }
    void OnFirstRun() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    static void RequestReviewOnce() { RequestReview(); }

private:
    void OnServicesAnswered(Text answer);
    void OnAuthStateChanged();
    void SaveFirebaseUser(Text DisplayName, Text Email, Text ProviderId, Text UserId);
    void ChangeState(LoginState state);
    SignInService::Done WhenSignedIn(std::string operation, std::string successLine,
                                     LoginCallback loginCallback);
    static void OnTokenReceived(Text token);
    static void OnMessageReceived(const MessagingService::Message* message);

    std::shared_ptr<SignInService> auth;  // once the services are ready
    std::shared_ptr<FBUserEditor> _authCurrentUser;
    bool _firstOnAuthStateChanged = false;
};
