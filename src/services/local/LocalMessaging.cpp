/*
 * Hands the game a push token that is drawn once and kept in a file, so that later starts report
 * the same one.
 */
#include "services/local/LocalMessaging.h"

#include "services/Secrets.h"
#include "services/local/ServiceFile.h"

void LocalMessaging::Subscribe(Handlers handlers) {
    constexpr const char* tokenFile = "push-token.json";
    Json token = ServiceFile::Read(tokenFile);
    if (!token.IsText()) {
        token = "local-" + Secrets::Draw(32);
        ServiceFile::Write(tokenFile, token);
    }
    handlers.onToken(token.AsText());
}
