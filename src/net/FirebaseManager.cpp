/*
 * Runs the account's sign-in and sign-out and keeps the stored profile, the login state and the
 * push token in step. Every change goes the same way: _authCurrentUser is set or cleared, then
 * OnAuthStateChanged compares it with user, the account last announced, and raises the event if
 * they differ. The platform's services come first, since auth stays null until they answer that
 * they are available. Code below the network reaches the manager through AccountPort, whose
 * functions are filled at program load.
 */
#include "net/FirebaseManager.h"

#include "core/Error.h"
#include "core/async/VnDispatcher.h"
#include "core/log/Trace.h"
#include "data/VEKConst.h"
#include "data/text/LocalizeManager.h"
#include "engine/res/Preferences.h"
#include "engine/text/Utf.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/AccountPort.h"
#include "services/Analytics.h"
#include "services/LocalNoti.h"
#include "services/Platform.h"
#include "services/Secrets.h"

REGISTER_COMPONENT(FirebaseManager)

namespace {
constexpr const char* firebaseIdKey = "__firebaseId__";
constexpr const char* tempSignedInKey = "__tempSignedIn__";
constexpr const char* appLaunchedKey = "__appLaunched__";
constexpr const char* tokenKey = "__fcm_token__";

// The login lives below the network, and asks through its port.
const AtProgramLoad fillPort(100, [] {
    // Each function looks the manager up when it is called, since none exists at program load.
    // Without one the login counts as a guest's, and signing in or out does nothing.
    AccountPort::loginType = [] {
        FirebaseManager* manager = FirebaseManager::instance;
        return EnumName(manager ? manager->GetLoginAccountType() : LoginAccountType::GuestId);
    };
    AccountPort::signedIn = [](const AccountPort::Profile& who) {
        if (FirebaseManager* manager = FirebaseManager::instance)
            manager->_FBSignInCallback(who.displayName, who.email, who.providerId, who.userId);
    };
    AccountPort::signOut = [] {
        if (FirebaseManager* manager = FirebaseManager::instance)
            manager->FBSignOut();
    };
    AccountPort::restoreGlobalPrefs = FirebaseManager::RestoreGlobalPrefs;
    AccountPort::cancelAllNotis = LocalNoti::CancelAllNotis;
    AccountPort::trackNewAccount = [] { Attribution::TrackEvent(Attribution::newAccountToken); };
});
}  // namespace

void FirebaseManager::OnFirstRun() {
    // The answer can come after this component is gone, so self is tested before use.
    Platform::signIn->CheckAndFixDependencies([self = Ref(this)](Text answer) {
        if (self)
            self->OnServicesAnswered(answer);
    });
}

void FirebaseManager::OnServicesAnswered(Text answer) {
    // On any other answer auth stays null, and both sign-in methods then report false at once.
    if (answer != "Available")
        return vn::traceErrorFormat("Could not resolve all Firebase dependencies: {0}", answer);
    Platform::messaging->Subscribe({OnTokenReceived, OnMessageReceived});
    vn::traceInfo("--- Firebase Initialize Avialable");
    auth = Platform::signIn;
    // Must be set before the call below, which reads the stored profile only while this is true.
    _firstOnAuthStateChanged = true;
    OnAuthStateChanged();
}

void FirebaseManager::OnDestroyed() {
    // auth is set only after the subscription was made, so it also tells whether there is one to
    // end.
    if (auth)
        Platform::messaging->Unsubscribe();
}

// Settles who is signed in. A user still held by the service is copied and signed out there, then
// sign-ins on trial and leftover profiles are dropped, then the stored profile is loaded the first
// time. Only after that are _authCurrentUser and user compared and the change announced.
void FirebaseManager::OnAuthStateChanged() {
    if (const HostedUser* hosted = auth ? auth->CurrentUser() : nullptr) {
        SaveFirebaseUser(hosted->DisplayName, hosted->Email,
                         FirebaseeExtension::Get3rdPartyProviderIdString(*hosted), hosted->UserId);
        auth->SignOut();
    }
    if (Preferences::HasKey(tempSignedInKey)) {
        // The mark has to go before FBSignOut, which calls this method again; with the mark still
        // there the two would call each other without end.
        SetTempSignedIn(false);
        return FBSignOut();
    }
    // An account that a backup brought along without a game login is dropped.
    if (!Preferences::HasKey(appLaunchedKey)) {
        // Also written before the sign-out, for the same reason. The nested call then finds the
        // key, loads the now empty profile and ends in NotYet.
        Preferences::SetInt(appLaunchedKey, 2);
        Preferences::Save();
        if (!IsUserIdExist() && !FBUserEditor::Stored().UserId.empty())
            return FBSignOut();
    }
    // The flag is tested last, so it is used up only when no account is known yet. A profile that
    // arrived earlier takes precedence over the stored one.
    if (!_authCurrentUser && !user && std::exchange(_firstOnAuthStateChanged, false)) {
        FBUserEditor stored = FBUserEditor::Stored();
        if (stored.UserId.empty())
            return ChangeState(LoginState::NotYet);
        _authCurrentUser = std::make_shared<FBUserEditor>(stored);
    }
    // Compares the pointers, not the contents. SaveFirebaseUser makes a new object each time, so
    // signing in to the same account again is announced again, while two nulls end here silently.
    if (_authCurrentUser == user)
        return;
    if (_authCurrentUser) {
        user = _authCurrentUser;
        Preferences::SetString(firebaseIdKey, user->UserId);
        Preferences::Save();
        ChangeState(LoginState::SignedIn);
    } else {
        // Listeners are told while user still names the account that is leaving. On signing in it
        // is the other way round: user is already the new one.
        ChangeState(LoginState::SignedOut);
        user = nullptr;
    }
}

void FirebaseManager::ChangeState(LoginState state) {
    curLoginState = state;
    eventLoginStateChanged(state);
}

// Changes only the stored profile and _authCurrentUser. Nobody hears of it until
// OnAuthStateChanged runs.
void FirebaseManager::SaveFirebaseUser(Text DisplayName, Text Email, Text ProviderId, Text UserId) {
    _authCurrentUser =
        std::make_shared<FBUserEditor>(FBUserEditor{DisplayName, Email, ProviderId, UserId});
    _authCurrentUser->Store();
    Preferences::Save();
}

void FirebaseManager::_FBSignInCallback(Text DisplayName, Text Email, Text ProviderId,
                                        Text UserId) {
    SaveFirebaseUser(DisplayName, Email, ProviderId, UserId);
    OnAuthStateChanged();
}

// Builds the last step that both sign-in methods share. The texts and the callback are captured by
// copy, because the result comes after the caller has returned.
SignInService::Done FirebaseManager::WhenSignedIn(std::string operation, std::string successLine,
                                                  LoginCallback loginCallback) {
    return [=, self = Ref(this)](SignInService::Result result) {
        using enum SignInService::Result::Kind;
        if (!self)
            return;
        if (result.kind == cancelled) {
            vn::traceWarn("-- " + operation + " was canceled.");
        } else if (result.kind == failed) {
            vn::traceError("-- " + operation + " encountered an error: " + result.error);
        } else {
            // Logged before OnAuthStateChanged, which signs the service out and so takes away its
            // current user.
            vn::traceInfoFormat(successLine,
                                FirebaseeExtension::ToFullString(self->auth->CurrentUser()));
            self->OnAuthStateChanged();
        }
        // Reports true only if the service signed in and an account remains after
        // OnAuthStateChanged, which may have dropped it.
        loginCallback(result.kind == signedIn && self->user);
    };
}

void FirebaseManager::FBSignInGoogle(LoginCallback loginCallback) {
    if (!auth)
        return loginCallback(false);
    if (!auth->IsGoogleReady())
        auth->InitializeGoogle(1, webClientId, iosClientId);
    // Google takes two steps: the login yields a credential, and the service then signs in with
    // it. No credential means no second step and a false for the caller.
    auth->LogInGoogle([loginCallback, self = Ref(this)](auto credential) {
        if (!credential || !self)
            return loginCallback(false);
        self->auth->SignInWithCredential(
            *credential,
            self->WhenSignedIn("SignInWithCredentialAsync",
                               "-- Firebase.Auth -GoogleId- User signed in successfully: {0}",
                               loginCallback));
    });
}

void FirebaseManager::FBSignInApple(LoginCallback loginCallback) {
    if (!auth)
        return loginCallback(false);
    auth->SignInWithProvider(
        {SignInService::appleProviderId, {"email", "name"}, "ko"},
        WhenSignedIn("SignInWithProviderAsync", "-- FB -AppleId- User signed in successfully: {0}",
                     loginCallback));
}

// Clears the account in memory and in the preferences before OnAuthStateChanged, which then finds
// user without a counterpart and announces SignedOut. If nobody was signed in, SignedOut is not
// raised.
void FirebaseManager::FBSignOut() {
    Preferences::DeleteKey(firebaseIdKey);
    _authCurrentUser = nullptr;
    FBUserEditor::DeleteStored();
    Preferences::Save();
    OnAuthStateChanged();
}

void FirebaseManager::SetTempSignedIn(bool onTrial) {
    if (onTrial)
        Preferences::SetInt(tempSignedInKey, 1);
    else
        Preferences::DeleteKey(tempSignedInKey);
    Preferences::Save();
}

// Looks for the name within the provider id, whatever its case, so "apple.com" gives AppleId. A
// profile with an empty provider id also ends in the throw.
LoginAccountType FirebaseManager::GetLoginAccountType() const {
    if (!user)
        return LoginAccountType::GuestId;
    std::string provider = ToLower(user->ProviderId);
    if (provider.find("apple") != provider.npos)
        return LoginAccountType::AppleId;
    if (provider.find("google") != provider.npos)
        return LoginAccountType::GoogleId;
    throw Error("알수없는 계정입니다.");
}

// Every type but AppleId gives "Google ID", guests included, so ask only for accounts that are
// signed in.
std::string FirebaseManager::AccountName(LoginAccountType type) {
    return type == LoginAccountType::AppleId ? "Apple ID" : "Google ID";
}

bool FirebaseManager::IsUserIdExist() { return !Preferences::GetString("__userId__").empty(); }

void FirebaseManager::RestoreGlobalPrefs() {
    Preferences::SetInt("__rule__", 1);
    Preferences::SetString("__language__", EnumName(LocalizeManager::type));
}

void FirebaseManager::DeleteUserDataAndStopGame() {
    // Sends what is still waiting if a game has started, then wipes the preferences. The stored
    // profile is among the keys that the wipe keeps.
    GameSaveDataManager::instance->DeleteAll(true, true);
    StopGame(true);
}

void FirebaseManager::StopGame(bool showDarkPanelForGameClose) {
    LocalNoti::CancelAllNotis();
    if (showDarkPanelForGameClose)
        HttpNetworkManager::ShowDarkPanelForGameClose();
    HttpNetworkManager::instance->StopGame(true, true, false);
}

void FirebaseManager::OnTokenReceived(Text token) {
    // The work is handed to the main thread and runs later, so the token is captured by copy and
    // not by reference.
    VnDispatcher::RunOnMainThread(
        [token] {
            vn::traceInfo("-->: FirebaseDatabase FCM Received Registration Token: " +
                          Secrets::Ending(token));
            Preferences::SetString(tokenKey, token);
            Attribution::SetPushToken(token);
        },
        true);
}

void FirebaseManager::OnMessageReceived(const MessagingService::Message* message) {
    vn::traceInfo("-->: FirebaseDatabase FCM Received a new message from: " +
                  (message ? message->from : ""));
}

void FirebaseManager::RemoveFCMTokenFromServer() {
    std::string token = Preferences::GetString(tokenKey);
    // Needs the game login as well as the token, so it has to run before either is wiped.
    if (!IsUserIdExist() || token.empty())
        return;
    HttpNetworkManager::instance->ReqInfo(
        "/removeFCMToken",
        Json::Object({{"fcm_token", token}, {"language", EnumName(LocalizeManager::type)}}), false);
}

void FirebaseManager::RequestReview() {
    HttpNetworkManager::OpenURL(VEKConst::marketAppUrlForReview);
}
